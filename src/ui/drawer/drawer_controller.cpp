/*
 * Slides a centre screen aside to uncover a pane on its left or right. Opening, closing and the
 * full swap of the centre refuse to start while isAnimating_ is set. They begin the pane's
 * appearance, shift the centre through move(), and end that appearance in the completion. Opening
 * and closing set openSide_ only there, so code that needs the side during a movement reads it off
 * the centre's x with sideUncoveredAt().
 */
#include "ui/drawer/drawer_controller.h"

#include <QPainterPath>

#include "app/core/app_envs.h"
#include "app/core/app_state.h"
#include "app/core/i_context.h"
#include "app/core/notify.h"
#include "platform/core/journal.h"
#include "platform/core/notifications.h"
#include "platform/core/ratio.h"
#include "platform/device/device.h"
#include "toolkit/screens/navigation_controller.h"
#include "toolkit/touch/gestures.h"
#include "toolkit/window/status_bar.h"
#include "ui/base/kelb_view_controller.h"
#include "ui/drawer/drawer_center_container_view.h"

namespace {

using Screen = Ref<ViewController>;

constexpr double shortestSeconds = 0.15;
constexpr double statusStripHeight = 20;

// Nothing for a move without animation.
std::optional<Timing> timingOf(bool animated, double distance, double velocity, Curve curve = Curve::EaseInOut) {
    if (!animated) return std::nullopt;
    // At 600 points a second, 300 points take 0.5 seconds; 30 points would take 0.05 and are
    // stretched to 0.15.
    return Timing{.seconds = std::max(ratio(std::abs(distance), velocity, 0), shortestSeconds), .curve = curve};
}

}  // namespace

Ref<DrawerController> ViewController::drawerController() const {
    return ancestor<DrawerController>();
}

DrawerController::DrawerController(const Screen& center, const Screen& left, const Screen& right)
    : center_(center), left_{left}, right_{right} {}

DrawerController::~DrawerController() = default;

void DrawerController::init() {
    ViewController::init();
    // Loads the view and with it the containers, into which the setters below put the screens.
    view();
    // The constructor only stored the screens. The members are emptied first, or
    // setCenterViewController() would take the centre for already set and return without adding
    // it.
    const Screen center = std::exchange(center_, nullptr);
    const Screen left = std::exchange(left_.screen, nullptr);
    const Screen right = std::exchange(right_.screen, nullptr);
    setCenterViewController(center);
    setPane(DrawerSide::Left, left);
    setPane(DrawerSide::Right, right);
}

void DrawerController::viewDidLoad() {
    view()->setBackground(Qt::black);
    childContainer_ = view()->addSubview(make<View>(view()->bounds()));
    childContainer_->setAutoresizing(FlexibleSize);
    centerContainer_ = childContainer_->addSubview(make<DrawerCenterContainerView>(view()->bounds()));
    centerContainer_->setAutoresizing(FlexibleSize);
    // Added after childContainer_, so it lies above the centre and the panes.
    statusStrip_ = view()->addSubview(make<View>(QRectF(0, 0, view()->width(), statusStripHeight)));
    statusStrip_->setAutoresizing(FlexibleWidth);
    statusStrip_->setBackground(Qt::black);
    statusStrip_->setHidden(true);

    setupGestureRecognizers();
}

void DrawerController::setupGestureRecognizers() {
    view()->addRecognizer(make<Pan>(View::Action(this, &DrawerController::panGestureCallback)))->setDelegate(this);
    view()->addRecognizer(make<Tap>(View::Action(this, &DrawerController::tapGestureCallback)))->setDelegate(this);
}

void DrawerController::openDrawerSide(DrawerSide side, bool animated, const Completion& completion) {
    openDrawerSide(side, animated, animationVelocity, Curve::EaseInOut, completion);
}

