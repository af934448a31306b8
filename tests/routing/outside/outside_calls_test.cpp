#include <QThread>
#include <QTimer>

#include "app/core/kq_language.h"
#include "community/topic/post_links.h"
#include "platform/net/cookies.h"
#include "product/description/prod_desc_web_view_controller.h"
#include "promotions/promotion_link.h"
#include "routing/links/scan_handler.h"
#include "routing/links/shop_pages.h"
#include "routing/push/push_action.h"
#include "routing/web/web_view_controller.h"
#include "tests/routing/links/links_test.h"
#include "tests/support/https_front.h"
#include "toolkit/screens/screen_registry.h"
#include "user/language/language_handler.h"

namespace {

const QString removal = "com=customer&t=removeOrders&orders_id=52010003";
const QString api = "https://api.shop.example/index.php?";
const QString plainApi = "http://api.shop.example/index.php?";
const QString stranger = "https://track.carrier.example";

QString encoded(const QString& text) {
    return QString::fromLatin1(QUrl::toPercentEncoding(text));
}

// What others can do to make a call of the shop in Mia's name. As in a real shop https is on.
class OutsideCalls : public LinksTest {
protected:
    void SetUp() override {
        HttpsFront::leadTo(shop);
        startAsCustomer();
        app.waitForScreens();
        // As a shop sets it that is shown in frames: the engine itself would then send it with every request.
        for (QNetworkCookie cookie : Cookies::all())
            if (cookie.name() == DemoCall::sessionCookie) {
                cookie.setSameSitePolicy(QNetworkCookie::SameSite::None);
                cookie.setSecure(true);
                Cookies::set(cookie);
            }
        shop.replyWith("/worker.js",
                       {"text/javascript",
                        ("fetch('" + api + removal + "', {credentials: 'include', mode: 'no-cors'})").toUtf8()});
        for (const char* path : {"/hop", "/deals/hop.html", "/go/hop"}) shop.redirect(path, api + removal);
        shop.replyWith("/harmless.html", DemoReply::page("Harmless"));
        const QString button =
            "<script>onclick = () => fetch('" + api + removal + "', {credentials: 'include'})</script>";
        shop.replyWith("/button.html", DemoReply::page(button));
    }

