/*
 * Runs a web view with its engine against a demo shop that answers for all the sites, and checks
 * which requests reach the shop, what the page shows and what the delegate is told. The delegate
 * writes its calls into one list; heard() lets pending work settle, then hands the list over and
 * empties it, so that an expectation covers what came since the last look. Replies must be set
 * before the page that needs them is opened. What settling cannot foresee is polled with
 * eventually(), and a timer answers modal dialogs while the test's own code stands still in them.
 */
#include "toolkit/web/web_view.h"

#include <sys/socket.h>

#include <QApplication>
#include <QDialog>
#include <QDir>
#include <QElapsedTimer>
#include <QFileDialog>
#include <QKeyEvent>
#include <QLabel>
#include <QLineEdit>
#include <QMouseEvent>
#include <QNetworkProxyFactory>
#include <QTcpServer>
#include <QTcpSocket>
#include <QTemporaryFile>
#include <QTimer>
#include <QWidget>
#include <QWindow>
#include <atomic>
#include <thread>

#include "app/core/kq_language.h"
#include "platform/core/per_app.h"
#include "platform/core/random.h"
#include "platform/device/device.h"
#include "platform/net/cookies.h"
#include "platform/net/local_proxy.h"
#include "platform/queues/clock.h"
#include "platform/store/resources.h"
#include "platform/store/settings.h"
#include "platform/store/whole_file.h"
#include "tests/platform/store/full_disk.h"
#include "tests/support/app_test.h"
#include "tests/support/ink.h"
#include "tests/support/sight.h"
#include "tests/toolkit/web/slow_file.h"
#include "tests/toolkit/web/untrusted_server.h"
#include "toolkit/media/video_player.h"
#include "toolkit/overlays/alert.h"
#include "toolkit/overlays/toast.h"
#include "toolkit/web/offered_file_name.h"
#include "toolkit/web/web_guard.h"
#include "toolkit/window/phone_screen.h"

using testing::Contains;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

const QString site = "http://www.shop.example";
const QString bank = "http://pay.bank.example";
const QString help = site + "/help/index.html";
const QString returns = site + "/help/returns.html";
// The red part is 1000 high and the blue one 500, so the page is 1500 high and the colours meet at
// 1000. The tests of size, scrolling and pictures count on these numbers.
const QString stripes = R"(<!doctype html><body style="margin: 0">
    <div style="height: 1000px; background: red"></div><div id="end" style="height: 500px; background: blue"></div>)";

// Writes down all that it hears, and refuses the addresses that contain `refused`.
struct Listener : Counted, WebViewDelegate {
    // The words stand in the order of the WebNavigation values, because the kind is used as an
    // index; a new value needs its word at the same place. A frame is written as "frame" whatever
    // its kind.
    bool shouldLoad(WebView&, const QUrl& url, WebNavigation kind, bool mainFrame) override {
        const QStringList kinds{"link", "form", "history", "reload", "redirect", "other"};
        heard << (mainFrame ? kinds[int(kind)] : "frame") + ' ' + url.toString();
        // Comes after the entry and before the answer, so a test can act while the view still
        // waits for this call to return.
        onAsked();
        // An empty text is contained in every address, so without the first check a listener that
        // has nothing to refuse would refuse everything.
        return refused.isEmpty() || !url.toString().contains(refused);
    }
    void didStartLoad(WebView&) override { heard << "started"; }
    void didArrive(WebView&, const QString& host) override {
        // Off unless a test asks for it, so that the exact lists of the other tests need not
        // mention arrivals.
        if (noticesArrivals) heard << "arrived " + host;
    }
    void didFinishLoad(WebView&) override {
        heard << "finished";
        onFinished();
    }
    void didFailLoad(WebView&, const WebError& error) override {
        // The address may be empty, as for a local page that does not exist; the entry is then
        // "failed " with its blank.
        heard << (error.code == WebError::cancelled ? "cancelled " : "failed ") + error.url.toString();
    }

    QStringList heard;
    QString refused;
    bool noticesArrivals = false;
    Callback<> onAsked, onFinished;
};

class Web : public AppTest {
protected:
    Web() { web->setDelegate(listener); }

    // The list is taken after the settling and left empty. A test that polls reads
    // `listener->heard` itself instead, since a call of this one would throw away what came before
    // the condition was met.
    QStringList heard() {
        settle();
        return std::exchange(listener->heard, {});
    }
    // Also forgets the events of this load. A test that wants to see them calls load() and then
    // heard().
    void open(const QString& address) {
        web->load(address);
        heard();
    }
    // The page comes from the shop at the address /page, so it has the shop's origin, sends
    // requests of its own and can be reloaded, unlike a text given to loadHtml(). Each call
    // replaces the former reply.
    void openHtml(const QString& html) {
        shop.replyText("/page", html);
        open(site + "/page");
    }
    // Sends a request through the app's own client and not through the engine. The header that
    // arrives at the shop shows which cookies the client holds for the site at this moment.
    QString cookiesOfClient() {
        Http::sendNow(HttpRequest::get(site + "/client"));
        return shop.requests("/client").last().header("Cookie");
    }

    // The page's script and the engine wait for the answer, and so does the test.
    void answerQuestions(const std::function<void(QDialog&)>& answer) {
        Device::current().reachesDesktop = true;
        // The timer also fires in the event loop of the dialog, which is how a question gets its
        // answer although the caller is blocked. `answer` is copied, since it is used long after
        // this function has returned.
        QObject::connect(&customer, &QTimer::timeout, [=, this] {
            auto* question = qobject_cast<QDialog*>(QApplication::activeModalWidget());
            if (!question) return;
            QStringList texts;
            // Zero-width spaces in the labels are taken out, so that a host name can be compared
            // as plain text.
            for (const QLabel* label : question->findChildren<QLabel*>()) texts << label->text().remove(QChar(0x200b));
            // Written down before the answer is given, so inside `answer` the number of questions
            // already includes the present one: the first sees 1.
            questions << texts.join('\n');
            answer(*question);
        });
        customer.start(10);
    }

    // `web` is empty before the removal begins. The reference ends with this statement, and a test
    // that goes on needs to put a new view into `web` first.
    void leave() { std::exchange(web, nullptr)->removeFromSuperview(); }

    QTimer customer;
    QStringList questions;
    Ref<Listener> listener = make<Listener>();
    Ref<WebView> web = app.show(make<WebView>(QRectF(0, 0, 375, 600)));
};

// Each time at another place: else the engine takes it for the same turn, which may have come before the page.
void turnWheel(int by, Qt::KeyboardModifiers keys) {
    QWindow* window = PhoneScreen::native()->windowHandle();
    // x lies between 10 and 309, if the random number is below 300, and so stays inside the page's
    // width of 375. The height of 300 is the middle of the view.
    const QPointF point(Random::below(300) + 10, 300);
    QWheelEvent event(point, window->mapToGlobal(point), {}, {0, by}, Qt::NoButton, keys, Qt::NoScrollPhase, false);
    QCoreApplication::sendEvent(window, &event);
}

// The events go to the native window and not to a chosen widget, so the app and the engine decide
// by themselves who gets the key. That is what the tests of the focus are about.
void pressKey(Qt::Key key, const QString& text) {
    for (const QEvent::Type type : {QEvent::KeyPress, QEvent::KeyRelease}) {
        QKeyEvent event(type, key, Qt::NoModifier, text);
        QCoreApplication::sendEvent(PhoneScreen::native()->windowHandle(), &event);
    }
}

TEST_F(Web, AViewWithoutAPageStartsNoEngineAndStillAnswers) {
    int answers = 0;
    web->reload();
    web->goBack();
    web->setHeight(300);
    web->run("1", [&](const Json& value) { answers += value.isAbsent(); });
    web->pagePicture([&](const Image& picture) { answers += !picture; });
    // Both answers come in a later turn, even where nothing has to be computed. A caller may
    // therefore rely on its callback not running inside the call.
    EXPECT_EQ(answers, 0);
    settle();
    EXPECT_EQ(answers, 2);
    // None of the five calls has created the engine's widget. Each callback was still answered
    // once, with an absent value and an empty picture.
    EXPECT_EQ(web->widget(), nullptr);
}

TEST_F(Web, LinksAndHistoryAreAskedAboutAndTold) {
    web->load(help);
    EXPECT_THAT(heard(), ElementsAre("other " + help, "started", "finished"));
    EXPECT_EQ(web->title(), "Help");
    // The first page has nothing behind it, so whoever shows a back button can rely on this after
    // the first load.
    EXPECT_FALSE(web->canGoBack());

    app.web().tap("#returns");
    EXPECT_THAT(heard(), ElementsAre("link " + returns, "started", "finished"));
    EXPECT_TRUE(app.web().text().contains("Pack the product"));
    web->goBack();
    EXPECT_THAT(heard(), ElementsAre("history " + help, "started", "finished"));
    web->goForward();
    heard();
    web->reload();
    EXPECT_THAT(heard(), ElementsAre("reload " + returns, "started", "finished"));

    // A jump within the page that is already open changes the address, but must not leave the view
    // in its loading state.
    open(returns + "#top");
    EXPECT_EQ(web->url().toString(), returns + "#top");
    EXPECT_FALSE(web->isLoading());
}

TEST_F(Web, APaymentsRedirectIsNotSentBeforeTheScreenWasAsked) {
    listener->refused = "result=";
    // One way back is a page of the shop, the other an address for the app. QUrl writes hosts in
    // small letters, so "Done" is expected as "done"; this is why the expectation goes through
    // QUrl too.
    for (const QString& back : {site + "/paid", QString("kelbrin.shop.payments://Done")}) {
        open(bank + "/pay/start?return=" + back);
        app.web().click("#pay");
        EXPECT_THAT(heard(), ElementsAre("form " + bank + "/pay/end", "started",
                                         "redirect " + QUrl(back).toString() + "?result=paid"));
        // A refused redirect brings neither "finished" nor "failed". The view has to end its
        // loading state all the same, or a spinner would turn for ever.
        EXPECT_FALSE(web->isLoading());
    }
    // The form went out once for each way back, while the address that carries the result was not
    // requested at all.
    EXPECT_EQ(shop.requests("/pay/end").count(), 2);
    EXPECT_EQ(shop.requests("/paid").count(), 0);
}

