/*
 * Checks the ways by which a link can reach the app: at a cold start, in the running app, from a
 * web page, through a newsletter's redirect, from the deep link service, a quick action, an
 * indexed activity or a scanned code. The usual course is to prepare the demo shop's answers, send
 * the link in and compare opened(), which names the screens above home from the lowest to the
 * topmost. An answer put on hold stays away until recover(), so a test can look at the app while
 * it waits. Screens pile up within a test, hence the calls that go home or back between cases.
 */
#include "account/address/address_modify_view_controller.h"
#include "account/service/contact_us_view_controller.h"
#include "analytics/recommend_tracker.h"
#include "analytics/utm_handler.h"
#include "app/core/ad_params.h"
#include "app/core/app_session.h"
#include "app/core/kq_language.h"
#include "app/core/notify.h"
#include "catalog/tree/cate_handler.h"
#include "platform/device/device.h"
#include "platform/device/pasteboard.h"
#include "platform/queues/main_queue.h"
#include "platform/store/user_defaults.h"
#include "product/page/prod_detail_new_view_controller.h"
#include "routing/branch_handler.h"
#include "routing/links/app_indexing_handler.h"
#include "routing/links/scan_handler.h"
#include "routing/route_handler.h"
#include "routing/web/google_translate_view.h"
#include "routing/web/web_view_controller.h"
#include "search/search_handler.h"
#include "tests/routing/links/links_test.h"
#include "tests/support/blank_screen.h"
#include "tests/support/heard.h"
#include "tests/support/logged_events.h"
#include "toolkit/overlays/alert.h"
#include "toolkit/overlays/popup_menu.h"
#include "toolkit/pictures/image.h"
#include "toolkit/view/view.h"
#include "ui/drawer/drawer_controller.h"
#include "ui/drawer/rtl_helper.h"
#include "user/currency/currency_change.h"
#include "user/kq_user.h"
#include "user/language/language_handler.h"
#include "user/login/login_view_controller.h"
#include "user/notifications/register_notify_handler.h"

