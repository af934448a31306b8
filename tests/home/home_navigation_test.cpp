/*
 * Runs the whole app against a demo shop and checks what the home screen does with the
 * notifications it receives: menu entries, links, login and logout, and additions to the cart.
 * HomeNavigation covers the screens and what a logout must forget. HomeCart covers the additions,
 * which go to the shop one after another while the customer carries on, and whose count has to
 * survive late, lost and refused answers. Time is moved by hand with clock.advance(), and the shop
 * can hold, drop or cut short its answers, so the order of events is fixed by the test.
 */
#include "app/core/app_envs.h"
#include "app/core/app_session.h"
#include "app/core/kq_language.h"
#include "app/net/cookie_utils.h"
#include "app/net/shop_change.h"
#include "cart/cart_requests.h"
#include "cart/page/cart_view_controller.h"
#include "home/wishes/wish_group.h"
#include "home/wishes/wish_handler.h"
#include "platform/core/visit.h"
#include "platform/device/application.h"
#include "platform/net/images.h"
#include "platform/store/disk_cache.h"
#include "platform/store/user_defaults.h"
#include "product/page/prod_detail_new_view_controller.h"
#include "product/page/stick_bottom_cart.h"
#include "routing/route_handler.h"
#include "routing/web/landscape_web_view_controller.h"
#include "routing/web/web_view_controller.h"
#include "tests/home/home_test.h"
#include "toolkit/screens/navigation_controller.h"
#include "ui/drawer/drawer_controller.h"
#include "user/social/social_login.h"

namespace {

class HomeNavigation : public HomeTest {
protected:
    static constexpr auto logoutPath = "/index.php?com=login&t=logout";

    static Ref<DrawerController> drawer() { return ctx()->rootNavController->drawerController(); }

