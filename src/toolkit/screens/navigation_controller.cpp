/*
 * Keeps the stack of screens and turns each change of it into a row of steps: link the new
 * screens, drop the removed ones, hand over from the old top to the new, then call didShow().
 * `screens_` holds the new stack at once, while the steps may still wait for a slide. Pushes, pops
 * and setScreens() therefore finish the running change before they begin another. The stage places
 * and slides the views, and the bar follows the top screen.
 */
#include "toolkit/screens/navigation_controller.h"

#include "platform/device/device.h"
#include "toolkit/screens/navigation_bar.h"
#include "toolkit/screens/navigation_stage.h"
#include "toolkit/screens/steps.h"

namespace {

using Screen = Ref<ViewController>;
using Screens = QList<Screen>;

}  // namespace

NavigationController::NavigationController(const Screen& root) {
    if (root) screens_.append(root);
}

NavigationController::~NavigationController() = default;

// The constructor only stacks the root; here it becomes a child.
void NavigationController::init() {
    ViewController::init();
    if (!top()) return;
    link(top());
    top()->didMoveToParent(this);
}

Ref<View> NavigationController::loadView() {
    stage_ = make<NavigationStage>(QRectF({}, Device::current().screenSize()), this);
    return stage_;
}

// Null when the stack is empty, as value() answers a default for an index out of range.
Screen NavigationController::top() const {
    return screens_.value(screens_.size() - 1);
}

Screen NavigationController::backViewController() const {
    return screens_.value(screens_.size() - 2);
}

void NavigationController::push(const Screen& screen, bool animated) {
    // Finishing the running change can release screens and alter the stack, so the argument is
    // held by a reference of its own.
    const Screen held = screen;
    finishChange();
    // A push that changes nothing still ends with didShow(), which a controller may be waiting for.
    change(screens_ + Screens{held}, animated);
}

Screen NavigationController::pop(bool animated) {
    finishChange();
    if (screens_.size() < 2) return nullptr;
    const Screen popped = top();
    change(screens_.first(screens_.size() - 1), animated);
    return popped;
}

void NavigationController::popTo(const Screen& screen, bool animated) {
    if (screen == top() || !screens_.contains(screen)) return;
    finishChange();
    // Asked again, because the steps just finished may have taken the screen off the stack.
    if (screens_.contains(screen)) change(screens_.first(screens_.indexOf(screen) + 1), animated);
}

void NavigationController::popToRoot(bool animated) {
    popTo(screens_.value(0), animated);
}

// The second pop finishes the first, so only the last one slides: from A, B, C, first C goes at
// once, then B slides off A.
void NavigationController::popTwoViewControllersAnimated(bool animated) {
    pop(false);
    pop(animated);
}

void NavigationController::popThreeViewControllersAnimated(bool animated) {
    pop(false);
    popTwoViewControllersAnimated(animated);
}

void NavigationController::setScreens(const Screens& screens, bool animated) {
    finishChange();
    if (!screens.isEmpty()) change(screens, animated);
}

void NavigationController::finishChange() {
    if (stage_) stage_->cancelSwipe();
    Steps::finishAll(change_);
}

void NavigationController::change(const Screens& screens, bool animated) {
    // Empties `screens_`, so `screens` must not refer to it. The loop then fills it again without
    // nulls and repeats.
    const Screens before = std::exchange(screens_, {});
    for (const Screen& screen : screens)
        if (screen && !screens_.contains(screen)) screens_.append(screen);
    const Screen old = before.value(before.size() - 1);
    const Screen fresh = top();
    owesFirstDidShow_ = false;
    animated = animated && isShown() && old && old != fresh;

    const auto steps = make<Steps>();
    // Set before the steps run, so that a handler which changes the stack can finish them.
    change_ = steps;
    for (const Screen& screen : std::as_const(screens_))
        if (!before.contains(screen))
            steps->add({this, [this, screen] {
                            link(screen);
                            screen->didMoveToParent(this);
                        }});
    for (const Screen& screen : before)
        if (screen != old && !screens_.contains(screen)) steps->add({this, [this, screen] { drop(screen); }});
    if (old != fresh) addHandOver(*steps, old, animated);
    // Lets the caller return before didShow() comes, unless the change is finished early.
    if (!animated) steps->addPauseUntilNextTurn();
    // Up to here `before` keeps a popped screen alive, whose own handler may be the caller.
    steps->add({this, [this, fresh, before] {
                    if (fresh) didShow(fresh);
                }});
    steps->resume();
}

