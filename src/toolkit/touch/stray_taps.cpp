#include "toolkit/touch/stray_taps.h"

#include <QGuiApplication>
#include <QLineF>
#include <QStyleHints>

#include "platform/core/per_app.h"
#include "platform/queues/clock.h"
#include "toolkit/overlays/progress_overlay.h"
#include "toolkit/overlays/way_back.h"
#include "toolkit/screens/view_controller.h"
#include "toolkit/text/text_input.h"
#include "toolkit/touch/touches.h"
#include "toolkit/window/window.h"

namespace {

constexpr double sameSpot = 20;
// As long as it takes to see what has come, and to hold the finger back. Soon after, a quick customer means it.
constexpr double secondsToSee = 0.6;
// A quick series of taps means what its first one does, but nobody is kept out for longer.
constexpr double longestSeries = 1;

struct Press {
    QPointF point;
    quint64 milliseconds = 0;
    Weak<Responder> front;
    Weak<Window> window;
    // On a screen that had nothing to show yet.
    bool isOnWait = false;
    int number = 0;
};

struct Taps {
    // The last one that was heard, and the time of the last one that was not.
    Press heard;
    quint64 strayAt = 0;
    // By the clock.
    double lastChange = 0;
};

PerApp<Taps> taps;

// Nothing for a wait, nor for what only holds screens: it gets the taps while they slide, and she already aims at what
// comes.
Ref<Responder> frontOf(const Ref<View>& hit) {
    const Ref<ViewController> holder = Window::app() ? Window::app()->root() : nullptr;
    for (Ref<Responder> link = hit; link && link != holder; link = link->nextResponder()) {
        if (link.as<ProgressOverlay>()) return nullptr;
        const auto window = link.as<Window>();
        if (link.as<TouchShield>() || link.as<ViewController>() || (window && !window->root())) return link;
    }
    return nullptr;
}

// Not only covered.
bool isClosed(const Ref<Responder>& front) {
    const auto screen = front.as<ViewController>();
    return !screen || !(screen->parent() || screen->presenter());
}

bool isWaiting(const Ref<Responder>& front) {
    const auto screen = front.as<ViewController>();
    return screen && screen->isWaiting();
}

// There a tap only places the caret, unless it opens a pad.
bool isInText(const Ref<View>& hit) {
    const auto field = hit.as<TextInput>();
    const Ref<TextInput> edited = TextInput::current();
    return (field && field->enabled() && !field->inputView()) || (edited && hit->isInside(edited));
}

bool followsSoon(quint64 milliseconds) {
    const auto doubleClick = quint64(QGuiApplication::styleHints()->mouseDoubleClickInterval());
    const double seconds = milliseconds - taps->strayAt < doubleClick ? longestSeries : secondsToSee;
    return double(milliseconds - taps->heard.milliseconds) < seconds * 1000 ||
           Clock::monotonic() - taps->lastChange < seconds;
}

}  // namespace

void StrayTaps::frontChanges() {
    taps->lastChange = Clock::monotonic();
}

void StrayTaps::waitEnds(const ViewController& screen, int leadingTap) {
    if (!screen.isShown()) return;
    frontChanges();
    Press& last = taps->heard;
    if (last.isOnWait && last.front == &screen && last.number != leadingTap) last.front = nullptr;
}

int StrayTaps::lastHeard() {
    return taps->heard.number;
}

bool StrayTaps::isStray(QPointF point, quint64 milliseconds) {
    const Ref<View> hit = Touches::hitTest(point);
    const Ref<Responder> front = frontOf(hit);
    if (!front || !milliseconds) return false;
    const Ref<Window> window = hit->window();
    const Press& last = taps->heard;
    // The way back leads on from what she has closed.
    const bool leadsOn = hit.as<WayBack>() && last.window.ref() == window && isClosed(last.front.ref());
    const bool isSame = leadsOn || last.front.ref() == front;
    const bool isElsewhere = QLineF(last.point, point).length() >= sameSpot;
    if (!isSame && !isElsewhere && !isInText(hit) && followsSoon(milliseconds)) {
        taps->strayAt = milliseconds;
        return true;
    }
    taps->heard = {point, milliseconds, front, window, isWaiting(front), last.number + 1};
    return false;
}