namespace {

constexpr auto productPage = "ProdDetailNewViewController";
constexpr auto setLanguage = "/index.php?com=ajax&t=setLanguage";
// On hold, this keeps the home screen from being ready, which is how a test sees that a link or a
// quick action waits for it.
constexpr auto homeData = "/index.php?com=index&t=getIndexData";
constexpr auto productData = "/index.php?com=data&t=getDetailDynamic";

// Host of pages that are not the shop's. The same page is served under both hosts to show what
// each may do.
const QString stranger = "http://track.carrier.example";

using WaysIn = LinksTest;

TEST_F(WaysIn, AColdLinkWaitsForTheHomeScreenAndForTheLoginThatItNeeds) {
    const std::pair<QString, QString> cases[] = {{site + "/a-p-1001.html", productPage},
                                                 {"kelbrin://myorder", "MyOrdersViewController"},
                                                 {site + "/?com=account&t=ordersList", "MyOrdersViewController"}};
    storeLogin();
    for (const auto& [link, screen] : cases) {
        // Has to come before the restart, as the home screen asks for its data while starting.
        // Until the answer comes nothing may open, neither the product, which needs no login, nor
        // the orders, which do.
        shop.hold(homeData);
        app.restart({.address = link});
        EXPECT_EQ(opened(), "");
        shop.recover(homeData);
        EXPECT_EQ(opened(), screen);
    }
}

TEST_F(WaysIn, SomeRoutesMoveOnTheStackOrOpenSomethingElse) {
    storeLogin();
    app.start();
    follow("kelbrin://prod-1001?utm_source=a%20b&al_applink_data=x");
    // The campaign is decoded and kept under the id of the product. The whole object is compared,
    // so al_applink_data must not have been stored with it.
    EXPECT_EQ(ctx().session->utmWithURLs["1001"], (Json{{"utm_source", "a b"}}));
    follow("kelbrin://prod-1002");
    // With 1001 and 1002 opened one after the other, a link to 1001 leads back to its page instead
    // of adding a third.
    EXPECT_EQ(follow("kelbrin://prod-1001"), productPage);
    EXPECT_EQ(app.top<ProdDetailNewViewController>()->getProdId(), "1001");

    follow("kelbrin://helpcenter");
    follow("kelbrin://history");
    // Goes back to the help centre that is already open and drops the history above it.
    EXPECT_EQ(follow("kelbrin://helpcenter"), productPage + QString(" HelpCenterViewController"));
    EXPECT_EQ(follow("kelbrin://back"), productPage);
    EXPECT_EQ(follow("kelbrin://index"), "");

    const Ref<DrawerController> drawer = ctx().rootNavController->drawerController();
    follow(site + "/?com=account&t=wishlist");
    // Gives the drawer time to slide out. The wishlist opens there and not as a screen on the
    // stack.
    clock.advance(1);
    EXPECT_EQ(drawer->openSide(), DrawerSide::Right);
    follow("http://chat.livechat.example/licence/1/open_chat.cgi");
    EXPECT_EQ(drawer->openSide(), DrawerSide::None);
    EXPECT_TRUE(ctx().chatView);

    const auto heard = make<Heard>(QStringList{Notify::forceLogout.name, Notify::scanBarCode.name});
    follow("kelbrin://logout");
    // A logout is asked about first, so nothing has been announced until "OK" is tapped. The scan
    // is announced at once.
    EXPECT_EQ(heard->names, QStringList());
    app.tap("OK");
    follow("kelbrin://scan");
    EXPECT_EQ(heard->names, (QStringList{Notify::forceLogout.name, Notify::scanBarCode.name}));
}

TEST_F(WaysIn, ALanguageInALinkIsAgreedWithTheShopBeforeTheScreenOpens) {
    app.start();
    shop.hold(setLanguage);
    // The shop has not yet agreed to the language that "/de/" stands for, and the product page
    // must not be drawn in the old one meanwhile.
    EXPECT_EQ(follow("http://m.shop.example/de/a-p-1001.html"), "");
    shop.recover();
    EXPECT_EQ(opened(), productPage);
    EXPECT_EQ(LanguageHandler::languageKey(), "de-DE");
    goHome();

    follow("kelbrin://home?lang=de-DE");
    follow("kelbrin://home?lang=../en-GB");
    // The one request is that of the German link above. Neither a language already in use nor the
    // malformed "../en-GB" is put to the shop.
    EXPECT_EQ(shop.requests(setLanguage).count(), 1);
    shop.reply(setLanguage, refusal("No"));
    // A refusal costs only the language: the screen opens all the same, in the German that was set
    // before.
    EXPECT_EQ(follow("kelbrin://prod-1002?lang=fr-FR"), productPage);
    EXPECT_EQ(LanguageHandler::languageKey(), "de-DE");

    shop.recover();
    follow("kelbrin://home?lang=ar-AR");
    EXPECT_TRUE(RTLHelper::isRTL());
    app.keepPicture("link-to-arabic");
    // Shows that the language outlives the app's run and is not just held in memory.
    app.restart();
    EXPECT_EQ(LanguageHandler::languageKey(), "ar-AR");
}

TEST_F(WaysIn, HomeAndTheMenuFollowTheLanguageOfALinkWithAllThatTheShopHasWritten) {
    storeLogin();
    app.start();
    app.waitForScreens();
    // Makes sure that the home screen has been drawn in English. It then lies below the product
    // page while the language changes, and is looked at again only after goHome().
    EXPECT_TRUE(app.sees("Coupons"));
    follow("http://m.shop.example/de/a-p-1001.html");
    goHome();
    EXPECT_TRUE(app.sees("Gutscheine"));
    EXPECT_FALSE(app.sees("Coupons"));
    app.tap("TopMenuBtn");
    clock.advance(1);
    EXPECT_TRUE(app.sees("Hilfe") && app.sees("Silber"));
}

TEST_F(WaysIn, AProductPageIsLoadedAnewWhenItIsSeenAgainInAnotherLanguageOrCurrency) {
    app.start();
    follow("kelbrin://prod-1001");
    // Covers the product page with the link's screen, changes the currency while it is hidden, and
    // swipes back to it. The two seconds leave time for the swipe and for loading anew.
    const auto seeAgainAfter = [&](const QString& link, const char* currency) {
        follow(link);
        changeCurrencyLocally(currency);
        app.swipeBack();
        clock.advance(2);
    };
    seeAgainAfter("kelbrin://cate-4010?lang=de-DE", "USD");
    EXPECT_TRUE(app.seesPart("kabelloser"));
    EXPECT_TRUE(app.sees("US$51.99"));
    // Here only the currency is new, while the calls before and after it bring a new language.
    // Either change alone has to be enough.
    seeAgainAfter("kelbrin://cate-4010", "EUR");
    EXPECT_TRUE(app.sees("€47.83"));
    seeAgainAfter("kelbrin://cate-4010?lang=ar-AR", "EUR");
    app.keepPicture("product-seen-again-ar");
    // Home and the one product page: it has been renewed in its place, not covered by a second
    // one.
    EXPECT_EQ(ctx().rootNavController->screens().size(), 2);
}

// Otherwise its next change would draw Arabic lines into an English page.
TEST_F(WaysIn, AnOpenCartIsLoadedAnewAfterALinkInAnotherLanguage) {
    app.start();
    addToCart("1020");
    RouteHandler::goShopcart();
    follow("kelbrin://prod-1077?lang=ar-AR");
    // Leads back to the cart opened before and takes the product page off it, so the text checked
    // below is that of a cart first drawn in English.
    RouteHandler::goShopcart();
    EXPECT_EQ(opened(), "CartViewController");
    clock.advance(1);
    app.keepPicture("cart-seen-again-ar");
    EXPECT_TRUE(app.sees(KQLanguage::get("PAGE.TITLE.SHOPCART")));
    EXPECT_FALSE(app.sees("Shopping Cart"));

    // What the former one has asked still holds.
    const QString remove = KQLanguage::get("REMOVE");
    app.tap("CartTopDelete");
    follow("kelbrin://prod-1077?lang=en-GB");
    // The question was drawn in Arabic and is still open after the link has changed the language
    // to English. The button's text was therefore read beforehand; asked for now, it would be the
    // English word.
    app.tap(remove);
    EXPECT_EQ(shop.requests("/index.php?com=shopcart&t=removeCartItem").count(), 1);
}

TEST_F(WaysIn, ANewsletterLinkIsResolvedOnceAndKeepsItsSecrets) {
    const QString link = "http://news.shop.example/go/a-p-1001.html?code=s3cret";
    app.start();
    shop.hold("/go/*");
    follow(link);
    EXPECT_TRUE(app.find("ProgressOverlay"));
    shop.recover();
    EXPECT_EQ(opened(), productPage);
    EXPECT_EQ(ctx().session->utmWithURLs["1001"]["utm_source"], "newsletter");
    follow(site + "/a-p-1002.html");
    // Two product pages have been opened, but only the first came from a newsletter, so the event
    // is there once.
    EXPECT_EQ(loggedEvents("Email_"), QStringList{"Email_Product_Detail"});
    goHome();

    // The same link again, but she opens the history before its redirect is known. The late answer
    // must not push a product over it.
    shop.hold("/go/*");
    follow(link);
    follow("kelbrin://history");
    shop.recover();
    EXPECT_EQ(opened(), "HistoryViewController") << "over what she has gone on to";
    goHome();

    // A redirect to an address that names no screen is shown as a web page, under the address it
    // led to.
    shop.replyWith("/go/survey", DemoReply::redirect("http://track.carrier.example/parcel?number=7"));
    EXPECT_EQ(follow("http://news.shop.example/go/survey"), "WebViewController");
    EXPECT_EQ(app.top<WebViewController>()->url(), "http://track.carrier.example/parcel?number=7");
    goHome();

    // Two ways of not getting a redirect follow: a plain answer, and a connection that is dropped.
    // Both still end in a web page rather than in nothing.
    shop.replyText("/stays", "No redirect");
    EXPECT_EQ(follow("http://news.shop.example/stays?code=s3cret"), "WebViewController");
    goHome();
    shop.drop("/go/*");
    EXPECT_EQ(follow("https://news.shop.example/go/help/index.html"), "WebViewController");
    follow("kelbrin://nothing?code=s3cret");

    const QString reports = reported();
    EXPECT_FALSE(app.find("ProgressOverlay"));
    // The five are the two visits to the first link, the survey, "/stays" and the one whose
    // connection is dropped. The links to the shop's main host and the kelbrin ones do not count.
    EXPECT_EQ(loggedEvents("Universal_Link_Mail").size(), 5);
    EXPECT_TRUE(reports.contains("FailLinks"));
    // The code stood in three kinds of link: one that was resolved, one without a redirect and one
    // that names nothing. None of them may pass it on to the reports.
    EXPECT_FALSE(reports.contains("s3cret"));
}

TEST_F(WaysIn, ANewsletterLinkOpensAlsoBelowTheQuestionThatASecondStartAsks) {
    app.start();
    shop.hold("/go/*");
    // Forgetting that the question was shown makes this start ask it again, while the newsletter
    // link is still waiting for its redirect.
    app.restart({.address = "http://news.shop.example/go/a-p-1001.html",
                 .prepare = [] { UserDefaults::remove(RegisterNotifyHandler::shownKey); }});
    clock.advance(1);
    EXPECT_TRUE(app.sees("Notify me"));
    shop.recover();
    EXPECT_EQ(opened(), productPage);
}

TEST_F(WaysIn, AWebPageKeepsWhatNamesNoScreenAndLendsItsProductAPreview) {
    // The two cards differ on purpose: the one with the id "bare" has a name but neither price nor
    // picture, the other has all three. Only the complete one may lend its product a preview.
    shop.replyWith("/offers", DemoReply::page(QString(R"(<ul>
<li class="prolist_a"><a id="bare" href="%1/a-p-1002.html">Bare</a><p class="proname">Half a card</p></li>
<li class="prolist_b"><a id="card" href="%1/a-p-1001.html">Card</a><p class="proname">Lamp of the page</p>
<p class="proprice">US$12.34</p><p class="proimg"><img src="%1/none.png"></p></li></ul>
<a id="words" href="kelbrin://search-Desk%20lamp?utm_source=page">Words</a>
<a id="news" href="http://news.shop.example/go/help/index.html">News</a>)")
                                                  .replace("%1", site)));
    app.open<WebViewController>(site + "/offers");
    const auto tapLink = [&](const char* selector) {
        // A space in opened() means two class names, that is, a second screen above the web page.
        app.web().click(selector);
        EXPECT_TRUE(eventually([&] { return opened().contains(' '); })) << selector;
    };
    const auto back = [&] {
        ctx().rootNavController->pop(false);
        app.waitForScreens();
    };

    tapLink("#words");
    EXPECT_EQ(shop.requests("/index.php?keyword=Desk lamp").count(), 1);
    back();

    // With the product's own data held back, the name and price seen below can only come from the
    // page.
    shop.hold(productData);
    tapLink("#card");
    EXPECT_TRUE(app.sees("Lamp of the page"));
    EXPECT_TRUE(app.sees("US$12.34"));
    EXPECT_EQ(app.top<ProdDetailNewViewController>()->getProdId(), "1001");
    back();
    tapLink("#bare");
    EXPECT_FALSE(app.sees("Half a card"));
    EXPECT_EQ(app.top<ProdDetailNewViewController>()->getProdId(), "1002");
    back();
    shop.recover(productData);

    // Not done with tapLink, which waits for a second screen: the newsletter leads to another web
    // page, and that opens in the web screen already there.
    app.web().click("#news");
    EXPECT_EQ(opened(), "WebViewController");
    EXPECT_TRUE(app.web().text().contains("When will my parcel arrive?"));
}

TEST_F(WaysIn, AnotherSitesPageCannotNameAProductsPrice) {
    shop.replyWith("/offers", DemoReply::page(QString(R"(<li class="prolist"><a href="%1/a-p-1001.html">Card</a>
<p class="proname">Gold</p><p class="proprice">US$0.01</p><p class="proimg"><img src="%1/none.png"></p></li>)")
                                                  .arg(site)));
    // The card is complete this time, so only the foreign host speaks against it. Since the shop's
    // data is held back, "Gold" or its price could come from nowhere but the page.
    shop.hold(productData);
    app.open<WebViewController>(stranger + "/offers");
    app.web().click("a");
    EXPECT_EQ(opened(), QString("WebViewController ") + productPage);
    EXPECT_FALSE(app.sees("Gold") || app.sees("US$0.01"));
}

TEST_F(WaysIn, OnlyThePageInFrontOpensScreensAndAnotherSitesOneForEachTap) {
    shop.replyWith("/page", DemoReply::page("<a href='kelbrin://preorder'>Pre-orders</a>"));
    const QString page = "WebViewController", andOn = page + " PreorderViewController";
    // Runs a script in a certain screen even when another covers it, and waits for its end before
    // looking at the stack. The callback writes to a local variable, so leaving earlier would let
    // it write to one that is gone.
    const auto runIn = [&](const Ref<WebViewController>& screen, const QString& script) {
        bool isDone = false;
        screen->webView()->run(script, [&](const Json&) { isDone = true; });
        EXPECT_TRUE(eventually([&] { return isDone; }));
        return opened();
    };
    const auto back = [&] {
        ctx().rootNavController->pop(false);
        return opened();
    };
    for (const QString& host : {site, stranger}) {
        const auto screen = app.open<WebViewController>(host + "/page");
        app.web().go("kelbrin://preorder");
        EXPECT_EQ(opened(), andOn);
        // Over her checkout it could be anything.
        runIn(screen, "location = 'kelbrin://http//track.carrier.example/page'");
        // The page lies below the pre-orders now. Whichever host it comes from, nothing it asks
        // for from there may open.
        EXPECT_EQ(runIn(screen, "location = 'kelbrin://search-lamp'"), andOn);

        EXPECT_EQ(back(), page);
        app.web().go("kelbrin://preorder");
        // Second request without a tap: the shop's page may open the screen again, while the
        // foreign one has used up its single turn.
        EXPECT_EQ(opened(), host == site ? andOn : page);
        // Only where a screen has been opened is there one to close. For the foreign page this
        // would close the page itself.
        if (host == site) back();
        // A tap gives the foreign page a new turn.
        app.web().tap("a");
        EXPECT_TRUE(eventually([&] { return opened() == andOn; })) << qPrintable(opened());
        goHome();
    }

    // Nor does such a page open another that goes on.
    app.open<WebViewController>(stranger + "/page");
    app.web().go("kelbrin://http//track.carrier.example/page");
    EXPECT_EQ(opened(), page + ' ' + page);
    // The second foreign page was itself opened without a tap, so it gets no turn of its own.
    // Otherwise a page could go on for ever by opening copies of itself.
    app.web().go("kelbrin://preorder");
    EXPECT_EQ(opened(), page + ' ' + page);
}

TEST_F(WaysIn, AnotherSitesPageOpensThoughItsAddressLooksLikeOneOfTheShops) {
    // Holds several pieces that lead to screens on the shop's own host: "/search/", a login and,
    // within the query, a whole product address. The host has to decide, so the page opens as it
    // is.
    const QString shareButton = "http://track.carrier.example/search/login.php?share=" + site + "/a-p-1001.html";
    shop.replyWith("/search/login.php", DemoReply::page("Share this lamp"));
    shop.replyWith("/offers", DemoReply::page("<a href='" + shareButton + "'>Share</a>"));
    app.open<WebViewController>(site + "/offers");
    app.web().click("a");
    EXPECT_EQ(opened(), "WebViewController");
    EXPECT_EQ(app.web().text(), "Share this lamp");
}

TEST_F(WaysIn, AWebScreenWhoseAddressOnlyLeadsOnGivesItsPlaceToThatScreen) {
    const std::pair<QString, QString> cases[] = {{site + "/flash-deals.html", "NewFlashDealViewController"},
                                                 {site + "/a-p-1001.html", productPage},
                                                 {"http://news.shop.example/go/a-p-1002.html", productPage}};
    app.start();
    for (const auto& each : cases) {
        // Stands at the start of each round because openWebViewUrl puts the web screen on the
        // stack without looking at what is there.
        goHome();
        // The screen is still sliding in when its address is asked about.
        RouteHandler::openWebViewUrl(each.first);
        // More than two means home, the web screen and the target above it. Only once this has
        // been reached does opened() tell whether the web screen has then been taken out from
        // below.
        EXPECT_TRUE(eventually([] { return ctx().rootNavController->screens().size() > 2; })) << qPrintable(each.first);
        EXPECT_EQ(opened(), each.second);
    }

    goHome();
    // Nor does it stay below one that has been opened meanwhile.
    shop.redirect("/lead", site + "/a-p-1002.html");
    shop.hold("/go/*");
    RouteHandler::openWebViewUrl("http://news.shop.example/go/lead");
    app.waitForScreens();
    follow("kelbrin://preorder");
    EXPECT_EQ(opened(), "WebViewController PreorderViewController");
    // The redirect now turns out to lead to a product, but she has gone on to the pre-orders. The
    // web screen disappears from below them, and the product is not opened.
    shop.recover("/go/*");
    EXPECT_TRUE(eventually([&] { return opened() == "PreorderViewController"; }));
}

TEST_F(WaysIn, APageReachesTheAppByScriptRedirectOrFrameAndStaysAsItWas) {
    shop.replyWith("/lamps", DemoReply::redirect("kelbrin://search-Desk%20lamp-0?utm_source=a%20b"));
    shop.replyWith("/inner", DemoReply::page(R"(<a href="kelbrin://search-Oak%20table">Tables</a>)"));
    shop.replyWith("/offers",
                   DemoReply::page(R"(<a id="moved" href="/lamps">Lamps</a><iframe src="/inner"></iframe>)"));
    // A script that sets the address, a link whose answer redirects to the app, and a link inside
    // a frame. The words must arrive decoded and without the rest:
    // "Desk%20lamp-0?utm_source=a%20b" is searched for as "Desk lamp".
    const std::pair<QString, QString> cases[] = {{"location.href = 'kelbrin://search-Caf%C3%A9%201%2F2'", "Café 1/2"},
                                                 {"document.querySelector('#moved').click()", "Desk lamp"},
                                                 {"frames[0].document.links[0].click()", "Oak table"}};
    app.open<WebViewController>(site + "/offers");
    for (const auto& [script, words] : cases) {
        SCOPED_TRACE(qPrintable(script));
        app.web().run(script);
        ASSERT_TRUE(eventually([&] { return opened() == u"WebViewController CategoryProdsViewController"; }));
        QStringList asked;
        for (const DemoRequest& request : shop.requests()) asked.append(request.param("keyword"));
        // Requests without a keyword have added empty texts. With those gone, the last entry is
        // the latest search; if there was none, value() gives an empty text and the comparison
        // fails properly.
        asked.removeAll("");
        EXPECT_EQ(asked.value(asked.size() - 1), words);
        ctx().rootNavController->pop(false);
        app.waitForScreens();
        clock.advance(1);
        // Leaving for the app ends the page's loading without a new page, so the sign for it must
        // not stay behind.
        EXPECT_FALSE(app.find("PageLoading"));
    }
}

TEST_F(WaysIn, ALinkFromOutsideIsNotHiddenByAnythingThatLiesOverTheScreens) {
    app.start();
    // Done twice, as a second link of this kind must leave the search open and not switch it off.
    for (int time = 0; time < 2; ++time) {
        follow("kelbrin://fireSearch");
        EXPECT_TRUE(ctx().searchHandler->isSearchActive());
    }
    EXPECT_EQ(follow("kelbrin://prod-1001"), productPage);
    EXPECT_FALSE(ctx().searchHandler->isSearchActive());

    app.tap("DetailAddToCart");
    ASSERT_TRUE(app.find("FormSheet"));
    // The product page now has a sheet, a menu and an alert over it. The link takes the first two
    // away, but the alert stays until she answers it with "OK".
    PopupMenu::show({{"Choice", {}}}, {});
    Alert::show("", "Question", "OK");
    EXPECT_EQ(follow("kelbrin://history"), QString(productPage) + " HistoryViewController");
    clock.advance(1);
    EXPECT_FALSE(app.find("FormSheet") || app.sees("Choice"));
    app.tap("OK");

    follow(site + "/help/index.html?landscape=1");
    EXPECT_EQ(app.top()->className(), "LandscapeWebViewController");
    follow(site + "/a-p-1002.html");
    ASSERT_EQ(app.top()->className(), productPage);
    EXPECT_EQ(app.top<ProdDetailNewViewController>()->getProdId(), "1002");
    // The landscape page had turned the device. A product opened after it must be upright again.
    EXPECT_FALSE(Device::current().isLandscape());

    RouteHandler::openLiveChatView("");
    RouteHandler::openTranslateView("Hallo");
    clock.advance(3);
    follow("kelbrin://history");
    clock.advance(1);
    app.drag("TranslateMax", {100, -200});
    // Where she has dragged the small translation view to is noted here, as the next link must not
    // move it back.
    const QRectF icon = ctx().translateView->frame();
    follow("kelbrin://prod-1001");
    clock.advance(1);
    EXPECT_EQ(ctx().translateView->frame(), icon);
    app.tap("DetailAddToCart");
}

TEST_F(WaysIn, ALinkHomeAsksAboutEachFormThatIsHalfWrittenAndTakesNothingBefore) {
    const QString forms = "ContactUsViewController AddressModifyViewController ";
    app.open<ContactUsViewController>();
    app.type("ContactMessage", "Where is my order?");
    app.open<AddressModifyViewController>();
    app.type("AddressCity", "Leeds");
    follow("kelbrin://prod-1001");
    // The way home is asked for twice. "CANCEL" leaves all as it was, so the second round starts
    // from the same stack. In both rounds the form on top is asked about first and nothing is
    // closed before the answer, not even the product page above it.
    for (const char* answer : {"CANCEL", "DISCARD"}) {
        EXPECT_EQ(follow("kelbrin://home"), forms + productPage);
        EXPECT_TRUE(app.sees(KQLanguage::get("ADDRESS.ADD")));
        app.tap(KQLanguage::get(answer));
    }
    // Discarding the address closes that form alone. The question about the message to the shop
    // comes next, and the product page stays until it is answered too.
    EXPECT_EQ(opened(), QString("ContactUsViewController ") + productPage);
    EXPECT_TRUE(app.sees(KQLanguage::get("PAGE.TITLE.CONTACTUS")));
    app.tap(KQLanguage::get("DISCARD"));
    EXPECT_EQ(opened(), "");
}

TEST_F(WaysIn, AProductAndACategoryOpenOverWhatSheIsWritingAlsoWhenTheyAreOpenBelow) {
    app.start();
    QString screens = productPage;
    follow("kelbrin://prod-1001");
    for (const char* category : {"4011", "4111", "4211"}) {
        // Each category adds a page of its own; unlike a product already open, none of them gives
        // way to the next.
        screens += " CategoryProdsViewController";
        EXPECT_EQ(follow(QString("kelbrin://cate-") + category), screens);
    }
    app.open<ContactUsViewController>();
    app.type("ContactMessage", "Where is my order?");
    screens += QString(" ContactUsViewController ") + productPage;
    // The page of 1001 is at the very bottom, but going back to it would throw away the message
    // she is writing. A second one is therefore opened above the form.
    EXPECT_EQ(follow("kelbrin://prod-1001"), screens);
    // The same rule for a category that is already open below, here asked for inside the app and
    // not by a link.
    CateHandler::openCate(CateHandler::getCate("4011"));
    EXPECT_EQ(opened(), screens + " CategoryProdsViewController");
}

TEST_F(WaysIn, ALinkHomeAlsoLeadsThereUnderASheet) {
    app.start();
    follow("kelbrin://prod-1001");
    // The sheet lies over the whole stack. The link must still take away the product page below
    // it.
    ctx().rootNavController->present(make<BlankScreen>("Sheet"));
    EXPECT_EQ(follow("kelbrin://home"), "");
}

TEST_F(WaysIn, EachLoginLinkShowsItsFormAndLeadsItsOwnWay) {
    const QString first = "HistoryViewController", both = first + ' ' + productPage, hub = " MyAccountViewController";
    // Link, whether the sign-up form is shown, and the screens left after the login. Each case
    // starts with a product over the history: login-reload returns to both, login-signup also
    // drops the product, and login-signup-auto puts the account there instead.
    const std::tuple<QString, bool, QString> cases[] = {
        {"kelbrin://login-reload", false, both},    {"kelbrin://login-myaccount", false, both + hub},
        {"kelbrin://login-signup", true, first},    {"kelbrin://login-signup-auto", true, first + hub},
        {"kelbrin://signup", true, both},           {site + "/login.html", false, both + hub},
        {site + "/login.html?Register", true, both}};
    app.start();
    for (const auto& [link, signsUp, screens] : cases) {
        SCOPED_TRACE(qPrintable(link));
        // The round before has logged her in, and a customer would not be shown the form.
        ctx().user->isLogined = false;
        for (const QString& step : QStringList{"kelbrin://history", "kelbrin://prod-1001", link}) follow(step);
        ASSERT_TRUE(app.top<LoginViewController>());
        EXPECT_EQ(bool(app.find("SignupSubmit")), signsUp);
        // Stands in for a filled-in form. The flag has to be set first, as afterLogined() is what
        // then leads her on.
        ctx().user->isLogined = true;
        app.top<LoginViewController>()->afterLogined();
        app.settle();
        clock.advance(1);
        EXPECT_EQ(opened(), screens);
        goHome();
    }
}

TEST_F(WaysIn, APageSharesItsCampaignAndThenShowsWhereThatLeads) {
    shop.replyWith("/draw", DemoReply::page(R"(<a id="join" href="kelbrin://fb-spring">Join</a>)"));
    app.open<WebViewController>(site + "/draw");
    // The answer has to be ready before the click. Its post id returns in the address opened
    // afterwards as fb_id=77_1, while the address that was shared carries neither that nor
    // shared=1.
    kits.answer("facebook.shareLink", {{"postId", "77_1"}});
    app.web().click("#join");
    EXPECT_TRUE(eventually([&] { return shop.requests("/help/index.html?shared=1&fb_id=77_1").count() == 1; }));
    EXPECT_EQ(kits.asked("facebook.shareLink").value(0)["address"], site + "/help/index.html");

    follow("kelbrin://share?url=http%3A%2F%2Fm.shop.example%2Fgame%3Fa%3D1");
    EXPECT_EQ(kits.asked("facebook.shareLink").value(1)["address"], "http://m.shop.example/game?a=1");
}

TEST_F(WaysIn, TheLinkServiceBringsRouteInterestsCampaignAndInvitation) {
    Json opening{{"$deeplink_path", "prod-1001"},
                 {"cates", "4011.3,4111"},
                 {"pids", "1005,1006"},
                 {"campaign", "spring"},
                 {"utm_source", "friend"},
                 {"utm_content", QStringList{"red", "blue"}},
                 {"INVITING_USER_SHORT_NAME", "Noah"},
                 {"INVITING_USER_IMAGE_URL", site + "/none.png"}};
    Ref<Heard> invitations;
    // The answer of the link service is put in place, and the listener made, before the start goes
    // on, because the invitation is announced during it. The listener is kept outside the lambda,
    // or it would be gone before the checks.
    const auto startWith = [&](const Json& parameters) {
        app.restart({.prepare = [&] {
            kits.answer("deepLink.start", parameters);
            invitations = make<Heard>(QStringList{Notify::invitedByUserFirstOpen.name});
        }});
    };
    startWith(opening);
    // Nothing in the answer says that a link was clicked, so neither the route nor the campaign
    // may be used.
    EXPECT_EQ(opened(), "");
    EXPECT_EQ(UtmHandler::source(), "");
    // Gives another category a rank beforehand. That it is missing from the list below shows that
    // the link's interests take the place of the earlier ones.
    RecommendTracker::sharedInstance()->increaseCateRanksCountSync("4211", TrackBuy);

    startWith(opening.set("+clicked_branch_link", 1));
    EXPECT_EQ(opened(), productPage);
    EXPECT_EQ(UtmHandler::source(), "friend");
    EXPECT_EQ(ctx().adParams->customRecPids.get(), "1005,1006");
    // The entry "4011.3" must appear as the plain id 4011.
    const QStringList ranked = RecommendTracker::sharedInstance()->getLastUpdateCateIds(9).split(',');
    EXPECT_TRUE(ranked.contains("4011") && ranked.contains("4111") && !ranked.contains("4211"));
    EXPECT_EQ(invitations->names.size(), 0);
    // The campaign travels inside addresses in encoded form, so the text is decoded before it is
    // searched. The two contents are joined to "red,blue", and "campaign" is sent as utm_campaign.
    const QString reports = QUrl::fromPercentEncoding(reported().toUtf8());
    for (const char* part : {"utm_campaign=spring", "utm_content=red,blue"})
        EXPECT_TRUE(reports.contains(part)) << part;

    Journal::clear();
    // An invitation depends on the first session and not on the click: it is announced here
    // although no link was clicked, and was not in the start before, which was no first session.
    startWith(opening.set("+clicked_branch_link", 0).set("+is_first_session", 1));
    EXPECT_EQ(invitations->names.size(), 1);
    EXPECT_EQ(kits.asked("deepLink.actionDone").value(0)["name"], "started");
}

TEST_F(WaysIn, OnlyACustomerSignsASharedLink) {
    app.start();
    Json fields;
    BranchHandler::appendBranchInviteUserInfo(fields);
    // Compares the whole object, so that nothing about a guest but the device gets into a link she
    // shares.
    EXPECT_EQ(fields, (Json{{"from_device_id", ctx().user->deviceId}}));

    storeLogin();
    app.restart();
    // Without a picture of her own, the shop's general one has to be named in the link.
    ctx().user->avatar.clear();
    BranchHandler::appendBranchInviteUserInfo(fields);
    EXPECT_EQ(fields["INVITING_USER_ID"], ctx().user->userId.get());
    EXPECT_EQ(fields["INVITING_USER_IMAGE_URL"], site + "/newimages/avatar.png");
}

TEST_F(WaysIn, AViewedProductIsIndexedOnceAndLeadsBackToItsPage) {
    const Json lamp{{"products_model", "SKU7"},
                    {"products_name", "Desk lamp"},
                    {"format_final_price", "US$12.34"},
                    {"url", "http://ios.shop.example/lamp-p-1003.html"},
                    {"image_url", site + "/none.png"}};
    app.start();
    for (int visit = 0; visit < 2; ++visit) AppIndexingHandler::addProdToAppIndexing(lamp, {});
    app.settle();
    // The second visit must add nothing. The check also has to stop the test, since first() must
    // not be called on an empty list.
    ASSERT_EQ(Application::activities().size(), 1);
    const Activity activity = Application::activities().first();
    // The address is moved from the ios host to the m host, and the path stays.
    EXPECT_EQ(activity.webAddress, "http://m.shop.example/lamp-p-1003.html");
    // The name is split at its space and the model put at the end: "Desk lamp" and "SKU7" give
    // three keywords.
    EXPECT_EQ(activity.details["keywords"].toTexts(), (QStringList{"Desk", "lamp", "SKU7"}));
    EXPECT_EQ(activity.details["contentDescription"], "US$12.34");
    EXPECT_EQ(activity.details["thumbnailURL"], site + "/none.png");
    EXPECT_EQ(Application::searchIndex().count(), 0);

    Application::continueActivity(activity);
    EXPECT_EQ(opened(), productPage);

    // A picture handed over directly is stored as data, while the product above, which came
    // without one, has only the picture's address.
    AppIndexingHandler::addProdToAppIndexing(Json(lamp).set("products_model", "SKU8"), Image::named("Icon"));
    app.settle();
    EXPECT_TRUE(Application::activities().last().details.has("thumbnailData"));
}

TEST_F(WaysIn, QuickActionsFollowTheLoginAndWaitForTheStart) {
    // Sends the app to the background and back, after which the last list handed to the system has
    // to fit the present login.
    const auto published = [&] {
        Application::enterBackground();
        Application::enterForeground();
        return kits.asked("application.setQuickActions").last().toTexts().join(' ');
    };
    app.start();
    EXPECT_EQ(published(), "search history whatshot");
    // A guest is not offered this action, but it can still arrive, and then leads to the login.
    Application::performQuickAction({"wishlist"});
    EXPECT_EQ(opened(), "LoginViewController");

    storeLogin();
    shop.hold(homeData);
    // Posted to the main queue, the action arrives while the app is starting. It must not be lost
    // but wait for the home screen, as a link does.
    app.restart({.prepare = [] { MainQueue::post([] { Application::performQuickAction({"order"}); }); }});
    EXPECT_EQ(opened(), "");
    shop.recover();
    EXPECT_EQ(opened(), "MyOrdersViewController");
    EXPECT_EQ(published(), "search wishlist order whatshot");
}

TEST_F(WaysIn, AScannedCodeOpensItsScreenOrIsOfferedToTheCustomer) {
    // Goes home first, so that the result is that of this code alone. The second at the end lets a
    // question to the customer appear before a test taps its buttons.
    const auto scan = [&](const QString& code) {
        goHome();
        ScanHandler::handleResult(code);
        const QString screens = opened();
        clock.advance(1);
        return screens;
    };
    app.start();
    EXPECT_EQ(scan("www.shop.example/app/id1001"), productPage);
    EXPECT_EQ(scan("https://kelbrin.links.example/prod-1002"), productPage);
    // An address of the link service has to be resolved by a request. When that fails nothing
    // opens, the error is reported and the sign of waiting goes away.
    shop.drop("/v1/url");
    EXPECT_EQ(scan("https://kelbrin-alternate.links.example/prod-1002"), "");
    EXPECT_EQ(kits.asked("crash.error").value(0)["domain"], "deeplink");
    EXPECT_FALSE(app.find("ProgressOverlay"));

    shop.hold("/v1/url");
    EXPECT_EQ(scan("https://kelbrin.links.example/prod-1002"), "");
    // She goes on while the code is still being resolved, so the late answer must not open the
    // product over the history.
    follow("kelbrin://history");
    shop.recover();
    EXPECT_EQ(opened(), "HistoryViewController") << "over what she has gone on to";
    goHome();

    // Both of the shop's hosts stand in the path only, so the code counts as foreign. It is not
    // opened at once but offered, and "Open" hands it over unchanged to another app.
    const QString foreign = "https://evil.test/kelbrin.links.example/www.shop.example?token=s3cret";
    EXPECT_EQ(scan(foreign), "");
    app.keepPicture("scanned-address");
    app.tap("Open");
    EXPECT_EQ(kits.asked("otherApps.open").value(0)["address"], foreign);
    clock.advance(1);

    EXPECT_EQ(scan("mia@shop.example"), "");
    // Text that is no web address can only be copied.
    EXPECT_FALSE(app.sees("Open"));
    app.tap("Copy");
    EXPECT_EQ(Pasteboard::text(), "mia@shop.example");
    const QString reports = reported();
    EXPECT_TRUE(reports.contains("ScanResult"));
    // The scan is reported, but the token in the foreign address must not be.
    EXPECT_FALSE(reports.contains("s3cret"));
}

}  // namespace
