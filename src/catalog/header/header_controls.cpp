/*
 * Builds a strip of controls from the shared HeaderChoices and writes the chosen order, warehouse
 * and price range back into it. updateOrderFilterWarehouses() discards the controls and draws them
 * again, so what they show comes from the choices. A pick in a menu goes through toggleMenu() and
 * a typed price through finishPrice(); both store the new value before they call onChange.
 */
#include "catalog/header/header_controls.h"

#include "app/core/kq_language.h"
#include "catalog/filter/choice_list.h"
#include "catalog/filter/drop_down_menu.h"
#include "catalog/filter/filter_look.h"
#include "catalog/header/header_choices.h"
#include "toolkit/text/keyboard.h"
#include "toolkit/text/text_field.h"
#include "toolkit/touch/recognizer.h"
#include "ui/base/alert_utils.h"
#include "ui/style/decoration.h"
#include "ui/widgets/ui_util.h"

namespace {

constexpr double stripHeight = 45;
constexpr int downMarkTag = -33;

}  // namespace

HeaderControls::HeaderControls(const Ref<HeaderChoices>& choices, const Weak<KelbViewController>& screen,
                               const Weak<View>& header)
    : View({0, 0, 0, stripHeight}), choices_(choices), header_(header), menu_(make<DropDownMenu>(screen)) {}

QString HeaderControls::getSortDescSimple(int order) {
    return ListSort::at(order).label;
}

QString HeaderControls::getSortDescSimpleEnglish(int order) {
    // QStringList::value() returns an empty string outside the list, so no range check is needed:
    // 2 gives "NEW" and 6 gives "".
    return QStringList{"POPULAR", "REVIEWS", "NEW", "PRICELOW", "PRICEHIGH", "DISCOUNT"}.value(order);
}

QString HeaderControls::getWarehouseDescSimple(int warehouse) {
    return QStringList{KQLanguage::get("DIRECT"), "EU", "US", "HK"}.value(warehouse);
}

QString HeaderControls::getWarehouseDescSimpleEnglish(int warehouse) {
    return QStringList{"ALL", "EU", "US"}.value(warehouse);
}

void HeaderControls::updateOrderFilterWarehouses() {
    removeAllSubviews();
    if (choices_->cateListJson["attribute_list"].toDict().count() > 0) {
        // Names the ticked values, including those not applied yet, so a redraw after each tick
        // keeps the title current.
        const QStringList names = AttributeFilter::valueNames(choices_->selectedFilters);
        addMenuControl("HeaderFilter", names.isEmpty() ? KQLanguage::get("FILTER") : names.join(u','), 500)
            ->onTap(this, [this] { onFilter(); });
    }
    addMenuControl("HeaderSort", getSortDescSimple(choices_->lastSelectOrder), 200)
        ->onTap(this, &HeaderControls::tapSortHeader);
    // With fewer than two warehouses there is nothing to choose between.
    if (choices_->allowWarehouse.size() >= 2)
        addMenuControl("HeaderWarehouse", getWarehouseDescSimple(choices_->lastSelectWarehouse), 200)
            ->onTap(this, &HeaderControls::tapWarehouse);
    addPriceControl();
    // The controls stand edge to edge, so the right edge of the last one is the width of the
    // strip. onResize follows at the end, when that width is final.
    setWidth(subviews().last()->right());
    for (const Ref<View>& control : subviews()) arrangeInStrip(*control);
    onResize();
}

// The new control begins where the last one ends and has width 0. The caller must set its width
// before adding another, or the two would overlap.
Ref<View> HeaderControls::addControl(const QString& identifier) {
    const double x = subviews().isEmpty() ? 0 : subviews().last()->right();
    const auto control = addSubview(make<View>(QRectF(x, 0, 0, stripHeight)));
    control->setIdentifier(identifier);
    control->addLine(0, 13, 1, 19, "#cccccc");
    return control;
}

Ref<View> HeaderControls::addMenuControl(const QString& identifier, const QString& title, int maxWidth) {
    const Ref<View> control = addControl(identifier);
    const auto label = control->addLabel({15, 0, 0, stripHeight}, "14,black", title);
    label->autoFontSize(maxWidth, 0);
    // A label ending at 75 puts the 14 wide mark at 80 to 94, which makes the control 99 wide.
    control->setWidth(createDownLabel(*control, label->right() + 5)->right() + 5);
    return control;
}

