/*
 * Lists the accessories offered with a product and tells which of them are ticked. updateAccNode()
 * builds all rows anew from a record, so ticks are kept by id outside the rows and survive it.
 * Taps are gathered in ownTicks_ through each row's onCheck, and ofChecked() reads the answer from
 * the rows themselves.
 */
#include "product/options/unbeat_package_view.h"

#include "app/core/kq_language.h"
#include "product/options/accessory_row.h"
#include "toolkit/text/label.h"
#include "ui/style/decoration.h"
#include "ui/widgets/ui_util.h"

UnbeatPackageView::UnbeatPackageView(const Json& node, bool isAddCartMode)
    : View(QRectF(0, 0, Decoration::screenWidth(), 0)), isAddCartMode_(isAddCartMode) {
    updateAccNode(node);
}

void UnbeatPackageView::updateAccNode(const Json& node) {
    removeAllSubviews();
    rows_.clear();
    if (!node.isDict()) return setHeight(0);

    const double top = isAddCartMode_ ? 0 : 15;
    isAddCartMode_ ? addLine(0) : addGrayBandNoTopLine(0);
    addLabel({10, top, width() - 20, 40}, "14,black", KQLanguage::get("UNBEATABLE.PACKAGE"))->rtlToParent();

    double y = top + 30;
    for (const Json& accessory : node["accesoryProducts"]) {
        const auto row = addSubview(make<AccessoryRow>(accessory, !isAddCartMode_));
        row->setY(y);
        y = row->bottom();
        const QString id = row->attrId();
        const bool isBound = accessory.safeIntKeyPath("is_bind") == 1;
        // Her own tap wins, then the ids from setCheckedAttrIds(), then is_bind. A row with
        // is_bind 1 whose id is not among those ids is therefore unticked, unless she ticked it
        // afterwards.
        row->setToChecked(ownTicks_.value(id, parentCheckedAttrIds_ ? parentCheckedAttrIds_->contains(id) : isBound));
        row->onCheck = {this, [this, id](bool checked) { ownTicks_[id] = checked; }};
        if (!rows_.isEmpty()) UIUtil::addLine(row, 0, 50)->rtlToParent();
        rows_.append(row);
    }
    resizeHightToFitSubviews();
    if (!isAddCartMode_) addLine(height() - Decoration::hairline());
}

void UnbeatPackageView::setCheckedAttrIds(const QStringList& ids) {
    parentCheckedAttrIds_ = ids;
    // Earlier taps are dropped, or they would override the new ids at the next updateAccNode().
    ownTicks_.clear();
    for (const auto& row : std::as_const(rows_)) row->setToChecked(ids.contains(row->attrId()));
}

QStringList UnbeatPackageView::ofChecked(const char* key) const {
    QStringList texts;
    for (const auto& row : rows_)
        if (row->isChecked()) texts.append(row->accessory()[key].toText());
    return texts;
}
