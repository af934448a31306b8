#include "payment/web/web_pay_handler.h"
#include "tests/payment/payment_test.h"
#include "tests/support/https_front.h"

namespace {

using HttpsPayment = PaymentTest;

// Over https cookies are kept and sent by other rules than in the tests of the payments.
TEST_F(HttpsPayment, ComesBackFromTheBankAndTheGatewayWithTheLogin) {
    HttpsFront::leadTo(shop);
    startAsCustomer(paying("USD"));
    app.open<KelbViewController>();
    QStringList paid;
    for (const QString method : {"webmoney", "ocean_webmoney"}) {
        addToCart("1077");
        const Json record = KQCloud::get(shopcart("getCartResult")).result();
        Payment payment = Payment::ofCart(Json::dict(), record);
        payment.onPaid = [&](const Json&) { paid.append(method + ' ' + record["cart_amount"].toText()); };
        WebPayHandler::pay(method, payment);
        press("pay");
        app.waitForScreens();
    }
    EXPECT_EQ(paid.count(), 2);
    EXPECT_EQ(charges(), paid);
}

}  // namespace