void DrawerController::openDrawerSide(DrawerSide side, bool animated, double velocity, Curve curve,
                                      const Completion& completion) {
    // A side without a pane cannot open. The completion then gets false at once, and no
    // notification is posted.
    if (isAnimating_ || !sideDrawerViewControllerForSide(side)) return completion(false);
    setAnimating(animated);
    // A side that already counts as open has had its appearance, so it is only moved back to its
    // full width.
    if (side != openSide_) preparePane(side, animated);

    const double target = openingDirection(side) * maximumWidth(side);
    const auto slide = [&] {
        StatusBar::update();
        centerContainer_->setX(target);
        updateDrawerVisualStateForDrawerSide(side, 1);
    };
    move(timingOf(animated, target - centerContainer_->x(), velocity, curve), slide, [=, this](bool finished) {
        // Ends the appearance begun by preparePane(). It has to come before setOpenSide(), after
        // which the comparison could no longer tell a newly opened side.
        if (side != openSide_) endPaneAppearance(side);
        setOpenSide(side);
        resetDrawerVisualStateForDrawerSide(side);
        // Unlocked before the completion runs, so that this can start another movement without
        // being refused.
        setAnimating(false);
        completion(finished);
        Notifications::post(Notify::drawerSideChange, side == DrawerSide::Left ? "1" : "2");
    });
}

void DrawerController::closeDrawerAnimated(bool animated, const Completion& completion) {
    closeDrawerAnimated(animated, animationVelocity, Curve::EaseInOut, completion);
}

void DrawerController::closeDrawerAnimated(bool animated, double velocity, Curve curve, const Completion& completion) {
    if (isAnimating_) return completion(false);
    setAnimating(animated);
    // Taken from where the centre stands, since openSide_ lags behind a movement.
    const DrawerSide side = sideUncoveredAt(centerContainer_->x());
    // Gives the pane the look that fits the centre's present position, so that the animation
    // starts from there.
    updateDrawerVisualStateForDrawerSide(side, visiblePart(side));
    beginPaneAppearance(side, false, animated);

    const auto slide = [&] {
        StatusBar::update();
        centerContainer_->setFrame(childContainer_->bounds());
        updateDrawerVisualStateForDrawerSide(side, 0);
    };
    move(timingOf(animated, centerContainer_->x(), velocity, curve), slide, [=, this](bool finished) {
        finishClosing(side);
        completion(finished);
    });
}

void DrawerController::finishClosing(DrawerSide side) {
    // The pane ends its disappearance before setOpenSide() hides its view.
    endPaneAppearance(side);
    setOpenSide(DrawerSide::None);
    resetDrawerVisualStateForDrawerSide(side);
    setAnimating(false);
}

void DrawerController::toggleDrawerSide(DrawerSide side, bool animated, const Completion& completion) {
    if (openSide_ == DrawerSide::None) return openDrawerSide(side, animated, completion);
    if (openSide_ == side) return closeDrawerAnimated(animated, completion);
    // While the other side is open nothing moves; that one must be closed first.
    completion(false);
}

// The drawer stays until `then` has run, also when the window takes another root meanwhile.
void DrawerController::move(const std::optional<Timing>& timing, const Callback<>& changes, const Completion& then) {
    const Ref<DrawerController> self = this;
    // The callers' changes capture local variables by reference, so they have to run before
    // animate() returns. The completions capture copies and may run later.
    if (timing) return animate(*timing, changes, [self, then](bool finished) { then(finished); });
    // Without a timing, the changes and the completion have both run by the time move() returns,
    // and the move counts as finished.
    changes();
    then(true);
}

void DrawerController::setOpenSide(DrawerSide side) {
    if (std::exchange(openSide_, side) == side) return;
    centerContainer_->openSide = side;
    // The panes are hidden only once the drawer is closed. While one side is open, preparePane()
    // has already hidden the other.
    if (side == DrawerSide::None)
        for (const Ref<View>& view : {paneView(DrawerSide::Left), paneView(DrawerSide::Right)})
            if (view) view->setHidden(true);
    StatusBar::update();
}

void DrawerController::setAnimating(bool animating) {
    isAnimating_ = animating;
    updateInteraction();
}

void DrawerController::updateInteraction() {
    // Both locks are weighed together, so that the end of an animation does not free touches that
    // panStartX_ still holds back, or the other way round.
    view()->setUserInteraction(!isAnimating_ && !panStartX_);
}

void DrawerController::setCenterViewController(const Screen& center, bool animated) {
    const Screen fresh = center;
    if (fresh == center_) return;
    // `old` keeps the screen alive while its removal has didRemoveChild() clear center_.
    if (const Screen old = center_) old->removeFromParent();
    center_ = fresh;
    if (!fresh) return;
    fresh->view()->setFrame(centerContainer_->bounds());
    fresh->view()->setAutoresizing(FlexibleSize);
    addChild(fresh, centerContainer_);
    updateShadow();
    // With animation the caller begins and ends the appearance itself. While the drawer is not
    // shown, viewWillAppear() passes it on later.
    if (animated || !isShown()) return;
    fresh->beginAppearance(true, false);
    fresh->endAppearance();
}

