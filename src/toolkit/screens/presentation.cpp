// Presenting and dismissing, and the root screen of a window, on which a chain of presented screens stands.

#include "platform/queues/main_queue.h"
#include "toolkit/motion/animation.h"
#include "toolkit/screens/steps.h"
#include "toolkit/screens/view_controller.h"
#include "toolkit/window/window.h"

namespace {

using Screen = Ref<ViewController>;
using Screens = QList<Screen>;

constexpr double transitionSeconds = 0.3;

void fitInto(const Ref<View>& host, const Ref<View>& view) {
    view->setFrame(host->bounds());
    view->setAutoresizing(FlexibleSize);
}

// Where a presented view comes from and goes to, or back in its place.
void putAway(const Screen& screen, bool isAway) {
    // Away means transparent for a cross dissolve and one view height down for the others; both
    // are undone by the same call with false.
    const Ref<View> view = screen->view();
    if (screen->transition() == ViewController::Transition::CrossDissolve)
        view->setAlpha(isAway ? 0 : 1);
    else
        view->setY(isAway ? view->height() : 0);
}

// The screen comes or goes, and meanwhile nothing takes touches.
void addTransition(Steps& steps, const Screen& screen, bool comes) {
    const auto shield = make<View>();
    // The animation's end holds the steps through `paused`; this matters because presenting_ is
    // weak and would not keep them.
    steps.addPause([screen, shield, comes](Ref<Steps> paused) {
        if (const Ref<View> host = screen->view()->superview()) fitInto(host, host->addSubview(shield));
        // The start is set without animation: a coming screen begins away, a going one in its
        // place.
        Animation::without([&] { putAway(screen, comes); });
        animate(
            {.seconds = transitionSeconds, .curve = comes ? Curve::EaseOut : Curve::EaseIn},
            [&] { putAway(screen, !comes); }, [paused] { paused->resume(); });
    });
    // Runs also when the pause was skipped or cut short, so it sets the final state itself. A
    // screen that went is put back in its place too, ready to be presented again.
    steps.add([screen, shield] {
        shield->removeFromSuperview();
        removeAnimations(screen->view());
        Animation::without([&] { putAway(screen, false); });
    });
}

void addAppearanceBegins(Steps& steps, const Screens& screens, bool shown, bool animated) {
    for (const Screen& screen : screens) steps.add([=] { screen->beginAppearance(shown, animated); });
}

void addAppearanceEnds(Steps& steps, const Screens& screens) {
    for (const Screen& screen : screens)
        steps.add([screen] {
            // Asked when the step runs, not when it is added: a screen that is to be seen again by
            // then keeps its view.
            if (!screen->isShown()) screen->view()->removeFromSuperview();
            screen->endAppearance();
        });
}

}  // namespace

// Changes the chain of presented screens. The links, presented_ upwards and presenter_ downwards,
// change at once, while views and appearance follow in a Steps that may pause for an animation. A
// change still running in the chain is finished before the next one reads the links, so that the
// steps of two changes do not mix.
class Presentation {
public:
    static void present(Screen from, const Screen& screen, bool animated, const Callback<>& completion);
    static void dismissAbove(const Screen& base, bool animated, const Callback<>& completion);
    // Each member finds the running change through the lowest screen, where run() has put it.
    static void finishRunning(const Screen& member) { Steps::finishAll(bottom(member)->presenting_); }

private:
    static Screen bottom(const Screen& member) {
        return member->presenter_ ? bottom(member->presenter_.ref()) : member;
    }
    static Screen top(const Screen& member) { return member->presented_ ? top(member->presented_) : member; }
    static Screens inSightWith(const Screen& front);
    static void run(const Screen& member, const Ref<Steps>& steps, const Callback<>& completion);
};

// From the lowest that shows through up to `front`.
Screens Presentation::inSightWith(const Screen& front) {
    // If C stands on B and B on A, and neither B nor C fills the screen, C gives {A, B, C}; if B
    // fills it, {B, C}.
    if (front->fillsScreen() || !front->presenter_) return {front};
    return inSightWith(front->presenter_.ref()) << front;
}

void Presentation::run(const Screen& member, const Ref<Steps>& steps, const Callback<>& completion) {
    // Posted as the last step, so the completion runs when the change is over and may start
    // another.
    steps->add([completion] { MainQueue::post(completion); });
    // Has to be known before resume(), because a step may start the next change, which must find
    // this one to finish it.
    bottom(member)->presenting_ = steps;
    steps->resume();
}

