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

PerApp<double> lastChange;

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

bool isInEditedText(const Ref<View>& hit) {
    const Ref<TextInput> field = TextInput::current();
    return field && hit->isInside(field);
}

}  // namespace

void StrayTaps::frontChanges() {
    *lastChange = Clock::monotonic();
}

bool StrayTaps::isStray(QPointF point, quint64 milliseconds) {
    const Ref<View> hit = Touches::hitTest(point);
    const Ref<Responder> front = frontOf(hit);
    if (!front || !milliseconds || isInEditedText(hit)) return false;
    const Ref<Window> window = hit->window();
    // The way back leads on from what she has closed.
    const bool leadsOn = hit.as<WayBack>() && last_.window.ref() == window && isClosed(last_.front.ref());
    const bool isSame = leadsOn || last_.front.ref() == front;
    const bool isElsewhere = QLineF(last_.point, point).length() >= sameSpot;
    if (!isSame && !isElsewhere && followsSoon(milliseconds)) {
        strayAt_ = milliseconds;
        return true;
    }
    last_ = {point, milliseconds, front, window};
    return false;
}

bool StrayTaps::followsSoon(quint64 milliseconds) const {
    const auto doubleClick = quint64(QGuiApplication::styleHints()->mouseDoubleClickInterval());
    const double seconds = milliseconds - strayAt_ < doubleClick ? longestSeries : secondsToSee;
    return double(milliseconds - last_.milliseconds) < seconds * 1000 || Clock::monotonic() - *lastChange < seconds;
}
