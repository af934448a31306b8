/*
 * Covers the coupon and points segment of the place-order page and the chooser that opens from its
 * row. Some tests show the segment by itself on `bare`, others go through a whole checkout as
 * guest or customer. A code, card or number of points is sent to the shop's cart, and the record
 * that comes back decides the row, the cancel button and the total. The cart keeps its state
 * through a test, so totals are compared with one taken earlier, and prepared replies must be in
 * place before the tap that needs them.
 */
#include "checkout/coupons/place_order_coupon_points.h"
#include "checkout/coupons/place_order_use_coupon_view_controller.h"
#include "platform/device/device.h"
#include "promotions/hot_coupons_view_controller.h"
#include "tests/checkout/coupons/segment_test.h"
#include "tests/support/cut_off_texts.h"
#include "tests/support/view_search.h"
#include "toolkit/screens/navigation_controller.h"
#include "toolkit/text/text_field.h"

namespace {

constexpr auto listPath = "/index.php?com=customer&t=coupon";

class Coupons : public SegmentTest {
protected:
    // The reload fetches the cart's record and hands it to the segment, so the cart must be filled
    // before this is called.
    void showSegment() {
        show(make<PlaceOrderCouponPoints>());
        bare->reloadPlaceOrderWithHUD();
    }
    void openChooser() {
        startAsCustomer();
        showSegment();
        app.tap("CouponRow");
        app.waitForScreens();
    }
    // Whole cents can be compared exactly: a product such as 1998.9999 is rounded to 1999.
    int cents() { return qRound(bare->record.amount() * 100); }
    static Json couponNamed(const QString& name) { return success(Json::list({Json{{"coupon_name", name}}})); }
};

TEST_F(Coupons, OneRowShowsByItsPrecedence) {
    // An applied coupon comes before used points, and those before what is available. A missing
    // number reads as 0, a count may come as text, line breaks shrink to a space and tags are
    // removed. Cancel is offered when a coupon or points are in use.
    const struct {
        Json record;
        bool isLoggedIn;
        QString row;
        bool cancels;
    } cases[] = {
        {{{"coupon_code", "A1"}, {"coupon_description", "5% off\r\n shoes"}, {"used_points", 7}},
         true,
         "5% off shoes",
         true},
        {{{"coupon_code", "A1"}}, false, "Using A1", true},
        {{{"used_points", 7}, {"userpoints", 120}, {"couponCount", 2}}, true, "Points used: 7", true},
        {{{"userpoints", 120}}, false, "120 points & 0 coupon(s) available", false},
        {{{"couponCount", "2"}}, true, "0 points & 2 coupon(s) available", false},
        {{{"cart_products_num", 2}}, false, "Enter coupon code", false},
        {{{"coupon_promo_tips", "<b>100%</b> soon"}}, true, "100% soon", false},
    };
    // The comma makes sure that the app has started before the segment is made.
    const auto segment = (app.start(), make<PlaceOrderCouponPoints>());
    show(segment);
    for (const auto& [record, isLoggedIn, row, cancels] : cases) {
        // Set before the record is handed over, as the row is chosen when the record arrives.
        user()->isLogined = isLoggedIn;
        bare->onPlaceOrderJsonUpdate(record);
        EXPECT_TRUE(app.sees(row));
        EXPECT_EQ(bool(app.sees(text("CANCEL"))), cancels) << row.toStdString();
        EXPECT_EQ(segment->height(), row == u"Enter coupon code" ? 115 : 100) << row.toStdString();
    }
}

TEST_F(Coupons, AGuestsCodeOutlivesANewRecordAndARefusalAndIsAppliedByReturnOrUse) {
    startAsGuest();
    showSegment();
    const int full = cents();
    // With an empty field, Use puts the cursor there and sends nothing, which the check on
    // setCartCoupon below confirms.
    app.tap("GuestCouponUse");
    EXPECT_TRUE(app.find<TextField>("GuestCouponCode")->isEditing());
    app.type("GuestCouponCode", "WELCOME1");
    bare->reloadPlaceOrderWithHUD();
    EXPECT_TRUE(app.find<TextField>("GuestCouponCode")->isEditing());
    EXPECT_TRUE(shop.requests(shopcart("setCartCoupon")).isEmpty());

    app.pressReturn();
    EXPECT_TRUE(app.sees("We do not know this coupon code."));
    app.tap(text("OK"));
    // Typing adds to what is there: the refused WELCOME1 has stayed in the field and becomes
    // WELCOME10.
    app.type("GuestCouponCode", "0");
    shop.hold(shopcart("setCartCoupon"));
    app.tap("GuestCouponUse");
    // The count is 1 while the answer is held and must return to 0 when it comes.
    EXPECT_EQ(bare->runningChanges, 1);
    shop.recover();
    EXPECT_TRUE(app.seesPart("10% off your order"));
    EXPECT_LT(cents(), full);
    EXPECT_EQ(bare->runningChanges, 0);
}

TEST_F(Coupons, ACodeThatIsOnlyTypedIsAppliedBeforeAGuestPaysAndSheAgreesToTheNewTotal) {
    checkOutAsGuest();
    const QString full = shownTotal();
    // Places the order and expects that no payment has been started since the test began, so it
    // fits just the attempts before the guest has seen the new total.
    const auto placeOrderUntold = [&] {
        placeOrder();
        EXPECT_TRUE(shop.requests(shopcart("setExpressCheckout")).isEmpty());
    };
    choose("paypal");
    app.type("GuestCouponCode", "WELCOME1");
    placeOrderUntold();
    EXPECT_TRUE(app.sees("We do not know this coupon code."));
    app.tap(text("OK"));
    app.type("GuestCouponCode", "0");
    shop.fail(shopcart("setCartCoupon"), 503);
    placeOrderUntold();
    EXPECT_TRUE(app.sees(text("MSG.ANSWER.LOST")));
    EXPECT_EQ(shownTotal(), full);
    shop.recover();

    // The code works now, but the total has changed under her hand, so this attempt stops and the
    // next one pays the reduced amount.
    placeOrderUntold();
    const QString reduced = shownTotal();
    EXPECT_NE(reduced, full);
    placeOrder();
    app.waitForScreens();
    app.web().tap("#pay");
    app.waitForScreens();
    EXPECT_EQ(charges(), QStringList{"paypal " + reduced});
}

TEST_F(Coupons, ACodeThatTakesNothingOffKeepsNoGuestFromPaying) {
    checkOutAsGuest();
    const QString full = shownTotal();
    choose("paypal");
    // Refusing the payment leaves the page open, so that further attempts can be counted on it.
    shop.reply(shopcart("setExpressCheckout"), refusal("Closed."));
    const auto tries = [&] { return shop.requests(shopcart("setExpressCheckout")).count(); };
    app.type("GuestCouponCode", "  ");
    placeOrder();
    ASSERT_EQ(tries(), 1);
    // Four ways for a code to bring nothing: no result, an empty one, the unchanged record and a
    // refusal. The first attempt tries the code and stops; the second must go on to payment at the
    // old total.
    for (const Json& nothing :
         {success(), success(Json::dict()), success(page->record().json), refusal("Only for customers.")}) {
        shop.reply(shopcart("setCartCoupon"), nothing);
        app.type("GuestCouponCode", "WELCOME10");
        const auto before = tries();
        placeOrder();
        EXPECT_EQ(tries(), before);
        if (app.sees("Only for customers.")) app.tap(text("OK"));
        placeOrder();
        EXPECT_EQ(tries(), before + 1) << nothing.serialize().constData();
        EXPECT_EQ(shownTotal(), full);
    }
}

TEST_F(Coupons, AGuestWhoSignsUpAtTheCheckoutPaysTheTotalThatSheSaw) {
    startAsGuest();
    const Json address{{"is_shopcart", 1},     {"first_name", "Lena"}, {"last_name", "Okonkwo"}, {"country_id", 784},
                       {"zone_name", "Dubai"}, {"city", "Dubai"},      {"address", "Dune 7"},    {"postcode", "00000"}};
    ASSERT_TRUE(KQCloud::get("/index.php?com=customer&t=saveCustomerAddress", address).isOK());
    // Address and shipping go into the cart before the page opens, so the total she sees includes
    // them and must still hold after the sign-up.
    const Json gulfMail{{"warehouse", "CN"}, {"shipcode", "mid_east_dt_mail"}};
    ASSERT_TRUE(KQCloud::get(shopcart("setCartShipment"), gulfMail).isOK());
    openPage();
    const QString full = shownTotal();
    app.type("GuestCouponCode", "WELCOME10");
    app.tap("GuestCouponUse");
    const QString reduced = shownTotal();
    EXPECT_NE(reduced, full);

    choose("braintree");
    placeOrder();
    app.tap(text("LABEL.WELCOME.SIGNUP"));
    app.type("SignupMail", "lena@shop.example");
    app.type("SignupPass", "secret-1");
    app.type("SignupRepass", "secret-1");
    app.tap("SignupSubmit");
    // Behind the greeting comes the news of her welcome coupon.
    clock.advance(5);
    app.tap(text("OK"));
    ASSERT_TRUE(app.top<PlaceOrderViewController>());
    EXPECT_EQ(shownTotal(), reduced);
    // Shows that the guest's code had moved into her account's cart: cancelling it brings back the
    // full total.
    app.tap("CouponCancel");
    EXPECT_EQ(shownTotal(), full);
    // Her own, which takes off a tenth too, and two that are for everybody.
    app.tap("0 points & 3 coupon(s) available");
    app.tap("App welcome");
    EXPECT_EQ(shownTotal(), reduced);
}

TEST_F(Coupons, PointsAndACouponComeOffTheTotalAndCancelTakesTheCouponFirst) {
    openChooser();
    const int full = cents();
    EXPECT_EQ(app.find("PointsBalance")->shownText(), "320");
    app.tap("PointsUse");
    EXPECT_TRUE(app.sees(text("MSG.NEED.POINTS.NUM")));
    app.type("PointsField", "1450\n");
    EXPECT_TRUE(app.seesPart("You can use up to"));
    app.tap(text("OK"));
    // The backspace turns 1450 into 145, which is within the limit. A point is worth a cent here,
    // so 145 cents come off.
    app.type("PointsField", "\b\n");
    EXPECT_EQ(cents(), full - 145);

    app.tap("CouponRow");
    app.waitForScreens();
    EXPECT_TRUE(app.sees("Using:145"));
    EXPECT_TRUE(app.sees("Orders over $15"));
    app.tap("MIA3OFF");
    // Tells the shop to leave the points in place; 145 and 300 cents then come off together.
    EXPECT_EQ(shop.requests(shopcart("setCartCoupon")).last().param("clearCode"), "0");
    EXPECT_EQ(cents(), full - 145 - 300);

    // The first cancel takes the coupon and leaves the points, the second takes the points.
    app.tap("CouponCancel");
    EXPECT_EQ(cents(), full - 145);
    app.tap("CouponCancel");
    EXPECT_EQ(cents(), full);
}

TEST_F(Coupons, AGiftCardComesOffWhatIsChargedForOneOrderOnly) {
    startAsCustomer({.userDefaults = {{UserKey::currency, "EUR"}}});
    openPage();
    const double full = page->record().amount();
    app.tap("CouponRow");
    app.tap(text("MY.GIFT.CARDS"));
    app.tap("GC-7K2M-9QX4");
    app.tap("CouponUse");
    app.waitForScreens();
    // The card is worth US$20.00 in the dollar test below, which comes to 18.40 in euros.
    EXPECT_EQ(textsIn(app.find("Total-GIFT.CARD.DISCOUNT")).value(1), "-€18.40");
    EXPECT_NEAR(page->record().amount(), full - 18.4, 0.001);

    const QString shown = shownTotal();
    kits.answer("card.form", "any-nonce");
    kits.always("card.deviceData", "x");
    choose("braintree");
    placeOrder();
    clock.advance(2);
    EXPECT_EQ(charges(), QStringList{"braintree " + shown});
    const Json order = KQCloud::get("/index.php?com=customer&t=orderListAndDetail").rows().at(0)["orderInfo"];
    EXPECT_EQ(order.safeString("format_gift_discount"), "-€18.40");
    addToCart("1005");
    // The order has used the card up, so the shop must refuse it for the next cart.
    const Json again = KQCloud::get(shopcart("setCartCoupon"), Json{{"coupon_code", "GC-7K2M-9QX4"}});
    EXPECT_EQ(again.errorMsg(), "This gift card has been used.");
}

TEST_F(Coupons, AGuestLogsInBeforeSheChoosesAGiftCard) {
    checkOutAsGuest();
    app.type("GuestCouponCode", "WELCOME10");
    app.tap("GuestCouponUse");
    app.tap("CouponRow");
    app.tap(text("MY.GIFT.CARDS"));
    logInOnScreen();
    app.tap("GC-7K2M-9QX4");
    app.waitForScreens();
    // Read from the shop after the login, because the chooser must now show the customer's limits
    // and not those of the guest who opened it.
    const PlaceOrderRecord order{KQCloud::get(shopcart("getCartResult")).result()};
    EXPECT_EQ(app.find("PointsBalance")->shownText(), "320");
    EXPECT_TRUE(app.sees(format("Max : %i", order.usePointsMax()))) << order.usePointsMax();
    app.tap("CouponUse");
    app.waitForScreens();
    ASSERT_TRUE(app.top<PlaceOrderViewController>());
    EXPECT_EQ(textsIn(app.find("Total-GIFT.CARD.DISCOUNT")).value(1), "-US$20.00");
    EXPECT_EQ(shownTotal(), KQCloud::get(shopcart("getCartResult")).result().safeString("cart_amount"));
}

TEST_F(Coupons, AfterAChangeWhoseAnswerIsLostOrNotWaitedForThePageGetsTheTrueTotalBeforeItIsPaid) {
    checkOutAsCustomer();
    const QString full = shownTotal();
    shop.hold(shopcart("setCartCoupon"));
    app.tap("CouponRow");
    app.tap("MIA3OFF");
    // Leaves the chooser while the answer is held, so the page cannot get the new total from the
    // chooser and has to learn it otherwise.
    app.tap("TopBackBtn");
    app.waitForScreens();
    shop.recover();
    app.settle();
    const QString reduced = PlaceOrderRecord{KQCloud::get(shopcart("getCartResult")).result()}.cartAmount();
    EXPECT_NE(reduced, full);
    EXPECT_EQ(shownTotal(), reduced);

    // Unlike a failure, this lets the shop make the change and loses the answer, so the page must
    // ask for the record again to show the right total.
    shop.cutShort(shopcart("unsetCartCoupon"));
    app.tap("CouponCancel");
    EXPECT_EQ(shownTotal(), full);

    shop.cutShort(shopcart("setCartCoupon"));
    app.tap("CouponRow");
    app.tap("MIA3OFF");
    app.waitForScreens();
    EXPECT_EQ(shownTotal(), reduced);
}

TEST_F(Coupons, ARowIsNotAppliedUnderTheKeyboardNorTwiceAndAHotCouponOnlyFillsTheField) {
    startAsCustomer({.device = [](Device& device) { device.screenKeyboardHeight = 100; }});
    app.open<PlaceOrderUseCouponViewController>(Json{{"use_points_max", 85}});
    EXPECT_TRUE(app.sees("Max : 85"));
    shop.reply(shopcart("setCartCoupon"), refusal("Not today."));
    app.type("CouponField", "X");
    // The first tap merely closes the keyboard, the second sends the code and is refused, and the
    // third must not send it again. The single request counted at the end covers all three.
    app.tap("$3 OFF");
    EXPECT_FALSE(TextInput::current());
    app.tap("$3 OFF");
    app.tap(text("OK"));
    app.tap("$3 OFF");

    app.tap(text("HOT.COUPONS"));
    app.waitForScreens();
    // Calls the handler as a choice in that list would; the code goes into the field without a
    // request.
    app.top<HotCouponsViewController>()->onSelCoupon()("HOT5");
    IContext::getCtx()->rootNavController->pop(false);
    EXPECT_TRUE(app.sees("HOT5"));
    EXPECT_EQ(shop.requests(shopcart("setCartCoupon")).count(), 1);
}

TEST_F(Coupons, ADropshipperCannotUsePointsAndAFailedListStillTakesACode) {
    startAsCustomer();
    user()->isDropshipUser = true;
    shop.fail(listPath, 503);
    QString used;
    app.open<PlaceOrderUseCouponViewController>(Json::dict())->setOnUsed([&](const QString& code) { used = code; });
    app.tap(text("DROPSHIP.NO.POINTS"));
    // For other customers an empty field brings a message here; a dropshipper gets neither that
    // nor the cursor.
    app.tap("PointsUse");
    EXPECT_FALSE(TextInput::current());
    EXPECT_FALSE(app.sees(text("MSG.NEED.POINTS.NUM")));
    app.type("CouponField", "welcome10\n");
    EXPECT_EQ(used, "welcome10");
}

TEST_F(Coupons, AFailedPageIsAskedForAgainAndAnExchangeOfPointsStartsTheListAnew) {
    openChooser();
    shop.fail(listPath, 503);
    app.scrollToEnd("CouponList");
    shop.reply(listPath, couponNamed("Second page"));
    app.scrollToEnd("CouponList");
    EXPECT_TRUE(app.find("Second page") && app.find("8% OFF"));

    shop.reply(listPath, couponNamed("Exchanged"));
    // The notice carries the new balance, which is shown at once, while the coupons are loaded
    // from the start.
    Notifications::post(Notify::couponPointsChange, Json{{"points", 20}});
    EXPECT_TRUE(app.sees("Exchanged"));
    EXPECT_FALSE(app.sees("8% OFF"));
    EXPECT_EQ(app.find("PointsBalance")->shownText(), "20");
    app.scrollToEnd("CouponList");

    QStringList asked;
    for (const DemoRequest& request : shop.requests(listPath))
        asked << request.param("page") + '/' + request.param("filter") + '/' + request.param("sort");
    // Page 2 stands twice in a row, for the failure and its repetition. The exchange then begins
    // with a request without a page number, and scrolling asks for page 2 of the new list.
    EXPECT_EQ(asked, (QStringList{"/1/", "2/1/1", "2/1/1", "//1", "2/1/1"}));
}

TEST_F(Coupons, NoTextIsCutOffInTheSegmentOrTheChooser) {
    for (const QString language : {"en-GB", "de-DE", "ru-RU", "ar-AR"}) {
        const StartOptions options = {.userDefaults = {{UserKey::language, language}}};
        // The customer is logged in once; a restart keeps her and changes the language.
        language == u"en-GB" ? startAsCustomer(options) : app.restart(options);
        showSegment();
        app.keepPicture("coupon-segment-" + language);
        EXPECT_EQ(cutOffTexts(), QStringList());
        app.open<PlaceOrderUseCouponViewController>(Json{{"used_points", 145}, {"use_points_max", 300}});
        app.keepPicture("coupon-chooser-" + language);
        EXPECT_EQ(cutOffTexts(), QStringList());
    }
}

}  // namespace
