/*
 * Lists one warehouse's shipping methods as rows and reports the tapped one. drawIt sizes the list
 * by the number of methods and has drawRow go through the codes in the given order. drawRow splits
 * a text into name and price and marks the current method. tapRowView moves the mark and closes
 * the sheet, and onShipChange is told after that.
 */
#include "checkout/shipping/select_shipment_view_controller.h"

#include "app/core/kq_language.h"
#include "checkout/page/place_order_segment_view.h"
#include "toolkit/controls/html_label.h"
#include "toolkit/lists/scroll_view.h"
#include "toolkit/overlays/form_sheet.h"
#include "ui/drawer/rtl_helper.h"

namespace {

constexpr double sheetWidth = 300;
constexpr double titleHeight = 40;
constexpr double rowHeight = 60;

QString priceLine(QString priceAndTime) {
    // "Free&5 days)" becomes "Free" in green and "5 days" after it; without an & the text comes
    // back plain, less its closing brackets.
    const QStringList pieces = priceAndTime.remove(u')').split(u'&');
    if (pieces.size() < 2) return priceAndTime;
    return format("<font color='%@' size='14'>%@</font> & %@", pieces[0].contains(u"Free") ? "#5abf41" : "#f23d1f",
                  pieces[0], RTLHelper::timeAfterPrice(pieces[1]));
}

}  // namespace

SelectShipmentViewController::SelectShipmentViewController(const Json& ships, const QString& chosenCode,
                                                           const QString& warehouse, const QString& title,
                                                           const QString& orderList)
    : ships_(ships),
      def_(chosenCode),
      warehouse_(warehouse),
      title_(title.isEmpty() ? KQLanguage::get("LABEL.SELSHIPMENT.TITLE") : title),
      orderedShips_(orderList.isEmpty() ? ships.keys() : orderList.split(u',')) {}

void SelectShipmentViewController::viewDidLoad() {
    ViewController::viewDidLoad();
    drawIt();
}

void SelectShipmentViewController::drawIt() {
    view()->setBackground(Qt::white);
    const double listHeight = ships_.count() * rowHeight;
    const auto container = view()->addSubview(make<View>(QRectF(0, 0, sheetWidth, titleHeight + listHeight)));
    container->addLabel({10, 8, sheetWidth - 20, 24}, "b18,#000000", format("✈ %@", title_));
    container->addLine(titleHeight);

    const auto scroller = container->addSubview(make<ScrollView>(QRectF(0, titleHeight, sheetWidth, listHeight)));
    for (const QString& code : orderedShips_) drawRow(*scroller, code);
    scroller->setContentSize({sheetWidth, listHeight});
}

void SelectShipmentViewController::drawRow(View& list, const QString& code) {
    const QStringList parts = ships_.safeString(code).split(" (");
    // Exactly one " (" is needed: "Express ($5&3 days)" gives two parts, while an empty text gives
    // one and gets no row.
    if (parts.size() != 2) return;

    // Counts drawn rows only, so a skipped code leaves no gap.
    const auto row = list.addSubview(make<View>(QRectF(0, rowCount_++ * rowHeight, sheetWidth, rowHeight)));
    row->setIdentifier("Ship-" + code);
    addHtmlLabel(*row, {5, 5, sheetWidth - 10, 50}, "14,#000000,line2,lh1.2",
                 format("%@<br><font color='#aaaaaa' size='14'>%@</font>", parts[0], priceLine(parts[1])));
    if (code == def_) mark_ = row->addIcon("icn_detailCheck", {sheetWidth - 30, 23, 18, 13});
    if (rowCount_ != ships_.count()) row->addLineDown();
    row->onTap(this, [this, row = row.get(), code] { tapRowView(*row, code); });
    row->rtlChilds();
}

void SelectShipmentViewController::tapRowView(View& row, const QString& code) {
    // A second tap while the sheet is closing would answer twice.
    if (std::exchange(isAnswered_, true)) return;
    if (mark_) mark_->removeFromSuperview();
    mark_ = row.addIcon("icn_selected", {sheetWidth - 50, 10, 40, 40});
    // The row's children were mirrored when it was drawn; this later icon has to be mirrored by
    // itself.
    mark_->rtlToParent();
    // The callback and the warehouse are copied, because they are used after the sheet has closed.
    FormSheet::closeSheetOf(this, true, [tell = onShipChange, code, warehouse = warehouse_] { tell(code, warehouse); });
}
