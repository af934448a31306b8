/*
 * Lists payment methods as tappable rows of equal height in a popup. The constructor sizes the
 * view from the number of codes, then walks SheetMethod::all(), so the rows follow the order of
 * that table and not that of the codes. addRow draws one row, and a tap on it flashes the row
 * before the method goes out through onChoose.
 */
#include "payment/again/sheet_rows.h"

#include "app/core/kq_language.h"
#include "checkout/methods/pay_method.h"
#include "checkout/page/place_order_segment_view.h"
#include "payment/again/sheet_method.h"
#include "platform/queues/main_queue.h"
#include "toolkit/controls/html_label.h"
#include "ui/style/decoration.h"

namespace {

constexpr double rowHeight = 60;
constexpr double textLeft = 80;
constexpr auto lineColor = "#cdcdce";

void aniRow(const Ref<View>& row) {
    row->setCss("#rule");
    MainQueue::after(0.3, row.get(), [row = row.get()] { row->setBackground({}); });
}

}  // namespace

SheetRows::SheetRows(QRectF room, const QStringList& codes, const Json& tips) : ScrollView(room) {
    setIdentifier("PaymentPopContainer");
    // Three codes ask for 180. In a room of 400 the view is 180 high and stands still, in a room
    // of 150 it is 150 high and scrolls.
    setHeight(std::min(room.height(), rowHeight * codes.size()));
    setContentSize({width(), rowHeight * codes.size()});
    setScrollEnabled(contentSize().height() > height());

    const auto line = addLine(0, 0, width(), Decoration::hairline(), lineColor);
    // With PayPal among the codes the first row starts at the very top, over the hairline,
    // otherwise right below it.
    double y = codes.contains(PayMethod::paypal) ? 0 : line->bottom();
    for (const SheetMethod& method : SheetMethod::all()) {
        if (!codes.contains(method.code)) continue;
        // Rows are picked by code, but the tips are keyed by gateCode.
        addRow(y, method, tips.safeString(method.gateCode));
        y += rowHeight;
    }
}

void SheetRows::addRow(double y, const SheetMethod& method, const QString& tip) {
    const auto row = addSubview(make<View>(QRectF(0, y, width(), rowHeight)));
    row->setIdentifier(method.identifier);
    addIconBox(*row, {15, 0, 50, rowHeight}, "ic_paymentMethod_" + method.code, {50, 30});
    row->addLine(textLeft, rowHeight - Decoration::hairline(), width() - 70, Decoration::hairline(), lineColor);

    QString html = KQLanguage::get(PayMethod::find(method.code)->tipKey);
    if (!tip.isEmpty()) html += format(" <font color='#ff0000' size='14'>%@</font>", tip);
    addHtmlLabel(*row, {textLeft, 0, width() - textLeft - 15, rowHeight}, "18,#soft,line2", html);
    row->addArrow10();
    // The handler keeps a reference to the method, so what SheetMethod::all() returns has to
    // outlive the rows.
    row->onTap(this, [this, row = row.get(), &method] {
        aniRow(row);
        onChoose(method);
    });
    row->rtlChilds();
}
