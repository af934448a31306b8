/*
 * Turns each finished touch into one line of text and logs it. noteTouch leaves out wheel events
 * and touches that have not ended, describeTap words the rest by the screen and view they fell on,
 * and logMsg writes them out. Below debug level 1 logMsg drops the text, which has been put
 * together by then.
 */
#include "analytics/kelb_tap_logger.h"

#include "analytics/parse_handler.h"
#include "analytics/secrets.h"
#include "app/core/i_context.h"
#include "platform/core/journal.h"
#include "platform/text/format.h"
#include "toolkit/screens/view_controller.h"
#include "toolkit/text/label.h"

namespace {

constexpr double leftButtonsEnd = 30;
constexpr double rightButtonsStart = 280;

QString pairText(double first, double second) {
    return format("{%@, %@}", first, second);
}

QString frameText(const QRectF& frame) {
    return format("{%@, %@}", pairText(frame.x(), frame.y()), pairText(frame.width(), frame.height()));
}

// Looks at direct children only: a label deeper down, or a view that is itself a label, gives "".
QString firstLabelText(const Ref<View>& view) {
    for (const Ref<View>& child : view->subviews())
        if (const Ref<Label> label = child.as<Label>()) return label->text();
    return "";
}

bool showsWebPage(const QString& screenName) {
    return screenName == u"WebViewController" || screenName == u"ProdDescWebViewController" ||
           screenName == u"BannerWebViewController";
}

QString describeTap(const Touch& touch) {
    const Ref<View> view = touch.view();
    const Ref<ViewController> screen = view ? view->controller() : nullptr;
    // A touch without a view, or on a view that belongs to no screen, can't be described any
    // further.
    if (!screen) return "Scroll";

    const QString screenName = screen->className();
    if (showsWebPage(screenName)) return "UIWebView";
    if (screenName == u"NavigationController") {
        // This is the view's place in its parent, not the finger's. A view at 100 passes both
        // tests and gets the general description below.
        if (view->frame().x() < leftButtonsEnd) return "Top Back Or (Left Menu)";
        if (view->frame().x() > rightButtonsStart) return "Top Wish Or (Right Menu)";
    }
    const QPointF point = touch.location(screen->view());
    return format("%@ %@ %@ %@ %@", screenName, view->className(), frameText(view->frame()),
                  pairText(point.x(), point.y()), firstLabelText(view));
}

}  // namespace

KelbTapLogger::KelbTapLogger() : TouchWatcher([this](const Touch& touch) { noteTouch(touch); }) {}

void KelbTapLogger::logMsg(const QString& text) {
    if (IContext::debugLevel() < 1) return;
    log("msg:" + withoutSecrets(text));
    ParseHandler::saveDataMap({{"msg", text}}, "CustomerDebug");
}

void KelbTapLogger::noteTouch(const Touch& touch) const {
    if (touch.phase == Touch::Phase::Ended && !touch.isWheel) logTap("[TAP] " + describeTap(touch));
}
