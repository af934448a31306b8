/*
 * Drives the app's web screens against a demo shop whose replies, failures and delays are set by
 * each test. The usual path is to serve pages, open a screen, act within its page and then check
 * what is shown, which requests reached the shop and what was asked of the platform kits. Request
 * counts matter as much as the visible text, because a form sent twice can look just like one sent
 * once. What the web engine does in its own time is awaited with eventually(), and what depends on
 * time is brought about by advancing the clock.
 */
#include <QTimer>

#include "app/core/app_envs.h"
#include "app/core/app_session.h"
#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "app/core/notify.h"
#include "app/net/assumed.h"
#include "app/net/cookie_utils.h"
#include "platform/device/device.h"
#include "platform/device/pasteboard.h"
#include "platform/store/user_defaults.h"
#include "promotions/edm_view_controller.h"
#include "routing/route_handler.h"
#include "routing/web/cookie_synchronous_handler.h"
#include "routing/web/full_screen_web_view_controller.h"
#include "routing/web/gcr_view.h"
#include "routing/web/google_translate_view.h"
#include "routing/web/landscape_web_view_controller.h"
#include "routing/web/web_pages.h"
#include "routing/web/web_screenshot.h"
#include "tests/support/app_test.h"
#include "tests/support/heard.h"
#include "tests/support/sight.h"
#include "toolkit/screens/navigation_controller.h"
#include "toolkit/screens/screen_registry.h"
#include "toolkit/text/label.h"
#include "toolkit/touch/touches.h"
#include "toolkit/window/status_bar.h"
#include "ui/drawer/drawer_controller.h"
#include "user/currency/currency_handler.h"
#include "user/kq_user.h"
#include "user/language/language_change.h"
#include "user/login/login_view_controller.h"
#include "user/user_keys.h"

namespace {

const QString site = "http://www.shop.example";
const QString mobile = "http://m.shop.example";
const QString help = site + "/help/index.html";

// Short forms for the steps that the tests share. After back() and push() the app has come to
// rest, so a check may follow directly.
class WebScreens : public AppTest {
protected:
    static IContext& ctx() { return *IContext::getCtx(); }

