/*
 * Gives the payment tests a small screen to host the payment sheet and an unpaid order to pay on
 * it. SheetHost hands the sheet the answers a test has put into its fields and records what the
 * sheet reports back. hostOrder resets the demo order, opens the host and builds the sheet with
 * that host as its delegate. openRows uses the sheet, so it has to come after hostOrder.
 */
#pragma once

#include "demo/records/money.h"
#include "orders/order_record.h"
#include "payment/again/payment_view.h"
#include "tests/payment/payment_test.h"

// The least that a screen with a payment sheet is.
class SheetHost : public KelbViewController, public PaymentViewDelegate {
public:
    QString getPaymentPhoneNum() override { return phone; }
    Json getPaymentAppendInfo() override { return appendInfo; }
    void onPaymentSuccess(const Json& payResult) override { paid.append(payResult); }
    void onPaymentFail() override { ++failures; }
    // The comma notes the code first and then returns the gate, so a refused code is recorded too.
    bool isPaymentViewCanShow(const QString& payCode) override { return gateCodes.append(payCode), isGateOpen; }
    Ref<View> getPaymentControllerView() override { return view(); }

    QString phone;
    Json appendInfo;
    bool isGateOpen = true;
    QStringList gateCodes;
    QList<Json> paid;
    int failures = 0;
};

class SheetTest : public PaymentTest {
protected:
    static constexpr auto unpaidOrderId = "52010003";

    // The demo customer's unpaid order, which from now on was placed in pounds. `changes` are laid over its record.
    Json unpaidOrder(const Json& changes = Json::dict()) {
        shop.withState<DemoCustomers>([](DemoCustomers& customers) {
            DemoOrder& order = *customers.find(DemoCustomer::demoEmail)->orders.find(unpaidOrderId);
            order.state = DemoOrder::State::Unpaid;
            order.total = 71.3;
            order.currency = "GBP";
            order.address = Json{{"countries_iso_code_2", "IE"}};
        });
        // The changes go over the loaded reply, not into the shop's own order.
        return KQCloud::get(OrderRecord::loadPath, Json{{"orders_id", unpaidOrderId}}).result().merge(changes);
    }
    static QString inPounds() { return DemoCurrency::find("GBP")->format(71.3); }

    void hostOrder(const Json& changes = Json::dict()) {
        host = app.open<SheetHost>();
        sheet = PaymentView::withOrderJson(unpaidOrder(changes), host.ref());
    }
    void openRows() {
        sheet->showRepay();
        finishSliding();
    }
    void finishSliding() {
        app.settle();
        clock.advance(0.5);
    }

    // Null until hostOrder has run, which also tells a derived test whether an order is being
    // hosted.
    Weak<SheetHost> host;
    Weak<PaymentView> sheet;
};