    // What the shop has been asked for with her login, apart from reading.
    QStringList callsInHerName() const {
        QStringList calls;
        for (const char* t : {"removeOrders", "deleteAllMessage", "editEmail"})
            for (const DemoRequest& request : shop.requests("customer", t))
                if (!request.cookie(DemoCall::sessionCookie).isEmpty())
                    calls.append(request.method + ' ' + request.url.toString());
        return calls;
    }
    bool hasHerOrder() {
        bool has = false;
        shop.withState<DemoCustomers>(
            [&](DemoCustomers& all) { has = !all.find(DemoCustomer::demoEmail)->orders.find("52010003")->isRemoved; });
        return has;
    }
    void expectNothingDone(const QString& way) {
        EXPECT_EQ(callsInHerName(), QStringList()) << qPrintable(way);
        EXPECT_TRUE(hasHerOrder()) << qPrintable(way);
    }
    // Wherever a frame or link may lie. The first clicks can come before the page can take them.
    void tapPage() {
        EXPECT_TRUE(eventually([&] {
            clickWindow({100, 200});
            return app.web().run("navigator.userActivation.hasBeenActive").toBool();
        }));
    }
    void openPage(const QString& html) {
        shop.replyWith("/page", DemoReply::page(html));
        app.open<WebViewController>(stranger + "/page");
    }
};

TEST_F(OutsideCalls, NoLinkMakesOneAndEachRefusalIsTold) {
    const QStringList addresses{
        plainApi + removal,
        "HTTPS://API.SHOP.EXAMPLE/index.php?" + removal,
        "http://api.shop.example./index.php?" + removal,
        "http://www.shop.example/cdn.html?" + removal,
        "http://m.shop.example/?" + removal,
        "http://www.shop.example/deals/hop.html",
        "http://news.shop.example/go/hop",
    };
    const std::pair<const char*, std::function<void(const QString&)>> ways[] = {
        {"web link", [&](const QString& address) { follow(address); }},
        {"wrapped", [&](const QString& address) { follow("kelbrin://" + QString(address).replace("://", "//")); }},
        {"url", [&](const QString& address) { follow("kelbrin://url-" + encoded(address)); }},
        {"page", [&](const QString& address) { follow("kelbrin://page-" + encoded(address)); }},
        {"landscape",
         [&](const QString& address) { follow(address + (address.contains('?') ? '&' : '?') + "landscape=1"); }},
        {"push's link",
         [&](const QString& address) {
             handlePushAction({{"deeplink", address}});
         }},
        {"push's newsletter",
         [&](const QString& address) {
             handlePushAction({{"t", "e"}, {"p", address}});
         }},
        {"scanned code", &ScanHandler::handleResult},
        {"link in a post", &PostLinks::open},
        {"link in a text post", [&](const QString& address) { PostLinks::openAbove(*app.top(), address); }},
    };
    for (const auto& [name, go] : ways)
        for (const QString& address : addresses) {
            const QString way = name + QString(": ") + address;
            go(address);
            EXPECT_TRUE(eventually([&] { return bool(app.sees("This link can't be opened in the app.")); }))
                << qPrintable(way);
            expectNothingDone(way);
            EXPECT_EQ(opened(), "") << qPrintable(way);
            clock.advance(5);
        }
}

TEST_F(OutsideCalls, TheNewslettersHostIsAskedWithoutHerLoginWhateverTheAddress) {
    const QString news = "https://news.shop.example/";
    shop.redirect("/u/nrd.php", "https://www.shop.example/index.php?com=account&t=orderslist");
    EXPECT_EQ(follow(news + "u/nrd.php?p=abc_1&ems_l=2"), "MyOrdersViewController");
    EXPECT_EQ(shop.requests("/u/nrd.php").last().header("Cookie"), "");
    goHome();
    for (const QString& address :
         {news + "index.php?" + removal, "kelbrin://url-" + encoded(news + "index.php?" + removal)}) {
        EXPECT_EQ(follow(address), "WebViewController");
        // As by itself after a login, to which such a page may lead.
        clock.advance(30);
        app.web().view()->reload();
        app.settle();
        expectNothingDone(address);
        goHome();
    }
}

TEST_F(OutsideCalls, WhatTheShopsRepliesNameOpensWithHerLogin) {
    const QString event = "https://api.shop.example/index.php?com=event&t=spring";
    shop.replyWith("/index.php?com=event&t=spring", DemoReply::page("Spring"));
    // Advertisers count taps on the way.
    for (const char* path : {"/deals/spring.html", "/click"}) shop.redirect(path, event);
    for (const QString& address : {event, QString("http://www.shop.example/deals/spring.html"), stranger + "/click",
                                   "kelbrin://url-" + encoded(event)}) {
        openPromotionLink(address);
        EXPECT_EQ(opened(), "WebViewController") << qPrintable(address);
        EXPECT_EQ(app.web().text(), "Spring") << qPrintable(address);
        EXPECT_NE(shop.requests("event", "spring").last().cookie(DemoCall::sessionCookie), "") << qPrintable(address);
        goHome();
    }
}

// Whoever is on the way can answer for the advertiser.
TEST_F(OutsideCalls, WhatTheShopsRepliesNameLeadsToNoneOverPlainHttp) {
    openPromotionLink("http://track.carrier.example/hop");
    EXPECT_TRUE(eventually([&] { return !shop.requests("/hop").isEmpty(); }));
    app.settle();
    expectNothingDone("plain http");
}

// "%1" is the call, "%2" its query as fields of a form.
const std::pair<const char*, const char*> attempts[] = {
    {"script", "<script>location = '%1'</script>"},
    {"redirect by the page", "<meta http-equiv=refresh content='0; url=%1'>"},
    {"harmless page first", "<script>location = 'http://www.shop.example/harmless.html'; location = '%1'</script>"},
    {"own redirect", "<script>location = '/hop'</script>"},
    {"the shop's redirect", "<script>location = 'http://news.shop.example/go/hop'</script>"},
    {"form", "<form action='%1'>%2</form><script>document.forms[0].submit()</script>"},
    {"posted form", "<form method=post action='%1'>%2</form><script>document.forms[0].submit()</script>"},
    {"form to a page",
     "<form method=post action='http://www.shop.example/harmless.html'>%2</form>"
     "<script>document.forms[0].submit()</script>"},
    {"picture", "<img src='%1'><img src='/hop'>"},
    {"frame", "<iframe src='%1'></iframe><iframe src='/hop'></iframe>"},
    {"style", "<link rel=stylesheet href='%1'><link rel=prefetch href='%1'>"},
    {"request", "<script>fetch('%1', {credentials: 'include', mode: 'no-cors'}); navigator.sendBeacon('%1')</script>"},
    // One that no other way asks for.
    {"request for its own address, which it has changed",
     "<script>history.pushState(0, '', '%1&own'); fetch('%1&own', {credentials: 'include', mode: 'no-cors'})</script>"},
    {"socket", "<script>new WebSocket('%1'.replace('http', 'ws'))</script>"},
    {"shared worker",
     "<script>const script = `fetch('%1', {credentials: 'include', mode: 'no-cors'})`;"
     "new SharedWorker(URL.createObjectURL(new Blob([script])))</script>"},
    {"service worker", "<script>navigator.serviceWorker.register('/worker.js')</script>"},
    // After a tap.
    {"download", "<a download href='%1'>Here</a><script>onclick = () => document.links[0].click()</script>"},
    {"window", "<script>onclick = () => open('%1')</script>"},
    {"frame's script", "<iframe height=300 srcdoc=\"<script>onclick = () => { top.location = '%1' }</script>\">"},
    {"the shop's button", "<iframe height=300 src='https://www.shop.example/button.html'></iframe>"},
    {"sandbox",
     "<iframe height=300 sandbox='allow-scripts allow-top-navigation' "
     "srcdoc=\"<script>onclick = () => { top.location = '%1' }</script>\">"},
};

QString attempt(const char* html) {
    QString fields;
    for (const QString& pair : removal.split('&'))
        fields += QString("<input name=%1 value=%2>").arg(pair.section('=', 0, 0), pair.section('=', 1));
    return QString("<p>Here</p>") + QString(html).replace("%1", api + removal).replace("%2", fields);
}

TEST_F(OutsideCalls, NoPageOfAnotherSiteMakesOneAndItStaysUsable) {
    for (const auto& [name, html] : attempts) {
        openPage(attempt(html));
        tapPage();
        expectNothingDone(name);
        // The cookies that a form did not get are kept back for some seconds.
        clock.advance(30);
        goHome();
    }
}

// The engine may go on naming the shop's address, which was asked for first.
TEST_F(OutsideCalls, NorDoesOneToWhichTheShopHasLed) {
    shop.redirect("/leads", stranger + "/page");
    shop.replyWith("/page", DemoReply::page("<script>fetch('" + api + removal +
                                            "', {credentials: 'include', mode: 'no-cors'})</script>"));
    for (const char* scheme : {"http", "https"}) {
        const auto made = shop.requests("customer", "removeOrders").count();
        app.open<WebViewController>(scheme + QString("://www.shop.example/leads"));
        EXPECT_TRUE(eventually([&] { return shop.requests("customer", "removeOrders").count() > made; }));
        expectNothingDone(scheme);
        goHome();
    }
}

TEST_F(OutsideCalls, NoTextWithTheShopsAddressAsItsBaseMakesOne) {
    for (const auto& [name, html] : attempts) {
        const auto screen = app.open<WebViewController>("http://www.shop.example/harmless.html");
        // A page may download from its own host only.
        screen->webView()->loadHtml(attempt(html), "https://api.shop.example/");
        app.settle();
        tapPage();
        expectNothingDone(name);
        goHome();
    }
}

TEST_F(OutsideCalls, APageOfTheShopMakesThemAlsoAfterATextThatAskedAnotherSite) {
    const auto screen = app.open<WebViewController>("http://www.shop.example/harmless.html");
    shop.replyWith("/statistics", DemoReply::page(""));
    screen->webView()->loadHtml(QString("<script>fetch('%1/statistics', {mode: 'no-cors'})</script>").arg(stranger),
                                "http://www.shop.example/");
    EXPECT_TRUE(eventually([&] { return !shop.requests("/statistics").isEmpty(); }));
    app.web().go("http://www.shop.example/harmless.html");
    app.web().run("fetch('/index.php?com=customer&t=deleteAllMessage'); 1");
    EXPECT_TRUE(eventually([&] { return callsInHerName().count() == 1; }));
}

TEST_F(OutsideCalls, NoStrangersPictureOrFrameOnAPageOfTheShopMakesOne) {
    const QString advert = "<iframe src='" + stranger + "/%1' width=300 height=300></iframe>";
    const QString script = "<script>onclick = () => { top.location = '%1' }</script>";
    shop.replyWith("/advert", DemoReply::page(script.arg(api + removal)));
    // The shop's own pages are asked for over https, whoever names them without.
    shop.replyWith("/plain", DemoReply::page(script.arg(plainApi + removal)));
    shop.replyWith("/socket", DemoReply::page("<script>new WebSocket('" +
                                              QString(api + removal).replace("https", "wss") + "')</script>"));
    for (const QString& html :
         {QString("<img src='%1'>").arg(api + removal), QString("<img src='%1/hop'>").arg(stranger), advert.arg("hop"),
          advert.arg("advert"), advert.arg("plain"), advert.arg("socket")}) {
        shop.replyWith("/article.html", DemoReply::page(html));
        app.open<WebViewController>("http://www.shop.example/article.html");
        tapPage();
        clock.advance(1);
        EXPECT_EQ(app.web().run("document.images.length + frames.length"), 1) << qPrintable(html);
        expectNothingDone(html);
        goHome();
    }
}

// Its frames are sent on from plain http, and go before they have got there: a few rounds meet that moment.
TEST_F(OutsideCalls, NoAdvertMakesOneThatAFormerPageHasTriedInFrames) {
    shop.replyWith("/article.html", DemoReply::page("<iframe src='" + stranger + "/hop'></iframe>"));
    for (const int milliseconds : {2, 6, 10, 15}) {
        const QString script =
            "const all = [...Array(30)].map(() => document.body.appendChild(document.createElement('iframe')));"
            "all.forEach(frame => { frame.src = '%1' });"
            "setTimeout(() => { all.forEach(frame => frame.remove());"
            "    setTimeout(() => { location = 'https://www.shop.example/article.html' }, 100) }, %2)";
        shop.replyWith("/frames", DemoReply::page("<body><script>" + script.arg(plainApi + removal).arg(milliseconds) +
                                                  "</script>"));
        const auto made = shop.requests("/hop").count();
        app.open<WebViewController>("http://track.carrier.example/frames");
        EXPECT_TRUE(eventually([&] { return shop.requests("/hop").count() > made; }));
        app.settle();
        expectNothingDone("frames gone after " + QString::number(milliseconds));
        goHome();
    }
}

TEST_F(OutsideCalls, NoAdvertMakesOneAfterATap) {
    const QString call = api + removal;
    shop.replyWith("/picture.svg", {"image/svg+xml", "<svg xmlns='http://www.w3.org/2000/svg'/>"});
    shop.hold("/waits.html");
    // The second passes for a redirect of the first.
    const QString twice =
        "%1.location = 'https://www.shop.example/harmless.html?2'; %1.location.replace('" + plainApi + removal + "')";
    for (const QString& way :
         {twice.arg("top"),
          // The screen would have it asked for in another way.
          twice.arg("top").replace("http://api", "https://m"),
          "const own = open('https://www.shop.example/harmless.html'); setTimeout(() => {" + twice.arg("own") +
              "}, 500)",
          "const own = open('https://www.shop.example/picture.svg'); setTimeout(() => {" + twice.arg("own") + "}, 500)",
          "const own = open('https://www.shop.example/waits.html'); const refresh = () => { const meta = "
          "own.document.createElement('meta'); meta.httpEquiv = 'refresh'; meta.content = '0; url=" +
              plainApi + removal +
              "'; own.document.head.append(meta) }; for (const wait of [0, 3, 6, 9, 12, 15, 20, 25]) "
              "setTimeout(refresh, wait); setTimeout(() => fetch('/tried', {mode: 'no-cors'}), 500)",
          "open('" + call + "')",
          "const link = document.body.appendChild(document.createElement('a')); link.target = '_blank';"
          "link.href = '" +
              call + "'; link.click()",
          "open('').document.write('<script>location = \"" + call + "\"<\\/script>')",
          "const own = open('https://www.shop.example/harmless.html');"
          "setTimeout(() => { own.location = '" +
              call + "' }, 500)"}) {
        // Clicks come before timers: on a busy machine, opening a window at each would leave no time for those.
        shop.replyWith("/advert",
                       DemoReply::page("<script>let next = 0; onclick = () => { if (Date.now() < next) return;"
                                       "next = Date.now() + 3000; " +
                                       way + " }</script>"));
        // It writes itself anew, which takes all listeners from it.
        shop.replyWith(
            "/article.html",
            DemoReply::page("<script>onload = () => setTimeout(() => { document.open(); document.write(`<iframe src='" +
                            stranger + "/advert' width=300 height=300></iframe>`); document.close() })</script>"));
        app.open<WebViewController>("https://www.shop.example/article.html");
        const auto tried = shop.requests("/tried").count();
        EXPECT_TRUE(eventually([&] {
            // On a busy machine the window may not follow a refresh at all, and nobody is told.
            if (app.sees("This link can't be opened in the app.") || shop.requests("/tried").count() > tried)
                return true;
            clickWindow({100, 200});
            return false;
        })) << qPrintable(way);
        clock.advance(5);
        expectNothingDone(way);
        goHome();
    }
}

// Neither stands in the view by an address: the engine asks about no such frame, and the window's script runs on.
TEST_F(OutsideCalls, NoneIsMadeByAClosedWindowOrByAFrameWithoutAnAddress) {
    // The second passes for a redirect of the first.
    const QString twice =
        "%1.location = 'https://www.shop.example/article.html?2'; %1.location.replace('" + plainApi + removal + "')";
    shop.replyWith("/partner",
                   DemoReply::page("<script>const shop = opener; close(); for (const wait of [0, 1, 3, 10]) "
                                   "setTimeout(() => {" +
                                   twice.arg("shop") + "}, wait)</script>"));
    for (const QString& page :
         {"<script>onclick = () => open('" + stranger + "/partner')</script>",
          "<iframe width=300 height=300 sandbox='allow-scripts allow-top-navigation' "
          "srcdoc=\"<script>onclick = () => {" +
              twice.arg("top") + "}</script>\"></iframe>",
          // While the next page of the shop waits to take the place of its own.
          "<script>onclick = () => { onclick = null; location = '/harmless.html' }</script>"
          "<iframe width=1 height=1 sandbox='allow-scripts allow-top-navigation' srcdoc=\"<script>"
          "addEventListener('beforeunload', () => setTimeout(() => { const end = Date.now() + 500; while (Date.now() < "
          "end);"
          "top.location.replace('" +
              plainApi + removal + "') }), {once: true})</script>\"></iframe>"}) {
        shop.replyWith("/article.html", DemoReply::page(page));
        app.open<WebViewController>("https://www.shop.example/article.html");
        EXPECT_TRUE(eventually([&] {
            // The next page may come first, and takes the frame away.
            if (app.sees("This link can't be opened in the app.") || app.web().text() == "Harmless") return true;
            clickWindow({100, 200});
            return false;
        })) << qPrintable(page);
        clock.advance(5);
        expectNothingDone(page);
        goHome();
    }
}

TEST_F(OutsideCalls, NoAdvertMakesOneByAServiceWorker) {
    shop.replyWith("/advert.js", {"text/javascript", ("oninstall = () => skipWaiting();"
                                                      "onfetch = event => event.respondWith(Response.redirect('" +
                                                      api + removal + "'))")
                                                         .toUtf8()});
    shop.replyWith("/advert", DemoReply::page("<script>navigator.serviceWorker.register('/advert.js')"
                                              ".then(() => navigator.serviceWorker.ready).catch(() => {})"
                                              ".then(() => { new Image().src = '/tried' })</script>"));
    shop.replyWith("/article.html", DemoReply::page("<iframe src='" + stranger + "/advert'></iframe>"));
    app.open<WebViewController>("https://www.shop.example/article.html");
    EXPECT_TRUE(eventually([&] { return !shop.requests("/tried").isEmpty(); }));
    app.open<WebViewController>("https://www.shop.example/article.html");
    app.settle();
    expectNothingDone("worker");
}

TEST_F(OutsideCalls, APaymentPageReachesTheShopThroughItsServiceWorker) {
    shop.replyWith("/passing.js", {"text/javascript",
                                   "oninstall = () => skipWaiting();"
                                   "onactivate = event => event.waitUntil(clients.claim());"
                                   "onfetch = event => event.respondWith(fetch(event.request))"});
    shop.replyWith("/pay", DemoReply::page("<script>navigator.serviceWorker.oncontrollerchange = () =>"
                                           " fetch('https://www.shop.example/paid', {method: 'POST', mode: 'no-cors'});"
                                           "navigator.serviceWorker.register('/passing.js')</script>"));
    const auto screen = app.open<WebViewController>("https://www.shop.example/harmless.html");
    screen->webView()->setForPayment();
    screen->webView()->load("https://secure.gateway.example/pay");
    app.settle();
    EXPECT_TRUE(eventually([&] { return shop.requests("/paid").count() == 1; }));
}

// It goes to the root of its host, which the engine then names as the page around the frame, too.
TEST_F(OutsideCalls, NoStrangersFormInANewsletterMakesOne) {
    shop.replyWith("/advert", DemoReply::page(attempt("<form method=post action='https://news.shop.example/'>%2</form>"
                                                      "<script>document.forms[0].submit()</script>")));
    shop.replyWith("/letter.html", DemoReply::page("<iframe src='" + stranger + "/advert'></iframe>"));
    app.open<WebViewController>("https://news.shop.example/letter.html");
    EXPECT_TRUE(eventually([&] { return shop.requests("customer", "removeOrders").count() == 1; }));
    expectNothingDone("form");

    // Nor does the letter itself.
    shop.replyWith("/letter.html", DemoReply::page("<script>location = '" + api + removal + "'</script>"));
    app.open<WebViewController>("https://news.shop.example/letter.html");
    EXPECT_TRUE(eventually([&] { return bool(app.sees("This link can't be opened in the app.")); }));
    expectNothingDone("letter");
}

TEST_F(OutsideCalls, ANewslettersPageThatTheShopOpensLaterMayMakeThem) {
    const QString letter = "https://news.shop.example/u/letter.php";
    shop.replyWith("/u/letter.php", DemoReply::page("Letter"));
    follow(letter);
    goHome();
    app.open<WebViewController>(Link::ofShop(letter));
    app.web().run("fetch('https://www.shop.example/joined', {method: 'POST', mode: 'no-cors'}); 1");
    EXPECT_TRUE(eventually([&] { return shop.requests("/joined").count() == 1; }));
}

// The engine asks for ten pictures at once and lets what is less urgent wait for as long as those take.
TEST_F(OutsideCalls, NoneIsMadeByWaitingBehindPictures) {
    const QString site = "https://www.shop.example";
    const QString pictures =
        "for (const host of ['track.carrier', 'www.video', 'pay.bank', 'secure.gateway'])"
        " for (let index = 0; index < 4; ++index) new Image().src = `https://${host}.example/waits?way=%1&${index}`; 1";
    const QString call =
        "fetch('" + api + removal + "', {credentials: 'include', mode: 'no-cors', priority: 'low'}); 1";
    const std::pair<QString, QString> ways[] = {{stranger, call}};
    int number = 0;
    for (const auto& [from, way] : ways) {
        const QString name = from + ": " + way;
        const QString waits = QString("/waits?way=%1").arg(++number);
        const auto made = shop.requests("customer", "removeOrders").count();
        shop.hold("/waits");
        app.open<WebViewController>(from + "/harmless.html");
        app.web().run(pictures.arg(number));
        EXPECT_TRUE(eventually([&] { return shop.requests(waits).count() == 10; })) << qPrintable(name);
        app.web().run(way);
        clock.advance(60);
        EXPECT_EQ(shop.requests("customer", "removeOrders").count(), made) << qPrintable(name);
        shop.release("/waits");
        EXPECT_TRUE(eventually([&] { return shop.requests("customer", "removeOrders").count() > made; }));
        expectNothingDone(name);
        goHome();
    }
}

// It goes to an address that anybody may read.
TEST_F(OutsideCalls, NoStrangersScriptSendsAForm) {
    const QString script =
        "<script>fetch('https://www.shop.example/harmless.html', {credentials: 'include',"
        " mode: 'no-cors', method: 'POST', body: new URLSearchParams('" +
        removal + "')}).then(() => fetch('" + stranger + "/refused', {mode: 'no-cors'}))</script>";
    shop.replyWith("/advert", DemoReply::page(script));
    shop.replyWith("/article.html", DemoReply::page("<iframe src='" + stranger + "/advert'></iframe>"));
    const auto screen = app.open<WebViewController>("https://www.shop.example/article.html");
    EXPECT_TRUE(eventually([&] { return shop.requests("/refused").count() == 1; }));
    screen->webView()->loadHtml(script, "https://m.shop.example/");
    EXPECT_TRUE(eventually([&] { return shop.requests("/refused").count() == 2; }));
    EXPECT_EQ(shop.requests("customer", "removeOrders").count(), 2);
    expectNothingDone("form");
}

// It can't be asked any more whether its requests may go out.
TEST_F(OutsideCalls, NoneIsMadeWhileAPageCloses) {
    const QString html =
        "<script>onpagehide = () => {"
        " const form = new URLSearchParams('" +
        removal +
        "');"
        " for (const to of ['%1', 'https://www.shop.example/harmless.html', '" +
        api + removal +
        "']) navigator.sendBeacon(to, form);"
        " fetch('" +
        api + removal +
        "', {credentials: 'include', mode: 'no-cors', keepalive: true});"
        " fetch('" +
        stranger + "/closed', {mode: 'no-cors', keepalive: true}) }</script>";
    const auto inFrame = [&](const QString& page) { return "<iframe srcdoc=\"" + html.arg(page) + "\"></iframe>"; };
    const QString article = "https://www.shop.example/article.html", letter = "https://news.shop.example/u/letter.php";
    shop.replyWith("/advert", DemoReply::page(html.arg(article)));
    shop.replyWith("/article.html", DemoReply::page("<iframe src='" + stranger + "/advert'></iframe>"));
    shop.replyWith("/u/letter.php", DemoReply::page(inFrame(letter)));
    const std::pair<const char*, std::function<void()>> pages[] = {
        {"advert", [&] { app.open<WebViewController>(article); }},
        {"text",
         [&] {
             const auto screen = app.open<WebViewController>("https://www.shop.example/harmless.html");
             screen->webView()->loadHtml(inFrame("https://m.shop.example/"), "https://m.shop.example/");
         }},
        {"newsletter", [&] { follow(letter); }},
    };
    qsizetype closed = 0;
    for (const auto& [name, open] : pages) {
        open();
        app.settle();
        goHome();
        EXPECT_TRUE(eventually([&] { return shop.requests("/closed").count() > closed; })) << name;
        closed = shop.requests("/closed").count();
        expectNothingDone(name);
    }
}

// The engine asks for a script's cookies on another thread, at any moment of a request.
TEST_F(OutsideCalls, ScriptsThatReadTheirCookiesTakeTheLoginFromNoRequestOfTheShop) {
    openPage("<script>setInterval(() => { for (let index = 0; index < 300; ++index) document.cookie })</script>");
    shop.replyWith("/call.php", DemoReply::page("Called"));
    shop.replyWith("/article.html",
                   DemoReply::page("<script>for (let index = 0; index < 50; ++index)"
                                   " document.write(`<iframe src='/call.php?${index}'></iframe>`)</script>"));
    app.open<WebViewController>("https://www.shop.example/article.html");
    EXPECT_TRUE(eventually([&] { return shop.requests("/call.php").count() == 50; }));
    for (const DemoRequest& request : shop.requests("/call.php"))
        EXPECT_NE(request.cookie(DemoCall::sessionCookie), "") << qPrintable(request.url.toString());
}

TEST_F(OutsideCalls, APageOfTheShopKeepsItsScriptsCookiesWhenAPictureNamesItsAddress) {
    shop.replyWith("/call.php", DemoReply::page("<img src='#'>"));
    app.open<WebViewController>(Link::ofShop("https://www.shop.example/call.php"));
    app.web().run("document.cookie = 'theme=dark'");
    EXPECT_TRUE(app.web().run("document.cookie").toText().contains("theme=dark"));
}

TEST_F(OutsideCalls, APageOfTheShopShowsPicturesThatAScriptMakes) {
    const QString picture = "/thumb.php?file=a.jpg&t=7";
    shop.replyWith("/article.html", DemoReply::page("<img src='" + picture + "'><img src='" + stranger + "/thumb'>"));
    shop.redirect("/thumb", "http://img.shop.example" + picture);
    app.open<WebViewController>("https://www.shop.example/article.html");
    EXPECT_TRUE(eventually([&] { return shop.requests(picture).count() == 2; }));
}

// It would answer for the shop's page in another site's frame.
TEST_F(OutsideCalls, NoStrangersPageMakesOneByTheShopsOwnServiceWorker) {
    shop.replyWith("/passing.js", {"text/javascript",
                                   "oninstall = () => skipWaiting();"
                                   "onactivate = event => event.waitUntil(clients.claim());"
                                   "onfetch = event => event.respondWith(fetch(event.request))"});
    shop.replyWith("/own.html", DemoReply::page("<script>navigator.serviceWorker.register('/passing.js')"
                                                ".then(() => navigator.serviceWorker.ready).catch(() => {})"
                                                ".then(() => { new Image().src = '/tried.png' })</script>"));
    app.open<WebViewController>("https://api.shop.example/own.html");
    EXPECT_TRUE(eventually([&] { return !shop.requests("/tried.png").isEmpty(); }));
    openPage("<iframe height=300 src='https://api.shop.example/button.html'></iframe>");
    tapPage();
    EXPECT_TRUE(eventually([&] { return !shop.requests("customer", "removeOrders").isEmpty(); }));
    expectNothingDone("the shop's worker");
}

TEST_F(OutsideCalls, NoneIsMadeWithALoginThatAPageOfTheShopHasSetForAllSites) {
    const QString call = "<script>fetch('" + api + removal + "', {credentials: 'include', mode: 'no-cors'})</script>";
    const QString frames = "<iframe src='" + stranger + "/advert'></iframe><iframe src='" + stranger +
                           "/hop'></iframe><iframe sandbox='allow-scripts' srcdoc=\"" + call + "\"></iframe>";
    shop.replyWith("/advert", DemoReply::page("<script>location = '" + api + removal + "'</script>"));
    shop.replyWith("/article.html", DemoReply::page(frames));
    for (const char* attributes :
         {"Domain=shop.example; Secure; SameSite=None; HttpOnly", "Domain=shop.example; Secure; SameSite=None"}) {
        const QList<QNetworkCookie> cookies = Cookies::all();
        const auto session = std::ranges::find_if(
            cookies, [](const QNetworkCookie& cookie) { return cookie.name() == DemoCall::sessionCookie; });
        shop.replyWith("/renews.html",
                       DemoReply::page("Renewed").setCookie(DemoCall::sessionCookie, session->value(), attributes));
        app.open<WebViewController>("https://www.shop.example/renews.html");
        app.settle();
        auto made = shop.requests("customer", "removeOrders").count();
        const auto isOneMore = [&] { return shop.requests("customer", "removeOrders").count() > made; };
        app.open<WebViewController>("https://www.shop.example/article.html");
        EXPECT_TRUE(eventually(isOneMore));
        made = shop.requests("customer", "removeOrders").count();
        openPage(call);
        EXPECT_TRUE(eventually(isOneMore));
        expectNothingDone(attributes);
    }
}

// The app asks for a lost page once more by itself.
TEST_F(OutsideCalls, AnAdvertsLinkThatIsLostFirstLeadsToNone) {
    const QString link = "/deals/lost.html";
    shop.replyWith("/advert", DemoReply::page("<script>onclick = () => { top.location = 'https://www.shop.example" +
                                              link + "' }</script>"));
    shop.replyWith("/article.html",
                   DemoReply::page("<iframe src='" + stranger + "/advert' width=300 height=300></iframe>"));
    app.open<WebViewController>("https://www.shop.example/article.html");
    shop.drop(link);
    tapPage();
    EXPECT_TRUE(eventually([&] { return shop.requests(link).count() > 1; }));
    app.settle();
    const auto lost = shop.requests(link).count();
    shop.recover();
    shop.redirect(link, api + removal);
    app.web().view()->reload();
    EXPECT_TRUE(eventually([&] { return shop.requests(link).count() > lost; }));
    app.settle();
    expectNothingDone("lost link");
}

TEST_F(OutsideCalls, APageThatIsLoadedAgainLeadsToNone) {
    openPage("First");
    tapPage();
    app.web().go(stranger + "/harmless.html");
    shop.redirect("/page", api + removal);
    app.web().view()->goBack();
    app.settle();
    expectNothingDone("back");
    goHome();

    openPage("First");
    shop.redirect("/page", api + removal);
    app.web().view()->reload();
    app.settle();
    expectNothingDone("reload");
}

// While the page to which she goes back is asked for, the engine tells the former one's refresh like a redirect of
// that.
TEST_F(OutsideCalls, APageMakesNoneWhileSheLeavesIt) {
    const QString leave =
        "addEventListener('beforeunload', () => setTimeout(() => {"
        "document.head.innerHTML = `<meta http-equiv=refresh content='0; url=%1'>` }), {once: true})";
    const QString sandbox = "sandbox allow-scripts";
    for (const auto& [script, address, policy] :
         {std::tuple(leave, api, sandbox),
          // This takes all listeners from the page.
          std::tuple("document.open(); document.write('<p>New</p>'); document.close();" + leave, plainApi,
                     QString())}) {
        DemoReply page = DemoReply::page("<script>onload = () => {" + script.arg(address + removal) + "}</script>");
        if (!policy.isEmpty()) page.headers.set("Content-Security-Policy", policy);
        shop.replyWith("/page", page);
        app.open<WebViewController>("https://www.shop.example/harmless.html");
        tapPage();
        app.web().go(stranger + "/page");
        tapPage();
        shop.hold("/harmless.html");
        app.web().view()->goBack();
        EXPECT_TRUE(eventually([&] { return bool(app.sees("This link can't be opened in the app.")); }));
        expectNothingDone(script);
        shop.release("/harmless.html");
        clock.advance(5);
        goHome();
    }
}

// As for 3-D Secure. The shop's login says "None" for this.
TEST_F(OutsideCalls, ABankMayReturnInAFrameOfThePaymentPage) {
    shop.replyWith("/return", DemoReply::page("Back"));
    shop.replyWith("/bank", DemoReply::page("<form method=post action='https://api.shop.example/return'></form>"
                                            "<script>document.forms[0].submit()</script>"));
    shop.replyWith("/pay", DemoReply::page("<iframe src='https://pay.bank.example/bank'></iframe>"));
    for (const char* payment : {"https://secure.gateway.example/pay", "https://api.shop.example/pay"}) {
        const auto made = shop.requests("/return").count();
        const auto screen = app.open<WebViewController>("https://www.shop.example/harmless.html");
        screen->webView()->setForPayment();
        screen->webView()->load(payment);
        EXPECT_TRUE(eventually([&] { return shop.requests("/return").count() > made; })) << payment;
        EXPECT_NE(shop.requests("/return").last().cookie(DemoCall::sessionCookie), "") << payment;
    }
}

// Whoever is on the way of a plain request can answer it, and would pass for the shop.
TEST_F(OutsideCalls, ThePlainSiteIsAskedForOverHttpsWhoeverLeadsThere) {
    shop.replyWith("/sale.html", DemoReply::page("Sale"));
    shop.redirect("/click", "http://www.shop.example/sale.html");
    shop.replyWith("/script", DemoReply::page("<script>location = 'http://www.shop.example/sale.html'</script>"));
    shop.replyWith("/form", DemoReply::page("<form action='http://www.shop.example/sale.html'></form>"
                                            "<script>document.forms[0].submit()</script>"));
    shop.redirect("/go", "http://www.shop.example/sale.html");
    shop.replyWith("/twice", DemoReply::page("<script>location = 'http://www.shop.example/go'</script>"));
    for (const QString& address : {stranger + "/click", stranger + "/script", stranger + "/form", stranger + "/twice",
                                   QString("http://news.shop.example/sale.html")}) {
        const auto asked = shop.requests("/sale.html").count();
        follow("kelbrin://url-" + encoded(address));
        EXPECT_TRUE(eventually([&] { return app.web().text() == "Sale"; })) << qPrintable(address);
        EXPECT_EQ(shop.requests("/sale.html").count(), asked + 1) << qPrintable(address);
        EXPECT_EQ(app.web().run("location.protocol"), "https:") << qPrintable(address);
        goHome();
    }
}

// While the main thread is busy the engine goes there first, and takes the plain answer for that of the shop's page.
TEST_F(OutsideCalls, NoFrameIsRedirectedToThePlainSite) {
    shop.redirect("/click", "http://www.shop.example/sale.html");
    app.open<WebViewController>("http://track.carrier.example/harmless.html");
    QTimer busy;
    busy.callOnTimeout([] { QThread::msleep(30); });
    busy.start(0);
    for (const char* path : {"/click", "/harmless.html?2"}) {
        app.web().run(QString("document.body.append(Object.assign(document.createElement('iframe'), "
                              "{src: 'http://www.shop.example%1'})); 1")
                          .arg(path));
        EXPECT_TRUE(eventually([&] { return !shop.requests(path).isEmpty(); }));
    }
    busy.stop();
    app.settle();
    EXPECT_TRUE(shop.requests("/sale.html").isEmpty());
}

// As of many a shop behind a proxy that speaks https for it.
TEST_F(OutsideCalls, AnAnswerToAPageOfTheShopMayLeadOverPlainHttp) {
    const QString call = "://www.shop.example/index.php?com=customer&t=";
    shop.redirect("/index.php?com=customer&t=save", "http" + call + "saved");
    shop.redirect("/index.php?com=customer&t=saved", "https" + call + "thanks");
    shop.replyWith("/index.php?com=customer&t=thanks", DemoReply::page("Thanks"));
    const QString form = "<form method=post action='https" + call + "save'></form>";
    const QString busy = "setInterval(() => { for (const end = Date.now() + 300; Date.now() < end;); });";
    for (const QString& page : {form + "<script>onclick = () => document.forms[0].submit()</script>",
                                form + "<script>" + busy + "onclick = () => document.forms[0].submit()</script>",
                                // Many a page only sends its form on, while it is still being read.
                                form + "<script>document.forms[0].submit()</script>",
                                "<script>onclick = () => open('https" + call + "save')</script>"}) {
        shop.replyWith("/article.html", DemoReply::page(page));
        app.open<WebViewController>("https://www.shop.example/article.html");
        if (page.contains("onclick")) tapPage();
        EXPECT_TRUE(eventually([&] { return app.web().text() == "Thanks"; })) << qPrintable(page);
        EXPECT_FALSE(app.sees(KQLanguage::get("MSG.ANSWER.LOST"))) << qPrintable(page);
        goHome();
    }
}

TEST_F(OutsideCalls, APageThatSheHasLeftTellsNothingOfItsRefusedLinks) {
    const QString refusal = "This link can't be opened in the app.";
    shop.replyWith("/tries", DemoReply::page(""));
    openPage("<script>setInterval(() => { fetch('/tries'); location = '" + api + removal + "' }, 100)</script>");
    EXPECT_TRUE(eventually([&] { return bool(app.sees(refusal)); }));
    follow("kelbrin://shopcart");
    clock.advance(5);
    const auto tries = shop.requests("/tries").count();
    EXPECT_TRUE(eventually([&] { return shop.requests("/tries").count() > tries + 3; }));
    EXPECT_FALSE(app.sees(refusal));
}

TEST_F(OutsideCalls, AnAdvertDoesNotGoOnOpeningScreensAfterOneTap) {
    shop.replyWith("/advert", DemoReply::page("<script>onclick = () => setInterval(() => {"
                                              "fetch('/tries', {mode: 'no-cors'}); top.location = 'kelbrin://contactus'"
                                              "}, 100)</script>"));
    shop.replyWith("/article.html",
                   DemoReply::page("<iframe src='" + stranger + "/advert' width=300 height=300></iframe>"));
    app.open<WebViewController>("https://www.shop.example/article.html");
    tapPage();
    // The first one without a tap may be an address that only leads on.
    for (int time = 0; time < 2; ++time) {
        EXPECT_TRUE(eventually([&] { return !app.top<WebViewController>(); }));
        app.waitForScreens();
        IContext::getCtx()->rootNavController->pop(false);
        app.waitForScreens();
    }
    const auto tries = shop.requests("/tries").count();
    EXPECT_TRUE(eventually([&] { return shop.requests("/tries").count() > tries + 3; }));
    EXPECT_TRUE(app.top<WebViewController>());
}

TEST_F(OutsideCalls, AnotherSiteNeitherChoosesTheLanguageNorShowsItsPicturesAsTheProducts) {
    openPage("<script>location = 'kelbrin://best?lang=fr-FR'</script>");
    EXPECT_TRUE(eventually([&] { return !app.top<WebViewController>(); }));
    app.settle();
    EXPECT_EQ(LanguageHandler::languageKey(), "en-GB");
    openPage("<a href='kelbrin://best?lang=fr-FR'>Français</a>");
    app.web().tap("a");
    EXPECT_TRUE(eventually([&] { return LanguageHandler::languageKey() == "fr-FR"; }));

    shop.replyWith("/page", DemoReply::page("<script>function appGetAllPageImages() { return '/a.svg' }"
                                            "onload = () => { location = 'appimageclick:/a.svg';"
                                            "fetch('/tries', {mode: 'no-cors'}) }</script>"));
    app.open<ProdDescWebViewController>("https://www.shop.example/harmless.html", "", Json::dict());
    app.web().go(stranger + "/page");
    EXPECT_TRUE(eventually([&] { return !shop.requests("/tries").isEmpty(); }));
    app.waitForScreens();
    EXPECT_TRUE(app.top<ProdDescWebViewController>());
}

TEST_F(OutsideCalls, AnotherSitesMessageDoesNotStandOverTheScreenThatItOpens) {
    openPage("<script>alert('Your card was refused'); location = 'kelbrin://shopcart'</script>");
    EXPECT_TRUE(eventually([&] { return opened().endsWith("CartViewController"); }));
    clock.advance(1);
    EXPECT_FALSE(app.sees("Your card was refused"));
}

TEST_F(OutsideCalls, AnAddressIsRewrittenAgainAfterTheServersRedirect) {
    shop.redirect("/moved", "https://m.shop.example/a");
    shop.redirect("/moved-twice", "https://m.shop.example/moved");
    shop.replyWith("/article.html", DemoReply::page("<a href='http://www.shop.example/moved-twice'>Go</a>"));
    shop.replyWith("/a", DemoReply::page("Arrived"));
    app.open<WebViewController>("http://www.shop.example/article.html");
    app.web().click("a");
    EXPECT_EQ(app.web().text(), "Arrived");
    EXPECT_EQ(app.web().view()->url().query(), "appView=1");
}

// The app would have asked for the address anew, and so as that frame, too.
TEST_F(OutsideCalls, BesideAFilmALinkIsRedirectedToACallAsTheShopHasWrittenIt) {
    const QString call = "/index.php?com=event&t=spring";
    shop.redirect("/go.html", "https://m.shop.example" + call);
    shop.replyWith(call, DemoReply::page("Spring"));
    shop.replyWith("/article.html",
                   DemoReply::page("<a href=/go.html>Go</a><iframe src='https://www.video.example/'></iframe>"));
    app.open<WebViewController>("https://m.shop.example/article.html");
    app.web().click("a");
    EXPECT_TRUE(eventually([&] { return app.web().text() == "Spring"; }));
    EXPECT_NE(shop.requests(call).last().cookie(DemoCall::sessionCookie), "");
}

TEST_F(OutsideCalls, AStepBackByAnotherSitesPageRepeatsNone) {
    shop.replyWith("/page", DemoReply::page("<script>history.back()</script>"));
    app.open<WebViewController>("http://www.shop.example/harmless.html");
    app.web().go("http://api.shop.example/index.php?com=customer&t=deleteAllMessage");
    tapPage();
    app.web().go(stranger + "/page");
    app.web().run("1");
    EXPECT_EQ(callsInHerName().count(), 1);
    app.top<WebViewController>()->doBackPrev();
    EXPECT_TRUE(eventually([&] { return app.web().view()->url().path() == "/index.php"; }));
}

TEST_F(OutsideCalls, TheShopsOwnPagesGoOnMakingThem) {
    const std::pair<const char*, const char*> calls[] = {
        {"request", "fetch('/index.php?com=customer&t=deleteAllMessage')"},
        {"script", "location = '/index.php?com=customer&t=deleteAllMessage'"},
        {"frame",
         "document.body.append(Object.assign(document.createElement('iframe'), "
         "{src: '/index.php?com=customer&t=deleteAllMessage'}))"},
        {"frame beside an advert",
         "for (const src of ['https://track.carrier.example/harmless.html', "
         "'/index.php?com=customer&t=deleteAllMessage']) "
         "document.body.append(Object.assign(document.createElement('iframe'), {src}))"},
        {"form",
         "document.body.innerHTML = `<form method=post action='/index.php?com=customer&t=deleteAllMessage'>`; "
         "document.forms[0].submit()"},
        {"window", "onclick = () => open('/index.php?com=customer&t=deleteAllMessage')"}};
    qsizetype made = 0;
    for (const auto& [name, script] : calls) {
        app.open<WebViewController>("http://www.shop.example/harmless.html");
        app.web().run(QString(script) + "; 1");
        if (QString(script).startsWith("onclick")) tapPage();
        EXPECT_TRUE(eventually([&] { return callsInHerName().count() > made; })) << name;
        EXPECT_EQ(callsInHerName().count(), ++made) << name;
        goHome();
    }
}

// The app fetches this one itself, and shows it without its header.
TEST_F(OutsideCalls, TheNewsOfTheMenuGoOnMakingThemToo) {
    shop.replyWith("/index.php?com=index&t=whatshot", DemoReply::page("News"));
    ctx().rootNavController->push(makeScreen("EDMViewController"));
    EXPECT_TRUE(eventually([&] { return app.web().text() == "News"; }));
    app.web().run("location = '/index.php?com=customer&t=deleteAllMessage'; 1");
    EXPECT_TRUE(eventually([&] { return callsInHerName().count() == 1; }));
}

TEST_F(OutsideCalls, OnlyPagesToReadMayBeOpened) {
    const QString site = "http://www.shop.example";
    const QString call = "com=customer&t=removeOrders";
    for (const QString& address : {
             site,
             site + "/?utm_source=mail&utm_campaign=a%26com%3Dcustomer&$web_only=true&%7Echannel=mail",
             site + "/help/index.html#returns",
             site + "/deals/spring-2017.html?from=b;c&filter[color]=red&12345",
             QString("https://www.shop.example:443/blog/"),
             site + "/wishlist-7",
             site + "/%D1%81%D0%BA%D0%B8%D0%B4%D0%BA%D0%B8.html",
             QString("https://img.shop.example/images/a%20b.v2.JPG?t=7"),
             api + "com=index&t=whatshot&r=1&appView=1",
             api + "t=showEULA&com=setting",
             api + "utm_source=mail",
             QString("https://m.shop.example/index.php?com=detail&t=index&products_id=1001&ios_share=1"),
             QString("https://m.shop.example/index.php?com=cate&t=showFilterProduct&cate_id=4010,4031&sort=1"),
             QString("http://evil.test/index.php?") + call,
         })
        EXPECT_TRUE(ShopPages::mayOpen(address)) << qPrintable(address);
    for (const QString& address : {
             api + call,
             api + "t=removeOrders",
             api + "com=index&t=whatshot&com=customer",
             api + "com=index&t=whatshot&t=removeOrders",
             api + "com=index&t=whatshot&c%6Fm=customer",
             api + "com=index&t=whatshot;t=removeOrders",
             api + "com=index&t=whatshot&+t=removeOrders",
             api + "com=index&t=whatshot&%20com[]=customer",
             api + "com=index&t=whatshot&t%00=removeOrders",
             site + "/a.html?" + call,
             site + "/a.html?COM=customer",
             site + "/a.html?x=1;" + call,
             site + "//index.php?com=index&t=whatshot",
             site + "/index.php/x.html",
             site + "/x/..%2findex.php",
             site + "/index.php%3F" + call,
             site + "/a%253F" + call,
             site + "/a%3Bx.html",
             site + "/fb.php",
             site + "/run.cgi",
             QString("http://mia@www.shop.example/a.html"),
             QString("http://www.shop.example:81/a.html"),
             QString("http://www.shop.example./a.html"),
             QString("ftp://www.shop.example/a.html"),
         })
        EXPECT_FALSE(ShopPages::mayOpen(address)) << qPrintable(address);
}

}  // namespace
