/*
 * Lays out one address row in two steps that have to agree: heightFor() works out the height for a
 * given width, and show() then fills a cell with the same parts. Both measure the detail text
 * through detailHeight(), so a change to the vertical layout belongs in both.
 */
#include "account/address/address_cell.h"

#include "app/core/kq_language.h"
#include "toolkit/text/label.h"
#include "toolkit/text/text_layout.h"

namespace {

constexpr double margin = 15;
constexpr double detailTop = 38;
constexpr double buttonsHeight = 40;
constexpr double bandHeight = 10;
constexpr double detailLineHeight = 1.2;

QString detailOf(const AddressRecord& address) {
    return address.parts().join(", ");
}

double detailHeight(const AddressRecord& address, double width) {
    return std::ceil(textSize(detailOf(address), Font(14), {width - 2 * margin, 1000}, detailLineHeight).height());
}

}  // namespace

double AddressCell::heightFor(const AddressRecord& address, double width) {
    // A detail text 34 high gives 38 + 34 + 40 + 10 = 122.
    return detailTop + detailHeight(address, width) + buttonsHeight + bandHeight;
}

void AddressCell::show(const AddressRecord& address, const Callback<>& onEdit, const Callback<>& onDelete) {
    const Ref<View> row = content();
    // The cell may still hold what an earlier show() drew for another address.
    row->removeAllSubviews();
    setIdentifier("Address" + address.id());
    row->addLabel({margin, 10, width() - 2 * margin, 24}, "b16,black", address.fullName());
    const auto detail = row->addLabel({margin, detailTop, width() - 2 * margin, detailHeight(address, width())},
                                      "14,#soft,line0", detailOf(address));
    detail->setLineHeight(detailLineHeight);

    // The width of 0 is a start only: the labels' styles ask for a fitted width.
    const QRectF button(margin, detail->bottom(), 0, buttonsHeight);
    if (address.isDefault()) row->addLabel(button, "13,#accent,fitWidth", KQLanguage::get("ADDRESS.DEFAULT"));
    const auto remove = row->addLabel(button, "13,#1f65c9,fitWidth30,center", KQLanguage::get("REMOVE"));
    remove->setIdentifier("AddressDelete" + address.id());
    remove->setRight(width());
    remove->onTap([onDelete] { onDelete(); });
    const auto edit = row->addLabel(button, "13,#1f65c9,fitWidth30,center", KQLanguage::get("EDIT"));
    edit->setIdentifier("AddressEdit" + address.id());
    // Its right edge is the left edge of the delete button, which must have its place by then.
    edit->setRight(remove->x());
    edit->onTap([onEdit] { onEdit(); });

    row->addSubview(make<View>(QRectF(0, height() - bandHeight, width(), bandHeight)))->setCss("#page");
    row->rtlChilds();
}