void DrawerController::setCenterViewControllerWithCloseAnimation(const Screen& center, bool animated,
                                                                 const Completion& completion) {
    // With no side open there is nothing to close, so the swap is immediate. Without animation
    // only the centre is swapped, and an open side stays open.
    animated = animated && openSide_ != DrawerSide::None;
    setCenterViewController(center, animated);
    if (!animated) return completion(true);
    updateDrawerVisualStateForDrawerSide(openSide_, 1);
    // Ended in the completion below. That one also runs, with false, when closing is refused, so
    // begin and end stay paired.
    if (center_) center_->beginAppearance(isShown(), true);
    closeDrawerAnimated(true, [this, completion](bool finished) {
        if (center_) center_->endAppearance();
        completion(finished);
    });
}

void DrawerController::setCenterViewControllerWithFullCloseAnimation(const Screen& center, bool animated,
                                                                     const Completion& completion) {
    if (!animated || openSide_ == DrawerSide::None) {
        setCenterViewController(center);
        return openSide_ == DrawerSide::None ? completion(true) : closeDrawerAnimated(false, completion);
    }
    if (isAnimating_) return completion(false);
    setAnimating(true);
    if (center_ && center != center_) center_->beginAppearance(false, true);
    // Just past the edge: in a container 375 wide, an open left side sends the centre to 375,
    // while the pane widens to fill the container.
    const double outside = openingDirection(openSide_) * childContainer_->width();
    const auto slideOut = [&] {
        centerContainer_->setX(outside);
        if (const Ref<View> view = paneView(openSide_)) view->setFrame(childContainer_->bounds());
    };
    // The second half follows even if the first was cut short. Otherwise isAnimating_ would stay
    // set and every later movement would be refused.
    move(timingOf(true, outside - centerContainer_->x(), animationVelocity), slideOut,
         [=, this] { bringInCenter(center, completion); });
}

void DrawerController::bringInCenter(const Screen& center, const Completion& completion) {
    // Kept, because finishClosing() sets openSide_ to None while placePane() still needs the side
    // afterwards.
    const DrawerSide side = openSide_;
    setCenterViewController(center, true);
    updateDrawerVisualStateForDrawerSide(side, 1);
    if (center_) center_->beginAppearance(isShown(), true);
    beginPaneAppearance(side, false, true);

    std::optional<Timing> timing = timingOf(true, childContainer_->width(), animationVelocity);
    // Safe to dereference, as timingOf() returns a value whenever `animated` is true.
    timing->delay = 0.1;
    const auto slideIn = [&] {
        centerContainer_->setFrame(childContainer_->bounds());
        updateDrawerVisualStateForDrawerSide(side, 0);
    };
    move(timing, slideIn, [=, this](bool finished) {
        if (center_) center_->endAppearance();
        finishClosing(side);
        // Takes the pane back from the full width it got while the old centre slid out.
        placePane(side);
        completion(finished);
    });
}

Screen DrawerController::childViewControllerForSide(DrawerSide side) const {
    // None stands for the centre here, but for no screen at all in
    // sideDrawerViewControllerForSide().
    return side == DrawerSide::None ? center_ : sideDrawerViewControllerForSide(side);
}

Screen DrawerController::sideDrawerViewControllerForSide(DrawerSide side) const {
    if (side == DrawerSide::None) return nullptr;
    return side == DrawerSide::Left ? left_.screen : right_.screen;
}

Ref<View> DrawerController::paneView(DrawerSide side) const {
    const Screen screen = sideDrawerViewControllerForSide(side);
    return screen ? screen->view() : nullptr;
}

