/*
 * Follows the home screen from launch to a drawn page, and then through reloads, logins and
 * changes to the modules above the products. A test scripts the shop, starts the app once to fill
 * its caches, and restarts it to see what a later run makes of them. Holding a reply and releasing
 * it after some other step fixes the order in which data, logins and taps meet, so the order of
 * these calls is the substance of many tests. Device, stored settings and observers go in through
 * the start options, before the app runs.
 */
#include <QDir>

#include "app/core/app_envs.h"
#include "app/core/kq_language.h"
#include "app/core/startup_params.h"
#include "app/store/cache_handler.h"
#include "app/util/ex_util.h"
#include "demo/records/catalog.h"
#include "demo/records/customers.h"
#include "home/home_banners.h"
#include "home/home_middle_banner_view.h"
#include "home/home_preorder_view.h"
#include "home/wishes/wish_button.h"
#include "home/wishes/wish_handler.h"
#include "platform/device/device.h"
#include "platform/kits/rating_kit.h"
#include "platform/net/network.h"
#include "platform/store/disk_cache.h"
#include "platform/store/folders.h"
#include "platform/store/user_defaults.h"
#include "product/page/prod_detail_new_view_controller.h"
#include "search/search_handler.h"
#include "tests/home/home_test.h"
#include "toolkit/screens/navigation_controller.h"
#include "toolkit/screens/rotation.h"
#include "toolkit/text/label.h"
#include "ui/base/kelb_navi_bar.h"
#include "ui/base/kelb_view_controller.h"
#include "ui/cells/prod_cell.h"
#include "ui/widgets/banner_carousel.h"
#include "user/kq_user.h"
#include "user/login/login_view_controller.h"
#include "user/notifications/register_notify_handler.h"
#include "user/social/social_login.h"
#include "user/user_handler.h"

