/*
 * Fills a cell of the filter list in one of two forms, an attribute group or the fold row. Both
 * start with newRow, which empties the cell, so a reused cell keeps nothing of its former row. The
 * cell changes no filter state itself: it works out what a tap means and hands that to the
 * delegate.
 */
#include "catalog/filter/cate_filter_table_view_cell.h"

#include "app/core/kq_language.h"
#include "toolkit/pictures/image_view.h"
#include "ui/style/decoration.h"

namespace {

constexpr auto valueStyle = "13,#CACACA";

}  // namespace

CateFilterTableViewCell::CateFilterTableViewCell(QRectF frame) : Cell(frame) {
    setSelectionStyle(SelectionStyle::None);
}

Ref<View> CateFilterTableViewCell::newRow() {
    content()->removeAllSubviews();
    const auto row = content()->addSubview(make<View>(bounds()));
    row->addLineDown();
    return row;
}

// `expansion` is the present state, so true offers to show less. The tap passes it on unchanged,
// and tapExpansionTableView turns it into the state that is wanted.
void CateFilterTableViewCell::showFoldRow(bool expansion) {
    const Ref<View> row = newRow();
    const auto label = row->addSubview(make<Label>(QRectF(0, 10, width(), 30)));
    label->setText(KQLanguage::get(expansion ? "LABEl.CATE.SHOW.LESS" : "LABEl.CATE.SHOW.MORE"));
    label->setCss("14,#9F9EA0,center");
    row->onTap(this, [this, expansion] { tapExpansionTableView(expansion); });
}

void CateFilterTableViewCell::tapExpansionTableView(bool expansion) {
    if (delegate_) delegate_->expansionTableView(!expansion);
}

// Both members must be set before the row is drawn: chosenText reads them at once, and closeTap
// again at a later tap.
void CateFilterTableViewCell::showGroup(const Json& group, const Json& attributeNames) {
    groupId_ = group.safeString("fi");
    attributeNames_ = attributeNames;

    const Ref<View> row = newRow();
    const auto name = row->addSubview(make<Label>(QRectF(10, 0, 120, height())));
    name->setText(group.safeString("fn"));
    name->setCss("13,#3B3B3B,line2");
    name->autoMaxWidth(120);

    if (const QString chosen = chosenText(); chosen.isEmpty())
        addAll(*row, name->right() + 10);
    else
        addChosenValues(*row, name->right() + 10, chosen);
    row->rtlChilds();
}

QString CateFilterTableViewCell::chosenText() const {
    QStringList names;
    for (const Json& chosen : attributeNames_)
        if (chosen.safeString("filterId") == groupId_) names.append(chosen.safeString("v"));
    // Without this, values with no text would leave stray commas: "Red", "" and "Blue" give
    // "Red,Blue". If nothing remains, showGroup draws the group as unchosen.
    names.removeAll("");
    return names.join(u',');
}

void CateFilterTableViewCell::addAll(View& row, double left) {
    const auto all = row.addSubview(make<Label>(QRectF(left, 10, width() - left - 30, 30)));
    all->setText(KQLanguage::get("ALL"));
    all->setCss(valueStyle);
    all->setAlignment(Alignment::Right);
    row.addArrow10();
}

void CateFilterTableViewCell::addChosenValues(View& row, double left, const QString& text) {
    const auto box = row.addSubview(make<View>(QRectF(left, 10, 0, 30)));
    box->setBorder(1, Decoration::hairlineColor);
    const auto values = box->addSubview(make<Label>(QRectF(2, 0, 0, 30)));
    values->setText(text);
    values->setCss(valueStyle);
    values->fitWidth();
    const double boxRight = width() - 15, iconWidth = 30;
    // Long text is cut so that the box fits between `left` and boxRight. With a cell width of 320
    // and `left` at 100, boxRight is 305 and the text gets at most 305 - 100 - 2 - 30 = 173.
    values->setWidth(std::min(values->width(), boxRight - left - values->x() - iconWidth));

    const auto clear = box->addSubview(
        make<ImageView>(QRectF(values->right(), 0, iconWidth, 30), Image::named("ic_deleteinfo"), ContentMode::Center));
    clear->setIdentifier("ClearAttribute" + groupId_);
    clear->onTap(this, &CateFilterTableViewCell::closeTap);
    box->setWidth(clear->right());
    box->setRight(boxRight);
    box->rtlChilds();
}

// Splits the chosen values of all groups: those of this group give their ids for removal, the
// others are kept in their order.
void CateFilterTableViewCell::closeTap() {
    if (groupId_.isEmpty() || !delegate_) return;
    Json kept = Json::list();
    QStringList removedIds;
    for (const Json& chosen : std::as_const(attributeNames_)) {
        if (chosen.safeString("filterId") == groupId_)
            removedIds.append(chosen.safeString("vi"));
        else
            kept.append(chosen);
    }
    delegate_->clearFilterAttribute(kept, removedIds);
}