Ref<Label> HeaderControls::createDownLabel(View& parent, double x) {
    const auto mark = Decoration::addGlyph(parent, {x, 0, 14, stripHeight}, QChar(0xf078), 7, Qt::black);
    mark->setAlignment(Alignment::Left);
    // The tag is how the animations find the mark again. Marks share it, so toggleMenu() searches
    // only inside the tapped control.
    mark->setTag(downMarkTag);
    return mark;
}

void HeaderControls::arrangeInStrip(View& part) {
    part.rtlViewShot();
    part.rtlChilds();
}

void HeaderControls::addPriceControl() {
    const Ref<View> control = addControl("HeaderPrice");
    const auto label = control->addLabel({10, 0, 0, stripHeight}, "14,black,fitWidth", KQLanguage::get("PRICE"));
    // The field is looked up at the time of the tap, because it is not made until further down.
    label->onTap(this, [this] { txtMinPrice_->focus(); });

    // Both fields share one callback, and finishPrice() reads the two together.
    const Callback<> done{this, &HeaderControls::finishPrice};
    txtMinPrice_ = FilterLook::addPriceField(*control, {label->right() + 10, 10}, "MinPrice", done);
    txtMinPrice_->setText(choices_->lastMinPrice);
    txtMinPrice_->onBegin = {this, [this] { onBeginPrice(); }};
    const auto dash = control->addLabel({txtMinPrice_->right(), 0, 20, stripHeight}, "14,#aaaaaa,center", "-");
    txtMaxPrice_ = FilterLook::addPriceField(*control, {dash->right(), 10}, "MaxPrice", done);
    txtMaxPrice_->setText(choices_->lastMaxPrice);

    control->setWidth(txtMaxPrice_->right());
    // Measured in the strip: a control at 260 whose first field starts at 60 gives 320.
    lbPriceRight_ = control->x() + txtMinPrice_->x();
}

void HeaderControls::aniNavFilterTriangle(bool up) {
    if (const auto mark = viewWithTag(downMarkTag)) up ? UIUtil::aniVUp(mark) : UIUtil::aniVDown(mark);
}

void HeaderControls::tapSortHeader(Recognizer& tap) {
    toggleMenu(*tap.view(), ChoiceList::sortOrders(ListSort::count, choices_->lastSelectOrder, DropDownMenu::rowSize()),
               &HeaderChoices::lastSelectOrder);
}

void HeaderControls::tapWarehouse(Recognizer& tap) {
    const auto rows = ChoiceList::warehousesCalled(KQLanguage::get("DIRECT"), choices_->allowWarehouse,
                                                   choices_->lastSelectWarehouse, DropDownMenu::rowSize());
    toggleMenu(*tap.view(), rows, &HeaderChoices::lastSelectWarehouse);
}

// `chosen` points to the member of HeaderChoices that takes the index, so order and warehouse
// share this code. A tap while the keyboard is up only closes the keyboard, and one while a menu
// is open only closes the menu.
void HeaderControls::toggleMenu(View& control, const Ref<ChoiceList>& rows, int HeaderChoices::*chosen) {
    if (Keyboard::isShowing()) return endEditing();
    UIUtil::aniVDown(control.viewWithTag(downMarkTag));
    if (menu_->isOpen()) return removeSortView();
    // The index is stored first because the redraw reads the titles from the choices. The lambda
    // does not keep `control`, which that redraw removes from the strip.
    rows->onChoose = {this, [this, chosen](int index) {
                          (*choices_).*chosen = index;
                          updateOrderFilterWarehouses();
                          removeSortView();
                          onChange();
                      }};
    menu_->openBelow(*header_.ref(), rows);
}

void HeaderControls::removeSortView() {
    menu_->removeSortView();
}

void HeaderControls::finishPrice() {
    endEditing();
    const QString lower = txtMinPrice_->text(), upper = txtMaxPrice_->text();
    // Nothing is announced for an unchanged range. The comparison is by text, so "10" and "10.0"
    // count as different.
    if (lower == choices_->lastMinPrice && upper == choices_->lastMaxPrice) return;
    // A refused range stays in the fields while the choices keep the last accepted one, and
    // onChange is not called.
    if (PriceRange::wrongBound(lower, upper)) return (void)AlertUtils::error(KQLanguage::get("PRICE.NOT.VALIDATE"));
    choices_->lastMinPrice = lower;
    choices_->lastMaxPrice = upper;
    onChange();
}
