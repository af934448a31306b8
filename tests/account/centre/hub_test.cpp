/*
 * Walks through the account screen and what it leads to as the demo customer: coupons, messages,
 * orders, gift, profile, purchases and history. The tests tap their way along and compare the rows
 * with what the test shop holds, so figures such as the number of coupons show whether an action
 * has really reached it. Failures are scripted just before the tap they are meant for. A last test
 * opens the screens in three languages and looks for texts that do not fit.
 */
#include <QTemporaryDir>

#include "account/products/my_buyed_view_controller.h"
#include "app/core/notify.h"
#include "app/net/assumed.h"
#include "orders/list/my_orders_view_controller.h"
#include "platform/device/pasteboard.h"
#include "routing/route_handler.h"
#include "tests/account/centre/account_test.h"
#include "tests/support/cut_off_texts.h"
#include "tests/support/logged_events.h"
#include "toolkit/lists/cell.h"
#include "toolkit/lists/list_view.h"

namespace {

using Hub = AccountTest;

TEST_F(Hub, ACustomerCopiesACouponSwipesAMessageAwayAndLogsOut) {
    startAsMia();
    // A wrong figure is planted here. The row must show 320 all the same, which proves that the
    // screen takes the points from the shop.
    user().userPoints = 17;
    tap("TopMenuBtn");
    tap("MenuHeader");
    EXPECT_TRUE(app.sees(DemoCustomer::demoEmail));
    EXPECT_TRUE(rowOf(text("PAGE.TITLE.MYCOUPON")).contains("2"));
    EXPECT_TRUE(rowOf(text("MY.POINTS")).contains("320"));
    tap(text("PAGE.TITLE.MYCOUPON"));
    tap("8% OFF");
    EXPECT_EQ(Pasteboard::text(), "MIA8PCT");
    back();

    EXPECT_TRUE(app.find("AccountDot"));
    tap(text("LABEL.NOTIFY.TITLE"));
    const QString notice = "You asked us to tell you: it can be ordered again.";
    // Deleting the message must also put out the dot on the account screen, which is looked at
    // before and after.
    swipeAway(notice);
    EXPECT_EQ(shop.requests("customer", "deleteMessage").last().param("id"), "32");
    EXPECT_FALSE(app.sees(notice));
    back();
    EXPECT_FALSE(app.find("AccountDot"));
    EXPECT_EQ(loggedEvents("UserCenter"), (QStringList{"UserCenter Coupons", "UserCenter Notifications"}));

    tap(text("ACCOUNT.LOGOUT"));
    EXPECT_EQ(screenName(), "HomeViewController");
    EXPECT_FALSE(user().isLogined);
    open("MyAccountViewController");
    // Nothing of hers may be left for a guest, and that includes the points, which were shown
    // before the logout.
    EXPECT_FALSE(app.sees(DemoCustomer::demoEmail) || app.find(text("ACCOUNT.LOGOUT")) || app.find("320"));
    tap("AccountHeader");
    EXPECT_EQ(screenName(), "LoginViewController");
}

TEST_F(Hub, EachRowLeadsToItsScreen) {
    startAsMia();
    shop.withState<DemoCustomers>(
        [](DemoCustomers& all) { all.find(DemoCustomer::demoEmail)->email = "7001@auto.shop.example"; });
    open("MyAccountViewController");
    EXPECT_EQ(kits.asked("oneSignal.sendTags").last()["orders"].toText(), "9");
    EXPECT_EQ(app.find("OrderCount-3")->shownText(), "4");
    EXPECT_TRUE(rowOf(text("PAGE.TITLE.MYORDERS")).contains("9"));
    // Only the horizontal centres are compared, with a tolerance of one: each count has to stand
    // in line with its label.
    EXPECT_NEAR(app.find("Shipped")->center().x(), app.find("OrderCount-3")->center().x(), 1);
    tap("OrderCount-3");
    EXPECT_EQ(app.top<MyOrdersViewController>()->getCurrentStatusId(), "3");
    back();
    for (const auto& [title, screen] : {std::pair("PAGE.TITLE.MYORDERS", "MyOrders"),
                                        {"MY.PREORDERS", "MyPreorders"},
                                        {"MY.SAVE.FOR.LATER", "MySaveForLater"},
                                        {"LABEL.COMMUNITY.TABMYPOSTS", "MyReviews"},
                                        {"MY.POINTS", "PointsExchange"},
                                        {"MY.GIFT.CARDS", "MyGiftCards"},
                                        {"VIP.CENTER", "VipCenter"},
                                        {"PROFILE.TITLE", "EditProfile"},
                                        {"SHIPPING.ADDRESS", "AddressList"},
                                        {"PAGE.SET.EMAIL.TITLE", "SetNewEmail"},
                                        {"PAGE.TITLE.CHANGPWD", "ChangePwd"},
                                        {"LABEL.ACCOUNT.LANGUAGE", "LanguageSelect"},
                                        {"CURRENCY", "Currency"}}) {
        // Each round starts from the account screen, so the step back at its end is needed for the
        // next row to be found.
        tap(text(title));
        EXPECT_EQ(screenName(), screen + QString("ViewController"));
        back();
    }
}

TEST_F(Hub, AConfirmationIsSentOnceAndAGiftStaysUntilTheShopGivesIt) {
    startAsMia();
    // Both values have to be set before the screen opens, as it is the opening that sends the
    // confirmation. Coming back from the coupons shows the screen again, yet the count at the end
    // must still be one.
    user().isWebEmailConfirm = true;
    user().emailConfirmEncrypt = "7001";
    open("MyAccountViewController");
    EXPECT_TRUE(app.sees(text("ACCOUNT.MAIL.CONFIRMED")));
    shop.reply(Assumed::path("giftClaim"), refusal("Not today"));
    tap("AccountGift");
    // After a refusal the gift is still there to be tapped. The second tap gets it, and the number
    // of coupons rises from 2 to 3.
    EXPECT_TRUE(app.sees("Not today"));
    shop.recover();
    tap("AccountGift");
    EXPECT_TRUE(app.sees("GIFT4YOU"));
    back();
    EXPECT_FALSE(app.find("AccountGift"));
    EXPECT_TRUE(rowOf(text("PAGE.TITLE.MYCOUPON")).contains("3"));
    EXPECT_EQ(shop.requests(Assumed::path("mailConfirmation")).count(), 1);
}

TEST_F(Hub, AGiftWhoseAnswerIsLostIsNotOfferedAgain) {
    startAsMia();
    open("MyAccountViewController");
    // The shop gives the coupon and only its answer is lost, as the 3 below proves. Offering the
    // gift again would promise her something she already has.
    shop.cutShort(Assumed::path("giftClaim"));
    tap("AccountGift");
    EXPECT_TRUE(app.sees(text("MSG.ANSWER.LOST")));
    EXPECT_FALSE(app.find("AccountGift"));
    EXPECT_TRUE(rowOf(text("PAGE.TITLE.MYCOUPON")).contains("3"));
}

TEST_F(Hub, TheProfileChangesOnlyWithTheShop) {
    startAsMia();
    open("MyAccountViewController");
    tap("AccountHeader");
    QTemporaryDir album;
    QImage photo(900, 600, QImage::Format_RGB32);
    photo.fill(Qt::blue);
    photo.save(album.filePath("me.png"));
    tap(text("PROFILE.CHANGE.PHOTO"));
    tap(text("LABEL.ACCOUNT.USE.ALBUM"));
    app.pick({album.filePath("me.png")});
    clock.advance(1);
    // The photo of 900 by 600 has to arrive as a square of 400, so it is both cut and made smaller
    // before it is sent.
    EXPECT_EQ(QImage::fromData(shop.requests("customer", "uploadAvatar").last().file("avatar").bytes).size(),
              QSize(400, 400));

    app.type("ProfileNickname", " Moon");
    // The failed save must leave the name in the app at "Mia". Typing has added to the field, so
    // the successful one makes it "Mia Moon".
    shop.fail(Assumed::path("profileSave"), 503);
    tap(text("SAVE"));
    EXPECT_EQ(user().nickname, "Mia");
    shop.recover();
    tap(text("SAVE"));
    EXPECT_EQ(shop.requests(Assumed::path("profileSave")).last().param("country_id"), "840");
    EXPECT_EQ(screenName(), "MyAccountViewController");
    EXPECT_TRUE(app.sees("Mia Moon"));
}

TEST_F(Hub, ASavedProfileLeavesWhatALinkHasOpenedOverIt) {
    startAsMia();
    open("EditProfileViewController");
    // The answer is held until another screen lies over the profile. When it comes, that screen
    // must stay, while the profile below it is taken away: one step back leads home.
    shop.hold(Assumed::path("profileSave"));
    tap(text("SAVE"));
    open("HelpCenterViewController");
    shop.recover();
    clock.advance(1);
    EXPECT_EQ(screenName(), "HelpCenterViewController");
    back();
    EXPECT_EQ(screenName(), "HomeViewController");
}

TEST_F(Hub, ThePickerOfPurchasesTellsOnePickAndCloses) {
    startAsMia();
    shop.reply(customer("purchaseHistory"), success(Json::parse(R"([
        {"products_id": "1007", "products_price": "$7.10", "format_final_price": "$6.20"},
        {"products_id": "1008", "products_price": "$8.30", "format_final_price": "$5.40"}, {"products_id": "1016"}])")));
    QStringList picked;
    app.open<MyBuyedViewController>("1007")->onProdSelected = [&](const Json& product) {
        picked << product.kq_productId();
    };
    app.waitForScreens();
    EXPECT_TRUE(app.find<Cell>("Bought-1007")->checked());
    // The first two products have two different prices each, so this tells which of them is shown:
    // products_price, not format_final_price.
    EXPECT_TRUE(app.sees("$7.10") && app.sees("$8.30"));
    app.tap("Bought-1008");
    app.tap("Bought-1016");
    // Both taps happen before the clock moves. The pick is told only after that, and the second
    // tap must neither replace the first nor add to it.
    EXPECT_EQ(picked, QStringList());
    clock.advance(1);
    EXPECT_EQ(picked, QStringList{"1008"});
    EXPECT_EQ(screenName(), "HomeViewController");
}

TEST_F(Hub, TheHistoryListsWhatWasViewedUntilItIsCleared) {
    app.start();
    RouteHandler::openProdDetail("1020");
    // Gives the product's screen time to load before the history is opened, which then has to list
    // this one product.
    clock.advance(5);
    open("HistoryViewController");
    clock.advance(1);
    app.keepPicture("history");
    EXPECT_EQ(app.find<ListView>("HistoryProducts")->count(), 1);
    tap("HistoryScreenClear");
    tap(text("OK"));
    EXPECT_TRUE(app.sees(text("NO.DATA")));
}

class AccountLooks : public AccountTest, public testing::WithParamInterface<const char*> {};

TEST_P(AccountLooks, NoTextIsCutOff) {
    // The parameter is the language, so each run starts the app anew and keeps its pictures under
    // the language's name.
    startAsMia(GetParam());
    for (const QString screen :
         {"MyAccount", "EditProfile", "MyCoupon", "MyGiftCards", "MessageNotify", "PointsExchange", "PointsHistory",
          "VipCenter", "KQCreditHistory", "HelpCenter", "ContactUs", "MyBuyed"}) {
        open(screen + "ViewController");
        clock.advance(2);
        app.keepPicture(GetParam() + ("-" + screen));
        // MyBuyed is opened and pictured like the others, but its texts are not measured.
        if (screen != u"MyBuyed") EXPECT_EQ(cutOffTexts(), QStringList()) << qPrintable(screen);
        back();
    }
}

INSTANTIATE_TEST_SUITE_P(, AccountLooks, testing::Values("en-GB", "de-DE", "ar-AR"));

}  // namespace
