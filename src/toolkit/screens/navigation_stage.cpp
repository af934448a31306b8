/*
 * Lays out the screens' views and the bar, and moves two screens at a time with a shade between
 * them. A move starts in beginMoving(), called by slide() or by followSwipe(); showUncovered()
 * turns one number, the uncovered part of the lower screen, into both positions, and rest() ends
 * the move. While it runs, upper_ is set, and that is how the other methods know of it. A finished
 * swipe either has the controller pop, and a slide() then goes on from where the finger left off,
 * or slides back by itself.
 */
#include "toolkit/screens/navigation_stage.h"

#include "platform/device/device.h"
#include "toolkit/motion/animation.h"
#include "toolkit/screens/navigation_bar.h"
#include "toolkit/touch/gestures.h"
#include "toolkit/view/host_view.h"

namespace {

// The part of its width by which a covered screen has moved aside.
constexpr double parallax = 0.3;
// A swipe goes back when it would pass the middle within this time.
constexpr double coastSeconds = 0.25;
constexpr Timing slideTiming{.seconds = NavigationController::slideSeconds, .curve = Curve::EaseOut};

}  // namespace

NavigationStage::NavigationStage(QRectF frame, NavigationController* controller)
    : View(frame), controller_(controller) {
    setAutoresizing(FlexibleSize);
    container_ = addSubview(make<View>(bounds()));
    container_->setAutoresizing(FlexibleSize);
    container_->setClips(true);
    bar_ = addSubview(make<NavigationBar>(QRectF(0, 0, width(), NavigationBar::barHeight)));

    const Action follow(this, &NavigationStage::followSwipe);
    fullScreenBack_ = container_->addRecognizer(make<Pan>(follow));
    edgeBack_ = container_->addRecognizer(make<EdgePan>(Edge::Left, follow));
    rightEdgeBack_ = container_->addRecognizer(make<EdgePan>(Edge::Right, follow));
    for (const Ref<Recognizer>& swipe : container_->recognizers()) swipe->setDelegate(this);
}

bool NavigationStage::showsBarFor(const Ref<ViewController>& screen) const {
    return screen && controller_ && !controller_->barHidden_ && !screen->hidesSystemBar();
}

// In a sheet the status bar is not in the way.
double NavigationStage::barTop() {
    // With a status bar 20 high and the stage at y 5 on the screen, the bar starts at 15; from y
    // 20 downwards it starts at 0.
    return std::max(0.0, Device::current().statusBarHeight() - std::max(0.0, toScreen({}, this).y()));
}

void NavigationStage::arrange() {
    if (!controller_) return;
    const bool showsBar = showsBarFor(controller_->top());
    bar_->setHidden(!showsBar);
    bar_->setFrame({0, showsBar ? barTop() : -NavigationBar::barHeight, width(), NavigationBar::barHeight});
    for (const Ref<View>& view : container_->subviews()) {
        if (view == shade_) continue;
        // Each view goes by its own screen, so during a move one may start below the bar and the
        // other at the top.
        const double top = showsBarFor(view->controller()) ? barTop() + NavigationBar::barHeight : 0;
        // x stays as it is, because a layout may come in the middle of a move.
        view->setFrame({view->x(), top, width(), height() - top});
    }
}

void NavigationStage::place(const Ref<ViewController>& screen, bool isAbove) {
    const Ref<View> view = screen->view();
    // A view that is already here keeps its x and its order, whatever `isAbove` says.
    if (view->superview() == container_) return arrange();
    view->setX(0);
    container_->addSubview(view);
    if (!isAbove) container_->sendToBack(view);
    arrange();
}

double NavigationStage::leavingSide() const {
    return direction() == Direction::RightToLeft ? -1 : 1;
}

// The left edge goes back in every language, and the screen follows the finger.
double NavigationStage::leavingSide(const Recognizer& swipe) const {
    return edgeBack_ == &swipe ? 1 : leavingSide();
}

void NavigationStage::beginMoving(const Ref<View>& lower, const Ref<View>& upper, double side) {
    lower_ = lower;
    upper_ = upper;
    side_ = side;
    // Each move gets a shade of its own, by which endSwipe() tells one move from the next.
    shade_ = make<View>(bounds());
    shade_->setBackground(QColor(0, 0, 0, 40));
    container_->insertBelow(shade_, upper);
    setUserInteraction(false);
}