// As after a form. What is lost from then on may have been paid.
TEST_F(Web, ARedirectToTheSameAddressIsAskedAboutToo) {
    shop.redirect("/page", site + "/page");
    web->load(site + "/page");
    EXPECT_THAT(heard(), Contains("redirect " + site + "/page"));
}

TEST_F(Web, ARefusedFirstLoadOrFrameSendsNothing) {
    listener->refused = "help";
    web->load(help);
    EXPECT_THAT(heard(), ElementsAre("other " + help));

    // The page itself may load here, and its frame is refused. The page still finishes, and the
    // count at the end covers both the first load and the frame.
    shop.replyText("/page", "<iframe src='/help/index.html'></iframe>");
    web->load(site + "/page");
    EXPECT_THAT(heard(), ElementsAre("other " + site + "/page", "started", "frame " + help, "finished"));
    EXPECT_EQ(shop.requests("/help/*").count(), 0);
}

TEST_F(Web, OtherSchemesAreAskedAboutAndNeverLoaded) {
    open(help);
    for (const QString address : {"appimageclick:7", "cancel:", "kelbrin://product-7", "mailto:help@shop.example"}) {
        app.web().go(address);
        // One question and nothing more: neither a start nor a failure follows. Only the end of
        // the line is compared, since the word in front depends on how the engine names the step.
        EXPECT_THAT(heard(), ElementsAre(testing::Truly([&](const QString& line) { return line.endsWith(address); })));
    }
    // These come from the app and not from the page. The view drops them, so the former page stays
    // where it is, with its address and its text.
    for (const QString address : {"file:///etc/passwd", "data:text/html,x", "javascript:document.write(1)"})
        open(address);
    EXPECT_EQ(web->url().toString(), help);
    EXPECT_TRUE(app.web().text().contains("parcel"));
}

TEST_F(Web, APageThatSignalsWhileItLoadsStillFinishes) {
    shop.replyText("/page", "<p>Here</p><script>onload = () => { location = 'appimageclick:1' }</script>");
    web->load(site + "/page");
    // The four entries are counted in the list itself, without emptying it. Their order is left
    // open below, because the page sends its signal from its load event, close to the end of the
    // load.
    EXPECT_TRUE(eventually([&] { return listener->heard.size() >= 4; }));
    EXPECT_THAT(heard(), testing::UnorderedElementsAre("other " + site + "/page", "started", "other appimageclick:1",
                                                       "finished"));
}

TEST_F(Web, WhatIsForANewWindowLiesOverThePageUntilSheGoesBack) {
    // Each case is a way to open a window, with the body that the shop should receive. A form sent
    // by POST must arrive with its fields, "sum=12"; a link, a script and a form sent by GET have
    // no body.
    const std::pair<QString, QString> cases[] = {
        {"<a id=go target=_blank href='/bank'>Go</a>", ""},
        {"<b id=go onclick=\"window.open('/bank')\">Go</b>", ""},
        // As a bank that first asks its server for the address.
        {"<b id=go onclick=\"const bank = window.open(''); bank.document.write('Please wait');"
         " setTimeout(() => bank.location = '/bank', 100)\">Go</b>",
         ""},
        {"<form method=post action=/bank target=_blank><input name=sum value=12><button id=go>Go</button></form>",
         "sum=12"},
        {"<form method=post action=/bank target=bank><input name=sum value=12></form>"
         "<b id=go onclick='document.forms[0].submit()'>Go</b>",
         "sum=12"},
        {"<base target=_blank><form method=post action=/bank><input name=sum value=12><button id=go>Go</button></form>",
         "sum=12"},
        {"<form action=/bank target=_blank><button id=go>Go</button></form>", ""}};
    shop.replyText("/bank", "Bank");
    listener->noticesArrivals = true;
    for (const auto& [html, sent] : cases) {
        SCOPED_TRACE(html.toStdString());
        openHtml(html);
        // The field exists in this document alone. If the page were loaded anew on the way back,
        // the field would be gone, so "4111" at the end shows that the page lay untouched below
        // the window.
        app.web().run(
            "const input = document.body.appendChild(document.createElement('input')); input.id = 'card';"
            "input.value = '4111'");
        app.web().tap("#go");
        ASSERT_TRUE(eventually([&] { return web->url().path() == "/bank"; }));
        EXPECT_EQ(shop.requests("/bank").last().body, sent);
        EXPECT_EQ(app.web().text(), "Bank");
        EXPECT_TRUE(web->canGoBack());
        heard();
        const bool isAnswer = html.contains("<form");
        // A window that shows the answer to a form is not left by leaveWindow(), which says so
        // with false. goBack() does leave it, and the events afterwards are the same in both
        // cases.
        EXPECT_EQ(web->leaveWindow(), !isAnswer);
        if (isAnswer) web->goBack();
        EXPECT_THAT(heard(), ElementsAre("started", "arrived www.shop.example", "finished"));
        EXPECT_EQ(app.web().run("document.querySelector('#card').value"), "4111");
    }
}

TEST_F(Web, AWindowReportsToThePageBelowAndClosesItself) {
    shop.replyText("/check",
                   "<script>alert('Card accepted'); opener.postMessage('confirmed', '*'); window.close()</script>");
    shop.replyText("/leads", "<script>opener.location = '/paid'; window.close()</script>");
    shop.replyText("/paid", "<title>Paid</title>");
    openHtml(
        "<script>onmessage = event => document.title = event.data</script>"
        "<a id=check target=bank href='" +
        bank + "/check'>Check</a> <a id=leads target=bank href=/leads>Leads</a>");
    app.web().tap("#check");
    EXPECT_TRUE(eventually([&] { return app.web().run("document.title") == "confirmed"; }));
    // False, since the window has already closed itself and there is nothing left to leave.
    EXPECT_FALSE(web->leaveWindow());
    // A browser would have waited.
    EXPECT_TRUE(app.sees("Card accepted"));
    app.tap("Done");
    // The second window sends the page below to another address and closes at once. The navigation
    // must survive the end of the window that asked for it.
    app.web().tap("#leads");
    EXPECT_TRUE(eventually([&] { return web->title() == "Paid"; }));
    EXPECT_FALSE(web->leaveWindow());
}

TEST_F(Web, AWindowThatClosesItselfLeavesTheNextOneThatItHasOpened) {
    shop.replyText("/choice", "<b>Your bank</b><script>onclick = () => { open('/bank'); close() }</script>");
    shop.replyText("/bank", "Bank");
    openHtml("<a target=_blank href=/choice>Pay</a>");
    app.web().tap("a");
    ASSERT_TRUE(eventually([&] { return web->url().path() == "/choice"; }));
    app.web().tap("b");
    EXPECT_TRUE(eventually([&] { return web->url().path() == "/bank"; }));
    EXPECT_EQ(app.web().text(), "Bank");
    // The window in the middle has closed, so one step leads from the bank straight to the first
    // page and not to /choice.
    EXPECT_TRUE(web->leaveWindow());
    EXPECT_EQ(web->url().path(), "/page");
}

TEST_F(Web, AWindowForWhatIsRefusedOrOnlySavedLeavesThePageAsItIs) {
    listener->refused = "refused";
    DemoReply attached("application/zip", "PK");
    attached.headers.set("Content-Disposition", "attachment; filename=terms.zip");
    shop.replyWith("/attached", attached);
    for (const QString path : {"/refused", "/attached", "/gone"}) {
        SCOPED_TRACE(path.toStdString());
        shop.drop("/gone");
        openHtml("<a target=_blank href='" + path + "'>Go</a>");
        app.web().tap("a");
        // For the refused address one entry is enough, the question itself, so the comparison adds
        // one to the count. The other two need a second entry that tells how the load ended.
        EXPECT_TRUE(eventually([&] { return listener->heard.filter(path).size() + (path == "/refused") >= 2; }));
        // What has failed can be asked for again, in the window.
        if (path == "/gone")
            EXPECT_TRUE(web->leaveWindow());
        else
            EXPECT_TRUE(eventually([&] { return !web->canGoBack(); }));
        EXPECT_EQ(web->url().path(), "/page");
    }
}

TEST_F(Web, AWindowNeedsATapAndSaysWhoWritesIntoIt) {
    listener->noticesArrivals = true;
    shop.replyText("/advert",
                   "<body style='height: 300px' onclick=\"window.open('').document.write('Log in')\">"
                   "<script>parent.postMessage(String(open('/help/index.html')), '*')</script>");
    // The frame opens a window while it loads, without a tap. open() must then return null, which
    // the frame posts to the page as text and the page takes for its title.
    openHtml(
        "<body style='margin: 0'><script>onmessage = event => document.title = event.data</script>"
        "<iframe width=375 height=500 src='" +
        bank + "/advert'></iframe>");
    EXPECT_TRUE(eventually([&] { return web->title() == "null"; }));
    EXPECT_EQ(shop.requests("/help/*").count(), 0);
    heard();
    // Clicked until it works, since a page takes no click before it has been painted. The point
    // lies within the 300 pixels of the advert's body.
    EXPECT_TRUE(eventually([&] { return clickWindow({150, 200}), web->canGoBack(); }));
    // The new window has an empty address and belongs to the frame that writes into it, so the
    // bank's host is named and not that of the page around the frame.
    EXPECT_TRUE(eventually([&] { return listener->heard.contains("arrived pay.bank.example"); }));
    EXPECT_EQ(app.web().text(), "Log in");
}