    // Tests rely on a later reply for a path replacing the earlier one, as when /gift first
    // redirects to the login and then serves a page.
    void serve(const QString& path, const QString& html) { shop.replyWith(path, DemoReply::page(html)); }
    // Leaves the choice to the top screen: a web screen steps back within its page's history first
    // and goes away when there is no page to step to. The screen on top has to be a
    // KelbViewController.
    void back() {
        ctx().rootNavController->top().as<KelbViewController>()->doBackPrev();
        app.waitForScreens();
    }
    void push(const Ref<ViewController>& screen) {
        ctx().rootNavController->push(screen, false);
        app.settle();
    }
};

TEST_F(WebScreens, BackWalksTheHistoryAndCloseLeavesAtOnce) {
    const auto screen = app.open<WebViewController>(help);
    EXPECT_TRUE(app.sees("Help"));
    // Close is missing on the first page, where a step back leaves anyway, and comes once a link
    // has been followed.
    EXPECT_FALSE(app.sees("Close"));
    // A sideways drag must not pull out the drawer while a web page is on top. After the screen
    // has closed, the mask is 4.
    EXPECT_EQ(screen->drawerController()->openDrawerGestureModeMask(), DrawerController::OpenNever);

    // A tap() counts as the customer's own touch, a click() as the work of a script. Opening
    // another app takes a touch, so the mail link would do nothing on click().
    app.web().tap("#mail");
    EXPECT_TRUE(eventually([&] { return !kits.asked("otherApps.open").isEmpty(); }));
    EXPECT_EQ(kits.asked("otherApps.open").value(0)["address"], "mailto:help@shop.example");
    app.web().click("#returns");
    EXPECT_TRUE(app.sees("Returns"));
    back();
    EXPECT_EQ(screen->webView()->url(), QUrl(help));

    app.web().click("#returns");
    app.tap("Close");
    app.waitForScreens();
    EXPECT_FALSE(app.top<WebViewController>());
    // The test still holds the screen, yet its web view has to be gone, so closing must let go of
    // the page without waiting for the screen's end.
    EXPECT_FALSE(screen->webView());
    EXPECT_EQ(ctx().rootNavController->drawerController()->openDrawerGestureModeMask(), 4);

    // A title given by the caller outlasts the titles of the pages. With setIsNoCheckBack(true)
    // one step back leaves the screen, although the history holds two pages.
    app.open<WebViewController>(help, "Own title")->setIsNoCheckBack(true);
    app.web().click("#returns");
    EXPECT_TRUE(app.sees("Own title"));
    back();
    EXPECT_FALSE(app.top<WebViewController>());
}

// Otherwise no slider of a captcha could be moved, nor a page's own carousel.
TEST_F(WebScreens, ADragOverAPageIsThePagesAndOnlyTheEdgeLeadsBack) {
    app.open<WebViewController>(help);
    // The drag begins 100 points in from the edge, so it belongs to the page even though it runs
    // the way of a swipe back.
    app.dragFrom({100, 300}, {250, 0});
    app.waitForScreens();
    EXPECT_TRUE(app.top<WebViewController>());
    app.swipeBack();
    EXPECT_FALSE(app.top<WebViewController>());
}

TEST_F(WebScreens, OverAPageOfAnotherSiteTheBarNamesItsHost) {
    // The demo shop answers by path whatever the host, so /b can stand for a page of the carrier's
    // site.
    serve("/a", "<title>Kelbrin</title><a href='http://track.carrier.example/b'>Parcel</a>");
    // A page may call itself what it likes, even a phone number to ring, which is why the bar
    // shows the host instead.
    serve("/b", "<title>Call 0900 1</title><a href='" + site + "/c'>Card number</a>");
    serve("/c", "Thank you");
    // English and Arabic cover both writing directions of the bar.
    for (const char* language : {"en-GB", "ar-AR"}) {
        app.restart({.userDefaults = {{UserKey::language, language}}});
        app.open<WebViewController>(site + "/a");
        EXPECT_TRUE(app.sees("Kelbrin"));
        app.web().tap("a");
        EXPECT_TRUE(eventually([&] { return bool(app.sees("track.carrier.example")); }));
        EXPECT_FALSE(app.sees("Kelbrin") || app.sees("Call 0900 1"));
        app.keepPicture(QString("other-site-") + language);
        app.web().tap("a");
        EXPECT_EQ(app.web().text(), "Thank you");
        // Since /c has no title of its own, the title of the page before must not be left over in
        // the bar.
        EXPECT_FALSE(app.sees("Call 0900 1"));
        // Two steps, from /c to the other site's page and on to /a, where the title replaces the
        // host again.
        back();
        back();
        EXPECT_TRUE(eventually([&] { return bool(app.sees("Kelbrin")); }));
        EXPECT_FALSE(app.sees("track.carrier.example"));
    }
}

TEST_F(WebScreens, SoDoesAStripOverOneThatHasTheWholeScreen) {
    serve("/a", "<h1>Parcels</h1><a href='http://track.carrier.example/b'>Parcel</a>");
    serve("/b", "<p>Card number</p>");
    const QString host = "track.carrier.example";
    for (const char* language : {"en-GB", "ar-AR"}) {
        app.restart({.userDefaults = {{UserKey::language, language}}});
        for (const bool isWide : {true, false}) {
            // The landscape page is presented over the whole app, while the other one is pushed
            // onto the stack. Both must make room for the strip in the same way.
            if (isWide)
                ctx().rootViewController->present(make<LandscapeWebViewController>(site + "/a"), false);
            else
                push(make<FullScreenWebViewController>(site + "/a"));
            app.settle();
            // Measured while the shop's own page is shown, to tell that the strip takes its room
            // only for another site and gives it back afterwards.
            const QRectF whole = app.web().view()->frame();
            app.web().tap("a");
            EXPECT_TRUE(eventually([&] { return bool(app.sees(host)); }));
            // Just the top edge moves. With a strip of 30, a page from 0 to 600 would then reach
            // from 30 to 600.
            EXPECT_EQ(app.web().view()->frame(), whole.adjusted(0, app.find("TopSite")->height(), 0, 0));
            app.keepPicture(QString(isWide ? "wide" : "whole") + "-other-site-" + language);
            app.web().view()->goBack();
            EXPECT_TRUE(eventually([&] { return !app.sees(host); }));
            EXPECT_EQ(app.web().view()->frame(), whole);
            app.tap(isWide ? "LandscapeClose" : "WebPrev");
            app.waitForScreens();
        }
    }
}

TEST_F(WebScreens, APageOpensOneOtherAppForEachTap) {
    // Here grab() tries to start ten calls at once, and it runs on load, from a timer and on the
    // button. None of the runs without a touch may open anything.
    serve("/greedy", R"(<a id=call href='tel:+4930123'>Call</a> <button id=more onclick='grab()'>More</button>
        <script>
            const grab = () => { for (let i = 0; i < 10; ++i) call.click() };
            onload = () => { grab(); setTimeout(grab) };
        </script>)");
    app.open<WebViewController>(site + "/greedy");
    app.web().click("#more");
    app.web().go("mailto:a@shop.example");
    EXPECT_THAT(kits.asked("otherApps.open"), testing::IsEmpty());

    const auto hasOpened = [&](int count) {
        return eventually([&, count] { return kits.asked("otherApps.open").size() == count; });
    };
    // One touch, ten attempts, one opened app: the first attempt uses up the right that the touch
    // gave.
    app.web().tap("#more");
    EXPECT_TRUE(hasOpened(1));
    app.web().tap("#call");
    EXPECT_TRUE(hasOpened(2));
    // A touch on the bare page gives such a right too, but it lapses: a script that comes 60
    // seconds later opens nothing.
    app.web().tap("body");
    clock.advance(60);
    app.web().click("#more");
    EXPECT_EQ(kits.asked("otherApps.open").size(), 2);
}

TEST_F(WebScreens, OnlyTheMobileSiteIsAskedForItsAppView) {
    // The parameter goes behind an existing query and before the fragment, leaves the escape %26
    // as it is and is not added twice. The Deals path is left alone, and so is an address that
    // merely mentions the mobile host in its query.
    const std::pair<QString, QString> cases[] = {
        {mobile + "/a", mobile + "/a?appView=1"},
        {"https://m.shop.example/a", mobile + "/a?appView=1"},
        {mobile + "/a?x=%26#end", mobile + "/a?x=%26&appView=1#end"},
        {mobile + "/a?appView=1", mobile + "/a?appView=1"},
        {mobile + "/a/Deals/", mobile + "/a/Deals/"},
        {site + "/a?back=m.shop.example", site + "/a?back=m.shop.example"},
    };
    serve("/a*", "<p>Page");
    for (const auto& [given, loaded] : cases) {
        // One more request for each case shows that the address is completed before the load, and
        // not by loading a second time.
        const int before = shop.requests("/a*").count();
        EXPECT_EQ(QString(app.open<WebViewController>(given)->webView()->url().toEncoded()), loaded);
        EXPECT_EQ(shop.requests("/a*").count(), before + 1) << qPrintable(given);
        back();
    }
}

TEST_F(WebScreens, LinksFormsAndStepsBackOnTheMobileSiteStayAsTheyAre) {
    // The parameter belongs to the address a screen is opened with. A link followed from there
    // keeps its plain address, so /a2 is expected without appView=1.
    serve("/a*", R"(<a href="/a2">Next</a><form method="post" action="/a3"><button name="q" value="7">Go</button>)");
    const auto screen = app.open<WebViewController>(mobile + "/a1");
    app.web().tap("a");
    app.web().tap("button");
    // The button's value arrives, so the post went out with its body. Loading the address anew to
    // change it would have lost that.
    EXPECT_EQ(shop.requests("/a3").last().param("q"), "7");
    back();
    EXPECT_EQ(screen->webView()->url(), QUrl(mobile + "/a2"));
}

TEST_F(WebScreens, ARoutedLinkOpensItsScreenAndMayAskForOneRefresh) {
    serve(
        "/a",
        R"(<a id="plain" href="kelbrin://preorder">1</a> <a id="fresh" href="kelbrin://preorder?isBackRefresh=1">2</a>)");
    const auto screen = app.open<WebViewController>(site + "/a");
    // The loads are running totals. The plain link leaves the count at 1, the second link makes it
    // 2 on return, and the plain one leaves it there, so a wish for a refresh holds for one return
    // only.
    for (const auto& [link, loads] : {std::pair("#plain", 1), {"#fresh", 2}, {"#plain", 2}}) {
        app.web().click(link);
        app.waitForScreens();
        // Has to stop the test, because the pop below would otherwise remove the web screen
        // itself.
        ASSERT_NE(app.top(), screen);
        ctx().rootNavController->pop(false);
        app.settle();
        EXPECT_EQ(shop.requests("/a").count(), loads) << link;
    }

    // Returning from the login screen as a logged-in customer loads the page once more, though no
    // link has asked for a refresh.
    push(makeScreen("LoginViewController"));
    ctx().user->isLogined = true;
    back();
    EXPECT_EQ(shop.requests("/a").count(), 3);
}

TEST_F(WebScreens, AfterALoginAPageIsLoadedAnewAlsoWhileOneOfItsPicturesIsSlow) {
    app.start();
    // While the picture is held back the page cannot finish loading, which puts the login right
    // into the middle of the first load.
    shop.hold("/slow.png");
    serve("/gift", "<title>Gift</title><img src=/slow.png>");
    const auto screen = make<WebViewController>(site + "/gift");
    QTimer customer;
    // The push() below does not return before the app has settled, so the login has to come from a
    // timer that fires during that wait.
    QObject::connect(&customer, &QTimer::timeout, [&] {
        // Once the title is there the document has arrived, and just the picture is outstanding.
        if (!screen->webView() || screen->webView()->title() != "Gift") return;
        customer.stop();
        ctx().user->isLogined = true;
        // Stands in for a real return from the login: the class of the screen popped last and
        // viewDidAppear() are what the web screen goes by.
        ctx().session->lastPopViewControllerClass = QString("LoginViewController");
        screen->viewDidAppear(false);
        // Released last, so that the second load is asked for while the first is still open.
        shop.release("/slow.png");
    });
    customer.start(100);
    push(screen);
    EXPECT_EQ(shop.requests("/gift").count(), 2);
    // The end of the load that was given up must not leave the loading sign standing.
    EXPECT_FALSE(app.find("PageLoading"));
}

TEST_F(WebScreens, ARefreshSendsNoFormOnceMore) {
    serve("/a", R"(<form method="post" action="/pay"><button>Pay</button></form>)");
    // This link asks for a refresh on return, but it stands on the answer to a post. Loading that
    // anew would pay a second time, so the wish is passed over.
    serve("/pay", R"(Paid <a href="kelbrin://preorder?isBackRefresh=1">More</a>)");
    app.open<WebViewController>(site + "/a");
    app.web().click("button");
    app.web().click("a");
    app.waitForScreens();
    ctx().rootNavController->pop(false);
    clock.advance(1);
    EXPECT_EQ(shop.requests("/pay").count(), 1);
    EXPECT_EQ(app.web().text(), "Paid More");
    EXPECT_FALSE(app.find("PageLoading"));

    // A page that waits for its server may well do so by itself.
    app.web().run("location.reload(); 1");
    // The app holds back its own refresh, not the page's: the reload from the script sends the
    // post again and makes the count 2.
    EXPECT_TRUE(eventually([&] { return shop.requests("/pay").count() == 2; }));
}

// She may have paid with that form, so neither it nor its page comes back unasked.
TEST_F(WebScreens, AfterALoginTheAnswerToAGuestsFormStaysAndSheHearsThatSheIsLoggedIn) {
    // Status 307 repeats the post with its body at the new address, so what comes through /hop is
    // the answer to a form as well.
    shop.replyWith("/hop", DemoReply::redirect(site + "/pay", 307));
    for (const bool isWhole : {false, true})
        for (const char* action : {"/pay", "/hop"}) {
            serve("/a", QString("<form method=post action=%1><button>Pay</button></form>").arg(action));
            serve("/pay", "Paid. <a href='kelbrin://login-reload'>Log in</a>");
            app.restart();
            isWhole ? push(make<FullScreenWebViewController>(site + "/a")) : push(make<WebViewController>(site + "/a"));
            app.web().tap("button");
            // Taken anew in each round, as the count may already hold the posts of earlier rounds.
            const auto sent = shop.requests("/pay").count();
            // Whatever a script writes afterwards is still the answer to the form.
            app.web().run("const page = document.body.innerHTML; document.open(); document.write(page); 1");
            app.web().tap("a");
            app.waitForScreens();
            ctx().user->isLogined = true;
            app.top<LoginViewController>()->afterLogined();
            // Since the page stays as the guest saw it, this message is the one sign that the
            // login has worked.
            EXPECT_TRUE(eventually([&] { return bool(app.sees(KQLanguage::get("LOGIN.DONE"))); })) << action;
            EXPECT_EQ(app.web().text(), "Paid. Log in");
            EXPECT_EQ(shop.requests("/pay").count(), sent);
        }
}

TEST_F(WebScreens, TheWayBackLeadsPastTheAnswersToForms) {
    const QString form = "<form method=post action=%1><button>Go</button></form>";
    serve("/a", form.arg("/b"));
    serve("/b", form.arg("/c"));
    serve("/c", "<a href=/d>Go</a>");
    serve("/d", "The end");
    const auto screen = app.open<WebViewController>(site + "/a");
    // Leaves the history /a, /b, /c, /d, in which /b and /c are answers to posts.
    for (const char* next : {"button", "button", "a"}) app.web().tap(next);
    EXPECT_EQ(app.web().text(), "The end");
    back();
    EXPECT_TRUE(eventually([&] { return screen->webView()->url() == QUrl(site + "/a"); }));
    // The step forward skips the two answers as well and goes from /a straight to /d.
    screen->webView()->goForward();
    EXPECT_TRUE(eventually([&] { return screen->webView()->url() == QUrl(site + "/d"); }));
    // One post each for /b and /c from the way there. Had a step landed on either, the sum would
    // be above 2.
    EXPECT_EQ(shop.requests("/b").count() + shop.requests("/c").count(), 2);

    // Before the answer to a form that the first page has sent by itself, there is no page.
    serve("/a", form.arg("/c") + "<script>document.forms[0].submit()</script>");
    app.open<WebViewController>(site + "/a");
    app.web().tap("a");
    EXPECT_EQ(app.web().text(), "The end");
    // In this second screen only the answer /c lies before /d, so going back leaves the screen and
    // uncovers the first one.
    back();
    EXPECT_TRUE(eventually([&] { return app.top() == screen; }));
}

TEST_F(WebScreens, AndPastAPageThatHasSentItsFormByItself) {
    serve("/a", "<a href=/wait>Go</a>");
    // Sends its form from a timer once it has loaded. A step back onto it would run the script
    // again, post again and push the customer forward.
    serve("/wait",
          "Please wait<form method=post action=/b></form>"
          "<script>onload = () => setTimeout(() => document.forms[0].submit())</script>");
    serve("/b", "<a href=/c>Go</a>");
    serve("/c", "The end");
    const auto screen = app.open<WebViewController>(site + "/a");
    for (const char* page : {"/b", "/c"}) {
        app.web().tap("a");
        // The first tap reaches /b by way of /wait, so the address is awaited before the next tap;
        // otherwise that could still hit the waiting page.
        ASSERT_TRUE(eventually([&] { return screen->webView()->url() == QUrl(site + page); }));
    }
    back();
    EXPECT_TRUE(eventually([&] { return screen->webView()->url() == QUrl(site + "/a"); }));
    EXPECT_EQ(shop.requests("/b").count(), 1);
}

// The engine counts a tap on it as hers, and would step onto it.
TEST_F(WebScreens, AndPastOneThatSheHasTappedMeanwhile) {
    serve("/a", "<a href=/wait>Go</a>");
    // The navigation type is 2 when a page is reached through the history. On the first visit it
    // waits for a tap, but on a step back it would post at once, and the count of /b would become
    // 2.
    serve("/wait",
          "<b>Please wait</b><form method=post action=/b></form>"
          "<script>const send = () => document.forms[0].submit();"
          " onload = () => { performance.navigation.type == 2 ? send() : addEventListener('click', send) }</script>");
    serve("/b", "<a href=/c>Go</a>");
    serve("/c", "The end");
    const auto screen = app.open<WebViewController>(site + "/a");
    for (const char* next : {"a", "b", "a"}) app.web().tap(next);
    ASSERT_TRUE(eventually([&] { return app.web().text() == "The end"; }));
    back();
    EXPECT_TRUE(eventually([&] { return screen->webView()->url() == QUrl(site + "/a"); }));
    EXPECT_EQ(shop.requests("/b").count(), 1);
}

TEST_F(WebScreens, APageForWhichTheShopWantsALoginOpensAfterIt) {
    app.start();
    // Without a login the waiting page goes away together with the login screen, which leaves one
    // screen. With a login the page takes its place above the first screen, which makes two.
    for (const bool logsIn : {false, true}) {
        shop.redirect("/gift", "kelbrin://login-reload");
        ctx().rootNavController->push(make<FullScreenWebViewController>(Link::ofShop(site + "/gift")));
        app.waitForScreens();
        const auto login = app.top<LoginViewController>();
        ASSERT_TRUE(login);
        // Has to be in place before the login ends, because the page is then asked for again.
        serve("/gift", "Your gift");
        ctx().user->isLogined = logsIn;
        logsIn ? login->afterLogined() : login->doBackPrev();
        app.waitForScreens();
        EXPECT_EQ(ctx().rootNavController->screens().size(), logsIn ? 2 : 1);
        EXPECT_EQ(bool(app.top<FullScreenWebViewController>()), logsIn);
    }
    EXPECT_EQ(app.web().text(), "Your gift");
    // The first round makes one request and gives up. The second makes two, one that is redirected
    // and one after the login.
    EXPECT_EQ(shop.requests("/gift").count(), 3);
}

TEST_F(WebScreens, AnAddressThatLeadsToTheLoginWhoeverAsksEndsThere) {
    app.start();
    for (const char* form : {"kelbrin://login", "kelbrin://signup"}) {
        shop.redirect("/advert", form);
        // The login is reached both by its own address and through a redirect by the shop.
        for (const QString& address : {QString(form), site + "/advert"}) {
            ctx().user->isLogined = false;
            RouteHandler::openWebViewUrl(Link::ofShop(address));
            app.waitForScreens();
            const auto login = app.top<LoginViewController>();
            ASSERT_TRUE(login);
            ctx().user->isLogined = true;
            login->afterLogined();
            app.waitForScreens();
            // After the login nothing is opened again, unlike with login-reload. Following the
            // address once more would just bring up the login again.
            EXPECT_EQ(ctx().rootNavController->screens().size(), 1) << address.toStdString();
        }
    }
}

TEST_F(WebScreens, TwoAddressesCloseTheScreen) {
    app.start();
    const auto heard = make<Heard>(QStringList{Notify::youtubeCreateChannelDone.name});
    // Both addresses close the screen, but only the second posts the notification. The totals over
    // the two rounds are therefore 0 and 1.
    for (const auto& [address, posts] :
         {std::pair("cancel:", 0), {"http://m.video.example/channel_creation_done", 1}}) {
        app.open<WebViewController>(help);
        app.web().go(address);
        app.waitForScreens();
        EXPECT_FALSE(app.top<WebViewController>()) << address;
        EXPECT_EQ(heard->names.size(), posts);
    }
}

TEST_F(WebScreens, AFailedLinkBecomesTheScreensAddressAndIsLeftToTheCustomer) {
    const auto screen = app.open<WebViewController>(help);
    shop.drop("/help/returns.html");
    app.web().click("#returns");
    clock.advance(1);
    // The screen takes over the address that failed, so that a reload asks for the returns page
    // and not for the help page it came from.
    EXPECT_EQ(screen->url(), site + "/help/returns.html");
    // No further attempt is under way, and the next one is up to the customer.
    EXPECT_FALSE(screen->webView()->isLoading());
    EXPECT_FALSE(app.find("PageLoading"));

    shop.recover();
    app.tap(KQLanguage::get("RELOAD"));
    EXPECT_TRUE(app.sees("Returns"));
    EXPECT_FALSE(app.sees(KQLanguage::get("RELOAD")));
}

TEST_F(WebScreens, AStepWithinThePageBelowEndsTheBarOfAReload) {
    serve("/a", "<a id='down' href='#end'>Down</a> <a id='next' href='/b'>Next</a>");
    const auto screen = app.open<WebViewController>(site + "/a");
    // Adds a step to the history within the same document, which gives the way back a target that
    // needs no load.
    app.web().tap("#down");
    shop.drop("/b");
    app.web().click("#next");
    clock.advance(1);
    const auto reload = app.find(KQLanguage::get("RELOAD"));
    ASSERT_TRUE(reload);
    // Press and release are sent one by one and nothing waits after the release, so that
    // doBackPrev() comes while the reload is still under way.
    Touches::press(toScreen(reload->bounds().center(), reload));
    app.settle();
    Touches::release(toScreen(reload->bounds().center(), reload));
    screen->doBackPrev();
    app.settle();
    EXPECT_EQ(screen->webView()->url(), QUrl(site + "/a"));
    // Going from /a#end to /a loads no document, so the loading bar cannot rely on the end of a
    // load to be taken away.
    EXPECT_FALSE(app.find("PageLoading"));
}

TEST_F(WebScreens, WhileTheShopDoesNotSayWhoSheIsThatPageCanBeAskedForAgain) {
    app.start();
    // The app takes her for logged in while the shop's redirect says otherwise. With both of the
    // requests below failing, the question stays open, and the page offers a reload instead of the
    // login.
    ctx().user->isLogined = true;
    shop.redirect("/gift", "kelbrin://login-reload");
    shop.fail(Assumed::path("accountSummary"), 503);
    shop.fail("/index.php?com=index&t=getIndexData", 503);
    RouteHandler::openWebViewUrl(Link::ofShop(site + "/gift"));
    app.waitForScreens();
    serve("/gift", "Your gift");
    app.tap(KQLanguage::get("RELOAD"));
    EXPECT_EQ(app.web().text(), "Your gift");
}

TEST_F(WebScreens, AFormWhoseAnswerWasLostIsNotSentAgainAndLeadsBack) {
    serve("/a", R"(<form method="post" action="/pay"><button name="sum" value="7">Pay</button></form>)");
    const auto screen = app.open<WebViewController>(site + "/a");
    for (const bool hasCome : {false, true}) {
        // In the first round the connection drops before the answer. In the second the answer
        // arrives, but the page is then lost in a crash.
        hasCome ? serve("/pay", "Paid") : shop.drop("/pay");
        app.web().tap("button");
        if (hasCome) app.web().crash();
        // The comma moves the clock on by a second with each look, so delays before the message
        // pass while the test waits.
        EXPECT_TRUE(eventually([&] { return clock.advance(1), bool(app.sees(KQLanguage::get("MSG.ANSWER.LOST"))); }));
        app.keepPicture("lost-form");

        // Counted after the loss, so that what follows tells whether going back sends the form
        // again.
        const auto sent = shop.requests("/pay").count();
        app.tap(KQLanguage::get("GO.BACK"));
        clock.advance(1);
        EXPECT_EQ(screen->webView()->url(), QUrl(site + "/a"));
        EXPECT_EQ(app.web().text(), "Pay");
        EXPECT_FALSE(app.sees(KQLanguage::get("GO.BACK")));
        EXPECT_EQ(shop.requests("/pay").count(), sent);
    }
}

TEST_F(WebScreens, AnErrorWithoutAPageIsAskedForAgainWithTheSameRightsAndIsLeftInOneStep) {
    const QString points = "/index.php?com=customer&t=points";
    serve("/a", "<a href='" + points + "'>Points</a><form method=post action=/pay><button>Pay</button></form>");
    const auto screen = app.open<WebViewController>(site + "/a");
    // A status of 503 with an empty body leaves the engine nothing to show, so the app has to
    // offer the next step itself.
    shop.replyWith(points, DemoReply::text("", 503));
    app.web().tap("a");
    clock.advance(1);
    // The empty answer is asked for once more before the choice is left to the customer, hence two
    // requests for one tap.
    EXPECT_EQ(shop.requests(points).count(), 2);
    serve(points, "700 points");
    app.tap(KQLanguage::get("RELOAD"));
    EXPECT_EQ(app.web().text(), "700 points");
    // Failure, repeat and reload count as one page in the history, so a single step leads to /a,
    // where the next button is.
    back();

    shop.replyWith("/pay", DemoReply::text("", 503));
    app.web().tap("button");
    clock.advance(1);
    app.tap(KQLanguage::get("GO.BACK"));
    clock.advance(1);
    EXPECT_EQ(screen->webView()->url(), QUrl(site + "/a"));
    // Unlike the link above, a post is not repeated on its own: the count is 1 where the link had
    // 2.
    EXPECT_EQ(shop.requests("/pay").count(), 1);
}

TEST_F(WebScreens, OnlyTheAppsOwnPagesOpenByName) {
    app.start();
    // Paths, a name with its file ending and unknown names are turned down. The screen still opens
    // but has no web widget, so nothing has been loaded.
    for (const char* name : {"../config/hosts", "/etc/passwd", "Guara.html", "Unknown", ""}) {
        const auto screen = WebViewController::withLocalHtml(name);
        push(screen);
        EXPECT_FALSE(screen->webView()->widget()) << name;
        back();
    }
    for (const auto& [name, title] :
         {std::pair("Guara", "Our Guarantees"), {"Pay-1", "Payment Methods"}, {"Pay-4", "Shipping Guide"}}) {
        push(WebViewController::withLocalHtml(name));
        EXPECT_TRUE(app.sees(title));
        back();
    }
    // The last argument becomes the fragment of the address, and :target proves that the page has
    // an element with that id.
    push(WebViewController::withLocalHtml("Pay-2", {}, "pointAnchor"));
    EXPECT_TRUE(eventually([&] { return app.web().run("document.querySelector(':target')?.id") == "pointAnchor"; }));
    app.keepPicture("points");
    back();
    EXPECT_FALSE(app.top<WebViewController>());
}

TEST_F(WebScreens, TheShopsPagesGoOverHttpsAndTheirSecretsIntoNoBreadcrumb) {
    app.open<WebViewController>(help + "?code=s3cret");
    const QList<Json> crumbs = kits.asked("crash.breadcrumb");
    const auto count = [&](const char* part) {
        return std::ranges::count_if(crumbs,
                                     [=](const Json& crumb) { return crumb.safeString("text").contains(part); });
    };
    // The address is noted once, and the query's value must not appear in that note or in another
    // one.
    EXPECT_EQ(count("WEBView-URL:http"), 1);
    EXPECT_EQ(count("s3cret"), 0);

    CookieUtils::followHttpsSwitch(true);
    EXPECT_EQ(WebPages::secured("HTTP://m.shop.example/?to=http://x"), "https://m.shop.example/?to=http://x");
    // The shop's name as the end of a longer word, in front of another domain or in the path does
    // not make an address the shop's.
    for (const char* other :
         {"http://myshop.example/", "http://shop.example.bad.example/", "http://b.example/shop.example"})
        EXPECT_EQ(WebPages::secured(other), other);
}

TEST_F(WebScreens, AShareDescribesThePageAndFallsBackOnItsOwnLink) {
    // One character over the limit: of the 151, the description keeps 150 and adds three dots.
    serve("/a", "<title>Lamps</title>" + QString(151, 'x'));
    const auto screen = app.open<WebViewController>(site + "/a");
    // There is one answer for two shares. The first gets the short link, and the second, left
    // without one, falls back on the page's address.
    kits.answer("deepLink.shortLink", "https://short.example/1");
    for (const QString& link : {QString("https://short.example/1"), site + "/a"}) {
        screen->tapShareWeb(nullptr);
        clock.advance(1);
        app.tap("Copy");
        clock.advance(1);
        EXPECT_TRUE(Pasteboard::text().endsWith(link)) << qPrintable(Pasteboard::text());
    }
    const Json fields = kits.asked("deepLink.shortLink").value(0)["parameters"];
    EXPECT_EQ(fields["$og_title"], "Lamps");
    EXPECT_EQ(fields["$og_description"], QString(150, 'x') + "...");
    // The address is escaped as a whole, so that its own colon and slashes do not read as part of
    // the path around it.
    EXPECT_EQ(fields["$deeplink_path"], "url-http%3A%2F%2Fwww.shop.example%2Fa");
}

TEST_F(WebScreens, TheNewsletterLosesItsHeaderAndCanBeAskedForAgain) {
    app.start();
    shop.fail("/index.php?com=index&t=whatshot", 503);
    push(makeScreen("EDMViewController"));
    // As the shop refuses the newsletter, no web widget is made, and the reload has to start from
    // nothing.
    EXPECT_FALSE(app.top<EDMViewController>()->webView()->widget());
    shop.recover();
    app.tap(KQLanguage::get("RELOAD"));
    EXPECT_TRUE(app.web().text().contains("Headphones"));
    EXPECT_FALSE(app.web().text().contains("Cannot see this mail"));
}

TEST_F(WebScreens, TheFullScreenPagesArrowsFollowItsHistory) {
    app.start({.userDefaults = {{UserKey::language, "ar-AR"}}});
    app.open<FullScreenWebViewController>(help);
    // The colour tells whether an arrow can be used. The pair holds the way back first, then the
    // way forward.
    const auto lit = [&] {
        return std::pair(app.find<Label>("WebPrev")->color() == QColor("#0e81ff"),
                         app.find<Label>("WebNext")->color() == QColor("#0e81ff"));
    };
    EXPECT_TRUE(StatusBar::isHidden());
    EXPECT_EQ(lit(), std::pair(false, false));
    app.web().tap("#returns");
    EXPECT_EQ(lit(), std::pair(true, false));
    app.tap("WebPrev");
    EXPECT_EQ(lit(), std::pair(false, true));
    app.keepPicture("full-screen-ar");

    // In Arabic the bar is mirrored, so Close ends to the left of where the arrow back begins.
    EXPECT_LT(app.find(KQLanguage::get("CLOSE"))->right(), app.find("WebPrev")->x());
    app.tap(KQLanguage::get("CLOSE"));
    app.waitForScreens();
    EXPECT_FALSE(StatusBar::isHidden());
}

TEST_F(WebScreens, TheLandscapePageTurnsTheScreenUntilItIsClosed) {
    app.start();
    // Kept to compare with after closing, since the screens below must not stay laid out for the
    // turned screen.
    const QRectF home = app.top()->view()->frame();
    serve("/a", "<h1>Wide</h1>");
    const auto screen = make<LandscapeWebViewController>(mobile + "/a");
    ctx().rootViewController->present(screen, false);
    app.settle();
    EXPECT_EQ(screen->webView()->size(), QSizeF(667, 375));
    // The mobile address is loaded as given, without the appView=1 that WebViewController would
    // add.
    EXPECT_EQ(screen->webView()->url(), QUrl(mobile + "/a"));
    // This address closes a WebViewController but not this screen, whose own button is still there
    // to be tapped below.
    app.web().go("cancel:");
    app.keepPicture("landscape");

    app.tap("LandscapeClose");
    app.waitForScreens();
    EXPECT_FALSE(Device::current().isLandscape());
    EXPECT_EQ(app.top()->view()->frame(), home);
    app.keepPicture("after-landscape");
}

TEST_F(WebScreens, TheTranslationGetsItsTextAsTextAndKeepsItsPage) {
    app.start();
    // The tag, the quotes and the backslash test the way into the page's script. Pasted in as
    // code, the text could end its string and set the title; as plain text it loses its tag, has
    // its line break turned into one space and keeps the rest.
    RouteHandler::openTranslateView(R"(<b>It's</b>
        a\'; document.title = 'hit'; //)");
    EXPECT_TRUE(app.seesPart("Copied"));
    EXPECT_FALSE(app.seesPart("%"));
    clock.advance(3);
    // The same view serves to the end of the test, through shrinking, closing and new texts.
    const Ref<View> overlay = ctx().translateView;
    EXPECT_EQ(app.web().run("source.value"), R"(It's a\'; document.title = 'hit'; //)");
    EXPECT_EQ(shop.requests("/m").last().header("Referer"), mobile + '/');
    app.keepPicture("translation");

    const auto tap = [&](const char* button) { app.tap(button), clock.advance(1); };
    tap("TranslateMinus");
    EXPECT_EQ(overlay->frame(), QRectF(10, 567, 44, 44));
    // Up by 200 from 567 makes 367, which is above the 400 checked below.
    app.drag("TranslateMax", {100, -200});
    const QRectF dragged = overlay->frame();
    EXPECT_LT(dragged.y(), 400);
    app.keepPicture("translation-small");
    // Once dragged, the small form comes back to that place after enlarging, and not to its first
    // corner.
    tap("TranslateMax");
    tap("TranslateMinus");
    EXPECT_EQ(overlay->frame(), dragged);
    tap("TranslateMax");

    // A new text may come while it is still closing.
    for (const double wait : {0.1, 3.0}) {
        app.tap("TranslateClose");
        clock.advance(wait);
        // After 0.1 seconds the closing has not begun to show, after 3 it is done. A new text must
        // bring the overlay back from either state.
        EXPECT_EQ(overlay->alpha(), wait < 1 ? 1 : 0);
        RouteHandler::openTranslateView(QString::number(wait));
        clock.advance(3);
        EXPECT_EQ(overlay->alpha(), 1);
        // Full size begins 20 points down and reaches the bottom of the screen: 20 + 647 = 667.
        EXPECT_EQ(overlay->frame(), QRectF(0, 20, 375, 647));
        EXPECT_EQ(app.web().run("source.value"), QString::number(wait));
    }
    // One load serves the whole test, as a new text is put into the page that is already there.
    EXPECT_EQ(shop.requests("/m").count(), 1);
}

TEST_F(WebScreens, TheTranslationComesAgainAfterALostLoadAndAChangeOfTheLanguage) {
    app.start();
    shop.drop("/m");
    RouteHandler::openTranslateView("Lost");
    clock.advance(3);
    app.tap("TranslateClose");
    clock.advance(3);
    shop.recover();
    // The first round follows the lost load, and the second brings another language and writing
    // direction. In both the text has to reach a working page.
    for (const char* language : {"en-GB", "ar-AR"}) {
        adoptLanguage(language);
        RouteHandler::openTranslateView(language);
        clock.advance(3);
        EXPECT_EQ(app.web().run("source.value"), language);
    }
}

TEST_F(WebScreens, TheTranslationNamesAnotherSiteInItsPlace) {
    app.start();
    RouteHandler::openTranslateView("Hello");
    clock.advance(3);
    EXPECT_FALSE(app.sees("track.carrier.example"));
    // Leads the overlay's own page away from the translation, after which its host has to be named
    // as on the web screens.
    app.web().go("http://track.carrier.example/login");
    EXPECT_TRUE(eventually([&] { return app.sees("track.carrier.example"); }));
    app.keepPicture("translation-elsewhere");
}

TEST_F(WebScreens, ThePopUpKeepsItsPageWhenAHelpLinkOpensTheBrowser) {
    app.start();
    serve("/a", R"(<a href="/policies/privacy">Privacy &lt;b&gt;</a>)");
    const auto popUp = app.top()->view()->addSubview(make<GCRView>(site + "/a"));
    app.settle();
    app.keepPicture("pop-up");
    app.web().click("a");
    app.waitForScreens();
    // The link opens in a screen of its own on top, so the pop-up is not led away from its page.
    ASSERT_TRUE(app.top<WebViewController>());
    EXPECT_EQ(app.top<WebViewController>()->url(), site + "/policies/privacy");
    back();
    // On return the pop-up still shows its first page, with the escaped tag as visible text.
    EXPECT_EQ(app.web().text(), "Privacy <b>");
    app.tap("PopPageClose");
    clock.advance(0.3);
    // The test keeps the view alive, so it is the missing superview that shows the removal.
    EXPECT_FALSE(popUp->superview());
}

TEST_F(WebScreens, APagesPictureEndsWhereItsCommentsBegin) {
    // The page has two blocks of 500, and a strip of 40 is added below. With the id post1 the
    // second block is left out, giving 500 + 40; with another id it is 1000 + 40.
    for (const auto& [id, height] : {std::pair("post1", 540), {"other", 1040}}) {
        serve("/a", QString(R"(<!doctype html><body style="margin: 0; background: red"><div style="height: 500px"></div>
                               <div id="%1" style="height: 500px"></div>)")
                        .arg(id));
        Image picture;
        WebScreenshot::screenShot(app.open<WebViewController>(site + "/a")->webView(),
                                  [&](const Image& made) { picture = made; });
        // The picture is handed over later and written into a local variable, so the test has to
        // wait here before it goes on.
        ASSERT_TRUE(eventually([&] { return bool(picture); }));
        EXPECT_EQ(picture.height(), height);
        // Heights are in points and pixels need the scale. At 45 from the bottom lies the last of
        // the red page, at 29 the white strip of 40.
        EXPECT_EQ(picture.pixels().pixelColor(9, int((height - 45) * picture.scale())), Qt::red);
        EXPECT_EQ(picture.pixels().pixelColor(9, int((height - 29) * picture.scale())), Qt::white);
        back();
    }
}

TEST_F(WebScreens, OnlyAnotherListedCurrencyIsTakenOverFromTheSite) {
    app.start();
    const auto heard = make<Heard>(QStringList{Notify::reloadIndex.name});
    // The reloads are running totals. USD is in use already and XXX is not listed, so both change
    // nothing; EUR is taken over with one reload, and the same cookie again adds none.
    for (const auto& [cookie, currency, reloads] :
         {std::tuple("USD", "USD", 0), {"XXX", "USD", 0}, {"EUR", "EUR", 1}, {"EUR", "EUR", 1}}) {
        CookieUtils::setCookie(ctx().envs->hostServer.get(), "currency", cookie);
        CookieSynchronousHandler::SetCookieLocalCurrency();
        app.settle();
        EXPECT_EQ(CurrencyHandler::usingCurrencyName(), currency);
        EXPECT_EQ(heard->names.size(), reloads) << cookie;
    }
    // The currency taken over is also stored, so it outlasts the running app.
    EXPECT_EQ(UserDefaults::get(UserKey::currency), "EUR");
}

}  // namespace