void NavigationController::addHandOver(Steps& steps, const Screen& old, bool animated) {
    const Screen fresh = top();
    const bool isPopped = old && !screens_.contains(old);
    // Asked now, before the steps run, since the link step makes `fresh` a child. A screen already
    // in the stack counts as uncovered by a pop.
    const bool isPush = !children_.contains(fresh);
    const auto add = [&](auto step) { steps.add({this, step}); };

    if (old) add([=] { old->beginAppearance(false, animated); });
    add([=, this] {
        if (stage_) stage_->place(fresh, isPush);
    });
    add([this] { updateBar(); });
    add([=, this] { fresh->beginAppearance(isShown(), animated); });
    // The slide takes the lower view first, then the upper one. `paused` keeps the steps alive
    // until it ends, as `change_` is only weak.
    if (animated)
        steps.addPause({this, [=, this](Ref<Steps> paused) {
                            stage_->slide((isPush ? old : fresh)->view(), (isPush ? fresh : old)->view(), isPush,
                                          [paused] { paused->resume(); });
                        }});
    add([=, this] {
        if (stage_) stage_->rest(fresh->view());
    });
    if (old) add([=, this] { isPopped ? drop(old) : old->endAppearance(); });
    add([=, this] { fresh->followAppearanceOf(*this); });
}

void NavigationController::drop(const Screen& screen) {
    // A screen that has already left or has found another parent is not touched.
    if (screen->parent_ != this) return;
    screen->willMoveToParent(nullptr);
    screen->unlink();
    screen->endAppearance();
    screen->didMoveToParent(nullptr);
    // Asked last, because the handlers above may have given the screen a new parent or presenter.
    if (!screen->parent_ && !screen->presenter_) screen->leave();
}

void NavigationController::didRemoveChild(const Screen& child) {
    // A screen taken off by change() is no longer in the stack, so what follows serves a child
    // removed in another way.
    if (!screens_.contains(child)) return;
    finishChange();
    const bool wasTop = child == top();
    screens_.removeOne(child);
    if (wasTop) passAppearanceOn();
}

void NavigationController::passAppearanceOn() {
    finishChange();
    if (!top()) return;
    if (isShown()) showTop();
    // The same stack again changes no screen and only brings the didShow() owed for the first
    // showing; change() clears the debt.
    if (owesFirstDidShow_ && appearance_ == Appearance::Appeared) change(screens(), false);
    top()->followAppearanceOf(*this);
}

void NavigationController::showTop() {
    stage_->place(top(), true);
    updateBar();
}

void NavigationController::updateBar() {
    // Before the view is loaded there is no bar to fill.
    if (!stage_ || !top()) return;
    stage_->arrange();
    if (stage_->bar()->hidden()) return stage_->bar()->show({});
    stage_->bar()->show(top()->barItems(), backViewController() ? Callback<>(this, [this] { pop(); }) : nullptr);
}

Ref<NavigationBar> NavigationController::navigationBar() {
    // `stage_` is set by loadView(), so the view must be there first.
    view();
    return stage_->bar();
}

void NavigationController::setBarHidden(bool hidden) {
    barHidden_ = hidden;
    updateBar();
}

Ref<EdgePan> NavigationController::edgeBackRecognizer() {
    view();
    return stage_->edgeBack();
}
