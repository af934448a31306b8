/*
 * Sorts touches on the drawer and turns the admitted ones into movement of the centre. Where a
 * touch lands gives a set of gesture bits, and it passes if that set shares a bit with the open or
 * the close mask, whichever fits openSide_. A pan must then be mostly sideways to begin. While it
 * runs, the centre follows the finger from panStartX_ and openSide_ changes with the side
 * uncovered; when it ends, its velocity or the visible part decides between opening and closing.
 */
#include "app/core/app_state.h"
#include "app/core/i_context.h"
#include "toolkit/screens/navigation_bar.h"
#include "toolkit/screens/navigation_controller.h"
#include "toolkit/touch/gestures.h"
#include "ui/drawer/drawer_center_container_view.h"
#include "ui/drawer/drawer_controller.h"

namespace {

constexpr double edgeWidth = 20;
// At the left edge of the window; it belongs to the swipe back.
constexpr double backSwipeWidth = 30;
// A pan that ends faster goes on in its direction, wherever it is.
constexpr double flickVelocity = 200;
// In points a second: a flick of 250 passes flickVelocity, yet its animation runs at 400.
constexpr double slowestFlickAnimation = 400;

bool isPan(const Recognizer& recognizer) {
    return dynamic_cast<const Pan*>(&recognizer);
}

// No side is not locked, so a drag can still bring the centre back to 0. followPan asks at each
// step, so a change of state takes hold in mid-pan.
bool isLocked(DrawerSide side) {
    const Ref<AppState> state = IContext::getCtx()->state;
    return (side == DrawerSide::Left && state->isDisableLeftMenu) ||
           (side == DrawerSide::Right && state->isDisableRightMenu);
}

// How far the centre follows a finger that is this far past the pane: freely at first, then against resistance.
double overshoot(double pulled, double freeWidth) {
    // Past this stretch the result nears twice its length. With 95 points free it is 7.125; a pull
    // of 120 then gives 7.125 + 112.875 * 7.125 / 166.6, rounded to 12, and no pull gives more
    // than 14.
    const double freely = freeWidth * 0.1f * 0.75;
    if (pulled < freely) return pulled;
    const double rest = pulled - freely;
    return std::round(freely + rest * freely / std::sqrt(rest * rest + 15000));
}

}  // namespace

bool DrawerController::shouldReceiveTouch(Recognizer& recognizer, const Touch& touch) {
    if (openSide_ != DrawerSide::None)
        return possibleCloseGestureModesForGestureRecognizer(recognizer, touch) & closeMask_;
    const auto navigation = center_.as<NavigationController>();
    const bool canGoBack = navigation && navigation->backViewController();
    // This comes before the mask, so even a custom touch is refused here.
    if (touch.location().x() <= backSwipeWidth && (!left_.screen || canGoBack)) return false;
    return possibleOpenGestureModesForGestureRecognizer(recognizer, touch) & openMask_;
}

bool DrawerController::shouldBegin(Recognizer& recognizer) {
    if (!isPan(recognizer)) return true;
    const QPointF way = static_cast<Pan&>(recognizer).translation();
    // A tie fails: 10 across and 10 down does not begin, 11 across does.
    return !isAnimating_ && std::abs(way.x()) > std::abs(way.y());
}

bool DrawerController::shouldRunTogether(Recognizer&, Recognizer&) {
    return shouldAllowMultipleGestureRecognizers;
}

int DrawerController::possibleOpenGestureModesForGestureRecognizer(Recognizer& recognizer, const Touch& touch) {
    const QPointF point = touch.location(childContainer_);
    // The mask is tested first, so gestureShouldRecognizeTouch is called only when custom touches
    // are enabled.
    const int custom = (openMask_ & OpenByCustomTouch) && admitsCustomTouch(recognizer, touch) ? OpenByCustomTouch : 0;
    if (!isPan(recognizer)) return custom;
    if (isPointContainedWithinNavigationRect(point)) return custom | OpenByPanOnBar;
    if (!isPointContainedWithinCenterViewContentRect(point)) return custom;
    const bool isAtPane = (left_.screen && isPointContainedWithinLeftBezelRect(point)) ||
                          (right_.screen && isPointContainedWithRightBezelRect(point));
    // The edge bit joins the centre bit. With a left pane, a pan at x 10 gives 4 | 8 = 12 and
    // passes a mask with either; away from both edges it gives 4, which OpenByPanAtEdge alone
    // refuses.
    return custom | OpenByPanOnCenter | (isAtPane ? OpenByPanAtEdge : 0);
}

int DrawerController::possibleCloseGestureModesForGestureRecognizer(Recognizer& recognizer, const Touch& touch) {
    const QPointF point = touch.location(childContainer_);
    const bool pans = isPan(recognizer);
    const int custom =
        (closeMask_ & CloseByCustomTouch) && admitsCustomTouch(recognizer, touch) ? CloseByCustomTouch : 0;
    if (isPointContainedWithinNavigationRect(point)) return custom | (pans ? CloseByPanOnBar : CloseByTapOnBar);
    // A tap outside the centre yields no bit but the custom one, so by itself it does not close
    // the drawer.
    if (!isPointContainedWithinCenterViewContentRect(point)) return custom | (pans ? CloseByPanOnPane : 0);
    if (!pans) return custom | CloseByTapOnCenter;
    // The centre has slid away from the open pane, so the edge it can be dragged back from is the
    // one opposite that pane.
    const bool isAtFarEdge = openSide_ == DrawerSide::Left ? isPointContainedWithRightBezelRect(point)
                                                           : isPointContainedWithinLeftBezelRect(point);
    return custom | CloseByPanOnCenter | (isAtFarEdge ? CloseByPanAtEdge : 0);
}

