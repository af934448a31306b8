/*
 * Lists the values of an attribute with a check box each and keeps the ticked ones in two shapes:
 * by value id, which decides what is shown as ticked, and in the order of choosing. Each tap
 * changes both and hands them to the delegate at once. Leaving the screen therefore has nothing
 * more to apply.
 */
#include "catalog/filter/attribute_view_controller.h"

#include "analytics/statbox_tracker.h"
#include "app/core/kq_language.h"
#include "catalog/filter/filter_look.h"
#include "toolkit/pictures/image_view.h"
#include "toolkit/screens/navigation_controller.h"
#include "ui/style/decoration.h"

namespace {

const QString cellIdentifier = QStringLiteral("identifier");

Image checkImage(bool isTicked) {
    return Image::named(isTicked ? "ic_checkon" : "ic_checkoff");
}

}  // namespace

// Starts from the choices made earlier. The values of all groups go into one list, while group_
// ends up as the last group, whose id and name then serve for every row.
AttributeViewController::AttributeViewController(const Json& groups, const Json& chosenById, const Json& chosenInOrder)
    : selectedFilters_(chosenById.toDict()), selectedFilterNames_(chosenInOrder.toList()) {
    for (const Json& group : groups) {
        group_ = group;
        values_.appendAll(group.safeArray("items"));
    }
}

void AttributeViewController::viewDidLoad() {
    StatboxTracker::sharedIntance()->trackCall("", className());
    setTitle(KQLanguage::get("CATE.NEWEST.ATTRIBUTE"));
    // Back does the same as Done, because each tap has already been reported.
    setLeftButton(FilterLook::backButton({this, &AttributeViewController::tapDone}));
    setRightButton(FilterLook::textButton(KQLanguage::get("DONE"), {this, &AttributeViewController::tapDone}));

    const auto table = FilterLook::addTable(*view(), FilterLook::rowHeight);
    table->setIdentifier("AttributeValues");
    // The filter panel opens it on the whole screen.
    table->setAutoresizing(FlexibleWidth | FlexibleHeight);
    table->registerCell<Cell>(cellIdentifier);
    table->setDelegate(this);
}

Ref<Cell> AttributeViewController::rowCell(TableView& table, IndexPath path) {
    const Ref<Cell> cell = table.dequeue(cellIdentifier, path);
    cell->setSelectionStyle(Cell::SelectionStyle::None);
    // A reused cell still holds the row drawn before, which would show through the new one.
    cell->content()->removeAllSubviews();
    drawValue(*cell->content()->addSubview(make<View>(cell->bounds())), values_.at(path.row));
    return cell;
}

void AttributeViewController::drawValue(View& row, const Json& value) {
    const auto check = row.addSubview(make<ImageView>(QRectF(10, 12.5, 22, 22), checkImage(isTicked(value))));
    check->setIdentifier("AttributeCheck" + value.safeString("vi"));
    // The box ends at 32, so the name starts at 42, or at 74 when a swatch from 42 to 64 stands
    // between.
    double x = check->right() + 10;

    if (const QColor color = swatchOf(value); color.isValid()) {
        const auto swatch = row.addSubview(make<View>(QRectF(x, 11.5, 22, 22)));
        swatch->setIdentifier("AttributeSwatch" + value.safeString("vi"));
        swatch->setBackground(color);
        // White would not show without it.
        swatch->border(Decoration::hairline(), Decoration::hairlineColor, 2);
        x = swatch->right() + 10;
    }

    const auto name = row.addSubview(make<Label>(QRectF(x, 0, row.width() - 10 - x, row.height())));
    name->setText(value.safeString("v"));
    name->setCss("15,#3D464A,line2");
    row.addLineDown();
    row.rtlChilds();
    row.onTap(this, [this, check, value] {
        // The picture is changed before the state, hence the negation; after attributeTap the same
        // question would give the new answer.
        check->setImage(checkImage(!isTicked(value)));
        attributeTap(value);
    });
}

// Only an attribute with Color in its name gets swatches; the invalid colour tells drawValue to
// leave the swatch out.
QColor AttributeViewController::swatchOf(const Json& value) const {
    return group_.safeString("fn").contains(u"Color") ? FilterLook::swatchColor(value.safeString("v")) : QColor();
}

bool AttributeViewController::isTicked(const Json& value) const {
    const QString id = value.safeString("vi");
    // A value with checkState 5 shows as ticked though it is not in selectedFilters_. The first
    // tap finds nothing to remove there but adds the id to tappedIds_, which unticks it; the
    // second tap puts it into selectedFilters_, and it is ticked again.
    return selectedFilters_.has(id) || (value.safeString("checkState") == u"5" && !tappedIds_.contains(id));
}

void AttributeViewController::attributeTap(const Json& value) {
    const QString id = value.safeString("vi");
    if (isTicked(value)) {
        untick(id);
    } else {
        // The copy carries the id of its attribute, by which untick finds it again in the ordered
        // list.
        const Json chosen = Json(value).set("filterId", group_.safeString("fi"));
        selectedFilters_.set(id, chosen);
        selectedFilterNames_.append(chosen);
    }
    // Only now, since isTicked above must still see the shop's mark.
    tappedIds_.append(id);

    if (!delegate_) return;
    delegate_->attributeViewChooseItemNames(selectedFilterNames_);
    delegate_->attributeViewChooseItems(selectedFilters_);
}

void AttributeViewController::untick(const QString& valueId) {
    selectedFilters_.remove(valueId);
    const Json& names = selectedFilterNames_;
    const Json* found = std::ranges::find_if(names, [&](const Json& chosen) {
        return chosen.safeString("vi") == valueId && chosen.safeString("filterId") == group_.safeString("fi");
    });
    // A value that was ticked only by the shop's mark has no entry here, and then nothing is
    // removed.
    if (found != names.end()) selectedFilterNames_.removeAt(found - names.begin());
}

void AttributeViewController::tapDone() {
    if (const auto stack = navigationController()) stack->pop();
}