    // Posts what a menu entry would post, without tapping it. The payload may be a key or an
    // object such as a WishGroup; the second afterwards gives the screens time to change.
    void choose(const Payload& key) {
        post(Notify::centerNavTo, key);
        clock.advance(1);
    }
};

TEST_F(HomeNavigation, AMenuEntryOpensItsScreenAndClosesTheMenu) {
    // These are the screens a guest gets: the account and the orders lead to the login first, and
    // "center" stays at home.
    const struct {
        QString key, screen;
    } cases[] = {
        {"icn_cate", "CategoryViewController"},  {"icn_helpcenter", "ContactUsViewController"},
        {"icn_login", "LoginViewController"},    {"icn_account", "LoginViewController"},
        {"icn_orders", "LoginViewController"},   {"ic_blog", "FullScreenWebViewController"},
        {"ic_wish", "MyWishlistViewController"}, {"center", "HomeViewController"},
    };
    app.start();
    for (const auto& [key, screen] : cases) {
        app.tap("TopMenuBtn");
        clock.advance(1);
        choose(key);
        EXPECT_EQ(app.top()->className(), screen) << qPrintable(key);
        EXPECT_EQ(drawer()->openSide(), DrawerSide::None);
        // The menu button tapped at the start of each round is expected on the home screen.
        choose("icn_home");
    }
    // Even with a chat opened before, the chosen screen has to come up with its back button in
    // reach.
    RouteHandler::openLiveChatView("");
    clock.advance(3);
    choose("icn_cate");
    app.tap("TopBackBtn");
}

TEST_F(HomeNavigation, ALinkOfTheShopIsOfferedToTheRoutesAndClosesTheMenu) {
    app.start();
    app.tap("TopMenuBtn");
    clock.advance(1);
    post(Notify::navDeepLink, Json{{"deeplink", "kelbrin://preorder"}});
    clock.advance(1);
    EXPECT_EQ(app.top()->className(), "PreorderViewController");
    EXPECT_EQ(drawer()->openSide(), DrawerSide::None);

    // A chat address must not open as an ordinary page; the button tapped below belongs to the
    // chat window.
    post(Notify::navDeepLink, Json{{"deeplink", "https://chat.livechat.example/licence/1/open_chat.cgi"}});
    clock.advance(3);
    app.tap("ChatMinus");
}

TEST_F(HomeNavigation, OnlyTheMenusSideIsLockedUnderAnotherScreen) {
    for (const QString language : {"en-GB", "ar-AR"}) {
        const StartOptions options{.userDefaults = {{UserKey::language, language}}};
        // Only the first round starts the app; the second replaces the running one, with the other
        // direction of writing.
        language == "en-GB" ? app.start(options) : app.restart(options);
        const AppState& state = *ctx()->state;
        EXPECT_FALSE(state.isDisableLeftMenu || state.isDisableRightMenu);
        app.open<BlankScreen>();
        clock.advance(1);
        // The menu lies on the left in English and on the right in Arabic. Only that side is
        // locked; the other can still be opened.
        EXPECT_EQ(state.isDisableLeftMenu, language == "en-GB");
        EXPECT_EQ(state.isDisableRightMenu, language == "ar-AR");
    }
}

TEST_F(HomeNavigation, ASecondWishGroupTakesThePlaceOfTheFirst) {
    app.start();
    choose(make<WishGroup>());
    choose(make<WishGroup>());
    EXPECT_EQ(app.top()->className(), "WishListViewController");
    // The home screen and one list. Were the second group put on top of the first, there would be
    // three.
    EXPECT_EQ(ctx()->rootNavController->screens().count(), 2);
}

TEST_F(HomeNavigation, TheMenuCanTakeTheWholeWidthAndGiveItBack) {
    app.start();
    post(Notify::mmController, "LeftMax");
    clock.advance(1);
    EXPECT_EQ(drawer()->maximumLeftDrawerWidth(), ctx()->envs->screenWidth);
    post(Notify::mmController, "LeftDefault");
    clock.advance(1);
    EXPECT_EQ(drawer()->maximumLeftDrawerWidth(), ctx()->envs->leftMenuWidth);
}

TEST_F(HomeNavigation, TheCachedHomeDataHoldNothingOfTheCustomer) {
    app.start(withStoredLogin());
    // Fetches the home data once more for the logged-in customer, so that the cache holds a reply
    // made for her.
    post(Notify::reloadIndex);
    const Json cached = DiskCache().get("indexData");
    // Without a login or without cached data, the searches below would find nothing and prove
    // nothing.
    ASSERT_TRUE(ctx()->user->isLogined && cached.has("banners"));
    for (const char* personal : {"mia@", "07700900123", "\"Mia\"", "\"points\""})
        EXPECT_FALSE(cached.serialize().contains(personal)) << personal;
}

TEST_F(HomeNavigation, ALogoutLeavesNeitherPortraitNorNameNorPhoneBehind) {
    app.start(withStoredLogin());
    clock.advance(11);
    const QString portrait = ctx()->user->avatar;
    // Loads the portrait into the cache beforehand, so that its removal can be seen at all.
    Images::prefetch({portrait});
    app.settle();
    ASSERT_TRUE(Images::cached(portrait));
    SocialLogin::saveNames("Mia", "Moon");
    KQUser& user = *ctx()->user;
    AppSession& session = *ctx()->session;
    user.userPhone = session.payPhone = "0755501234";
    session.payComments = "The key is under the mat.";
    user.isDropshipUser = true;

    // The same key that shows a guest the login logs a customer out.
    choose("icn_login");
    EXPECT_FALSE(Images::cached(portrait));
    EXPECT_TRUE(UserDefaults::get("givenName").isAbsent() && UserDefaults::get("familyName").isAbsent());
    EXPECT_EQ(user.userPhone + session.payPhone + session.payComments, "") << "the next checkout would begin with them";
    EXPECT_FALSE(user.isDropshipUser);
}

TEST_F(HomeNavigation, ALogoutForgetsWhatOtherSitesHaveStoredAndKeepsTheVisitorsCart) {
    // Stands for another site. The page greets with the name it has stored, or "nobody", and then
    // stores one; the reply also sets a lasting cookie.
    shop.replyWith("/wallet", DemoReply::page("<p id=who></p><script>who.innerText = localStorage.who || 'nobody';"
                                              "localStorage.who = 'Mia'</script>")
                                  .setCookie("login", "mia", "Max-Age=9999"));
    const QString wallet = shop.address("paypal", "/wallet");
    // Text of the page followed by the cookies it was asked with. A first visit gives "nobody" and
    // no cookie, a second "Mia" and "login=mia", which read together as "Mialogin=mia".
    const auto greeting = [&] { return app.web().text() + shop.requests("/wallet").last().header("Cookie"); };
    const auto visit = [&] {
        app.open<WebViewController>(wallet);
        return greeting();
    };
    // The shop's own session has to outlast the logout and the restart, since the visitor's cart
    // hangs on it.
    const auto session = [] { return CookieUtils::getCookies()[DemoCall::sessionCookie]; };

    app.start(withStoredLogin());
    const Json ownSession = session();
    EXPECT_EQ(visit(), "nobody");
    EXPECT_EQ(visit(), "Mialogin=mia");
    // Deleted on purpose, to see that the logout puts the shop's settings back and does not merely
    // spare them.
    CookieUtils::deleteCookieWithName("currency", ctx()->envs->hostServer);
    choose("icn_login");
    EXPECT_EQ(session(), ownSession);
    EXPECT_TRUE(CookieUtils::getCookies().has("currency"));
    app.restart();
    EXPECT_EQ(session(), ownSession);
    // The other site's storage has to be gone for good, not just for the pages that were open.
    EXPECT_EQ(visit(), "nobody");

    logIn();
    ctx()->rootViewController->present(make<LandscapeWebViewController>(wallet), false);
    app.settle();
    EXPECT_EQ(greeting(), "Mialogin=mia");
    post(Notify::forceLogout);
    clock.advance(1);
    // The last request must now come without the cookie, so the open page has to be loaded anew
    // after the logout.
    EXPECT_EQ(greeting(), "nobody") << "of a page that stays open";
}

TEST_F(HomeNavigation, ALogoutEndsTheSessionAlsoWhenTheShopDoesNotHearOfIt) {
    for (const bool fails : {false, true}) {
        StartOptions options = withStoredLogin();
        options.userDefaults = {{UserKey::notAutoLogin, "0"}};
        fails ? app.restart(options) : app.start(options);
        clock.advance(11);
        ASSERT_TRUE(ctx()->user->isLogined);
        ASSERT_FALSE(WishHandler::wishlistIds().isEmpty());
        // Another screen lies on top, so the return to the home screen can be seen.
        app.open<BlankScreen>();

        // In the second round the shop refuses the logout, yet the same things must be forgotten.
        // Only the message differs.
        if (fails) shop.fail(logoutPath, 503);
        choose("icn_login");
        EXPECT_FALSE(ctx()->user->isLogined);
        EXPECT_TRUE(WishHandler::wishlistIds().isEmpty());
        EXPECT_EQ(app.top()->className(), "HomeViewController");
        EXPECT_EQ(bool(app.sees(KQLanguage::get("LOGGED.OUT"))), fails);
        EXPECT_GT(list()->count(), 0);
        EXPECT_TRUE(CookieUtils::getCookies().has("device_number"));
        // Asks the shop itself: even after the failed request it must not take this visitor for
        // the customer.
        EXPECT_EQ(KQCloud::get(indexPath).result()["isLogin"], Json(0));
    }
}

TEST_F(HomeNavigation, ALoginAllowsTheAutomaticOneAgain) {
    // With "1" the app does not log in by itself; a login has to set it back to "0".
    app.start({.userDefaults = {{UserKey::notAutoLogin, "1"}}});
    post(Notify::userLogined, {});
    EXPECT_EQ(UserDefaults::get(UserKey::notAutoLogin).toText(), "0");
    EXPECT_EQ(shop.requests("event", "getFloatEvent").count(), 1);
}

TEST_F(HomeNavigation, ALoginByHandMakesTheShopJoinTheDevicesWishesToTheAccounts) {
    app.start();
    post(Notify::userLoginedByUserClick);
    // The device's id goes along with this request, by which the shop knows whose wishes to join
    // to the account.
    ASSERT_EQ(shop.requests("customer", "wishGroup").count(), 1);
    EXPECT_EQ(shop.requests("customer", "wishGroup").last().param("device_id"), ctx()->user->deviceId);
}

TEST_F(HomeNavigation, AChangeOfHostLogsOutBeforeItReloads) {
    app.start(withStoredLogin());
    shop.hold(logoutPath);
    post(Notify::devPropsChange);
    // The one request is that of the start. While the logout has no answer, the reload must wait,
    // or it would still run with the old login.
    EXPECT_EQ(shop.requests(indexPath).count(), 1);
    shop.recover();
    app.settle();
    EXPECT_EQ(shop.requests(indexPath).count(), 2);
    EXPECT_FALSE(ctx()->user->isLogined);
}

TEST_F(HomeNavigation, ACartThatChangedTheCurrencyIsOpenedAgainOverAReloadedHome) {
    app.start();
    app.open<BlankScreen>();
    // The closed screen leaves this note for the home screen, which reads it when it comes to the
    // front.
    ctx()->session->lastPopViewControllerClass = QString("ReopenShopcart");
    ctx()->rootNavController->pop();
    clock.advance(2);
    // One request from the start and one from the reload, which has to happen before the cart
    // opens on top.
    EXPECT_EQ(shop.requests(indexPath).count(), 2);
    EXPECT_TRUE(app.top()->className().contains("cart", Qt::CaseInsensitive)) << qPrintable(app.top()->className());
    // The note is used up by now, so going home does not lead to the cart again.
    choose("icn_home");
    EXPECT_EQ(app.top()->className(), "HomeViewController");
}

class HomeCart : public HomeTest {
protected:
    static constexpr auto addPath = "/index.php?com=ajax&t=addToCart";