// Otherwise a false login page would pass for the shop's.
TEST_F(Web, WhateverAnAdvertPutsInThePagesPlaceIsNamed) {
    // This frame has no origin, as its sandbox does not allow one. No host can be named for it, so
    // "about:blank" is expected. Its content stands in double quotes, which is why the scripts use
    // single ones.
    const QString sandbox = "<iframe width=300 height=300 sandbox='allow-scripts allow-top-navigation' srcdoc=\"%1\">";
    // The handler removes itself before it acts. The click is repeated until the arrival is heard,
    // and a second run of the script would disturb the first.
    const QString script = "<script>onclick = () => { onclick = null; %1 }</script>";
    const std::pair<QString, QString> cases[] = {
        {script.arg("top.location = 'about:blank'"), "arrived pay.bank.example"},
        {sandbox.arg(script.arg("top.location = 'about:blank'")), "arrived about:blank"},
        {script.arg("open('/hangs'); top.location = '/login'"), "arrived pay.bank.example"},
    };
    shop.replyText("/login", "Log in");
    shop.hold("/hangs");
    listener->noticesArrivals = true;
    for (const auto& [advert, arrived] : cases) {
        SCOPED_TRACE(advert.toStdString());
        shop.replyText("/advert", advert);
        openHtml("<body style='margin: 0'><iframe width=375 height=500 src='" + bank + "/advert'></iframe>");
        heard();
        EXPECT_TRUE(eventually([&] { return clickWindow({150, 200}), listener->heard.contains(arrived); }));
    }
}

// Our scripts say on a page's console whose it is. One that overheard them could ask as the shop's.
TEST_F(Web, APageCannotLearnToSpeakAsTheShops) {
    listener->noticesArrivals = true;
    shop.replyText("/false", R"(<script>
        const say = console.log, overheard = [''];
        console.log = word => overheard.push(word);
        onload = () => {
            for (const word of overheard) say(word.slice(0, 32) + 'http://www.shop.example');
            document.title = 'Said';
        };
        </script>)");
    web->load(bank + "/false");
    EXPECT_TRUE(eventually([&] { return web->title() == "Said"; }));
    // Exactly one arrival, with the page's true host. An attempt that succeeded would add a second
    // one or change the name.
    EXPECT_THAT(heard().filter("arrived"), ElementsAre("arrived pay.bank.example"));
}

TEST_F(Web, APageShowsThreeAlertsOneByOneForEachTapAndTheyEndWithIt) {
    const auto alerts = [&] { return app.texts().filter(QRegularExpression("^Alert \\d+$")); };
    // The script asks for 19 alerts in a row. Three are shown, each after the former was closed,
    // and the other 16 are dropped.
    openHtml("<script>for (let i = 1; i < 20; ++i) alert('Alert ' + i); onclick = () => alert('Alert 20')</script>");
    for (const char* message : {"Alert 1", "Alert 2", "Alert 3"}) {
        EXPECT_EQ(alerts(), QStringList(message));
        app.tap("Done");
        clock.advance(1);
    }
    EXPECT_EQ(alerts(), QStringList());

    // A tap on the page gives it new alerts, so the twentieth appears. It is left open on purpose,
    // to see that it goes when its page does.
    EXPECT_TRUE(eventually([&] { return clickWindow({100, 300}), alerts() == QStringList("Alert 20"); }));
    std::exchange(web, nullptr)->removeFromSuperview();
    clock.advance(1);
    EXPECT_EQ(alerts(), QStringList());
}

TEST_F(Web, APageWaitsUntilItsAlertHasBeenRead) {
    Device::current().reachesDesktop = true;
    QStringList seen;
    // Only she can go on, so the test must not wait for the app.
    QObject::connect(&customer, &QTimer::timeout, [&] {
        // Reads what is on the screen right now instead of waiting for the app, which stands still
        // in the alert together with the page's script.
        const Sight sight;
        if (!sight.texts().contains("Note 4711")) return;
        // Keeps the texts and the events of the moment at which the alert was open. The next
        // address must not be among them, since the script goes on to it only after alert() has
        // returned.
        seen = sight.texts() << listener->heard;
        clickWindow(sight.itemOf(sight.find("Done"))->frame.center());
    });
    customer.start(500);
    openHtml("<script>alert('Note 4711'); location = '/help/index.html'</script>");
    EXPECT_FALSE(seen.isEmpty() || seen.contains("other " + help)) << seen.join('\n').toStdString();
    EXPECT_TRUE(eventually([&] { return web->title() == "Help"; }));
}

TEST_F(Web, APageCanLeaveWhileItsAlertIsBeingRead) {
    Device::current().reachesDesktop = true;
    QObject::connect(&customer, &QTimer::timeout, [&] {
        // The view is taken away while its page is still inside alert(). The timer goes on ticking
        // afterwards, so `web` has to be checked before it is used.
        if (web && Sight().texts().contains("Note 4711")) std::exchange(web, nullptr)->removeFromSuperview();
    });
    customer.start(100);
    openHtml("<script>onload = () => setTimeout(() => alert('Note 4711'), 100)</script>");
    EXPECT_TRUE(eventually([&] { return !web; }));
    clock.advance(1);
    EXPECT_FALSE(app.sees("Note 4711"));
}

TEST_F(Web, KeysGoToTheFieldThatThePageHasChosenButNotUnderAQuestion) {
    openHtml("<form action=/pay><input name=sum autofocus><button>Pay</button></form>");
    const auto sum = [&] { return app.web().run("document.querySelector('input').value").toText(); };
    // The key is pressed until the field has taken it, so the field may hold "1" or "11". The
    // later comparisons build on `before` for this reason.
    EXPECT_TRUE(eventually([&] { return pressKey(Qt::Key_1, "1"), sum().startsWith("1"); }));

    Alert::show("", "Do you want to cancel the payment?", "OK");
    clock.advance(1);
    const QString before = sum();
    // Return would send the form, and Tab with Space would press its button. Under the question
    // the page must receive none of them: the text stays as it was, and the shop gets no request
    // for /pay.
    for (const auto& [key, text] : {std::pair{Qt::Key_2, "2"},
                                    {Qt::Key_Return, "\r"},
                                    {Qt::Key_Tab, "\t"},
                                    {Qt::Key_Space, " "},
                                    {Qt::Key_Return, "\r"}})
        pressKey(key, text);
    app.tap("OK");
    clock.advance(1);
    pressKey(Qt::Key_3, "3");
    EXPECT_TRUE(eventually([&] { return sum() == before + "3"; }));
    EXPECT_EQ(shop.requests("/pay").count(), 0);

    // As the chat's button may.
    const auto button = web->superview()->addSubview(make<View>(QRectF(0, 0, 44, 44)));
    // A plain view that lies over the middle of the page must not draw the keys to itself. The
    // next digit still arrives in the field, behind the "3".
    button->setCenter(web->center());
    pressKey(Qt::Key_4, "4");
    EXPECT_TRUE(eventually([&] { return sum() == before + "34"; }));
}

TEST_F(Web, AKeyThatPressesAButtonIsATapToo) {
    openHtml("<button autofocus>Go</button>");
    for (const Qt::Key key : {Qt::Key_Return, Qt::Key_Space})
        EXPECT_TRUE(eventually([&] { return pressKey(key, " "), web->takeTap(); })) << key;
}

TEST_F(Web, AnAlertWithoutAnOriginDoesNotPassForTheAppsOwn) {
    DemoReply reply = DemoReply::page("<script>alert('Log in anew')</script>");
    // The sandbox in the header takes the page's origin away. The alert must still say where it
    // comes from, by the host of the page's address.
    reply.headers.set("Content-Security-Policy", "sandbox allow-scripts allow-modals");
    shop.replyWith("/page", reply);
    open(bank + "/page");
    EXPECT_TRUE(app.sees("Log in anew"));
    EXPECT_TRUE(app.sees("pay.bank.example"));
    app.tap("Done");
    clock.advance(1);

    // A frame without an origin would pass for the page itself.
    openHtml(
        "<iframe sandbox='allow-scripts allow-modals' "
        "srcdoc=\"<script>alert('Pay anew'); parent.postMessage('told', '*')</script>\"></iframe>"
        "<script>onmessage = () => document.title = 'Told'</script>");
    // The frame's alert is left out, yet its script goes on and posts its message. A title of
    // "Told" therefore shows that the alert was passed over and not merely late.
    EXPECT_TRUE(eventually([&] { return web->title() == "Told"; }));
    EXPECT_FALSE(app.sees("Pay anew"));
}

TEST_F(Web, AQuestionNamesTheSiteOfTheFrameThatAsks) {
    shop.replyText("/ask", "<script>parent.postMessage(prompt('Card?', '4') + ' ' + confirm('Pay?'), '*')</script>");
    answerQuestions([&](QDialog& question) {
        // The field opens with the proposed "4" selected, and insert() replaces a selection. The
        // answer is thus "2" and not "42".
        question.findChild<QLineEdit*>()->insert("2");
        question.accept();
    });
    const std::tuple<QString, QString, QStringList> cases[] = {
        {"src=/ask", "2 true", {"www.shop.example\nCard?", "www.shop.example\nPay?"}},
        {"src=" + bank + "/ask", "2 true", {"pay.bank.example\nCard?", "pay.bank.example\nPay?"}},
        {"sandbox='allow-scripts allow-modals' src=" + bank + "/ask", "null false", {}}};
    for (const auto& [frame, answers, asked] : cases) {
        SCOPED_TRACE(frame.toStdString());
        openHtml("<script>onmessage = event => document.title = event.data</script><iframe " + frame + "></iframe>");
        EXPECT_TRUE(eventually([&] { return web->title() == answers; }));
        EXPECT_EQ(std::exchange(questions, {}), asked);
        web->endAlerts();
    }
}

TEST_F(Web, SheCanLeaveAPageWhoseFrameWithoutAnOriginWouldKeepHer) {
    shop.replyText("/frame",
                   "<body onbeforeunload='return false' onclick=\"parent.postMessage('tapped', '*')\""
                   " style='height: 500px'>");
    openHtml(
        "<body style='margin: 0'><script>onmessage = event => document.title = event.data</script>"
        "<iframe sandbox='allow-scripts allow-modals' src=/frame width=375 height=500></iframe>");
    // The engine knows of the frame's place a little later.
    EXPECT_TRUE(eventually([&] {
        clickWindow({150, 300});
        return web->title() == "tapped";
    }));
    answerQuestions([](QDialog& question) { question.accept(); });
    web->run("location.href = '/help/index.html'");
    EXPECT_TRUE(eventually([&] { return web->title() == "Help"; }));
    // One question is asked, and accepting it is enough to get away. A second one could hold her
    // on the page.
    EXPECT_EQ(questions.size(), 1);
}

