#include "payment/web/web_pay_handler.h"
#include "platform/net/cookies.h"
#include "routing/web/web_view_controller.h"
#include "tests/payment/payment_test.h"
#include "tests/support/https_front.h"

namespace {

// Over https cookies are kept and sent by other rules than in the tests of the payments.
class HttpsPayment : public PaymentTest {
protected:
    void startOverHttps() {
        HttpsFront::leadTo(shop);
        startAsCustomer(paying("USD"));
    }
    void expectPaid(const QStringList& methods) {
        app.open<KelbViewController>();
        QStringList paid;
        for (const QString& method : methods) {
            addToCart("1077");
            const Json record = KQCloud::get(shopcart("getCartResult")).result();
            Payment payment = Payment::ofCart(Json::dict(), record);
            payment.onPaid = [&](const Json&) { paid.append(method + ' ' + record["cart_amount"].toText()); };
            WebPayHandler::pay(method, payment);
            press("pay");
            app.waitForScreens();
        }
        EXPECT_EQ(paid.count(), methods.count());
        EXPECT_EQ(charges(), paid);
    }
};

TEST_F(HttpsPayment, ComesBackFromTheBankAndTheGatewayWithTheLogin) {
    startOverHttps();
    expectPaid({"webmoney", "ocean_webmoney"});
}

TEST_F(HttpsPayment, ComesBackWithItAlsoWhileAPageThatSheHasLeftAsksForTheSameAddress) {
    startOverHttps();
    const QString address = "https://api.shop.example/index.php?com=shopcart&t=providerReturn";
    shop.replyWith("/page", DemoReply::page("<script>setInterval(() => fetch('" + address +
                                            "', {credentials: 'include', mode: 'no-cors'}), 100)</script>"));
    app.open<WebViewController>("https://track.carrier.example/page");
    EXPECT_TRUE(eventually([&] { return shop.requests("shopcart", "providerReturn").count() > 0; }));
    expectPaid({"ocean_webmoney"});
}

TEST_F(HttpsPayment, ComesBackWithItAlsoWhileAnAdvertOnAPageOfTheShopAsksForTheSameAddress) {
    startOverHttps();
    const QString address = "https://api.shop.example/index.php?com=shopcart&t=providerReturn";
    for (const QString& way : {"fetch('" + address + "', {credentials: 'include', mode: 'no-cors'})",
                               "const frame = document.createElement('iframe'); frame.src = '" + address +
                                   "'; document.body.append(frame); frame.remove()",
                               "fetch('/tries', {mode: 'no-cors'}); top.location = '" + address + "'"}) {
        shop.replyWith("/advert", DemoReply::page("<script>setInterval(() => {" + way + "}, 100)</script>"));
        shop.replyWith("/article.html",
                       DemoReply::page("<iframe src='https://track.carrier.example/advert'></iframe>"));
        app.open<WebViewController>("https://www.shop.example/article.html");
    }
    EXPECT_TRUE(eventually([&] {
        return shop.requests("shopcart", "providerReturn").count() > 0 && shop.requests("/tries").count() > 1;
    }));
    expectPaid({"ocean_webmoney"});
}

TEST_F(HttpsPayment, ComesBackWithItAlsoWhileAProductsDescriptionAsksForTheSameAddress) {
    startOverHttps();
    const QString html =
        "<script>setInterval(() => fetch('https://api.shop.example/index.php?com=shopcart&t=providerReturn',"
        " {credentials: 'include', mode: 'no-cors'}), 100)</script>";
    app.open<WebViewController>("https://www.shop.example/")->webView()->loadHtml(html, "https://api.shop.example/");
    EXPECT_TRUE(eventually([&] { return shop.requests("shopcart", "providerReturn").count() > 0; }));
    expectPaid({"ocean_webmoney"});
}

TEST_F(HttpsPayment, AFrameOfTheBanksGetsALoginThatIsForFramesAlsoOnceAPageHasSetItAnew) {
    startOverHttps();
    app.open<KelbViewController>();
    QString session;
    for (QNetworkCookie cookie : Cookies::all())
        if (cookie.name() == DemoCall::sessionCookie) {
            session = cookie.value();
            cookie.setSecure(true);
            cookie.setSameSitePolicy(QNetworkCookie::SameSite::None);
            Cookies::set(cookie);
        }
    addToCart("1077");
    WebPayHandler::pay("ocean_webmoney",
                       Payment::ofCart(Json::dict(), KQCloud::get(shopcart("getCartResult")).result()));
    app.waitForScreens();
    const QString attributes = "Domain=shop.example; Secure; SameSite=None; Max-Age=3600";
    shop.replyWith("/renewed.html", DemoReply::page("Renewed").setCookie(DemoCall::sessionCookie, session, attributes));
    app.web().go("https://api.shop.example/renewed.html");
    clock.advance(61);
    shop.replyWith("/bank.html", DemoReply::page("<iframe src='https://api.shop.example/help/index.html'></iframe>"));
    app.web().go("https://pay.bank.example/bank.html");
    EXPECT_TRUE(eventually([&] { return shop.requests("/help/index.html").count() == 1; }));
    EXPECT_EQ(shop.requests("/help/index.html").last().cookie(DemoCall::sessionCookie), session);
}

// Her bank can then offer another way. It may keep its wish in an object of its own.
TEST_F(HttpsPayment, ABankThatAsksForAPasskeyIsRefusedWithinItsTime) {
    startOverHttps();
    app.open<KelbViewController>();
    addToCart("1077");
    WebPayHandler::pay("webmoney", Payment::ofCart(Json::dict(), KQCloud::get(shopcart("getCartResult")).result()));
    app.waitForScreens();
    for (const QString keys : {"[]", "new Set([{type: 'public-key', id: bytes}])"}) {
        shop.replyWith(
            "/login.html",
            DemoReply::page("<script>const bytes = new Uint8Array(32); class Wish { get challenge() { return "
                            "bytes } get timeout() { return 10000 } get allowCredentials() { return " +
                            keys +
                            " } } navigator.credentials.get({publicKey: new Wish})"
                            ".catch(error => { document.title = error.name })</script>"));
        app.web().go("https://pay.bank.example/login.html");
        EXPECT_TRUE(eventually([&] {
            const Json title = app.web().run("document.title");
            return title == "NotAllowedError" || title == "NotSupportedError";
        })) << qPrintable(keys);
    }
}

}  // namespace
