#include "tests/support/test_web.h"

#include <QDeadlineTimer>
#include <QEventLoop>
#include <QTimer>

#include "tests/support/platform_test.h"
#include "tests/support/sight.h"
#include "tests/support/test_app.h"
#include "toolkit/touch/touch.h"
#include "toolkit/touch/touches.h"
#include "toolkit/web/web_view.h"

namespace {

using namespace std::chrono_literals;

Ref<WebView> frontmostWebView() {
    for (const Sight::Item& item : Sight().items)
        if (const auto found = item.view.as<WebView>()) return found;
    return nullptr;
}

Json runIn(const Ref<WebView>& web, const QString& script) {
    const auto answer = std::make_shared<Json>();
    if (web) web->run(script, [answer](const Json& value) { *answer = value; });
    settle();
    return *answer;
}

// A form is sent in a later turn of the page. A new page has no such flag at all.
void runAndAwaitNextTurn(TestWeb& web, const QString& script) {
    web.run("window.testIsWaiting = true; " + script + "; setTimeout(() => { window.testIsWaiting = false })");
    EXPECT_TRUE(eventually([] {
        // The script can close the page's screen at any moment.
        TestApp().waitForScreens();
        return !runIn(frontmostWebView(), "window.testIsWaiting").toBool();
    }));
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
    const Ref<WebView> web = view();
    if (!web) return;
    const QString element = QString("document.querySelector(%1)").arg(WebView::scriptText(selector));
    const Json middle = run(QString("{ %1.scrollIntoView({block: 'nearest'}); const box = %1.getBoundingClientRect();"
                                    "  [box.x + box.width / 2, box.y + box.height / 2] }")
                                .arg(element));
    ASSERT_TRUE(middle.isList()) << "The page has no " << selector.toStdString() << ":\n" << text().toStdString();
    const QPointF point = QPointF(middle.at(0).toFloat(), middle.at(1).toFloat()) * web->zoom();
    ASSERT_TRUE(Touches::hitTest(toScreen(point, web)) == web) << selector.toStdString() << " is covered.";
    runAndAwaitNextTurn(*this, element + ".click()");
}

Json TestWeb::run(const QString& script) {
    return runIn(view(), script);
}

QString TestWeb::text() {
    return run("document.body.innerText").toText();
}

testing::AssertionResult eventually(const std::function<bool()>& condition) {
    for (const QDeadlineTimer deadline(60s); !deadline.hasExpired();) {
        settle();
        if (condition()) return testing::AssertionSuccess();
        QEventLoop pause;
        QTimer::singleShot(10ms, &pause, &QEventLoop::quit);
        pause.exec();
    }
    return testing::AssertionFailure() << "It did not happen within a minute.";
}
