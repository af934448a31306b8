/*
 * Drives the frontmost web page with scripts run inside it and with mouse events sent to the
 * window around it. The two sides meet in the flag window.testIsWaiting: a script raises it, a
 * later turn of the page lowers it, and the test polls until it is down or gone with its page. The
 * web view is looked up anew for each script, since the one before may have closed its screen.
 */
#include "tests/support/test_web.h"

#include <QCoreApplication>
#include <QDeadlineTimer>
#include <QEventLoop>
#include <QMouseEvent>
#include <QTimer>
#include <QWidget>
#include <QWindow>
#include <csignal>

#include "tests/support/platform_test.h"
#include "tests/support/sight.h"
#include "tests/support/test_app.h"
#include "toolkit/touch/touch.h"
#include "toolkit/touch/touches.h"
#include "toolkit/web/web_view.h"
#include "toolkit/window/phone_screen.h"

namespace {

using namespace std::chrono_literals;

Ref<WebView> frontmostWebView() {
    for (const Sight::Item& item : Sight().items)
        if (const auto found = item.view.as<WebView>()) return found;
    return nullptr;
}

// The callback owns a share of the answer, so one that comes after this has returned still writes
// into live memory. The caller then has a default Json, as without a web view.
Json runIn(const Ref<WebView>& web, const QString& script) {
    const auto answer = std::make_shared<Json>();
    if (web) web->run(script, [answer](const Json& value) { *answer = value; });
    settle();
    return *answer;
}

// A form is sent in a later turn of the page. A new page has no such flag at all.
void awaitPage() {
    EXPECT_TRUE(eventually([] {
        // The script can close the page's screen at any moment.
        TestApp().waitForScreens();
        return !runIn(frontmostWebView(), "window.testIsWaiting").toBool();
    }));
}

void runAndAwaitNextTurn(TestWeb& web, const QString& script) {
    // The flag goes up in the same script that acts, so no poll can come between. If the script
    // leaves the page, the timeout may never run, but the flag goes with the old page.
    web.run("window.testIsWaiting = true; " + script + "; setTimeout(() => { window.testIsWaiting = false })");
    awaitPage();
}

QString elementOf(const QString& selector) {
    return QString("document.querySelector(%1)").arg(WebView::scriptText(selector));
}

}  // namespace

Ref<WebView> TestWeb::view() {
    TestApp().waitForScreens();
    const Ref<WebView> found = frontmostWebView();
    EXPECT_TRUE(found) << "There is no web view." << Sight().describe();
    return found;
}

void TestWeb::go(const QString& address) {
    runAndAwaitNextTurn(*this, "location.href = " + WebView::scriptText(address));
}

void TestWeb::click(const QString& selector) {
    if (placeOf(selector)) runAndAwaitNextTurn(*this, elementOf(selector) + ".click()");
}

void TestWeb::tap(const QString& selector) {
    const std::optional<QPointF> place = placeOf(selector);
    if (!place) return;
    // Both frames have been painted then, so the engine knows what lies under the pointer.
    run("window.testIsWaiting = true; requestAnimationFrame(() => requestAnimationFrame(() => testIsWaiting = false))");
    awaitPage();
    // A form is sent after its click's listeners, so their own next turn may come before that.
    run("testIsWaiting = true;"
        "addEventListener('click', () => setTimeout(() => setTimeout(() => testIsWaiting = false)), {once: true})");
    clickWindow(*place);
    awaitPage();
}

void TestWeb::tapTwice(const QString& selector) {
    // Measured before the first tap, which may change the page; the second click is not awaited.
    const std::optional<QPointF> place = placeOf(selector);
    tap(selector);
    if (place) clickWindow(*place);
}

std::optional<QPointF> TestWeb::placeOf(const QString& selector) {
    const Ref<WebView> web = view();
    if (!web) return {};
    // The braces keep `box` out of the page's global scope, where a second run would declare it
    // again, and the block's value is its last expression, the list. A box at 10, 20 of 100 by 40
    // gives [60, 40], which at zoom 2 is 120, 80 in the view.
    const Json middle = run(QString("{ %1.scrollIntoView({block: 'nearest'}); const box = %1.getBoundingClientRect();"
                                    "  [box.x + box.width / 2, box.y + box.height / 2] }")
                                .arg(elementOf(selector)));
    EXPECT_TRUE(middle.isList()) << "The page has no " << selector.toStdString() << ":\n" << text().toStdString();
    if (!middle.isList()) return {};
    const QPointF place = toScreen(QPointF(middle.at(0).toFloat(), middle.at(1).toFloat()) * web->zoom(), web);
    const bool isReached = Touches::hitTest(place) == web;
    EXPECT_TRUE(isReached) << selector.toStdString() << " is covered.";
    return isReached ? std::optional(place) : std::nullopt;
}

void TestWeb::crash() {
    // Objects without this property answer 0, which has to be skipped: kill(0, SIGKILL) would end
    // the test's own process group.
    for (const QObject* part : view()->widget()->findChildren<QObject*>())
        if (const auto process = part->property("renderProcessPid").toInt()) kill(process, SIGKILL);
}

Json TestWeb::run(const QString& script) {
    return runIn(view(), script);
}

QString TestWeb::text() {
    return run("document.body.innerText").toText();
}

void clickWindow(QPointF point, double seconds) {
    QWindow* window = PhoneScreen::native()->windowHandle();
    for (const QEvent::Type type : {QEvent::MouseButtonPress, QEvent::MouseButtonRelease}) {
        QMouseEvent event(type, point, window->mapToGlobal(point), Qt::LeftButton,
                          type == QEvent::MouseButtonPress ? Qt::LeftButton : Qt::NoButton, Qt::NoModifier);
        event.setTimestamp(quint64(seconds * 1000));
        QCoreApplication::sendEvent(window, &event);
    }
}

testing::AssertionResult eventually(const std::function<bool()>& condition) {
    for (const QDeadlineTimer deadline(60s); !deadline.hasExpired();) {
        settle();
        if (condition()) return testing::AssertionSuccess();
        // A real pause with a running event loop, so that the engine's events get through between
        // two checks.
        QEventLoop pause;
        QTimer::singleShot(10ms, &pause, &QEventLoop::quit);
        pause.exec();
    }
    return testing::AssertionFailure() << "It did not happen within a minute.";
}
