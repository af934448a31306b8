/*
 * Checks what the customer sees and can do once an order is placed: the message, the banner, the
 * button to the order list, and what the payment's answer does to the session and the user. The
 * tests hand a made-up payment answer to showResult, which draws the view on a new BarePage, and
 * then read the screen, the page's counters or the requests the demo shop received. The last test
 * draws the view with no delegate at all.
 */
#include "account/service/contact_us_view_controller.h"
#include "app/core/app_session.h"
#include "checkout/success/place_order_success.h"
#include "tests/checkout/coupons/segment_test.h"
#include "tests/support/cut_off_texts.h"
#include "tests/support/heard.h"
#include "toolkit/screens/navigation_controller.h"

namespace {

class OrderSuccess : public SegmentTest {
protected:
    Ref<PlaceOrderSuccess> showResult(const Json& payResult) {
        const auto view = make<PlaceOrderSuccess>(payResult);
        show(view);
        return view;
    }
};

TEST_F(OrderSuccess, TheMessageIsTheBoletoNoteOrTheShopsOwnOrTheUsualOne) {
    const QString boleto = "Pague agora seu Boleto";
    // The first row has both a boleto flag and a shop message, and the boleto note wins. In the
    // third the flag is 2, which does not count, so the shop's text appears with its percent signs
    // untouched. A message of one blank counts as none.
    const std::pair<Json, QString> cases[] = {
        {{{"ocean_boleto", "1"}, {"display_msg", "Paid"}}, boleto},
        {{{"boleto", "1"}}, boleto},
        {{{"ocean_boleto", 2}, {"display_msg", "100% paid: %@ %s%n"}}, "100% paid: %@ %s%n"},
        {{{"display_msg", " "}}, "Your order has been placed."},
    };
    app.start();
    for (const auto& [payResult, message] : cases) {
        showResult(payResult);
        EXPECT_TRUE(app.seesPart(message));
    }
}

TEST_F(OrderSuccess, AGuestBecomesTheCustomerOfThePaymentButACustomerStaysWhoSheIs) {
    shop.acceptUnknownLogin();
    app.start();
    const auto heard = make<Heard>(QStringList{Notify::userLogined.name});
    IContext::getCtx()->session->payComments = "Ring twice";
    showResult({{"extra", Json{{"isNewEmail", 1}, {"payerEmail", "payer@shop.example"}}}});
    EXPECT_FALSE(user()->isLogined);
    EXPECT_EQ(user()->usermail, "payer@shop.example");
    EXPECT_EQ(IContext::getCtx()->session->payComments, "");

    // The first id logs the guest in as 7042, and the second must not replace her. The single name
    // heard over the whole test shows that neither the guest's answer nor 7099 announced a login.
    showResult({{"userid", "7042"}});
    showResult({{"userid", "7099"}});
    EXPECT_EQ(user()->userId.get(), "7042");
    EXPECT_EQ(heard->names.size(), 1);
}

TEST_F(OrderSuccess, ThePurchaseIsReportedOnlyFromTheLiveShopAndOutsideDebugRuns) {
    app.start();
    // The rows hold debug level, beta host and expected reports. The count starts at 0 in each
    // round because showResult opens a new page.
    for (const auto& [debugLevel, host, reports] : {std::tuple{0, 0, 1}, {1, 0, 0}, {0, 1, 0}}) {
        IContext::getCtx()->ENVS_DEBUG_APP_LEVEL = debugLevel;
        IContext::getCtx()->ENVS_HOST_BETA_USE = host;
        showResult(Json::dict());
        EXPECT_EQ(bare->reports, reports);
    }
}

TEST_F(OrderSuccess, TheBannerGrowsTheViewAndOpensItsLinkAndIsLeftOutWithoutItsPicture) {
    app.start();
    const auto view = showResult(Json::dict());
    // The code comes from BarePage::getPaymentMethod, by way of the delegate.
    EXPECT_EQ(shop.requests(shopcart("afterSuccessPayed")).last().param("payCode"), "sofort");
    const auto banner = app.find("PayedBanner");
    ASSERT_TRUE(banner);
    EXPECT_NEAR(banner->width() / banner->height(), 2.5, 0.01);
    app.tap(banner);
    EXPECT_FALSE(app.top<BarePage>());

    app.waitForScreens();
    shop.reply(shopcart("afterSuccessPayed"), success({{"imgUrl", shop.address("images", "/missing.png")}}));
    // Without its picture the view is shorter by the banner and a further 20.
    EXPECT_NEAR(showResult(Json::dict())->height(), view->height() - banner->height() - 20, 1);
}

TEST_F(OrderSuccess, TheButtonOpensTheOrderListOrGoesBackToIt) {
    startAsCustomer();
    Ref<ViewController> list;
    // The first round opens the list and remembers it. The second starts above that list and must
    // end on the same object, not on a second copy.
    for (int round = 0; round < 2; ++round) {
        showResult(Json::dict());
        app.tap(text("VIEW.ORDER.LIST"));
        app.waitForScreens();
        if (!list) list = app.top();
        EXPECT_EQ(app.top(), list);
    }
    EXPECT_EQ(list->className(), "MyOrdersViewController");

    // What she is writing above it stays.
    app.open<ContactUsViewController>();
    app.type("ContactMessage", "Hello");
    showResult(Json::dict());
    app.tap(text("VIEW.ORDER.LIST"));
    app.waitForScreens();
    EXPECT_EQ(app.top()->className(), list->className());
    // Returning to the first list would have closed the contact screen lying above it, so another
    // list of the same class is expected.
    EXPECT_NE(app.top(), list);
}

TEST_F(OrderSuccess, WithoutAPageItShowsWholeInEveryDirection) {
    for (const QString language : {"en-GB", "de-DE", "ar-AR"}) {
        const StartOptions options = {.userDefaults = {{UserKey::language, language}}};
        language == u"en-GB" ? app.start(options) : app.restart(options);
        const Json payResult = {{"ocean_boleto", language == u"de-DE"}};
        app.open<KelbViewController>()->containerView()->addSubview(make<PlaceOrderSuccess>(payResult))->drawIt();
        app.keepPicture("success-" + language);
        app.settle();
        EXPECT_EQ(cutOffTexts(), QStringList());
        // With no delegate to ask, the payment code is sent empty.
        EXPECT_EQ(shop.requests(shopcart("afterSuccessPayed")).last().param("payCode"), "");
    }
}

}  // namespace