void DrawerController::setPane(DrawerSide side, const Screen& screen) {
    // Copied first: if `screen` refers to the pane's own member, removing the old screen empties
    // that in didRemoveChild().
    const Screen fresh = screen;
    if (const Screen old = pane(side).screen) old->removeFromParent();
    // Null just takes the old pane away.
    if (!fresh) return;
    addChild(fresh);
    pane(side).screen = fresh;

    const Ref<View> view = fresh->view();
    // At index 0 the pane lies beneath centerContainer_, which slides off it.
    childContainer_->insertSubview(view, 0);
    view->setHidden(side != openSide_);
    // The margin towards the other side is the flexible one, so the pane keeps to its own edge
    // when the container changes its width.
    view->setAutoresizing(FlexibleHeight | (side == DrawerSide::Left ? FlexibleRight : FlexibleLeft));
    placePane(side);
    // A pane put in on the open side is seen at once and needs its appearance now; otherwise
    // preparePane() begins it at the next opening.
    if (side != openSide_) return;
    beginPaneAppearance(side, true, false);
    endPaneAppearance(side);
}

void DrawerController::didRemoveChild(const Screen& child) {
    // Whatever way a child is removed, no member goes on holding it, and its side counts as having
    // no pane.
    for (Screen* held : {&center_, &left_.screen, &right_.screen})
        if (*held == child) *held = nullptr;
}

void DrawerController::placePane(DrawerSide side) {
    if (const Screen screen = sideDrawerViewControllerForSide(side))
        screen->view()->setFrame(visibleDrawerFrame(screen));
}

// Puts the other pane away and has this one begin to appear, still wholly covered.
void DrawerController::preparePane(DrawerSide side, bool animated) {
    stopBounce();
    const DrawerSide other = oppositeSide(side);
    // Begun and ended in one go, because the other pane is hidden without a movement.
    beginPaneAppearance(other, false, false);
    endPaneAppearance(other);
    if (const Ref<View> view = paneView(other)) view->setHidden(true);

    if (const Ref<View> view = paneView(side)) view->setHidden(false);
    resetDrawerVisualStateForDrawerSide(side);
    placePane(side);
    updateDrawerVisualStateForDrawerSide(side, 0);
    beginPaneAppearance(side, true, animated);
}

void DrawerController::beginPaneAppearance(DrawerSide side, bool shown, bool animated) {
    // While the drawer itself is off the screen, a pane is not told that it appears. A side
    // without a pane, None included, is skipped.
    if (const Screen screen = sideDrawerViewControllerForSide(side))
        screen->beginAppearance(shown && isShown(), animated);
}

void DrawerController::endPaneAppearance(DrawerSide side) {
    if (const Screen screen = sideDrawerViewControllerForSide(side)) screen->endAppearance();
}

double DrawerController::maximumWidth(DrawerSide side) const {
    if (!sideDrawerViewControllerForSide(side)) return 0;
    return side == DrawerSide::Left ? left_.width : right_.width;
}

void DrawerController::setMaximumLeftDrawerWidth(double width, bool animated, const Completion& completion) {
    setMaximumWidth(DrawerSide::Left, width, animated, completion);
}

void DrawerController::setMaximumRightDrawerWidth(double width, bool animated, const Completion& completion) {
    setMaximumWidth(DrawerSide::Right, width, animated, completion);
}

void DrawerController::setMaximumWidth(DrawerSide side, double width, bool animated, const Completion& completion) {
    // Going from 280 to 300 is a change of 20, the distance from which the duration is worked out.
    const double change = width - std::exchange(pane(side).width, width);
    // A side that is closing still counts as open, but the centre has already left it.
    const bool isUncovered = side == sideUncoveredAt(centerContainer_->x());
    const auto resize = [&] {
        if (isUncovered) centerContainer_->setX(openingDirection(side) * width);
        placePane(side);
    };
    // The centre moves along only when this pane is uncovered; a covered one takes its new width
    // without animation.
    move(timingOf(animated && isUncovered, change, animationVelocity), resize, completion);
}

double DrawerController::visibleWidth(DrawerSide side) const {
    // The direction makes the width positive for the side that is uncovered. For the opposite side
    // the product is negative and becomes 0.
    return std::max(0.0, openingDirection(side) * centerContainer_->x());
}

double DrawerController::visiblePart(DrawerSide side) const {
    // 140 points of a pane 280 wide give 0.5.
    return ratio(visibleWidth(side), maximumWidth(side), 0);
}

QRectF DrawerController::visibleDrawerFrame(const Screen& screen) {
    if (!screen) return {};
    const auto standsIn = [&](const Pane& pane) {
        // A screen at the top level of a pane, or inside the navigation controller that is the
        // pane, gets that pane's frame.
        return pane.screen && (pane.screen == screen || pane.screen == screen->navigationController());
    };
    if (standsIn(left_)) return {0, 0, left_.width, view()->height()};
    // In a view 375 wide, a right pane of 280 starts at 95.
    if (standsIn(right_)) return {view()->width() - right_.width, 0, right_.width, view()->height()};
    // The centre, like any screen outside the panes, gets an empty rectangle.
    return {};
}