void Presentation::present(Screen from, const Screen& screen, bool animated, const Callback<>& completion) {
    finishRunning(from);
    // A screen that stands nowhere, such as one that was popped or dismissed meanwhile, presents over the app.
    const bool standsNowhere = !top(from)->isViewLoaded() || !top(from)->view()->window();
    if (standsNowhere && Window::app() && Window::app()->root()) {
        from = Window::app()->root();
        finishRunning(from);
    }
    // Looked up after the finishing, whose steps may have changed the chain.
    const Screen base = top(from);
    const Ref<View> host = base->isViewLoaded() ? base->view()->superview() : nullptr;
    // Nothing is presented, but the completion still comes, if there is no place or no screen, or
    // if the screen already stands somewhere. The lowest of the chain has no presenter, so it
    // needs a test of its own: presenting it would close the chain into a ring.
    if (!host || !screen || screen->presenter_ || screen->parent_ || screen == bottom(base))
        return MainQueue::post(completion);

    // The link upwards owns the screen, the one downwards is weak, so the two do not keep each
    // other alive.
    base->presented_ = screen;
    screen->presenter_ = base;
    screen->beginStay();
    screen->view();
    animated = animated && screen->transition() != ViewController::Transition::None;
    // A screen that does not fill leaves those below in sight, and they get no appearance calls.
    const Screens covered = screen->fillsScreen() ? inSightWith(base) : Screens();

    const auto steps = make<Steps>();
    addAppearanceBegins(*steps, covered, false, animated);
    steps->add([=] {
        fitInto(host, screen->view());
        host->insertAbove(screen->view(), base->view());
    });
    addAppearanceBegins(*steps, {screen}, true, animated);
    if (animated) addTransition(*steps, screen, true);
    addAppearanceEnds(*steps, covered + Screens{screen});
    run(base, steps, completion);
}

void Presentation::dismissAbove(const Screen& base, bool animated, const Callback<>& completion) {
    if (!base || !base->presented_) return MainQueue::post(completion);
    const Screen front = top(base);
    Screens uncovered = inSightWith(base);
    // Leaves the screens that come into sight anew. If B fills the screen above A, dismissing B
    // uncovers A; if B does not, A was in sight all along and the list is empty. This needs the
    // links, so it comes before they are cut.
    uncovered.removeIf([inSight = inSightWith(front)](const Screen& screen) { return inSight.contains(screen); });
    Screens going;
    for (Screen below = base; below->presented_; below = going.first()) {
        // Cutting the link drops its reference, so `going` holds the screens from here on, the
        // front one first.
        going.prepend(std::exchange(below->presented_, nullptr));
        going.first()->presenter_ = nullptr;
    }
    animated = animated && front->transition() != ViewController::Transition::None;

    const auto steps = make<Steps>();
    addAppearanceBegins(*steps, going, false, animated);
    steps->add([=] {
        const Ref<View> host = front->view()->superview();
        // Without a host the front view stands nowhere, and the uncovered views have no place to
        // go. Otherwise they go in from the lowest up, each right below the front view, which
        // keeps their order.
        for (const Screen& screen : host ? uncovered : Screens()) {
            fitInto(host, screen->view());
            host->insertBelow(screen->view(), front->view());
        }
        // The front screen alone is animated. Those between it and the base go at once, or they
        // would show behind it.
        for (const Screen& screen : going.mid(1)) screen->view()->removeFromSuperview();
    });
    addAppearanceBegins(*steps, uncovered, true, animated);
    if (animated) addTransition(*steps, front, false);
    addAppearanceEnds(*steps, going);
    // The dismissed screens have left by the time the uncovered ones hear viewDidAppear().
    for (const Screen& screen : going) steps->add([screen] { screen->leave(); });
    addAppearanceEnds(*steps, uncovered);
    // The caller may be a handler of one of these screens.
    steps->add([going] { MainQueue::post([going] {}); });
    // A dismissed screen that is presented again at once has to leave first.
    for (const Screen& screen : going) screen->presenting_ = steps;
    run(base, steps, completion);
}

void ViewController::present(const Screen& screen, bool animated, Callback<> completion) {
    if (screen) Presentation::finishRunning(screen);
    Presentation::present(outermost(), Screen(screen), animated, completion);
}

void ViewController::dismiss(bool animated, Callback<> completion) {
    const Screen member = outermost();
    // A second call from a screen that is already going must not cut its animation short.
    if (member->presented_ || member->presenter_) Presentation::finishRunning(member);
    // Dismisses what stands above this screen or, if nothing does, the screen itself through its
    // presenter. With neither, the base is null and just the completion is posted.
    Presentation::dismissAbove(member->presented_ ? member : member->presenter_.ref(), animated, completion);
}

Screen ViewController::presented() const {
    return outermost()->presented_;
}

Screen ViewController::presenter() const {
    return outermost()->presenter_.ref();
}

void Window::setRoot(const Screen& screen) {
    // Both screens are held, because the callbacks below may drop what `screen` refers to and
    // root_ is overwritten.
    const Screen fresh = screen;
    const Screen old = root_;
    if (old && old != fresh) {
        Presentation::finishRunning(old);
        Presentation::dismissAbove(old, false, {});
    }
    root_ = fresh;
    if (fresh && fresh != old) fresh->detach();
    // With a parent, the old root lives on inside the new one.
    if (old && old != fresh && !old->parent()) {
        old->detach();
        old->leave();
        MainQueue::post([old] {});
    }
    // Setting the same root again while it presents something stops here; it could otherwise
    // appear beneath a screen that covers it.
    if (!fresh || fresh->presented_) return;

    fresh->beginStay();
    fitInto(this, fresh->view());
    insertSubview(fresh->view(), 0);
    fresh->beginAppearance(true, false);
    // In a window not yet shown, viewDidAppear() waits for a later turn of the main queue and is
    // left out if the screen is going by then.
    if (isShown()) return fresh->endAppearance();
    MainQueue::post(fresh.get(), [screen = fresh.get()] {
        if (screen->isShown()) screen->endAppearance();
    });
}