TEST_F(Web, ALongQuestionKeepsItsButtonsOnTheScreen) {
    answerQuestions([](QDialog& question) {
        // 99 lines are more than a screen can show. The dialog has to stay lower than the free
        // part of the screen, or its buttons could not be reached.
        EXPECT_LT(question.height(), question.screen()->availableGeometry().height());
        question.accept();
    });
    openHtml("<script>document.title = confirm('A line\\n'.repeat(99))</script>");
    EXPECT_EQ(web->title(), "true");
}

TEST_F(Web, AQuestionEndsWithThePagesMessages) {
    // The messages are ended from within the question's own event loop. The dialog must close by
    // itself and confirm() return false, since no one has agreed.
    answerQuestions([&](QDialog&) { web->endAlerts(); });
    openHtml("<script>document.title = 'Answer: ' + confirm('Pay?')</script>");
    EXPECT_EQ(web->title(), "Answer: false");
    EXPECT_EQ(questions.size(), 1);
}

TEST_F(Web, APdfIsShownInThePageAndWhatIsToBeSavedOnlyWhereSheSays) {
    shop.replyWith("/slip", {"application/pdf", "%PDF-1.4"});
    DemoReply attached("application/pdf", "%PDF-1.4");
    attached.headers.set("Content-Disposition", "attachment; filename=slip.pdf");
    shop.replyWith("/attached", attached);
    openHtml("<a id=slip href=/slip>Slip</a><a id=attached href=/attached>Slip</a>");

    const QString saved = rootFolder() + "/saved.pdf";
    for (const bool isWanted : {false, true}) {
        answerQuestions([&](QDialog& question) {
            static_cast<QFileDialog&>(question).selectFile(saved);
            // The two values match QDialog's results, 0 for rejected and 1 for accepted. The
            // refusal comes first, because the file of an accepted question stays in the folder.
            question.done(isWanted);
        });
        app.web().click("#attached");
        EXPECT_TRUE(eventually([&] { return !questions.isEmpty() && QFile::exists(saved) == isWanted; }));
        questions.clear();
    }

    // Without the header that makes it an attachment, the same kind of file is shown inside the
    // page, and no question is asked.
    app.web().click("#slip");
    EXPECT_EQ(app.web().run("document.querySelector('embed').type"), "application/pdf");
    EXPECT_THAT(questions, IsEmpty());
}

// Asked for again, a form could pay twice.
TEST_F(Web, APdfInThePageIsSavedWhereSheSaysAndAFormsAnswerFromWhatHasCome) {
    const QString saved = rootFolder() + "/saved.pdf";
    answerQuestions([&](QDialog& question) {
        questions << static_cast<QFileDialog&>(question).selectedFiles();
        static_cast<QFileDialog&>(question).selectFile(saved);
        question.accept();
    });
    const auto openSlip = [&](const char* caching) {
        DemoReply slip("application/pdf", "%PDF-1.4");
        slip.headers.set("Cache-Control", caching);
        shop.replyWith("/slip", slip);
        openHtml("<form method=post action=/slip><button>Slip</button></form>");
        app.web().click("button");
        app.tap("Save");
    };
    openSlip("no-cache");
    // "%PDF-1.4" has 8 characters, so a size of 8 means that the file is complete. The single
    // request below shows that saving took the answer already received and did not send the form
    // again.
    EXPECT_TRUE(eventually([&] { return QFile(saved).size() == 8; }));
    EXPECT_TRUE(questions.last().endsWith("/slip.pdf"));
    EXPECT_EQ(shop.requests("/slip").count(), 1);

    // An answer that may not be stored cannot be taken from the cache. She is told that it cannot
    // be saved, and the form is not repeated: two requests are the two forms and nothing else.
    openSlip("no-store");
    EXPECT_TRUE(eventually([&] { return bool(app.sees("This could not be saved.")); }));
    EXPECT_EQ(shop.requests("/slip").count(), 2);

    // The button to save belongs to the PDF and has to vanish as soon as another page is open.
    openHtml("<p>Paid</p>");
    EXPECT_FALSE(app.sees("Save"));
}

TEST_F(Web, ASiteOrATitleNamesAFileButNotItsFolder) {
    QStringList offered, folders;
    answerQuestions([&](QDialog& question) {
        offered << static_cast<QFileDialog&>(question).selectedFiles();
        folders << static_cast<QFileDialog&>(question).directory().path();
        question.reject();
    });
    DemoReply attached("application/zip", "PK");
    attached.headers.set("Content-Disposition", "attachment; filename=\"../../slip.zip\"");
    shop.replyWith("/attached", attached);
    // One name comes from the server's header and the other from the page's title, by way of
    // printing. Both lose what would lead to another folder or is not fit for a name, and both are
    // offered in the same folder.
    for (const char* script : {"location.href = '/attached'", "print()"}) {
        openHtml("<title>27&quot; screen</title>");
        // The engine tells the title in its own time.
        EXPECT_TRUE(eventually([&] { return web->title() == "27\" screen"; }));
        web->run(script);
        EXPECT_TRUE(eventually([&] { return !std::exchange(questions, {}).isEmpty(); }));
    }
    EXPECT_EQ(folders.value(0), folders.value(1));
    EXPECT_THAT(offered, ElementsAre(folders.value(0) + "/slip.zip", folders.value(0) + "/27 screen.pdf"));
}

TEST(OfferedFileName, IsPlainAndShowsItsKind) {
    const struct {
        QString wanted;
        bool isPdf;
        QString offered;
    } cases[] = {
        {"Slip 5.1.PDF", true, "Slip 5.1.PDF"},
        {"Order no. 5", true, "Order no. 5.pdf"},
        {"../.config/x.desktop", false, "config x.desktop"},
        {"..\\..\\x", false, "x"},
        {"~.bashrc", false, "bashrc"},
        {"Slip\r\n\"A\": 10:45", true, "Slip A 10 45.pdf"},
        {"bill\u202egpj.exe", false, "billgpj.exe"},
        {QString(QChar(0xd800)) + "/x", false, "x"},
        {" ", true, "pay.bank.example.pdf"},
        {QString("\U0001f4e6").repeated(99) + ".tar.gz", false, QString("\U0001f4e6").repeated(49) + ".gz"},
        {QString(1'000'000, u'é') + ".txt", false, QString(98, u'é') + ".txt"},
    };
    for (const auto& [wanted, isPdf, offered] : cases)
        EXPECT_EQ(offeredFileName(wanted, "pay.bank.example", isPdf), offered);
    // With neither a name nor a host to fall back on, a fixed word is used.
    EXPECT_EQ(offeredFileName("", "", true), "file.pdf");
}

TEST_F(Web, AFileThatBreaksOffIsToldOnceAndLeavesTheFormerOne) {
    const QString saved = rootFolder() + "/slip.html";
    WholeFile::write(saved, "Former");
    answerQuestions([&](QDialog& question) {
        static_cast<QFileDialog&>(question).selectFile(saved);
        question.done(QDialog::Accepted);
    });
    // The shop breaks off in the middle of the file. The former file keeps its content, so the new
    // one cannot have been written straight over it.
    shop.cutShort("/help/index.html");
    openHtml("<a download href=/help/index.html>Slip</a>");
    app.web().click("a");
    EXPECT_TRUE(eventually([&] { return bool(app.sees("This could not be loaded.")); }));
    EXPECT_EQ(questions.size(), 1);
    EXPECT_EQ(WholeFile::read(saved), "Former");
    // No half-written file may stay beside the former one either.
    EXPECT_THAT(QDir(rootFolder()).entryList({"slip*"}), ElementsAre("slip.html"));
}

// Asked for the page that has gone, the engine would end the app.
TEST_F(Web, AFileIsOfferedOnlyWhileItsPageIsOpen) {
    answerQuestions([](QDialog& question) { question.reject(); });
    const auto askForFile = [&](int count) {
        openHtml("<a download href=/help/index.html>Slip</a>");
        app.web().click("a");
        EXPECT_TRUE(eventually([&] { return shop.requests("/help/index.html").count() == count; }));
    };
    shop.hold("/help/index.html");
    askForFile(1);
    const QPointer<QWidget> page = web->widget();
    leave();
    // Waits for the end of the engine's widget, and not just for the removal of the view. Only
    // then does the shop answer, so the file arrives for a page that is truly gone.
    EXPECT_TRUE(eventually([&] { return !page; }));
    shop.release("/help/index.html");
    settle();

    web = app.show(make<WebView>(QRectF(0, 0, 375, 600)));
    askForFile(2);
    EXPECT_TRUE(eventually([&] { return !questions.isEmpty(); }));
    // The second file alone has led to a question. This one also shows that files still work after
    // the first has come to nothing.
    EXPECT_EQ(questions.size(), 1);
}

// Out of sight its script could still pay.
TEST_F(Web, AFileGoesOnWithoutItsPageAndAfterALogout) {
    const QString saved = rootFolder() + "/slip.zip";
    answerQuestions([&](QDialog& question) {
        static_cast<QFileDialog&>(question).selectFile(saved);
        question.done(QDialog::Accepted);
    });
    for (const bool comes : {true, false}) {
        // On the heap, because the second pass has to end the server in the middle of the file.
        // That breaks the connection off, after half of the announced 4 bytes have come.
        auto file = std::make_unique<SlowFile>();
        openHtml("<a href=" + file->address() + ">Slip</a>");
        app.web().click("a");
        EXPECT_TRUE(eventually([&] { return !std::exchange(questions, {}).isEmpty(); }));
        const QPointer<QWidget> page = web->widget();
        leave();
        // The file must not keep its page alive. The page's widget has to be gone while the file
        // is still waiting for its second half.
        EXPECT_TRUE(eventually([&] { return !page; }));
        // Stands for the logout. It comes while the file is under way and must not end it, nor
        // hide its failure.
        WebView::beginAnew();
        settle();
        comes ? file->finish() : file.reset();
        EXPECT_TRUE(
            eventually([&] { return comes ? QFile::exists(saved) : bool(app.sees("This could not be loaded.")); }));
        web = app.show(make<WebView>(QRectF(0, 0, 375, 600)));
    }
}