namespace {

using HomeStartup = HomeTest;

TEST_F(HomeStartup, TheAppCountsAsStartedOnlyOnceThereIsDataToDraw) {
    shop.hold(indexPath);
    shop.fail(pagePath, 503);
    app.start();
    EXPECT_FALSE(ctx()->state->isAppStarted());
    EXPECT_FALSE(ctx()->state->isFullyStarted);
    EXPECT_TRUE(app.find("Splash"));

    // Only the index is let through and the recommendations go on failing, so the index data alone
    // is enough to count as started.
    shop.recover(indexPath);
    app.settle();
    EXPECT_TRUE(ctx()->state->isAppStarted());
    EXPECT_TRUE(ctx()->state->isFullyStarted);
    EXPECT_FALSE(app.find("Splash"));
    app.tap("BannerCarousel");
    EXPECT_TRUE(app.top<ProdDetailNewViewController>());
}

TEST_F(HomeStartup, TheFifthStartEarnsValueScoreOnlyWithAStoredLogin) {
    // The fifth use without a login leaves no score; the tenth with one gives "2".
    for (const auto& [uses, hasLogin] : {std::pair(5, false), std::pair(10, true)}) {
        StartOptions options = hasLogin ? withStoredLogin() : StartOptions();
        // The old prepare is copied into the lambda before the assignment replaces it; captured by
        // reference, it would end up calling itself. It counts to one below the wanted number
        // because the launch adds the last use.
        options.prepare = [uses = uses, storeLogin = options.prepare] {
            storeLogin();
            while (RatingKit::useCount() < uses - 1) RatingKit::countUse();
        };
        app.restart(options);
        ASSERT_EQ(RatingKit::useCount(), uses);
        EXPECT_EQ(Keychain::get(KeychainItem::service, KeychainItem::valueScore).value_or(""), hasLogin ? "2" : "");
    }
}

TEST_F(HomeStartup, WithoutNetworkAndCacheReloadIsOfferedUntilItWorks) {
    shop.drop("/index.php*");
    app.start();
    // The shop is still unreachable here, so this attempt fails too, and the button has to remain
    // for the next tap.
    app.tap(KQLanguage::get("RELOAD"));
    EXPECT_FALSE(ctx()->state->isAppStarted());

    shop.recover();
    app.tap(KQLanguage::get("RELOAD"));
    EXPECT_TRUE(ctx()->state->isAppStarted());
    EXPECT_FALSE(app.find(KQLanguage::get("RELOAD")));
    EXPECT_FALSE(app.find("PageLoading"));
    // Exactly one page: the failed attempts must not leave anything behind that lists products
    // twice.
    EXPECT_EQ(list()->count(), DemoCatalog::pageSize);
}

TEST_F(HomeStartup, ACachedStartNeitherWaitsForTheShopNorMindsItsFailure) {
    app.start();
    for (const bool fails : {false, true}) {
        // A held index never answers during the checks, while a dropped connection fails at once.
        // Both must leave the cached page standing, without an offer to reload.
        fails ? shop.drop("/index.php*") : shop.hold("/index.php?com=index");
        app.restart();
        EXPECT_TRUE(ctx()->state->isAppStarted());
        EXPECT_TRUE(app.find("BannerCarousel"));
        EXPECT_GE(list()->count(), DemoCatalog::pageSize);
        EXPECT_FALSE(app.find(KQLanguage::get("RELOAD")));
        shop.recover();
    }
}

TEST_F(HomeStartup, TheFirstHeartsDrawnKnowWhatSheHasSaved) {
    startAsCustomer();
    clock.advance(11);
    const QSet<QString> saved = WishHandler::wishlistIds();
    ASSERT_FALSE(saved.isEmpty());
    // With the index held, the hearts can only know their state from what the earlier run stored.
    shop.hold(indexPath);
    app.restart();
    int savedCount = 0;
    for (int index = 0; index < 6; ++index) {
        scrollTo(list()->frameOf(index).top() - 100);
        const Ref<WishButton> heart = list()->cellAt(index).as<ProdCell>()->wishBtn;
        EXPECT_EQ(heart->isAddedWishList(), saved.contains(heart->prodId())) << qPrintable(heart->prodId());
        savedCount += heart->isAddedWishList();
    }
    // Without this the loop would also pass if none of the six products were a saved one.
    EXPECT_GT(savedCount, 0);
    WishHandler::announceChange({{"products_id", 1077}}, true);
    // The change reaches the disk as well as the hearts, so a later start knows of it. The id is
    // given as a number and must not be among the saved ones already.
    EXPECT_EQ(DiskCache().get("wishlistIds").count(), saved.count() + 1);
}

TEST_F(HomeStartup, WhatSheHasSavedIsForgottenWhenTheShopNoLongerTakesHerLogin) {
    startAsCustomer();
    clock.advance(11);
    ASSERT_FALSE(WishHandler::wishlistIds().isEmpty());
    SocialLogin::saveNames("Mia", "Walker");
    // The changed password makes the stored login useless and the ended sessions do the same for
    // the session, so no way back in is left.
    shop.withState<DemoCustomers>(
        [](DemoCustomers& all) { all.find(DemoCustomer::demoEmail)->password = "elsewhere"; });
    shop.endSessions();
    // As after a change of language.
    DiskCache().remove(CacheHandler::homeDataKey);
    app.restart();
    // Both the wish list and the name kept from a social login belong to the customer and go with
    // her.
    EXPECT_TRUE(WishHandler::wishlistIds().isEmpty());
    EXPECT_EQ(EXUtil::getVal(SocialLogin::givenNameKey), "");
}

TEST_F(HomeStartup, AStartThatNeedsTheLoginLeavesTheCacheAlone) {
    app.start();
    shop.hold(indexPath);
    // The flag is set by a task on the main queue, which runs only after prepare has returned. The
    // first start has left a cache, yet no list may be drawn until the held index arrives.
    app.restart({.prepare = [] { MainQueue::post([] { ctx()->startupParams->isStartMustLogined = true; }); }});
    EXPECT_FALSE(list());
    shop.recover();
    app.settle();
    EXPECT_TRUE(list());
}

TEST_F(HomeStartup, FreshBannersTakeThePlaceOfCachedOnes) {
    app.start();
    replyIndex({{"banners", Json::list({Json{{"products_id", "1020"}, {"banner_image", bannerPicture()}}})}});
    app.restart();
    app.tap("BannerCarousel");
    EXPECT_EQ(app.top<ProdDetailNewViewController>()->getProdId(), "1020");

    // The cache now holds the banner from the reply above. An empty list must remove it without
    // leaving a gap, so the category grid moves up to 0.
    replyIndex({{"banners", Json::list()}, {"flashDeal", Json{{"superdeals", Json::list()}}}});
    app.restart();
    EXPECT_FALSE(app.find("BannerCarousel"));
    EXPECT_EQ(app.find("HomeCateGrid")->y(), 0);
}

TEST_F(HomeStartup, ACachedAdvertCoversTheStartUntilItIsSkipped) {
    replyIndex({{"fullscreenAd", Json{{"image_url", bannerPicture()},
                                      {"start_time", "2000-01-01 00:00:00"},
                                      {"end_time", "2100-01-01 00:00:00"},
                                      {"to", "every"}}}});
    app.start();
    // The first start has fetched the advert. With the index held, the second can only take it
    // from the cache.
    shop.hold(indexPath);
    app.restart();
    clock.advance(1.5);
    // The app is ready underneath while the advert still covers it.
    EXPECT_TRUE(ctx()->state->isAppStarted());
    app.tap("SkipAdvert");
    clock.advance(2);
    EXPECT_FALSE(app.find("Advert") || app.find("Splash"));
}

TEST_F(HomeStartup, ALateAdvertCoversTheBareHomeScreenOnly) {
    const QString picture = "/images/banner/750x400/en/deals.jpg";
    replyIndex({{"fullscreenAd", Json{{"image_url", shop.address("images", picture)},
                                      {"start_time", "2000-01-01 00:00:00"},
                                      {"end_time", "2100-01-01 00:00:00"},
                                      {"to", "every"}}}});
    const std::pair<const char*, std::function<void()>> cases[] = {
        {"search", [] { ctx()->searchHandler->show(); }},
        {"drawer", [this] { app.tap("TopMenuBtn"); }},
        {"nothing", [] {}},
    };
    for (const auto& [name, cover] : cases) {
        // An advert picture kept from the round before would be shown without the held download,
        // and would no longer be late.
        QDir(Folders::documents() + "/adverts").removeRecursively();
        shop.hold(picture);
        app.restart();
        clock.advance(3);
        // The screen is covered after the start but before the picture arrives, so the app has to
        // look at what is on top when the download ends, not when it begins.
        cover();
        clock.advance(1);
        shop.recover(picture);
        app.settle();
        clock.advance(1);
        // The conversion to QString makes this compare text; two char pointers would be compared
        // by address.
        EXPECT_EQ(bool(app.find("Advert")), name == QString("nothing")) << name;
    }
}

TEST_F(HomeStartup, WhatGreetsAGuestDoesNotGreetACustomerWhoseLoginIsStillOnItsWay) {
    const std::pair<const char*, Json> greetings[] = {
        {"EventPopup", {{"pop_event", Json{{"imgUrl", bannerPicture()}, {"to", "guest"}}}}},
        {"Advert",
         {{"fullscreenAd", Json{{"image_url", bannerPicture()},
                                {"start_time", "2000-01-01 00:00:00"},
                                {"end_time", "2100-01-01 00:00:00"},
                                {"to", "guest"}}}}}};
    for (const bool isCustomer : {false, true})
        for (const auto& [name, data] : greetings) {
            replyIndex(data);
            // The first start only fetches the advert.
            for (int start = 0; start < 2; ++start) {
                // The customer's login is only stored at launch, so a greeting meant for guests
                // has to wait until it is known whether that login succeeds.
                app.restart(isCustomer ? withStoredLogin() : StartOptions());
                clock.advance(2);
            }
            EXPECT_EQ(bool(app.find(name)), !isCustomer) << name;
            EXPECT_EQ(ctx()->user->isLogined, isCustomer);
        }
}

TEST_F(HomeStartup, OnlyFreshDataWithoutAPopUpAskAReturningCustomerForPushes) {
    // Removing the mark before each start keeps the outcome from depending on an earlier question.
    const StartOptions neverAsked = {.prepare = [] { UserDefaults::remove(RegisterNotifyHandler::shownKey); }};
    const auto isAsked = [this] { return bool(app.find("Notify me")); };
    // The very first start does not ask. The second does, and the third does not because its data
    // brings a pop-up event.
    app.start(neverAsked);
    EXPECT_FALSE(isAsked());
    app.restart(neverAsked);
    EXPECT_TRUE(isAsked());
    replyIndex({{"pop_event", Json{{"id", 1}}}});
    app.restart(neverAsked);
    EXPECT_FALSE(isAsked());
}

TEST_F(HomeStartup, TheCustomerComesFromTheSessionElseFromTheStoredLogin) {
    // A session that is logged in wins and no login is sent. Without one, the stored login is
    // tried once, unless notAutoLogin is "1", in which case she stays a guest. The cart count of
    // -1 is a filler that is not compared.
    const struct {
        Json data;
        QString notAutoLogin;
        QString heard;
        int logins, cartCount;
    } cases[] = {
        {{{"isLogin", 1}, {"shopcart_num", 5}}, "0", "in", 0, 5},
        {{{"isLogin", 0}, {"shopcart_num", 7}}, "1", "guest", 0, 7},
        {{{"isLogin", 0}, {"shopcart_num", 7}}, "0", "in", 1, -1},
    };
    shop.acceptUnknownLogin();
    app.start();
    for (const auto& [data, notAutoLogin, expected, logins, cartCount] : cases) {
        shop.reply(indexPath, success(data));
        QStringList heard;
        // The observers are added before the app runs, so an early notification is heard too.
        // These options have a prepare of their own, so the one that stores the login is called
        // from it.
        app.restart({.userDefaults = {{UserKey::notAutoLogin, notAutoLogin}}, .prepare = [&] {
                         withStoredLogin().prepare();
                         Notifications::observe(Notify::userLogined, [&] { heard.append("in"); });
                         Notifications::observe(Notify::userAutoLoginFinish, [&] { heard.append("guest"); });
                     }});
        EXPECT_EQ(heard.join(' '), expected);
        EXPECT_EQ(ctx()->user->isLogined, expected == "in");
        EXPECT_EQ(shop.requests("login", "loginV2").count(), logins);
        if (logins == 0) EXPECT_EQ(ctx()->user->shopcartNum, cartCount);
        // The 7 came with the guest session and must not outlast the login that follows it.
        if (logins > 0) EXPECT_NE(ctx()->user->shopcartNum, 7);
    }
}

TEST_F(HomeStartup, ALoginByHandIsNotUndoneByAnOlderSession) {
    app.start();
    shop.reply(indexPath, success({{"isLogin", 1}, {"email", "noah@shop.example"}}));
    shop.hold(indexPath);
    app.restart();
    // The login is completed while the index reply, which names another customer, is still held.
    // When that reply comes it is older than the login and must not change the user.
    logIn();
    shop.release(indexPath);
    app.settle();
    EXPECT_EQ(ctx()->user->usermail, QString(DemoCustomer::demoEmail));
}

class HomeStartupWithSignup : public HomeTest {
protected:
    // Returns without waiting for the shop's answer, so a test can hold or refuse the registration
    // and let other replies overtake it. The new screen has to be in place before its fields are
    // typed into.
    void signUp() {
        ctx()->rootNavController->push(LoginViewController::withAutoBackDefaultSignup());
        app.waitForScreens();
        app.type("SignupMail", "new@shop.example");
        for (const char* field : {"SignupPass", "SignupRepass"}) app.type(field, "secret-1");
        app.tap("SignupSubmit");
    }
};

TEST_F(HomeStartupWithSignup, ALateAutomaticLoginLeavesTheNewCustomer) {
    app.start();
    shop.hold(UserHandler::loginPath);
    app.restart(withStoredLogin());
    // Proves that the automatic login is already under way before the sign-up begins; otherwise
    // its late reply would not be tested.
    EXPECT_EQ(shop.requests("login", "loginV2").count(), 1);
    signUp();
    shop.recover();
    app.settle();
    EXPECT_EQ(ctx()->user->usermail, "new@shop.example");
}

// The shop's session would be the stored customer's, and the app's the new one's.
TEST_F(HomeStartupWithSignup, TheStoredLoginIsNotTriedBehindOneByHand) {
    app.start();
    for (const char* path : {indexPath, "/index.php?com=login&t=register"}) shop.hold(path);
    app.restart(withStoredLogin());
    signUp();
    // The index arrives while the sign-up is still unanswered. This is the moment at which the
    // stored login would otherwise be tried.
    shop.release(indexPath);
    app.settle();
    shop.recover();
    app.settle();
    EXPECT_EQ(ctx()->user->usermail, "new@shop.example");
    EXPECT_EQ(shop.requests("login", "loginV2").count(), 0);
}

TEST_F(HomeStartupWithSignup, AfterARefusedLoginByHandTheStoredOneIsTried) {
    app.start();
    shop.hold(indexPath);
    app.restart(withStoredLogin());
    shop.reply("/index.php?com=login&t=register", refusal("Taken"));
    // The refusal comes before the index does, so no login by hand is pending when the stored one
    // gets its turn.
    signUp();
    EXPECT_TRUE(app.sees("Taken"));
    shop.release(indexPath);
    app.settle();
    EXPECT_EQ(ctx()->user->usermail, QString(DemoCustomer::demoEmail));
    EXPECT_TRUE(ctx()->user->isLogined);
}

TEST_F(HomeStartupWithSignup, WhoeverLogsInByHandMeanwhileNeedNotHearThatTheShopHasLoggedHerOut) {
    const char* const registerPath = "/index.php?com=login&t=register";
    startAsCustomer();
    shop.withState<DemoCustomers>(
        [](DemoCustomers& all) { all.find(DemoCustomer::demoEmail)->password = "elsewhere"; });
    shop.endSessions();
    shop.reply(registerPath, refusal("Taken"));
    for (const char* path : {indexPath, registerPath}) shop.hold(path);
    app.restart();
    signUp();
    // The index brings the news of the lost session while the registration is still held; the
    // refusal follows. Even though nobody is logged in at the end, the message appears neither now
    // nor at the next start.
    shop.release(indexPath);
    app.settle();
    shop.release(registerPath);
    app.settle();
    EXPECT_FALSE(ctx()->user->isLogined);
    EXPECT_FALSE(app.sees(KQLanguage::get("SESSION.ENDED")));
    app.restart();
    EXPECT_FALSE(app.sees(KQLanguage::get("SESSION.ENDED")));
}

TEST_F(HomeStartupWithSignup, ARefusedLoginByHandDoesNotUndoAnEarlierLogout) {
    app.start();
    ctx()->user->logout();
    app.restart();
    shop.reply("/index.php?com=login&t=register", refusal("Taken"));
    signUp();
    EXPECT_TRUE(app.sees("Taken"));
    // The logout had switched automatic login off, and only a login that succeeds may switch it on
    // again.
    EXPECT_TRUE(ctx()->user->isNotAutoLogin);
}

TEST_F(HomeStartup, AFailedRequestLeavesThePushChoicesAlone) {
    app.start();
    const StartOptions withToken = {.prepare = [] { TestKits::always("push.token", Json("token")); }};
    app.restart(withToken);
    // One subscription for a start with good data. The later count of 0 shows that the kit's
    // record begins anew with each restart.
    EXPECT_EQ(kits.asked("push.subscribe").size(), 1);
    EXUtil::setKey("isNoEDMAlert", "1");
    shop.fail(indexPath, 503);
    app.restart(withToken);
    EXPECT_EQ(kits.asked("push.subscribe").size(), 0);
    // Promotion is off and orders are on, so the stored choice still holds when the index fails,
    // and is not replaced by a default.
    EXPECT_FALSE(IContext::getCtx()->user->isPushPromotion);
    EXPECT_TRUE(IContext::getCtx()->user->isPushOrder);
}

TEST_F(HomeStartup, OfTwoReloadsTheLaterCountsAlsoWhenItsReplyComesFirst) {
    app.start();
    shop.hold(indexPath);
    post(Notify::reloadIndex);
    // The first reload was asked for while the shop still had banners, the second after they were
    // gone. Both wait, and the result must be that of the second.
    replyIndex({{"banners", Json::list()}});
    post(Notify::reloadIndex);
    shop.recover();
    app.settle();
    EXPECT_EQ(shop.requests(indexPath).count(), 3);
    EXPECT_FALSE(app.find("BannerCarousel"));
    // Draws once more from the data the app has kept, so the older reply must not have been kept
    // either.
    post(Notify::redrawIndex);
    EXPECT_FALSE(app.find("BannerCarousel"));
}

TEST_F(HomeStartup, AReloadOfAScrolledListBringsTheBarBack) {
    app.start();
    const auto bar = app.top<KelbViewController>()->topNavBar();
    // The failing round comes last because it leaves no list that could be scrolled.
    for (const bool fails : {false, true}) {
        scrollTo(200);
        EXPECT_LT(bar->y(), 0);
        if (fails) shop.fail(indexPath, 503);
        post(Notify::reloadIndex);
        EXPECT_EQ(bar->y(), 0);
        EXPECT_EQ(bool(list()), !fails);
    }
}

TEST_F(HomeStartup, OnlyALostConnectionAndItsReturnAreAnnounced) {
    const auto connect = [&](const Network::State& state) {
        Network::setState(state);
        app.settle();
    };
    app.start();
    // Only the kind of connection changes here, and the shop stays reachable, so nothing is
    // announced.
    connect({.mobile = true});
    EXPECT_FALSE(app.find("Toast"));
    connect({.reachable = false});
    EXPECT_TRUE(app.sees(KQLanguage::get("NET.LOST")));
    // The default state is a reachable one. It is announced only because it follows a lost
    // connection.
    connect({});
    EXPECT_TRUE(app.sees(KQLanguage::get("NET.RECONNECT")));
}

TEST(HomeBanners, AreMadeOfTheBannersAndThenTheNewsletters) {
    const QList<Banner> former{{.imgUrl = "a", .action = "old"}, {.imgUrl = "e", .action = "mail"}};
    // A product id comes before a url, an id that is a link is used as it stands, and entries
    // without a target or that are no object are skipped. A newsletter needs both picture and
    // link. An empty banner list clears the former banners, while null keeps them, and a
    // newsletter already among those is not added again: "old mail new", not "old mail mail new".
    const struct {
        const char* data;
        QString actions;
    } cases[] = {
        {R"({"banners": [{"products_id": 7, "url": "x"}, {"products_id": "http://a"}, {"url": "u"}, {"url": ""}, 3]})",
         "product:7 http://a u"},
        {R"({"banners": [], "edm": [{"edm_img": "e", "edm_link": "mail"}, {"edm_img": "e"}, {"edm_link": "x"}]})",
         "mail"},
        {R"({"banners": null, "edm": [{"edm_img": "e", "edm_link": "mail"}, {"edm_img": "f", "edm_link": "new"}]})",
         "old mail new"},
    };
    for (const auto& [data, expected] : cases) {
        QStringList actions;
        for (const Banner& banner : homeBanners(Json::parse(data), former)) actions.append(banner.action);
        EXPECT_EQ(actions.join(' '), expected);
    }
}

class HomeModules : public HomeTest {
protected:
    // Gives the first module of the asked type, or null if none is drawn, so a caller that uses
    // the result directly relies on the module being there.
    template <class T>
    Ref<T> module() {
        for (const Ref<View>& child : app.find("HomeModules")->subviews())
            if (const Ref<T> found = child.as<T>()) return found;
        return nullptr;
    }