void NavigationStage::showUncovered(double part) {
    // With width 320, side 1 and part 0.25, the upper view stands at 80, the lower one at -72, and
    // the shade has alpha 0.75.
    upper_->setX(side_ * width() * part);
    lower_->setX(-side_ * width() * parallax * (1 - part));
    shade_->setAlpha(1 - part);
}

void NavigationStage::slide(const Ref<View>& lower, const Ref<View>& upper, bool isPush, Callback<> done) {
    // After a swipe the move has already begun: the two views passed in are not looked at, and the
    // animation starts from the present positions.
    if (!upper_) {
        beginMoving(lower, upper, leavingSide());
        Animation::without([&] { showUncovered(isPush ? 1 : 0); });
    }
    animate(
        slideTiming, [&] { showUncovered(isPush ? 0 : 1); }, done);
}

void NavigationStage::rest(const Ref<View>& staying) {
    // The fields are emptied first, so upper_ no longer reports a move while the views go back to
    // 0.
    for (const Ref<View>& view : {std::exchange(lower_, nullptr), std::exchange(upper_, nullptr)}) {
        if (!view) continue;
        removeAnimations(view);
        Animation::without([&] { view->setX(0); });
    }
    // Touches come back just when a move had turned them off. The shade's view leaves in the loop
    // below, like everything but `staying`; with null the container ends up empty.
    if (std::exchange(shade_, nullptr)) setUserInteraction(true);
    for (const Ref<View>& view : container_->subviews())
        if (view != staying) view->removeFromSuperview();
}

// A web page has sliders and carousels of its own, so it leaves only the edges.
bool NavigationStage::shouldReceiveTouch(Recognizer& recognizer, const Touch& touch) {
    if (rightEdgeBack_ == &recognizer) return direction() == Direction::RightToLeft;
    if (edgeBack_ == &recognizer) return bool(controller_);
    return controller_ && controller_->fullScreenBack() && !touch.view().as<HostView>();
}

bool NavigationStage::shouldBegin(Recognizer& recognizer) {
    const QPointF way = static_cast<Pan&>(recognizer).translation();
    // With side 1 a way of (10, 4) begins a swipe, while (4, 10) is too steep and (-10, 0) leads
    // the wrong way.
    return way.x() * leavingSide(recognizer) > std::abs(way.y()) && controller_ && controller_->backViewController();
}

// The screens hear nothing until the finger has decided: a swipe that is given up changes nothing for them.
void NavigationStage::followSwipe(Recognizer& recognizer) {
    const Ref<NavigationController> controller = controller_.ref();
    if (!controller) return;
    // No swipe starts while a slide is still moving two screens.
    if (recognizer.state() == Recognizer::State::Began && !upper_ && controller->backViewController()) {
        place(controller->backViewController(), false);
        beginMoving(controller->backViewController()->view(), controller->top()->view(), leavingSide(recognizer));
        isSwiping_ = true;
    }
    // Reports of a swipe that started no move, or whose move was cancelled, end here.
    if (!isSwiping_) return;

    const Pan& pan = static_cast<Pan&>(recognizer);
    // Positive towards the leaving side, whichever that is.
    const double way = pan.translation().x() * side_;
    showUncovered(std::clamp(way / width(), 0.0, 1.0));
    if (pan.isRunning()) return;
    // At width 320, letting go at 100 with speed 300 gives 175, which is past 160 and goes back;
    // 200 with speed -200 gives 150 and does not.
    endSwipe(pan.state() == Recognizer::State::Ended && way + pan.velocity().x() * side_ * coastSeconds > width() / 2);
}

void NavigationStage::endSwipe(bool goesBack) {
    if (goesBack && controller_->top()->mayGoBack()) {
        // Cleared before the pop, so that a cancelSwipe() on the way leaves the move alone.
        isSwiping_ = false;
        controller_->pop(true);
        return;
    }
    // The slide may end after another move has begun. Holding the old shade makes the comparison
    // reliable.
    const auto restUnlessTakenOver = [this, shade = shade_] {
        if (shade == shade_) cancelSwipe();
    };
    slide(lower_, upper_, true, {this, restUnlessTakenOver});
}

void NavigationStage::cancelSwipe() {
    // The copy is needed: rest() empties upper_, and a reference to it would be null when the
    // views are compared with it.
    if (std::exchange(isSwiping_, false)) rest(Ref<View>(upper_));
}