DrawerCenterInteraction DrawerController::centerHiddenInteractionMode() const {
    return centerContainer_->centerInteractionMode;
}

void DrawerController::setCenterHiddenInteractionMode(DrawerCenterInteraction mode) {
    centerContainer_->centerInteractionMode = mode;
}

bool DrawerController::showsStatusBarBackgroundView() const {
    return !statusStrip_->hidden();
}

void DrawerController::setShowsStatusBarBackgroundView(bool shows) {
    // Before system 7 the strip stays hidden, whatever is asked for.
    shows = shows && Device::current().isSystemAtLeast("7");
    statusStrip_->setHidden(!shows);
    // Only the top edge moves: a view 667 high leaves the container 647 below the strip, and the
    // bottom stays where it is.
    childContainer_->setFrame(view()->bounds().adjusted(0, shows ? statusStripHeight : 0, 0, 0));
    updateShadow();
}

QColor DrawerController::statusBarViewBackgroundColor() const {
    return statusStrip_->background();
}

void DrawerController::setStatusBarViewBackgroundColor(QColor color) {
    statusStrip_->setBackground(color);
}

// This and the next three methods hand the drawer's own appearance on to the centre and the
// uncovered pane. The "will" methods begin it and the "did" methods end it, so they work in pairs.
void DrawerController::viewWillAppear(bool animated) {
    passOnAppearance(true, animated);
}

void DrawerController::viewDidAppear(bool) {
    updateShadow();
    endPassingOnAppearance();
}

void DrawerController::viewWillDisappear(bool animated) {
    passOnAppearance(false, animated);
}

void DrawerController::viewDidDisappear(bool) {
    endPassingOnAppearance();
}

// Where the centre stands tells the side also while that is still opening or already closing.
void DrawerController::passOnAppearance(bool shown, bool animated) {
    if (center_) center_->beginAppearance(shown, animated);
    beginPaneAppearance(sideUncoveredAt(centerContainer_->x()), shown, animated);
}

void DrawerController::endPassingOnAppearance() {
    if (center_) center_->endAppearance();
    endPaneAppearance(sideUncoveredAt(centerContainer_->x()));
}

void DrawerController::willRotate(bool toLandscape, double seconds) {
    log("The drawer is about to turn");
    for (const Ref<Recognizer>& recognizer : view()->recognizers()) {
        if (!recognizer->isRunning()) continue;
        // Switching the recognizer off and on breaks off its gesture, whose positions belong to
        // the size before the turn.
        recognizer->setEnabled(false);
        recognizer->setEnabled(true);
        resetDrawerVisualStateForDrawerSide(openSide_);
    }
    const Ref<AppEnvs> envs = IContext::getCtx()->envs;
    envs->isLandscape = toLandscape;
    if (toLandscape)
        envs->updateCardColumn4Landscape();
    else
        envs->updateCardColumn4Portrait();
    if (Device::current().isSystemAtLeast("8.0")) StatusBar::setHidden(false);
    ViewController::willRotate(toLandscape, seconds);
}

void DrawerController::willAnimateRotation(bool toLandscape, double seconds) {
    // Read before updateShadow() replaces the path, because the animation starts from the old one.
    // With no shadow or an empty path there is nothing to animate from.
    const QPainterPath before = centerContainer_->shadowPath();
    updateShadow();
    if (showsShadow_ && !before.isEmpty()) animateShadowPath(centerContainer_, "transition", before, {seconds});
    ViewController::willAnimateRotation(toLandscape, seconds);
}

// Only the home screen lays itself out again for the other orientation.
bool DrawerController::mayRotate() const {
    const IContext* ctx = IContext::getCtx();
    // The last condition also guards the next statement, which asks the root stack for its top
    // screen.
    if (!Device::current().isPad() || !ctx->state->isFullyStarted || !ctx->rootNavController) return false;
    const auto top = ctx->rootNavController->top().as<KelbViewController>();
    // A top screen that is no KelbViewController gives null, and the drawer then keeps its
    // orientation.
    return top && top->isHome();
}
