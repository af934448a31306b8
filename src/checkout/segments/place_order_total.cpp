/*
 * Stacks the amounts of an order as rows, built anew from PriceLine with each record, and can add
 * a memo field beneath them. As a record clears all the rows, the memo field has to be drawn after
 * it and drawn again after the next.
 */
#include "checkout/segments/place_order_total.h"

#include "analytics/kq_analytics.h"
#include "app/core/app_session.h"
#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "checkout/segments/price_line.h"
#include "toolkit/text/text_view.h"
#include "ui/style/decoration.h"

void PlaceOrderTotal::drawIt() {
    setBackground(Qt::white);
    const auto header = addHeader("ic_order_totals.png", KQLanguage::get("ORDER.TOTAL"));
    header->addLineUp();
    header->rtlChilds();
    contents_ = addSubview(make<View>(QRectF(0, header->bottom(), width(), 0)));
    addLineToBottomPinned();
}

void PlaceOrderTotal::onNewPlaceOrderJson() {
    contents_->removeAllSubviews();
    // The grand total is not part of allOf and is put last here. Each row is mirrored here because
    // addTo leaves that to its caller.
    for (const PriceLine& line : PriceLine::allOf(record()) + QList{PriceLine::grandTotalOf(record())})
        line.addTo(*contents_)->rtlChilds();
    contents_->reorderSubviews();
    setHeight(contents_->bottom() + 5);
}

void PlaceOrderTotal::drawMemoInput() {
    // Read before txtCartMemo_ is replaced, so that her text carries over to the new field. If it
    // is empty, the session's payComments is used.
    const QString typed = getPaymentMemo();
    const auto row = contents_->addSubview(make<View>(QRectF(0, 0, width(), 35)));
    txtCartMemo_ = row->addSubview(make<TextView>(QRectF(10, 0, width() - 20, 35)));
    txtCartMemo_->border(Decoration::hairline(), Decoration::hairlineColor, 8);
    txtCartMemo_->setIdentifier("OrderMemo");
    txtCartMemo_->setFont(Font(14));
    txtCartMemo_->setColor({0xaa, 0xaa, 0xaa});
    txtCartMemo_->setPlaceholder(KQLanguage::get("CART.LEAVE.MSG"));
    txtCartMemo_->setText(typed.isEmpty() ? IContext::getCtx()->session->payComments : typed);
    txtCartMemo_->capitals = Capitals::None;
    txtCartMemo_->onBegin = [] { KQAnalytics::logEvent("Place_OrderV5", "Leave_Message"); };
    contents_->reorderSubviews();
    setHeight(contents_->bottom() + 10);
}

QString PlaceOrderTotal::getPaymentMemo() const {
    return txtCartMemo_ ? txtCartMemo_->text() : QString();
}