bool DrawerController::admitsCustomTouch(Recognizer& recognizer, const Touch& touch) {
    return gestureShouldRecognizeTouch(*this, recognizer, touch);
}

bool DrawerController::isPointContainedWithinNavigationRect(QPointF point) const {
    const auto navigation = center_.as<NavigationController>();
    if (!navigation) return false;
    const Ref<View> bar = navigation->navigationBar();
    return (bar->convert(bar->bounds(), childContainer_) & childContainer_->bounds()).contains(point);
}

bool DrawerController::isPointContainedWithinCenterViewContentRect(QPointF point) const {
    return (centerContainer_->frame() & childContainer_->bounds()).contains(point) &&
           !isPointContainedWithinNavigationRect(point);
}

bool DrawerController::isPointContainedWithinLeftBezelRect(QPointF point) const {
    return point.x() < edgeWidth;
}

bool DrawerController::isPointContainedWithRightBezelRect(QPointF point) const {
    return childContainer_->width() - point.x() < edgeWidth;
}

void DrawerController::tapGestureCallback(Recognizer& tap) {
    // A custom tap admitted while no side is open ends here without a call to gestureCompletion.
    if (openSide_ != DrawerSide::None && !isAnimating_) closeDrawerAnimated(true, afterGesture(tap));
}

void DrawerController::panGestureCallback(Recognizer& recognizer) {
    const Pan& pan = static_cast<Pan&>(recognizer);
    if (pan.state() == Recognizer::State::Began) panStartX_ = centerContainer_->x();
    // Without a recorded start there is nothing to measure from. The last event clears it, so
    // later ones do nothing until the next Began.
    if (!panStartX_) return;
    if (!pan.isRunning()) panStartX_.reset();
    updateInteraction();
    if (pan.isRunning())
        followPan(pan);
    else
        finishAnimationForPanGestureWithXVelocity(pan.velocity(childContainer_).x(), afterGesture(recognizer));
}

void DrawerController::followPan(const Pan& pan) {
    // Measured from the start and the whole translation, not step by step, so rounding errors do
    // not add up.
    const double x = std::round(roundedOriginXForDrawerConstriants(*panStartX_ + pan.translation(childContainer_).x()));
    const DrawerSide side = sideUncoveredAt(x);
    if (isAnimating_ || isLocked(side)) return;
    // Also true when the centre returns to 0, where side is None. The old pane's disappearance is
    // ended before the new pane is prepared, so the two do not overlap.
    if (side != openSide_) {
        beginPaneAppearance(openSide_, false, false);
        endPaneAppearance(openSide_);
        preparePane(side, false);
        endPaneAppearance(side);
        setOpenSide(side);
    }
    centerContainer_->setX(x);
    updateDrawerVisualStateForDrawerSide(side, visiblePart(side));
}

void DrawerController::finishAnimationForPanGestureWithXVelocity(double velocity, const Completion& completion) {
    const DrawerSide side = openSide_;
    if (side == DrawerSide::None) return completion(false);
    // Positive when the movement uncovers more of the pane. With the right side open, -500 gives
    // 500 and opens at that speed; 250 gives -250 and closes at 400.
    const double opening = openingDirection(side) * velocity;
    const double speed = std::max(std::abs(velocity), slowestFlickAnimation);
    if (opening > flickVelocity) return openDrawerSide(side, true, speed, Curve::EaseOut, completion);
    if (opening < -flickVelocity) return closeDrawerAnimated(true, speed, Curve::EaseOut, completion);
    if (visiblePart(side) < 0.5) return closeDrawerAnimated(true, completion);
    openDrawerSide(side, true, completion);
}

double DrawerController::roundedOriginXForDrawerConstriants(double wanted) const {
    const DrawerSide side = sideUncoveredAt(wanted);
    const double limit = maximumWidth(side);
    // With a left pane of 280 and a centre 375 wide, a wanted 400 is 120 too far and yields 280 +
    // 12 = 292. A side without a pane has limit 0 and no stretch, so the centre stays at 0.
    const double pulled = std::abs(wanted) - limit;
    if (pulled <= 0) return wanted;
    const bool stretches = shouldStretchDrawer && paneView(side);
    return openingDirection(side) * (limit + (stretches ? overshoot(pulled, centerContainer_->width() - limit) : 0));
}

DrawerController::Completion DrawerController::afterGesture(Recognizer& recognizer) {
    // The held reference keeps the recognizer alive until the callback has run.
    return {this, [this, held = Ref<Recognizer>(&recognizer)] { gestureCompletion(*this, *held); }};
}