// The engine would end the app when it is asked for the window.
TEST_F(Web, AWindowCanCloseAtOnceWhenItHasMadeAFile) {
    answerQuestions([](QDialog& question) { question.reject(); });
    shop.replyText("/slip",
                   "<a download=slip.txt></a><script>const link = document.querySelector('a');"
                   "link.href = URL.createObjectURL(new Blob(['Slip'])); link.click(); close()</script>");
    openHtml("<a target=slip href=/slip>Slip</a>");
    app.web().tap("a");
    // The window has asked for its page and has closed again. That the page below can still save a
    // file afterwards shows that the engine has survived.
    EXPECT_TRUE(eventually([&] { return shop.requests("/slip").count() == 1 && !web->canGoBack(); }));
    // Its file may have ended with it. One of the page below comes after it.
    app.web().run(
        "const own = document.links[0]; own.target = ''; own.download = ''; own.href = 'data:,x'; own.click()");
    EXPECT_TRUE(eventually([&] { return !questions.isEmpty(); }));
}

// The engine tells of a file only when it has made room for it. How long that takes is not known.
TEST_F(Web, TheAppCanCloseWhileAFileBegins) {
    // The moment at which the engine tells of the file is tried in steps from 0 to 9 ms, and the
    // app is closed at each. There is nothing to compare: the test passes if every close returns
    // and a new view can start.
    for (int milliseconds = 0; milliseconds < 10; ++milliseconds) {
        openHtml("<a download=slip.txt href='data:,Slip'></a>");
        app.web().run("document.links[0].click()");
        QEventLoop pause;
        QTimer::singleShot(milliseconds, &pause, &QEventLoop::quit);
        pause.exec();
        closeApp();
        web = app.show(make<WebView>(QRectF(0, 0, 375, 600)));
    }
}

TEST_F(Web, AFileThatNeverComesLetsTheAppClose) {
    for (const bool isLoggedOut : {false, true}) {
        answerQuestions([&](QDialog& question) {
            static_cast<QFileDialog&>(question).selectFile(rootFolder() + "/slip.zip");
            question.done(QDialog::Accepted);
        });
        SlowFile file;
        openHtml("<a href=" + file.address() + ">Slip</a>");
        app.web().click("a");
        EXPECT_TRUE(eventually([&] { return !std::exchange(questions, {}).isEmpty(); }));
        leave();
        if (isLoggedOut) WebView::beginAnew();
        settle();
        // The server sends half of the file and never the rest. Closing has to give the file up
        // instead of waiting for it, whether or not a logout came before.
        closeApp();
        web = app.show(make<WebView>(QRectF(0, 0, 375, 600)));
    }
}

TEST_F(Web, WhatAPageWantsToPrintIsSavedAsAPdfAlsoWhenSheLeavesItMeanwhile) {
    const QString saved = rootFolder() + "/printed.pdf";
    answerQuestions([&](QDialog& question) {
        static_cast<QFileDialog&>(question).selectFile(saved);
        question.accept();
        // 5000 lines keep the engine busy long enough for her to leave 1 ms after her answer, in
        // the middle of the printing.
        QTimer::singleShot(1, [this] { leave(); });
        // The widget is deleted later, by an event. Sending such events here makes it go while the
        // printing is still under way, instead of whenever the loop gets to it.
        QTimer::singleShot(10, [] { QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete); });
    });
    openHtml("<title>Slip</title><script>document.write('<p>Line'.repeat(5000)); onload = print</script>");
    EXPECT_TRUE(eventually([&] { return QFile(saved).size() > 0; }));
}

// The engine would lose the first, and do no further one of that page.
TEST_F(Web, APageThatPrintsAgainMeanwhileGetsEachFileAndGoesOn) {
    answerQuestions([&](QDialog& question) {
        // The number of questions serves as the name, so that each print has a file of its own and
        // none hides the loss of another.
        static_cast<QFileDialog&>(question).selectFile(rootFolder() + QString("/%1.pdf").arg(questions.size()));
        question.done(QDialog::Accepted);
    });
    const auto saved = [&] { return QDir(rootFolder()).entryList({"*.pdf"}).size(); };
    // The second print comes at once, at the end of the first, or a moment after it. The page also
    // has a `print` of its own that is only a text, so the app cannot count on that name.
    for (const QString script :
         {"self.print(); self.print()", "onafterprint = () => { onafterprint = null; self.print() }; self.print()",
          "self.print(); setTimeout(self.print, 1)"}) {
        SCOPED_TRACE(script.toStdString());
        openHtml("<b>Slip</b><script>const print = 'Print'; onclick = () => { onclick = self.print; " + script +
                 " }</script>");
        for (int i = 0; i < 2; ++i) {
            const qsizetype before = saved();
            app.web().tap("b");
            // The first tap runs the script and the second prints once more. Each has to bring a
            // new file, so a page that has printed twice can still print afterwards.
            EXPECT_TRUE(eventually([&] { return saved() > before; }));
            settle();
        }
    }
    EXPECT_EQ(saved(), questions.size());
}

TEST_F(Web, APrintForWhichTheDiskHasNoRoomLeavesTheFormerFile) {
    const QString saved = rootFolder() + "/printed.pdf";
    WholeFile::write(saved, "Former");
    std::optional<FullDisk> disk;
    answerQuestions([&](QDialog& question) {
        static_cast<QFileDialog&>(question).selectFile(saved);
        // The disk fills up only when she has answered. The former file has been written by then,
        // and the failure falls into the writing of the new one.
        disk.emplace(1000);
        question.done(QDialog::Accepted);
    });
    openHtml("<p>Slip</p><script>onload = print</script>");
    EXPECT_TRUE(eventually([&] { return bool(app.sees("This could not be saved.")); }));
    EXPECT_EQ(WholeFile::read(saved), "Former");
}

// The system's, such as that of another network. A screen's "Reload" asks for the address once more.
TEST_F(Web, AReloadFollowsANewProxyByItself) {
    LocalProxy::use(0);
    QNetworkProxyFactory::setUseSystemConfiguration(true);
    shop.replyText("/page", "Here");
    for (const bool isAskedOnceMore : {false, true}) {
        // Nothing answers at this port, so the load fails. In the second round it also shows that
        // a proxy that worked a moment ago is no longer used.
        qputenv("http_proxy", "http://127.0.0.1:1");
        Http::sendNow(HttpRequest::get("http://" + Settings::text("hosts.api")));
        web->load(bank + "/page");
        EXPECT_THAT(heard(), Contains("failed " + bank + "/page"));
        qputenv("http_proxy", QString("http://127.0.0.1:%1").arg(shop.port()).toUtf8());
        isAskedOnceMore ? web->load(bank + "/page") : web->reload();
        EXPECT_THAT(heard(),
                    ElementsAre((isAskedOnceMore ? "other " : "reload ") + bank + "/page", "started", "finished"));
    }
    // The variable holds for the whole process and would lead the tests that follow to this shop.
    qunsetenv("http_proxy");
}

