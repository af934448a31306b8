// The shop ends a customer's session while the app runs, or cannot be reached when it starts.

#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "app/core/notify.h"
#include "app/net/assumed.h"
#include "app/net/cookie_utils.h"
#include "app/net/shop_change.h"
#include "cart/cart_requests.h"
#include "demo/records/customers.h"
#include "home/wishes/wish_handler.h"
#include "home/wishes/wish_pages.h"
#include "platform/device/application.h"
#include "platform/store/user_defaults.h"
#include "routing/route_handler.h"
#include "tests/support/shopper_test.h"
#include "toolkit/screens/navigation_controller.h"
#include "toolkit/screens/screen_registry.h"
#include "user/kq_user.h"
#include "user/session_renewal.h"
#include "user/social/social_login.h"
#include "user/user_handler.h"
#include "user/user_keys.h"

namespace {

// Ends sessions at the shop while the app still believes it is logged in. Most tests then open a
// screen and look at what it shows, or count logins: the start makes the first one, so two means
// that the session was renewed once.
class EndedSession : public ShopperTest {
protected:
    static KQUser& user() { return *IContext::getCtx()->user; }
    static QString text(const QString& key) { return KQLanguage::get(key); }

    // Pushes the screen on top of those already open, so a test can open several and go back
    // through them with TopBackBtn.
    void open(const QString& screen) {
        IContext::getCtx()->rootNavController->push(makeScreen(screen));
        app.waitForScreens();
    }
    // Counts requests, whether or not the shop accepted them, and includes the one made at the
    // start.
    int logins() { return int(shop.requests(UserHandler::loginPath).size()); }
    // Changes the password in the shop's records alone. The one stored on the device no longer
    // fits, so the app cannot renew the session by itself once it has ended.
    void changePasswordElsewhere() {
        shop.withState<DemoCustomers>(
            [](DemoCustomers& all) { all.find(DemoCustomer::demoEmail)->password = "elsewhere"; });
    }
};

TEST_F(EndedSession, OneLoginServesAllThatWasRefusedAndTheListsFillAsUsual) {
    startAsCustomer();
    ASSERT_EQ(logins(), 1);
    shop.endSessions();
    // Held until all three screens have been refused. Otherwise the first renewal might be over
    // before the next screen asks.
    shop.hold(UserHandler::loginPath);
    open("MyOrdersViewController");
    open("MyCouponViewController");
    open("AddressListViewController");
    shop.recover();
    app.settle();
    // One login at the start and one for the three screens together.
    EXPECT_EQ(logins(), 2);
    EXPECT_TRUE(app.seesPart("United States"));
    // The screens lie on top of each other, the addresses uppermost, so going back shows the
    // coupons and then the orders.
    app.tap("TopBackBtn");
    EXPECT_TRUE(app.sees("8% OFF"));
    app.tap("TopBackBtn");
    EXPECT_TRUE(app.seesPart("52010003"));
    EXPECT_FALSE(app.seesPart("log in"));
}

// Unlike those, these are shown to anybody, as a guest sees them.
TEST_F(EndedSession, WhatAGuestWouldSeeGivesWayToHerOwnThings) {
    startAsCustomer();
    // Moves a row of her cart to the saved ones, so that the list saved for later has a price to
    // show.
    shop.withState<DemoCustomers>([](DemoCustomers& all) {
        DemoCart& cart = all.find(DemoCustomer::demoEmail)->cart;
        cart.saveForLater(cart.rows().first().id);
    });
    const auto screen = [this](const QString& name) { return [this, name] { open(name); }; };
    const struct {
        const char* text;
        std::function<void()> open;
    } cases[] = {{"Mia Walker", [] { RouteHandler::canHandelURLByString("kelbrin://order-52010002"); }},
                 {"US$386.10", screen("MyWishlistViewController")},
                 {"US$27.99", screen("MySaveForLaterViewController")},
                 {"Back in stock", screen("MessageNotifyViewController")},
                 {"Delivery date",
                  [&] {
                      // The screen is opened and its session renewed first. Ending it again makes
                      // the tap on the last tab the request that is refused.
                      open("MyPreordersViewController");
                      shop.endSessions();
                      clock.advance(60);
                      app.tap(app.find("PreorderTabs")->subviews().last());
                  }},
                 {"US$386.10", [] { RouteHandler::openWishListRight(); }}};
    for (const auto& [text, openIt] : cases) {
        shop.endSessions();
        // A login made a moment ago is not repeated, so each case needs some distance from the
        // renewal of the one before.
        clock.advance(60);
        openIt();
        clock.advance(3);
        EXPECT_TRUE(app.seesPart(text));
    }
}

TEST_F(EndedSession, AWebPageThatLeadsToTheLoginOpensOnceSheIsKnownAgain) {
    startAsCustomer();
    shop.endSessions();
    clock.advance(60);
    // While the login is held, the page can only lead to the login link. The real page is put in
    // its place before the login goes through, so seeing it proves that the address was loaded
    // again afterwards.
    shop.hold(UserHandler::loginPath);
    shop.redirect("/gift", "kelbrin://login-reload");
    RouteHandler::openWebViewUrl(Link::ofShop("http://www.shop.example/gift"));
    app.waitForScreens();
    shop.replyWith("/gift", DemoReply::page("Your gift"));
    shop.release(UserHandler::loginPath);
    EXPECT_EQ(app.web().text(), "Your gift");
}

TEST_F(EndedSession, AnOpenOrderCanBePaidAtTheFirstTap) {
    startAsCustomer();
    open("MyOrdersViewController");
    // Ended after the list has loaded, so the tap on "Pay now" is the first to be refused. It must
    // carry on after the renewal without a second tap.
    shop.endSessions();
    clock.advance(60);
    app.tap("Pay now");
    clock.advance(3);
    EXPECT_TRUE(app.find("PaymentPopContainer"));
}

TEST_F(EndedSession, AnEmptyListOfHersIsAskedAboutOnceAndThatOfAGuestNever) {
    startAsCustomer();
    changeWishes([](DemoWishes& wishes) { wishes = {}; });
    const auto asked = [this](const QString& path) { return int(shop.requests(path).size()); };
    // The first turn is hers and the second a guest's, because becomeGuest() closes each turn. The
    // list is loaded in both, but the account summary, which tells whether an empty list is really
    // hers, is asked for in the first alone.
    for (const int loads : {1, 2}) {
        open("MyWishlistViewController");
        EXPECT_EQ(asked(WishPages::path), loads);
        EXPECT_EQ(asked(Assumed::path("accountSummary")), 1);
        user().becomeGuest();
    }
}

TEST_F(EndedSession, AChangeIsNotMadeBehindHerBackButWorksTheNextTime) {
    startAsCustomer();
    open("PointsExchangeViewController");
    shop.endSessions();
    // Taps the offer and confirms it, as it has to be done twice.
    const auto exchange = [this] {
        app.tap("Exchange-1");
        app.tap("OK");
    };
    exchange();
    // The session is renewed but the exchange is not sent again, so the points stay at 320. Her
    // own second attempt then takes 90 and leaves 230.
    EXPECT_TRUE(app.sees(text("SESSION.RENEWED")));
    EXPECT_EQ(user().userPoints, 320);
    clock.advance(5);
    exchange();
    EXPECT_EQ(user().userPoints, 230);
}

TEST_F(EndedSession, WhereTheAppCannotLogInItOffersTheLoginAfterWhichTheScreenLoads) {
    startAsCustomer();
    // Both steps are needed: the new password alone would leave the running session as it is, and
    // an ended session alone would be renewed with the stored password.
    changePasswordElsewhere();
    shop.endSessions();
    open("EditProfileViewController");
    EXPECT_TRUE(app.sees(text("SESSION.ENDED")));
    EXPECT_FALSE(user().isLogined);
    app.keepPicture("session-ended");
    app.tap(text("MENU.LOGIN"));
    app.waitForScreens();
    app.type("LoginPass", "elsewhere");
    app.tap("LoginSubmit");
    clock.advance(3);
    // The profile was opened before the login and must fill by itself, without being opened again.
    EXPECT_TRUE(app.sees("Mia"));
}

TEST_F(EndedSession, TheLoginThatTheAppOffersOverHerWishesIsNotHiddenByThem) {
    startAsCustomer();
    changePasswordElsewhere();
    shop.endSessions();
    RouteHandler::openWishListRight();
    clock.advance(3);
    // Can be reached only if the offered login lies above the wishes that were opened over the
    // screen.
    app.tap(text("MENU.LOGIN"));
    app.waitForScreens();
    app.type("LoginPass", "elsewhere");
    app.tap("LoginSubmit");
    EXPECT_TRUE(user().isLogined);
}

TEST_F(EndedSession, ASocialLoginThatOnlySheCanMakeIsNotTried) {
    startAsCustomer();
    // Overwrites the type after an ordinary login. A renewal that looked at the stored password
    // alone would still log in, and the count below would be two.
    UserDefaults::set(UserKey::loginType, "facebook");
    shop.endSessions();
    open("MyOrdersViewController");
    EXPECT_EQ(logins(), 1);
    EXPECT_TRUE(app.sees(text("SESSION.ENDED")));
}

TEST_F(EndedSession, ALoginThatIsRefusedLikeAnythingElseEndsTheRenewal) {
    startAsCustomer();
    shop.endSessions();
    // The login gets the same refusal as any request without a session. Taken for one more ended
    // session, it would call for a renewal of the renewal.
    shop.reply(UserHandler::loginPath, refusal("Please log in first.", "401"));
    open("MyOrdersViewController");
    EXPECT_TRUE(app.sees(text("SESSION.ENDED")));
}

TEST_F(EndedSession, ComingBackAfterALongTimeRenewsIt) {
    startAsCustomer();
    // Five minutes in the background bring no new login, although the session has ended. Sixty
    // minutes do, which makes two in all.
    for (const auto& [minutes, expected] : {std::pair(5, 1), {60, 2}}) {
        shop.endSessions();
        Application::enterBackground();
        clock.advance(minutes * 60);
        Application::enterForeground();
        app.settle();
        EXPECT_EQ(logins(), expected);
    }
    EXPECT_TRUE(user().isLogined);
}

TEST_F(EndedSession, AShopThatTakesTheLoginButRefusesAllTheSameIsNotAskedForEver) {
    startAsCustomer();
    // The refusal stays even with a fresh session, so a renewal cannot help here.
    shop.reply(Assumed::path("addressList"), refusal("Please log in first.", "401"));
    open("AddressListViewController");
    EXPECT_EQ(logins(), 2);
    EXPECT_TRUE(app.sees("Please log in first."));
    // Reloading right after a renewal must show the refusal again instead of logging in each time.
    for (int tries = 0; tries < 3; ++tries) app.tap(text("RELOAD"));
    EXPECT_EQ(logins(), 2);

    // Nor is one that still knows her, refuses all the same and takes no login.
    clock.advance(11);
    shop.reply("/index.php?com=customer", refusal("Please log in first.", "401"));
    shop.fail(UserHandler::loginPath, 500);
    open("MyOrdersViewController");
    clock.advance(1);
    // Two logins were made before this part, so at most two more are allowed while the login
    // fails.
    EXPECT_LE(logins(), 4);
}

TEST_F(EndedSession, ACartIsNotEmptyBecauseNobodyKnowsWhoseItIs) {
    startAsCustomer();
    shop.endSessions();
    shop.drop(UserHandler::loginPath);
    open("CartViewController");
    // An unanswered login leaves it open whose cart this is, so the screen offers to reload
    // instead of calling the cart empty.
    EXPECT_TRUE(app.sees(text("RELOAD")));
    shop.recover();
    // Nobody taps here: the screen has to load by itself once the shop can be reached again.
    clock.advance(11);
    EXPECT_TRUE(app.find("CartTotal"));
    EXPECT_FALSE(app.sees(text("RELOAD")));
}

TEST_F(EndedSession, ACartIsNotEmptyBecauseTheShopEndsItAgainAtOnce) {
    startAsCustomer();
    shop.endSessions();
    open("CartViewController");
    ASSERT_TRUE(app.find("CartTotal"));
    // Ends the session right after its renewal. This is too early for another login, so the change
    // and the cart opened next are refused without one, and the count stays at two.
    shop.endSessions();
    app.tap("CartSelectAll");
    app.tap(text("OK"));
    EXPECT_FALSE(app.find("CartEmpty"));
    app.tap("TopBackBtn");
    open("CartViewController");
    EXPECT_FALSE(app.find("CartEmpty"));
    EXPECT_EQ(logins(), 2);
    // After this time a renewal is allowed again, and reloading brings the cart back.
    clock.advance(11);
    app.tap(text("RELOAD"));
    EXPECT_TRUE(app.find("CartTotal"));
}

// Runs its test once for each kind of trouble. The parameter is the name that loseTheShop()
// compares.
class StartWithoutTheShop : public EndedSession, public testing::WithParamInterface<const char*> {
protected:
    // The three differ in what arrives: nothing, a page from somebody else that looks like a
    // successful answer, or an error from the shop itself. A name that matches none would leave
    // the shop in reach.
    void loseTheShop() {
        const QString all = "/index.php*", trouble = GetParam();
        if (trouble == u"Offline") shop.drop(all);
        if (trouble == u"HotelsLoginPage") shop.replyText(all, "<html>Welcome! Please log in.</html>");
        if (trouble == u"Maintenance") shop.fail(all, 503);
    }
};

TEST_P(StartWithoutTheShop, SheIsLoggedInAsSoonAsItAnswers) {
    storeLogin();
    // Must come before the start, which would otherwise log her in with the stored login.
    loseTheShop();
    app.start();
    EXPECT_FALSE(user().isLogined);
    shop.recover();
    app.tap(text("RELOAD"));
    EXPECT_TRUE(user().isLogined);

    // Now the home screen is there without the shop.
    loseTheShop();
    app.restart();
    // The order list needs to know who she is, so it reports the lost connection now and opens
    // once the shop is back.
    RouteHandler::openOrderList();
    app.waitForScreens();
    EXPECT_TRUE(app.sees(text("MSG.CONNECTION.LOST")));
    app.tap("TopBackBtn");
    shop.recover();
    RouteHandler::openOrderList();
    app.waitForScreens();
    EXPECT_TRUE(app.seesPart("52010003"));
}

INSTANTIATE_TEST_SUITE_P(, StartWithoutTheShop, testing::Values("Offline", "HotelsLoginPage", "Maintenance"));

TEST_F(EndedSession, ALogoutByHandIsNotOvertakenByTheRenewal) {
    startAsCustomer();
    shop.endSessions();
    shop.hold(UserHandler::loginPath);
    open("AddressListViewController");
    // Comes while the renewal is under way. A logout sent at once could be followed by the login's
    // answer, which would let her in again, so it waits for that answer.
    Notifications::post(Notify::forceLogout);
    app.settle();
    EXPECT_TRUE(shop.requests("login", "logout").isEmpty());
    shop.recover();
    app.settle();
    EXPECT_EQ(shop.requests("login", "logout").size(), 1);
    EXPECT_FALSE(user().isLogined);
    // The stored login must be gone as well, or the next start would use it.
    app.restart();
    EXPECT_FALSE(user().isLogined);
}

TEST_F(EndedSession, ALogoutByHandHoldsAlsoWhenTheAppIsClosedAtOnce) {
    startAsCustomer();
    // Stored here so that its removal can be checked after the restart.
    SocialLogin::saveNames("Mia", "Walker");
    clock.advance(11);
    ASSERT_TRUE(WishHandler::isProdInWish("1002"));
    constexpr auto change = "/index.php?com=ajax&t=addToCart";
    // The held change keeps the logout waiting, so the app is closed before the logout can be
    // finished. The next start has to complete it.
    shop.hold(change);
    KQCloud::change(change, {{"pid", "1004"}}, {.done = nullptr, .refused = nullptr, .unknown = nullptr});
    Notifications::post(Notify::forceLogout);
    app.restart();
    EXPECT_FALSE(user().isLogined);
    EXPECT_FALSE(WishHandler::isProdInWish("1002"));
    EXPECT_TRUE(UserDefaults::get(SocialLogin::givenNameKey).isAbsent());
    // Only once.
    logIn();
    // A logout that was made up for must not be repeated, or this start would throw out the login
    // made since.
    app.restart();
    EXPECT_TRUE(user().isLogined);
}

TEST_F(EndedSession, ALogoutByHandComesAfterHerChangesAndIsNotUndoneByWhatArrivesLate) {
    startAsCustomer();
    constexpr auto change = "/index.php?com=ajax&t=addToCart", later = "/index.php?com=shopcart&t=updateCartQty",
                   logout = "/index.php?com=login&t=logout";
    const auto send = [](const QString& path) {
        KQCloud::change(path, {{"pid", "1004"}}, {.done = nullptr, .refused = nullptr, .unknown = nullptr});
    };
    for (const char* path : {change, later, logout}) shop.hold(path);
    send(change);
    Notifications::post(Notify::forceLogout);
    app.settle();
    // The change sent before the logout still needs her session, so the logout waits for it.
    EXPECT_TRUE(shop.requests(logout).isEmpty());
    send(later);
    // Lets that one change through while the later one stays held. The logout then goes out, which
    // shows that it does not wait for what was sent after it.
    shop.recover(change);
    app.settle();
    EXPECT_EQ(shop.requests(logout).size(), 1);
    // Asked without a session. Neither its refusal nor the late answers may start a renewal, so
    // the login from the start remains the only one.
    KQCloud::get(Assumed::path("accountSummary"), KQCloud::Finish());
    app.settle();
    shop.recover();
    app.settle();
    EXPECT_EQ(logins(), 1);
}

// Nor does she wait for it. The shop may give out a new session with any answer.
TEST_F(EndedSession, ALogoutThatTakesLongLeavesTheNextCustomerNothing) {
    const auto session = [] { return CookieUtils::getCookies()[DemoCall::sessionCookie].toText(); };
    const QString summary = Assumed::path("accountSummary"), add = "/index.php?com=ajax&t=addToCart",
                  select = "/index.php?com=shopcart&t=changeSelected";
    startAsCustomer();
    // Shared with the observer, which keeps its own reference and so may outlast this test's
    // variables.
    const auto carts = std::make_shared<int>(0);
    Notifications::observe(Notify::cartProdsState, [carts] { ++*carts; });
    // Each turn holds back another request: the logout itself, then the two cart changes that the
    // logout would wait for. Every turn ends with a customer logged in, from whom the next one
    // starts.
    for (const QString& slow : {QString("/index.php?com=login&t=logout"), add, select}) {
        SCOPED_TRACE(qPrintable(slow));
        open("MyOrdersViewController");
        const QString hers = session();
        // This answer would bring back her old session. It is held until she is logged out and
        // must then be ignored.
        shop.replyWith(summary, DemoReply(success()).setCookie(DemoCall::sessionCookie, hers));
        shop.reply(add, success().set("cart_id", 5).set("qty", 3));
        shop.reply(select, success());
        for (const QString& path : {summary, slow}) shop.hold(path);
        KQCloud::get(summary, KQCloud::Finish());
        CartRequests::selectAll({"1"}, true, {});
        Notifications::post(Notify::quickAddCart, Json{{"pid", "1004"}, {"qty", 1}});
        Notifications::post(Notify::forceLogout);
        // As after a payment whose answer is lost just now.
        SessionRenewal::lookForAccount();
        // By now the app must have stopped waiting, even though the slow request is still held.
        clock.advance(6);
        EXPECT_FALSE(user().isLogined);
        EXPECT_EQ(app.top()->className(), "HomeViewController");
        shop.recover(summary);
        app.settle();
        EXPECT_NE(session(), hers);
        open("LoginViewController");
        app.type("LoginPass", DemoCustomer::demoPassword);
        app.tap("LoginSubmit");
        // A value that none of the scripted answers contains. If a late answer to the former
        // customer's change were still counted, it would replace the 77.
        user().shopcartNum = 77;
        *carts = 0;
        bool mayCheckOut = false;
        CartRequests::whenSettled([&] { mayCheckOut = true; });
        // Must hold at once: changes left over from the former customer may not keep the next one
        // from checking out.
        EXPECT_TRUE(mayCheckOut);
        // Now the held answers arrive, and none of them may touch the new customer's cart or end
        // her login.
        shop.recover();
        app.settle();
        EXPECT_EQ(*carts, 0);
        EXPECT_TRUE(user().isLogined);
        EXPECT_EQ(user().shopcartNum, 77);
    }
}

}  // namespace