    void start(const StartOptions& options = {}) {
        app.start(options);
        // Observed only after the start, so nothing from the start is heard. The name is captured
        // by value because the loop's copy is gone when the notification comes.
        for (const QString name : {Notify::cartProdsDirty.name, Notify::shopcartAddCartDone.name})
            Notifications::observe(name, [this, name] { heard.append(name); });
    }

    // Lets the former message go first.
    void add(const Json& more = {}) {
        clock.advance(4);
        heard.clear();
        Json item{{"pid", "1077"},
                  {"qty", 2},
                  {"image_url", shop.address("images", "/thumb/view/1.jpg")},
                  {"prodInfo", Json{{"a", 1}}}};
        // Entries in more replace the defaults above, such as pid or qty. prodInfo is meant for
        // the app alone and must not be sent to the shop.
        post(Notify::quickAddCart, item.merge(more));
    }

    bool seesAdded() { return app.sees(KQLanguage::get("ONE.ITEM.ADDED")); }

    // Names of the notifications since the last add(), in the order of their arrival.
    QStringList heard;
};

TEST_F(HomeCart, TheItemGoesToTheShopWhileSheGoesOn) {
    start();
    app.open<ProdDetailNewViewController>("1077");
    // The shop takes the item but its answer breaks off, so the app has to look into the cart to
    // learn what happened.
    shop.cutShort(addPath);
    for (const char* path : {addPath, CartRequests::loadPath}) shop.hold(path);
    const Json accessories{{"accessories", Json::list({4, 9})}};
    add(accessories);
    // Tapped again, it does not come twice; nor after a lost answer, while the cart is asked whether it is there.
    for (const char* answered : {addPath, ""}) {
        add(accessories);
        EXPECT_TRUE(app.sees(KQLanguage::get("WAIT.COMPLETE")));
        shop.release(answered);
        app.settle();
    }
    EXPECT_TRUE(app.find("ProgressOverlay"));
    // She leaves the product page while the addition is still open; this must be possible and must
    // not break it off.
    app.tap("DetailBackPrevBtn");
    app.waitForScreens();
    EXPECT_EQ(app.top()->className(), "HomeViewController");
    shop.recover();
    clock.advance(1);
    EXPECT_FALSE(app.find("ProgressOverlay"));
    // Two pieces, as in a single addition, although add() was called three times.
    EXPECT_EQ(ctx()->user->shopcartNum, 2);

    const DemoRequest sent = shop.requests(addPath).last();
    EXPECT_EQ(sent.param("device_number"), ctx()->user->deviceId);
    EXPECT_EQ(sent.listParam("accessories").join(' '), "4 9");
    EXPECT_FALSE(sent.body.contains("prodInfo"));
}

TEST_F(HomeCart, WhatSheAddsInQuickSuccessionAllArrivesAndIsCounted) {
    // The product id is part of the path, so the two additions can be held and released
    // separately.
    const QString first = QString(addPath) + "&pid=1077", second = QString(addPath) + "&pid=1003";
    for (const bool isCustomer : {false, true}) {
        SCOPED_TRACE(isCustomer);
        isCustomer ? app.restart(withStoredLogin()) : app.start();
        const int before = ctx()->user->shopcartNum;
        for (const QString& path : {first, second}) shop.hold(path);
        add();
        add({{"pid", "1003"}, {"opt_value", "1-111|6-602"}, {"warehouse", "UK"}});
        bool mayPay = false;
        afterChanges([&] { mayPay = true; });
        // Nothing has gone to this address yet, as the second addition waits for the first. It is
        // held again before its turn comes. If both were sent at once, the second would be through
        // here and mayPay would be true too early.
        shop.release(second);
        app.settle();
        shop.hold(second);
        shop.release(first);
        app.settle();
        EXPECT_FALSE(mayPay);
        shop.recover();
        app.settle();
        EXPECT_TRUE(mayPay);
        EXPECT_EQ(ctx()->user->shopcartNum, before + 4);
        // The app's number and the shop's own have to agree: two pieces of each product, four more
        // than before.
        EXPECT_EQ(KQCloud::get(CartRequests::loadPath).result().intValueForKey("shopcart_num"), before + 4);
    }
}

TEST_F(HomeCart, AnAdditionWithoutAnAnswerHoldsUpTheNextForTenSecondsAtMost) {
    start();
    shop.hold(addPath);
    add();
    // Each is tapped four seconds after the last.
    for (const char* id : {"1003", "1004"}) add({{"pid", id}});
    // The second and third are tapped at 4 and 8 seconds. The first is given up after 10, which is
    // 2 seconds after the last tap, and then the second goes out; it has no answer either and
    // holds up the third for a further 10.
    for (const double left : {2, 10}) {
        const auto sent = shop.requests(addPath).count();
        clock.advance(left - 0.1);
        EXPECT_EQ(shop.requests(addPath).count(), sent);
        clock.advance(0.1);
        EXPECT_EQ(shop.requests(addPath).count(), sent + 1);
    }
}

TEST_F(HomeCart, WhatACustomerHasAddedGoesOutAtOnceWhenSheClosesTheWindow) {
    app.start(withStoredLogin());
    shop.hold(addPath);
    add();
    add({{"pid", "1003"}});
    // The second addition still waits for the answer to the first.
    EXPECT_EQ(shop.requests(addPath).count(), 1);
    // In the background there may be no time left to wait, so the queue is sent without the
    // missing answer.
    Application::enterBackground();
    app.settle();
    EXPECT_EQ(shop.requests(addPath).count(), 2);
}

TEST_F(HomeCart, AnIndexReplyOlderThanAnAdditionLeavesItsCount) {
    for (const bool isCustomer : {false, true}) {
        isCustomer ? app.restart(withStoredLogin()) : app.start();
        add();
        const int before = ctx()->user->shopcartNum;
        // The restarted app asks for the index before the next addition, but gets the answer after
        // it. The count in that answer may be the old one and must not replace the newer.
        shop.hold(indexPath);
        app.restart();
        add();
        shop.recover();
        app.settle();
        EXPECT_EQ(ctx()->user->shopcartNum, before + 2) << isCustomer;
    }
}

TEST_F(HomeCart, TheNextCustomerWaitsForNothingThatTheFormerOneHasAdded) {
    start();
    shop.hold(addPath);
    add();
    add({{"pid", "1003"}});
    // From here on the app serves somebody else. What the former customer still had waiting must
    // be dropped, and her unanswered request must not hold up the next.
    Visit::beginNext();
    post(Notify::userLogout);
    add();
    // Her first request and the new visitor's. It stays at two after the recovery, so 1003 was
    // never sent.
    EXPECT_EQ(shop.requests(addPath).count(), 2);
    shop.recover();
    clock.advance(1);
    EXPECT_EQ(shop.requests(addPath).count(), 2);
    EXPECT_FALSE(app.find("ProgressOverlay"));
}

TEST_F(HomeCart, WhatStillWaitsComesIntoHerCartBeforeSheLogsOut) {
    start(withStoredLogin());
    const int before = ctx()->user->shopcartNum;
    shop.hold(addPath);
    add();
    add({{"pid", "1003"}, {"opt_value", "1-111|6-602"}, {"warehouse", "UK"}, {"qty", 1}});
    // One addition is on its way and one waits. The logout has to let both finish first, or the
    // second would end up in the guest's cart or nowhere.
    post(Notify::forceLogout);
    clock.advance(6);
    shop.recover();
    clock.advance(11);
    EXPECT_EQ(ctx()->user->shopcartNum, 0);
    EXPECT_EQ(KQCloud::get(CartRequests::loadPath).result().intValueForKey("shopcart_num"), 0);
    logIn();
    // The two pieces and the one that waited are in her account, while the guest's cart above was
    // empty.
    EXPECT_EQ(ctx()->user->shopcartNum, before + 3);
}

TEST_F(HomeCart, TheCountFollowsOnlyAReplyThatHasAddedAndCounted) {
    // A cart_id of 0 means sold out, even in a reply that reports success and a qty of 9. Without
    // a qty the item counts as added but the number stays at 3. The id may also come as a list.
    const struct {
        Json reply;
        QString error;
        int count;
    } cases[] = {
        {refusal("Too many"), "Too many", 3},
        {success().set("cart_id", "0").set("qty", 9), "Sold Out Currently!", 3},
        {success().set("cart_id", 5), "", 3},
        {success().set("cart_id", Json::list({"12"})).set("qty", 4), "", 4},
    };
    start();
    ctx()->user->shopcartNum = 3;
    for (const auto& [reply, error, count] : cases) {
        shop.reply(addPath, reply);
        add();
        EXPECT_EQ(ctx()->user->shopcartNum, count);
        // Other screens are told exactly when something was added; after an error nothing may be
        // posted.
        EXPECT_EQ(heard.isEmpty(), !error.isEmpty());
        if (!error.isEmpty()) EXPECT_TRUE(app.sees(error));
    }
}

TEST_F(HomeCart, AfterALostAnswerTheCartTellsWhetherTheItemWasAdded) {
    start();
    app.open<CartViewController>();
    const auto above = app.open<KelbViewController>();
    // Puts one piece into the cart without the app's knowledge, so the shop's count differs from
    // the app's.
    KQCloud::get(addPath, {{"pid", "1003"}, {"opt_value", "1-111|6-602"}, {"warehouse", "UK"}, {"qty", 1}});
    app.settle();
    // The count cannot decide: in the first row it rises from 0 to 1 though nothing was added, in
    // the second it falls from 9 to 3 though the item arrived. In the third the cart already holds
    // this product from the row before, and the message leaves it open whether another came.
    const struct {
        int knownCount;
        bool arrives;
        const char* message;
        int count;
    } cases[] = {
        {0, false, "MSG.CONNECTION.LOST", 1},
        {9, true, "ONE.ITEM.ADDED", 3},
        {3, false, "MSG.ANSWER.LOST", 3},
    };
    for (const auto& [knownCount, arrives, message, count] : cases) {
        ctx()->user->shopcartNum = knownCount;
        // cutShort() loses only the answer, drop() the request as well.
        arrives ? shop.cutShort(addPath) : shop.drop(addPath);
        add();
        EXPECT_TRUE(app.sees(KQLanguage::get(message))) << message;
        EXPECT_EQ(ctx()->user->shopcartNum, count);
    }

    // If the cart cannot be read either, nobody knows whether the item arrived, and the message
    // has to say just that.
    shop.drop(CartRequests::loadPath);
    add();
    EXPECT_TRUE(app.sees(KQLanguage::get("MSG.ANSWER.LOST")));
    shop.recover();

    above->doBackPrev();
    app.waitForScreens();
    // The cart page lay below all this time; on return it must show the shop's present total, not
    // the one it was opened with.
    EXPECT_EQ(app.find("CartTotal")->shownText(),
              KQCloud::get(CartRequests::loadPath).result().safeString("format_total_price"));
}

TEST_F(HomeCart, TheFeedbackSuitsTheScreenInFront) {
    start();
    const auto page = app.open<BlankScreen>();
    add();
    EXPECT_TRUE(seesAdded());
    EXPECT_EQ(heard, QStringList{Notify::cartProdsDirty.name});

    // An addition from within the cart needs no message; the cart hears of it through a
    // notification of its own.
    add({{"isShopcart", true}});
    EXPECT_FALSE(seesAdded());
    EXPECT_EQ(heard, QStringList{Notify::shopcartAddCartDone.name});

    // Without a picture this screen shows no message.
    add({{"image_url", ""}});
    EXPECT_FALSE(seesAdded());

    // With the cart bar on the screen the picture flies to the cart instead of the message. It is
    // drawn over the whole navigation view here, on the product page in that page's own view.
    page->view()->addSubview(make<StickBottomCart>(QRectF()));
    add();
    EXPECT_FALSE(seesAdded());
    EXPECT_TRUE(ctx()->rootNavController->view()->layer("CartFlight"));

    app.open<ProdDetailNewViewController>("1077");
    add();
    EXPECT_FALSE(seesAdded());
    EXPECT_TRUE(app.top()->view()->layer("CartFlight"));
}

TEST_F(HomeCart, FromTheWishDrawerThereIsAlwaysTheMessageOnWhicheverSideItIs) {
    for (const QString language : {"en-GB", "ar-AR"}) {
        const StartOptions options{.userDefaults = {{UserKey::language, language}}};
        language == "en-GB" ? app.start(options) : app.restart(options);
        app.tap("TopWishBtn");
        // The same item without a picture brings no message on a plain screen, but from the drawer
        // it must. The drawer changes sides with the language, so both are tried.
        add({{"image_url", ""}});
        EXPECT_TRUE(seesAdded()) << qPrintable(language);
    }
}

}  // namespace