    // Each visible module has to begin where the one before it ends, to within 1, and the products
    // follow after the card spacing. Modules with an alpha of 0 take no room: visible ones of 110
    // and 190 with a spacing of 10 put the first product at 310.
    void expectStackedAboveTheProducts() {
        double bottom = 0;
        for (const Ref<View>& child : app.find("HomeModules")->subviews()) {
            if (child->alpha() == 0) continue;
            EXPECT_NEAR(child->y(), bottom, 1) << qPrintable(child->className());
            bottom = child->bottom();
        }
        EXPECT_NEAR(list()->frameOf(0).top(), bottom + ctx()->envs->prodCardSpacing, 1);
    }
};

TEST_F(HomeModules, TheWholePageFitsInEveryDirectionOfWriting) {
    for (const QString language : {"en-GB", "de-DE", "jp-JP", "ar-AR"}) {
        const StartOptions options{.userDefaults = {{UserKey::language, language}, {"KelbrinApp138", Json::null()}}};
        language == "en-GB" ? app.start(options) : app.restart(options);
        post(Notify::reloadIndex);
        clock.advance(1);
        expectStackedAboveTheProducts();
        const auto title = app.find<Label>("RecommendTitle");
        EXPECT_FALSE(title->isCutOff());
        // Only Arabic runs from right to left, so only there does the title stand in the right
        // half.
        EXPECT_EQ(title->centerX() > ctx()->envs->screenWidth / 2, language == "ar-AR");
        for (int page = 0; page < 3; ++page) {
            // The offsets are 0, 600 and 1200, or the furthest the list can go if the page is
            // shorter.
            scrollTo(std::min(page * 600.0, list()->maxOffset().y()));
            app.keepPicture(QString("home-%1-%2").arg(language).arg(page));
        }
    }
}

TEST_F(HomeModules, TheMiddleBannerMakesRoomForItselfAndLeavesTheListWhereItIs) {
    // The banner's height is only known once its picture is there, so holding the picture lets the
    // customer scroll first.
    shop.hold("/images/banner*");
    replyIndex({{"middle_banner", Json{{"banner_image", bannerPicture()}}}});
    app.start();
    scrollTo(120);
    shop.recover();
    clock.advance(1);
    EXPECT_GT(module<HomeMiddleBannerView>()->height(), 50);
    expectStackedAboveTheProducts();
    // The modules have grown, but the offset stays as it was.
    EXPECT_EQ(list()->contentOffset().y(), 120);
}

TEST_F(HomeModules, ARedrawTakesTheOldGridsSelectorAway) {
    app.start();
    app.tap("HomeAllCategories");
    clock.advance(1);
    ASSERT_TRUE(app.find("CateSelectorClose"));
    // The redraw replaces the grid that opened the selector, so the selector must not stay behind
    // without it.
    post(Notify::redrawIndex);
    clock.advance(1);
    EXPECT_FALSE(app.find("CateSelectorClose"));
}

TEST_F(HomeModules, ForDevelopersTheTitleOfTheRecommendationsSticksAndReturns) {
    app.start();
    ctx()->ENVS_DEBUG_APP_LEVEL = 11;
    const auto header = app.find("RecommendHeader");
    scrollTo(header->y() + 100);
    // While it sticks, the header belongs to the screen's own view and no longer to the modules.
    // Scrolling back returns it, and the stacking is checked to see that it regained its place.
    EXPECT_EQ(header->superview(), app.top()->view());
    scrollTo(0);
    EXPECT_EQ(header->superview(), app.find("HomeModules"));
    expectStackedAboveTheProducts();
}

TEST_F(HomeModules, TheBannersAreAsHighAsTheShopSays) {
    const Json banners = Json::list({Json{{"url", "u"}}});
    app.start();
    // 0.4 gives 150, as for a width of 375. A ratio of zero or an absurdly large one falls back to
    // 110.
    for (const auto& [ratio, height] : {std::pair{0.4, 150}, {0.0, 110}, {2147483647.0, 110}}) {
        replyIndex({{"banners", banners}, {"banners_ratio", ratio}});
        post(Notify::reloadIndex);
        EXPECT_EQ(app.find("BannerCarousel")->height(), height);
    }
}

TEST_F(HomeModules, ANewVersionIsToldPartByPart) {
    const struct {
        QString inStore;
        bool isNewer;
    } cases[] = {{"2.10.1", false}, {"3.0", false}, {"3.0.0.0", false}, {"3.1", true}};
    app.start({.device = [](Device& device) { device.appVersion = "3.0.0"; }});
    for (const auto& [inStore, isNewer] : cases) {
        replyIndex({{"appVersion", Json{{"ios", inStore}}}});
        post(Notify::reloadIndex);
        EXPECT_EQ(bool(app.find("NewVersionStrip")), isNewer) << qPrintable(inStore);
    }
    // This number is "3.1" without its dot, so it cannot stand in for the comparison by parts.
    EXPECT_EQ(ctx()->envs->appStoreVersion, 31);
    app.keepPicture("home-new-version");
    app.tap("NewVersionStrip");
    EXPECT_EQ(kits.asked("otherApps.open").count(), 1);
}

TEST_F(HomeModules, TheWelcomeOfferHasAGuestSignUpAndGoesOnceItIsUsed) {
    app.start();
    app.tap("NewUserStrip");
    app.settle();
    EXPECT_TRUE(app.find("SignupMail"));
    ctx()->rootNavController->pop(false);
    app.settle();
    // Set directly, without a login, so that the strip's behaviour depends on this flag alone.
    ctx()->user->isLogined = true;
    app.tap("NewUserStrip");
    EXPECT_EQ(app.top()->className(), "HotCouponsViewController");
    ctx()->rootNavController->pop(false);
    app.settle();
    EXPECT_FALSE(app.find("NewUserStrip"));
    expectStackedAboveTheProducts();

    // The strip stays away in the next run too, so its use has to be remembered beyond this one.
    app.restart();
    EXPECT_FALSE(app.find("NewUserStrip"));
}

TEST_F(HomeModules, BackToTopRenewsTheStripsUnlessAListIsEmpty) {
    const auto products = [](int count) {
        Json list = Json::list();
        while (list.count() < count) list.append({{"products_id", list.count()}});
        return list;
    };
    // An empty list in either place stops the whole renewal, even if the other one has products. A
    // list that is absent does not: the last reply has no flashDeal and still renews. It must come
    // last, since the heights are measured once, before the loop.
    const struct {
        Json result;
        bool renews;
    } cases[] = {
        {{{"flashDeal", Json{{"superdeals", products(0)}}}, {"preorder", products(5)}}, false},
        {{{"flashDeal", Json{{"superdeals", products(1)}}}, {"preorder", products(0)}}, false},
        {{{"preorder", products(5)}}, true},
    };
    app.start();
    const double before = app.find("HomeModules")->height();
    const double preorders = module<HomePreorderView>()->height();
    for (const auto& [result, renews] : cases) {
        shop.reply("/index.php?com=index&t=refreshIndexData", success(result));
        app.tap("StickBarTop");
        EXPECT_EQ(app.find("HomeModules")->height() != before, renews);
        EXPECT_EQ(module<HomePreorderView>()->height() > preorders, renews);
        expectStackedAboveTheProducts();
    }
}

TEST_F(HomeModules, StripsAskedForBeforeAReloadDoNotReplaceItsPrices) {
    app.start();
    const double height = module<HomePreorderView>()->height();
    const auto refreshPath = "/index.php?com=index&t=refreshIndexData";
    shop.reply(refreshPath, success({{"preorder", Json::list({Json{{"format_final_price", "US$7.77"}}})}}));
    shop.hold(refreshPath);
    app.tap("StickBarTop");
    // The reload overtakes the held refresh. Its single preorder would change the height if it
    // were still applied.
    post(Notify::reloadIndex);
    shop.release(refreshPath);
    app.settle();
    EXPECT_EQ(module<HomePreorderView>()->height(), height);
}

TEST_F(HomeModules, TheBannersMoveOnUnlessTheyWereJustDraggedOrAreCovered) {
    app.start();
    const auto banners = app.find<BannerCarousel>("BannerCarousel");
    // The banners move every 6 seconds; the rest leaves time for the movement itself.
    clock.advance(6 + 1.2);
    EXPECT_EQ(banners->current(), 1);

    clock.advance(3);
    app.drag(banners, {-300, 0});
    // Seven seconds have passed since the last check, but only four since the drag. The drag moved
    // from 1 to 2 and restarted the wait, so the next move comes only after the following 6.
    clock.advance(4);
    EXPECT_EQ(banners->current(), 2);
    clock.advance(6);
    EXPECT_EQ(banners->current(), 3);

    app.open<BlankScreen>();
    // Long enough for two moves, none of which may happen under another screen.
    clock.advance(14);
    EXPECT_EQ(banners->current(), 3);
    ctx()->rootNavController->pop(false);
    clock.advance(0.9);
    // Once uncovered, the carousel moves within a second, and a step to either neighbour counts.
    EXPECT_EQ(std::abs(banners->current() - 3), 1);
}

TEST_F(HomeModules, ATurnedPadShowsTwoBannersAndKeepsItsPlaceInTheList) {
    app.start({.device = [](Device& device) {
        device.kind = Device::Kind::Pad;
        device.portraitSize = {768, 1024};
    }});
    scrollTo(300);
    turnDevice(true);
    clock.advance(1);
    const auto banners = app.find("BannerCarousel");
    EXPECT_EQ(banners->width(), 1024);
    // Two banners share the width of 1024, each 512 wide, and 512 * 0.44 is about 225.
    EXPECT_NEAR(banners->height(), 1024 * 0.44 / 2, 1);
    EXPECT_EQ(list()->contentOffset().y(), 300);
    EXPECT_EQ(list()->width(), 1024);
}

}  // namespace