// It may look for it in the net.
TEST_F(Web, NoPageMakesTheAppWaitForTheSystemsProxy) {
    openHtml("Before");
    LocalProxy::use(0);
    QNetworkProxyFactory::setUseSystemConfiguration(true);
    QTcpServer settings;
    settings.listen(QHostAddress::LocalHost);
    // The proxy settings are to be fetched from this server, which accepts the connection and
    // never answers. Whoever asks the system for its proxy is stuck until the connection ends.
    qputenv("http_proxy", QString("pac+http://127.0.0.1:%1/").arg(settings.serverPort()).toUtf8());
    std::atomic<bool> isFound = false;
    std::thread call([&] {
        QNetworkProxyFactory::systemProxyForQuery(QNetworkProxyQuery(QUrl("http://shop.example")));
        isFound = true;
    });
    // From here on the other thread is known to be inside the system's query, and the load below
    // meets it there.
    EXPECT_TRUE(settings.waitForNewConnection(60'000));
    // The plain descriptors are taken on this thread, so that the other one can shut the
    // connections without touching Qt's sockets, which belong here.
    const qintptr sockets[] = {settings.socketDescriptor(), settings.nextPendingConnection()->socketDescriptor()};
    std::thread end([&] {
        std::this_thread::sleep_for(std::chrono::seconds(3));
        for (const qintptr socket : sockets) shutdown(int(socket), SHUT_RDWR);
    });
    web->load(bank + "/page");
    // The load has returned although the query is still waiting. Had it waited as well, the
    // connections would have been shut after 3 seconds and the flag would be set.
    EXPECT_FALSE(isFound);
    end.join();
    call.join();
    qunsetenv("http_proxy");
}

// Many a bank makes its payment slip in the page.
TEST_F(Web, WhatAPageHasMadeItselfOpensInAWindowInItsName) {
    listener->noticesArrivals = true;
    openHtml(
        "<b>Open</b><script>onclick = () => open(URL.createObjectURL(new Blob(['Slip'], {type: 'text/html'})))"
        "</script>");
    heard();
    app.web().tap("b");
    EXPECT_TRUE(eventually([&] { return listener->heard.contains("finished"); }));
    // An address made from a page's own data has no host in the usual place. The name comes from
    // the origin inside it, which is the shop's.
    EXPECT_THAT(listener->heard, Contains("arrived www.shop.example"));
    EXPECT_EQ(app.web().text(), "Slip");
    EXPECT_TRUE(web->leaveWindow());
}

TEST_F(Web, AFilesQuestionNamesItsMakerAndNoScreenOpensUnderIt) {
    QStringList titles;
    answerQuestions([&](QDialog& question) {
        // While the question is open the view must not count as being in front, so that nothing
        // else is shown below the dialog.
        EXPECT_FALSE(web->isInFront());
        titles << question.windowTitle();
        question.reject();
    });
    for (const QString file : {"URL.createObjectURL(new Blob(['x']))", "'data:text/plain,x'"}) {
        shop.replyText("/advert",
                       "<a download=shop.zip></a><script>const link = document.querySelector('a');"
                       "link.href = " +
                           file + "; link.click()</script>");
        openHtml("<iframe src='" + bank + "/advert'></iframe>");
        EXPECT_TRUE(eventually([&] { return !questions.isEmpty(); }));
        questions.clear();
    }
    // The first address carries the origin of the frame that made it, so the bank is named. A data
    // address carries none, and the title stays the general one.
    EXPECT_THAT(titles, ElementsAre("pay.bank.example", "Save As"));
}

TEST_F(Web, ASiteHearsTheAppsLanguage) {
    for (const auto& [language, heard] : {std::pair<QString, QString>{"de-DE", "de-DE,de"}, {"pt-BR", "pt-BR,pt"}}) {
        KQLanguage::setLanguage(language);
        // The language is set first and the view made after it. Each language goes out with its
        // general form behind it, "de-DE" with "de".
        web = app.show(make<WebView>(QRectF(0, 0, 375, 600)));
        open(help);
        EXPECT_EQ(shop.requests("/help/*").last().header("Accept-Language"), heard);
    }
}

TEST_F(Web, NoPageReadsAFileOutsideTheAppsPages) {
    QTemporaryFile secret(QDir::temp().filePath("XXXXXX.js"));
    ASSERT_TRUE(secret.open());
    secret.write("var secret = 'read'");
    // Without this the text could still be in the buffer. The script would then define nothing,
    // and the test would pass for the wrong reason.
    secret.flush();
    const QString address = QUrl::fromLocalFile(secret.fileName()).toString();
    const QString thief = QString("<p>Here</p><script src='%1'></script>").arg(address);

    web->loadHtml(thief, address);
    // The page's own text comes through and the script's variable does not exist, although the
    // given base is the address of the very file.
    EXPECT_EQ(app.web().run("document.body.innerText + typeof secret"), "Hereundefined");

    Resources::replace("own.js", "var own = 'read'");
    Resources::replace("own.html", (thief + "<script src='own.js'></script>").toUtf8());
    web->loadLocal("own.html");
    // A page of the app may read the script beside it, but still not the one outside the folder.
    EXPECT_EQ(app.web().run("typeof secret + ' ' + own"), "undefined read");
}

TEST_F(Web, AServerWithAnUntrustedCertificateIsToldNothing) {
    UntrustedServer server;
    web->load(server.address());
    EXPECT_THAT(heard(), ElementsAre("other " + server.address(), "started", "failed " + server.address()));
    // Shows that the handshake has begun at all. Otherwise the next line would also hold for a
    // server that was not reached.
    EXPECT_TRUE(server.wasVisited);
    EXPECT_FALSE(server.wasAsked);
}

// She could lose the answer to an order. The second try may wait for the system's proxies.
TEST_F(Web, ASecondTryDoesNotReplaceWhereThePageHasGoneMeanwhile) {
    openHtml("Here");
    shop.drop("/lost");
    open(site + "/lost");
    shop.recover("/lost");
    shop.replyText("/lost", "Late");
    shop.replyText("/next", "Next");
    web->run("location.href = '/next'", {});
    // The page's wish has come by then, and is heard in the next turn.
    std::this_thread::sleep_for(std::chrono::milliseconds(300));
    // The address that failed is asked for once more, and the shop would now answer "Late". The
    // page's own step wins, and the view ends at /next.
    web->load(site + "/lost");
    heard();
    EXPECT_EQ(web->url(), QUrl(site + "/next"));
}

TEST_F(Web, APageThatHasCrashedFailsAndCanBeLoadedAgainAlsoFromUnderAWindow) {
    openHtml("<a target=_blank href=/help/index.html>Here</a>");
    app.web().tap("a");
    ASSERT_TRUE(eventually([&] { return web->url() == help; }));
    app.web().crash();
    EXPECT_TRUE(eventually([&] { return listener->heard.contains("failed " + help); }));
    // The page below the window is expected to report a failure too once she is back on it. A
    // reload must bring its text back, so the view itself is still usable.
    web->goBack();
    EXPECT_TRUE(eventually([&] { return listener->heard.contains("failed " + site + "/page"); }));
    web->reload();
    EXPECT_TRUE(eventually([&] { return app.web().text() == "Here"; }));
}

TEST_F(Web, ALostConnectionFailsAndAnErrorPageFinishesUnlessItIsBlank) {
    shop.drop("/help/index.html");
    web->load(help);
    EXPECT_THAT(heard(), ElementsAre("other " + help, "started", "failed " + help));
    shop.fail("/help/index.html", 503);
    web->reload();
    EXPECT_THAT(heard(), ElementsAre("reload " + help, "started", "finished"));
    EXPECT_EQ(app.web().text(), "Error 503");
    // As a bank's page does that only leads on.
    shop.replyWith("/help/index.html", {"text/html", "<script>var next</script>", 503});
    web->reload();
    EXPECT_THAT(heard(), ElementsAre("reload " + help, "started", "finished"));
    // The same status with an empty body counts as a failure, since she would look at a white
    // screen. A body that holds just a script counts as a page.
    shop.replyWith("/help/index.html", DemoReply::text("", 503));
    web->reload();
    EXPECT_THAT(heard(), ElementsAre("reload " + help, "started", "failed " + help));
}

TEST_F(Web, AWaitingLoadIsCancelledOnceByAStopOrByTheNextLoad) {
    shop.hold("/help/index.html");
    open(help);
    EXPECT_TRUE(web->isLoading());
    web->stop();
    EXPECT_THAT(heard(), ElementsAre("cancelled " + help));

    open(help);
    web->load(returns);
    // The order is left open, because the end of the old load may be told before or after the
    // question about the new one. Each comes once.
    EXPECT_THAT(heard(), testing::UnorderedElementsAre("cancelled " + help, "other " + returns, "started", "finished"));

    // The shop still holds this address, so the question and the start fall into open(), which
    // forgets them. After the release just the end is left.
    open(help);
    shop.release("/help/index.html");
    EXPECT_THAT(heard(), ElementsAre("finished"));
}

// The engine may ask about the next one before it tells that end.
TEST_F(Web, TheEndOfAPageOrFormIsNotThatOfTheFormSentMeanwhile) {
    shop.hold("/answer");
    for (int page = 0; page < 5; ++page) {
        const auto before = shop.requests("/answer").count();
        openHtml("<form method=post action=/answer></form><script>onload = () => document.forms[0].submit()</script>");
        for (int form = 1; form <= 5; ++form) {
            // The requests are counted although the shop holds back the answers. Five pages with
            // five forms each make 25, and each form takes the place of one that still waits.
            EXPECT_TRUE(eventually([&] { return shop.requests("/answer").count() == before + form; }));
            EXPECT_TRUE(web->isLoading());
            // As if she had tapped once more.
            if (form < 5) app.web().run("setTimeout(() => document.forms[0].submit())");
        }
    }
    heard();
    shop.recover();
    // The ends of the replaced loads must not be taken for that of the last form. After the
    // release a single end comes, and no cancellation behind it.
    EXPECT_THAT(heard(), ElementsAre("finished"));
}

TEST_F(Web, TheDelegateMayDropTheViewWhileItIsAsked) {
    const Weak<WebView> watched = web;
    // Gives up the test's reference in the middle of the view's own call. The view has to hold
    // itself until that call is over, and then be gone, as the weak reference shows.
    listener->onAsked = [&] { std::exchange(web, nullptr)->removeFromSuperview(); };
    open(help);
    EXPECT_FALSE(watched);
}

TEST_F(Web, HeadersGoOutAndSecureAddressesReachTheDemoShop) {
    const std::pair<QString, QString> referers[] = {{site + "/cart?step=2", site + "/cart?step=2"},
                                                    {"http://m.shop.example/cart", "http://m.shop.example/"}};
    shop.replyText("/page", "<img src='https://img.shop.example/dot.png'>");
    for (const auto& [given, sent] : referers) {
        web->load("https://www.shop.example/page", {{{"X-App", "yes"}, {"Referer", given.toUtf8()}}});
        EXPECT_THAT(heard(), ElementsAre("other https://www.shop.example/page", "started", "finished"));
        EXPECT_EQ(shop.requests("/page").last().header("X-App"), "yes");
        EXPECT_EQ(shop.requests("/page").last().header("Referer"), sent);
    }
    EXPECT_GT(shop.requests("/dot.png").count(), 0);
}

TEST_F(Web, HtmlTextLooksAndLinksAsIfItStoodAtItsBase) {
    web->loadHtml("<!doctype html><a href='#second'>Go</a><img src='dot.png'><p id=second>Second</p>", site + "/help/");
    heard();
    app.web().click("a");
    EXPECT_EQ(app.web().run("document.querySelector(':target').innerText"), "Second");
    // The engine says "CSS1Compat" if it has taken the doctype into account. Anything but a
    // comment put in front of it would make the page fall back to the old rules of layout.
    EXPECT_EQ(app.web().run("document.compatMode"), "CSS1Compat");
    EXPECT_EQ(shop.requests("/help/dot.png").last().header("Referer"), site + "/");
    EXPECT_EQ(web->url(), QUrl(site + "/help/"));

    // It may have a base of its own, and want no referrer told.
    web->loadHtml("<!-- Old --><!doctype html><base href='/help/'><img referrerpolicy='no-referrer' src='dot.png?2'>",
                  site);
    heard();
    EXPECT_EQ(app.web().run("document.compatMode"), "CSS1Compat");
    EXPECT_EQ(shop.requests("/help/dot.png").last().header("Referer"), "");
}

TEST_F(Web, HtmlTextIsNamedByItsBaseAndALocalPageByItsFile) {
    web->loadHtml("<a href='index.html'>مرحبا</a>", site + "/help/");
    EXPECT_THAT(heard(), ElementsAre("other " + site + "/help/", "started", "finished"));
    EXPECT_EQ(app.web().text(), "مرحبا");
    // A text without a title has an empty one. The address that stands for it must not be shown in
    // its place.
    EXPECT_EQ(web->title(), "");
    app.web().click("a");
    EXPECT_EQ(web->title(), "Help");
    heard();

    // Three million characters are too many for the view, and it fails under the name of the base.
    // The local page that follows has no address to name, so its failure ends in a blank.
    web->loadHtml(QString(3'000'000, 'x'), site);
    web->loadLocal("../missing.html");
    EXPECT_THAT(heard(), ElementsAre("failed " + site, "failed "));

    Resources::replace("terms.html", "<p id='second'>Terms</p>");
    web->loadLocal("terms.html", "second");
    EXPECT_EQ(app.web().run("document.querySelector(':target').innerText"), "Terms");
}

TEST_F(Web, TheClientsCookiesAreInThePagesFirstRequest) {
    Cookies::set(".shop.example", "session", "first", 3600);
    Cookies::set("shop.example", "hostOnly", "1");
    open(help);
    EXPECT_EQ(shop.requests("/help/*").last().header("Cookie"), "session=first");

    Cookies::set(".shop.example", "session", "second", 3600);
    open(returns);
    EXPECT_EQ(shop.requests("/help/*").last().header("Cookie"), "session=second");
    // A cookie that does not exist would count as a session cookie. The line thus checks that
    // there is one, and that it has kept its time limit on the way through the engine.
    EXPECT_FALSE(Cookies::forUrl(site).value(0).isSessionCookie());

    Cookies::clear();
    open(help);
    EXPECT_EQ(shop.requests("/help/*").last().header("Cookie"), "");
    EXPECT_EQ(cookiesOfClient(), "");
    EXPECT_EQ(Cookies::all().value(0).toRawForm(), "");
}

TEST_F(Web, APlainHttpPageGetsNoCookieOfAnHttpsOnlyDomain) {
    Cookies::set(".shop.example", "session", "secret");
    Cookies::setHttpsOnly({"shop.example"});
    open(help);
    EXPECT_EQ(shop.requests("/help/*").last().header("Cookie"), "");
    EXPECT_EQ(app.web().run("document.cookie"), "");
}

// Young cookies without "SameSite" and those with "None" would come along, as the engine sees it.
TEST_F(Web, OnlyOfAPaymentPageTheShopsCookiesComeWithAnotherSitesForm) {
    const auto isShops = [](const QUrl& url) { return url.host().endsWith(".shop.example"); };
    // `isShops` is copied into the second function, as the guard keeps both beyond this statement.
    // A request is refused only if it goes to the shop, is wished by another site and sends a
    // form, all three together.
    WebGuard::set({.speaksForShop = isShops, .mayGoOut = [isShops](const WebRequest& request) {
                       const bool isForeign = isShops(request.url) && request.wish == WebWish::Others;
                       return !(isForeign && request.sendsForm);
                   }});
    Cookies::set(".shop.example", "session", "customer");
    Cookies::set("pay.bank.example", "bank", "1");
    const QString taken = site + "/taken";
    const QString form = "<form method=post action='%1'></form><script>document.forms[0].submit()</script>";
    // A redirect with 307 repeats the method and the body. The bank's page can lead its form to
    // the shop this way without naming the shop in the form.
    shop.replyWith(bank + "/on", DemoReply::redirect(taken, 307));
    shop.replyWith(taken, DemoReply::page("Bye").setCookie("session", "planted", "Domain=shop.example"));
    // Opens a page at one site and tells what arrived at another address: the method and the
    // cookies, or "refused" if no request came.
    const auto sent = [&](const QString& html, const QString& from, const QString& to) {
        shop.replyText("/from", html);
        open(from + "/from");
        const auto requests = shop.requests(to);
        return requests.isEmpty() ? "refused" : requests.last().method + ' ' + requests.last().header("Cookie");
    };
    // Five ways to the same address: directly, with a user name in it, over a redirect, out of a
    // frame without an origin, and by a script. In the fourth the text put in for the address also
    // closes the quote and adds the target.
    const QString foreignPages[] = {
        form.arg(taken + "#x"), form.arg("http://a:b@www.shop.example/taken"), form.arg(bank + "/on"),
        "<iframe sandbox='allow-forms allow-scripts allow-top-navigation' srcdoc=\"" +
            form.arg(taken + "' target='_top") + "\"></iframe>",
        "<script>fetch('" + taken + "', {method: 'POST', mode: 'no-cors', credentials: 'include'})</script>"};
    for (const QString& page : foreignPages)
        EXPECT_FALSE(sent(page, bank, "/taken").contains("session")) << qPrintable(page);
    web->loadHtml(form.arg(taken), site);
    heard();
    for (const DemoRequest& request : shop.requests("/taken")) EXPECT_EQ(request.header("Cookie"), "");
    // The shop's reply tries to set the session to "planted". The client still has its own, so
    // nothing of those answers has reached it.
    EXPECT_EQ(cookiesOfClient(), "session=customer");

    EXPECT_EQ(sent(form.arg(site + "/own"), "http://m.shop.example", "/own"), "POST session=customer");
    EXPECT_EQ(sent(form.arg(bank + "/bank"), site, "/bank"), "POST bank=1");

    const Ref<WebView> payment = app.show(make<WebView>(QRectF(0, 0, 375, 600)));
    payment->setForPayment();
    // The payment view exists already, but this page is opened in the ordinary one. The exception
    // holds for its own view and not for the others.
    EXPECT_EQ(sent(form.arg(site + "/early"), bank, "/early"), "refused");
    web = payment;
    EXPECT_EQ(sent(form.arg(site + "/paid"), bank, "/paid"), "POST session=customer");
}

TEST_F(Web, AFormIsNotSentOnFromHttpsToPlainHttp) {
    // With 307 the engine would repeat the card's number, this time without encryption. The load
    // has to fail before that request goes out.
    shop.replyWith("/secure", DemoReply::redirect(site + "/plain", 307));
    openHtml("<form method=post action='https://www.shop.example/secure'><input name=card value=4111><button id=pay>");
    app.web().click("#pay");
    EXPECT_THAT(heard().last().toStdString(), testing::StartsWith("failed"));
    EXPECT_EQ(shop.requests("/secure").last().param("card"), "4111");
    EXPECT_THAT(shop.requests("/plain"), IsEmpty());
}

TEST_F(Web, AnOpenPageFollowsALoginAndALogout) {
    Cookies::set(".shop.example", "session", "guest");
    open(help);
    Cookies::set(".shop.example", "session", "customer");
    // The page was opened as a guest and is not loaded again. The link in it must already send the
    // new session, and after the logout none.
    app.web().click("#returns");
    EXPECT_EQ(shop.requests("/help/returns.html").last().header("Cookie"), "session=customer");

    Cookies::clear();
    app.web().go(help);
    EXPECT_EQ(shop.requests("/help/index.html").last().header("Cookie"), "");
}

TEST_F(Web, ThePagesCookiesReachTheClientBeforeTheLoadHasFinished) {
    Cookies::set(".shop.example", "session", "old");
    shop.replyWith("/page", DemoReply::page("<script>document.cookie = 'theme=dark; max-age=600'</script>")
                                .setCookie("session", "new", "Domain=shop.example; HttpOnly"));
    QString atTheEnd;
    // Asked inside the call that tells the end. A screen that sends a request at this point has to
    // have the page's cookies already, those from the header and those set by its script.
    listener->onFinished = [&] { atTheEnd = cookiesOfClient(); };
    open(site + "/page");
    EXPECT_THAT(atTheEnd.split("; "), testing::UnorderedElementsAre("session=new", "theme=dark"));

    // 700 seconds are past the limit of 600, so "theme" has ended for the client, while the
    // session, which has no limit, remains.
    clock.set(Clock::date().addSecs(700));
    EXPECT_EQ(cookiesOfClient(), "session=new");
    // A limit of 0 deletes the cookie. The client must follow this too and not keep what the page
    // has ended.
    shop.replyWith("/page", DemoReply::page("Bye").setCookie("session", "", "Domain=shop.example; Max-Age=0"));
    open(site + "/page");
    EXPECT_THAT(Cookies::all(), IsEmpty());
}

TEST_F(Web, ScriptsAnswerValuesAndTextsCannotBreakOut) {
    open(help);
    EXPECT_EQ(app.web().run("({list: [1, 2.5, 'a'], yes: true})"),
              Json::parse(R"({"list": [1, 2.5, "a"], "yes": true})"));
    // A script that throws is still answered, with an absent value, so a caller does not wait in
    // vain.
    EXPECT_TRUE(app.web().run("throw 1").isAbsent());
    // Holds what could end a text in a script or spoil it on the way: both quotes, a backslash,
    // line breaks, an end tag, a placeholder of QString and a sign made of two units.
    const QString hostile = "\"'); alert(1) // \\ \n\u2028 </script> %1 😀";
    EXPECT_EQ(app.web().run(WebView::scriptText(hostile)), hostile);
}

TEST_F(Web, AnUnseenPageTellsItsSizeAndAWideOneIsScaledToFit) {
    web->setAlpha(0);
    QSizeF told;
    web->onContentSize.add(listener.get(), [&](QSizeF size) { told = size; });
    openHtml(stripes);
    EXPECT_EQ(told, QSizeF(375, 1500));

    web->setAlpha(1);
    web->setScalesToFit(true);
    openHtml(stripes + "<div style='width: 750px'>wide</div>");
    // 750 pixels in a view of 375 give a zoom of 0.5, and the page itself then sees a width of
    // 750.
    EXPECT_TRUE(eventually([&] { return web->zoom() == 0.5 && app.web().run("innerWidth") == 750; }));
    QRectF end;
    web->elementRect("#end", [&](QRectF rect) { end = rect; });
    settle();
    // The element begins at 1000 in the page, which is 500 in the view at half size. The rectangle
    // is told in the view's measure.
    EXPECT_NEAR(end.top(), 500, 2);
    openHtml(stripes + "<div style='width: 500px'>narrower</div>");
    // 375 / 500 = 0.75. The zoom of the page before must not stay, although this one would fit
    // with it as well.
    EXPECT_TRUE(eventually([&] { return web->zoom() == 0.75; }));
}

TEST_F(Web, APageForPhonesKeepsItsSizeAlsoAfterOneThatWasScaledToFit) {
    const QString wide = "<body style='margin: 0'><div style='width: 750px'>wide</div>";
    const QString forPhones = "<meta name=viewport content='width=device-width'>" + wide;
    web->setScalesToFit(true);
    openHtml(forPhones);
    // The content is 750 wide, yet a page that adapts itself to the device is taken at its word
    // and not made smaller.
    EXPECT_EQ(web->zoom(), 1);
    openHtml(wide);
    EXPECT_TRUE(eventually([&] { return web->zoom() == 0.5; }));
    openHtml(forPhones);
    EXPECT_TRUE(eventually([&] { return web->zoom() == 1; }));
    // What an Arabic page hides beside itself can be scrolled to.
    openHtml("<html dir=rtl><a href=# style='position: absolute; left: -9999px'>Skip</a>");
    EXPECT_EQ(web->zoom(), 1);
}

TEST_F(Web, APageForDesktopsIsMadeSmallerBeforeItHasLoaded) {
    web->setScalesToFit(true);
    shop.hold("/slow.js");
    QObject::connect(&customer, &QTimer::timeout, [&] {
        // The script is held until the page has become smaller. If the view waited for the end of
        // the load first, neither would ever come and the zoom would stay at 1.
        if (web->zoom() == 0.5) shop.release("/slow.js");
    });
    customer.start(10);
    openHtml("<body style='margin: 0'><div style='width: 750px'>wide</div><script src=/slow.js></script>");
    EXPECT_EQ(web->zoom(), 0.5);
}

TEST_F(Web, APageKeepsItsSizeThatIsOnlyWideWithoutItsStyleSheet) {
    web->setScalesToFit(true);
    shop.replyWith("/slow.css", {"text/css", "canvas {max-width: 100%}"});
    shop.hold("/slow.css");
    QObject::connect(&customer, &QTimer::timeout, [&] {
        // The sheet is released once the canvas has been seen at its full 750 pixels. The view has
        // thus met the wrong width, and must have no lasting change from it when the sheet brings
        // it down to 375.
        if (web->contentSize().width() == 750 || web->zoom() < 1) shop.release("/slow.css");
    });
    customer.start(10);
    openHtml("<!doctype html><link rel=stylesheet href=/slow.css><body style='margin: 0'><canvas width=750></canvas>");
    EXPECT_EQ(web->zoom(), 1);
}

TEST_F(Web, SheCanZoomAPageThatStillLoads) {
    web->setScalesToFit(true);
    shop.hold("/slow.png");
    QList<double> zooms;
    QObject::connect(&customer, &QTimer::timeout, [&] {
        if (web->title() != "Phone") return;
        zooms.append(web->zoom());
        // A step of zoom is added at each tick while the picture is held back. If the view fitted
        // the page again meanwhile, one of the values would be lower than the one before, and the
        // list not sorted.
        turnWheel(120, Qt::ControlModifier);
        if (zooms.size() == 10) shop.release("/slow.png");
    });
    customer.start(100);
    openHtml("<title>Phone</title><meta name=viewport content='width=device-width'><img src=/slow.png>");
    EXPECT_TRUE(std::ranges::is_sorted(zooms)) << testing::PrintToString(zooms);
    EXPECT_GT(web->zoom(), 1);
}

// The former one hands the keys on. The next would go to its first link with them.
TEST_F(Web, APageThatTakesThePlaceOfAnotherStaysAtItsTop) {
    const QString page = "<div style='height: 2000px'></div><a href=#>Last</a>";
    openHtml(page);
    // The new view is made from the old one's parent and frame before `web` is replaced, so both
    // lie at the same place and the new one on top.
    const Ref<WebView> former = std::exchange(web, web->superview()->addSubview(make<WebView>(web->frame())));
    web->setAlpha(0.5);
    openHtml(page);
    former->removeFromSuperview();
    settle();
    web->setAlpha(1);
    settle();
    // The body is active, and so no link has been chosen, and the page stands at 0. With the link
    // at its end chosen it would begin with "A" and have scrolled down.
    EXPECT_EQ(app.web().run("document.activeElement.tagName + scrollY"), "BODY0");
}

TEST_F(Web, ThePictureOfTheWholePageLeavesTheViewWhereItWas) {
    openHtml(stripes);
    web->scrollTo({0, 700});
    settle();
    EXPECT_EQ(web->contentOffset().y(), 700);

    Image whole;
    web->pagePicture([&](const Image& picture) { whole = picture; });
    settle();
    // The picture covers all 1500 pixels of the page and not just the 600 that can be seen from
    // the offset of 700.
    EXPECT_EQ(inkRect(whole, Qt::red), QRectF(0, 0, 375, 1000));
    EXPECT_EQ(inkRect(whole, Qt::blue), QRectF(0, 1000, 375, 500));
    EXPECT_TRUE(eventually([&] {
        const Image visible = web->picture();
        // The colours meet at 1000 - 700 = 300 in the view, so 10 pixels above is red and 10 below
        // is blue. The view has kept its place.
        return colorAt(visible, {100, 290}) == Qt::red && colorAt(visible, {100, 310}) == Qt::blue;
    }));
}

TEST_F(Web, TheWheelScrollsThePageAndWithTheControlKeyZoomsIt) {
    openHtml(stripes);
    double told = 0;
    web->onOffset.add(listener.get(), [&](QPointF offset) { told = offset.y(); });
    // Turned until the page answers, and the offset is told through the signal without anyone
    // asking for it.
    EXPECT_TRUE(eventually([&] { return turnWheel(-120, Qt::NoModifier), told > 0; }));
    EXPECT_TRUE(eventually([&] { return turnWheel(120, Qt::ControlModifier), web->zoom() > 1; }));
}

TEST_F(Web, AClickOnAnOverlayDoesNotReachThePageUnderIt) {
    openHtml("<script>var downs = []; onmousedown = event => downs.push(event.clientX)</script>Pay");
    // The page takes clicks in order, and none before it has been painted.
    const auto reaches = [&](int x) {
        return eventually([&] {
            clickWindow({double(x), 300});
            return app.web().run("downs").contains(x);
        });
    };
    // Shows that the page takes clicks at all, before the one that must not arrive.
    ASSERT_TRUE(reaches(10));

    const auto overlay = ProgressOverlay::show(nullptr, false);
    settle();
    clickWindow({20, 300});
    overlay->hide(false);
    Toast::show("A toast lets touches through", 60);
    clock.advance(1);
    // The toast is still there and lets this click through. As clicks arrive in order, one that
    // had passed the overlay at 20 would be in the list before 187.
    ASSERT_TRUE(reaches(187));
    EXPECT_FALSE(app.web().run("downs").contains(20));
}

// A customer who has read many products goes home, or ends the app.
TEST_F(Web, ManyPagesCloseAsFastAsOne) {
    constexpr int many = 20;
    QList<Ref<WebView>> pages;
    for (int i = 0; i < many; ++i) {
        pages.append(web->superview()->addSubview(make<WebView>(web->frame())));
        pages.last()->load(help);
    }
    settle();
    QElapsedTimer time;
    QList<qint64> pauses;
    // Made after `time` and `pauses`, so it ends before them and takes the connections along. No
    // late signal can then reach variables that are gone.
    const QObject listener;
    for (const auto& page : pages)
        QObject::connect(page->widget(), &QObject::destroyed, &listener, [&] { pauses.append(time.restart()); });
    time.start();
    for (const auto& page : std::exchange(pages, {})) page->removeFromSuperview();
    settle();
    // Each page has 50 ms for its last frame. One after another, none would go sooner after the one before; on a busy
    // machine some still do.
    ASSERT_EQ(pauses.size(), many);
    // The first entry is the time from the start to the first end and says nothing about the
    // distance between two pages, so it is left out.
    EXPECT_LT(*std::min_element(pauses.begin() + 1, pauses.end()), 50);
}

TEST_F(Web, TheAppClosesWithAPageUnderWayAndItsCookiesEnd) {
    openHtml("<script>document.cookie = 'visit=1'</script>");
    shop.hold("/help/index.html");
    open(help);
    // Gives up the test's reference alone. The view is still on the screen, with a load that the
    // shop holds, when the app closes.
    web = nullptr;
    closeApp();

    web = app.show(make<WebView>(QRectF(0, 0, 375, 600)));
    open(returns);
    EXPECT_EQ(shop.requests("/help/returns.html").last().header("Cookie"), "");
}

using ServiceVideo = AppTest;

TEST_F(ServiceVideo, PlaysInTheServicesPageUntilItIsClosedAndSaysWhenItCannot) {
    const auto home = app.show(make<ViewController>());
    const auto player = make<VideoPlayer>("drone-1/../x");
    home->present(player);
    const Weak<WebView> page = app.web().view();
    // The slashes of the video's name are encoded, so the name stays one part of the path and
    // cannot lead out of /embed/.
    EXPECT_EQ(shop.requests("/embed/*").last().url.path(QUrl::FullyEncoded), "/embed/drone-1%2F..%2Fx");
    // As long as the service's own page is shown, no host is named. Once its content leads to
    // another site, that site's name has to appear.
    EXPECT_FALSE(app.seesPart("example"));
    // As an advert in it may.
    app.web().run(
        "document.body.innerHTML = '<form action=http://pay.bank.example/terms>'; document.forms[0].submit()");
    EXPECT_TRUE(eventually([&] { return bool(app.sees("pay.bank.example")); }));
    app.keepPicture("film-elsewhere");
    app.tap("CloseVideo");
    app.waitForScreens();
    EXPECT_EQ(app.top(), home);
    // Closing has to end the page as well. A view that lived on could go on playing unseen.
    EXPECT_FALSE(page);

    shop.drop("/embed/*");
    home->present(make<VideoPlayer>("drone-1"));
    app.waitForScreens();
    EXPECT_TRUE(app.sees("This could not be loaded."));
}

}  // namespace
