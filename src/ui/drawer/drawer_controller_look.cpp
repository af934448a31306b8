/*
 * Draws what surrounds the centre's movement: its shadow, the pane's transform for the part in
 * sight, and a bounce that hints at a pane. A custom drawerVisualState replaces the built-in
 * stretching altogether; the bounce uses the same path to show its pane as if fully open.
 */
#include <QPainterPath>

#include "ui/drawer/drawer_center_container_view.h"
#include "ui/drawer/drawer_controller.h"

namespace {

constexpr auto bounceKey = "bouncing";
// In 128ths of the distance: one leap and two smaller ones.
constexpr int bounceSteps[] = {0,  32, 60, 83, 100, 114, 124, 128, 128, 124, 114, 100, 83, 60, 32, 0,
                               24, 42, 54, 62, 64,  62,  54,  42,  24,  0,   18,  28,  32, 28, 18, 0};

}  // namespace

void DrawerController::setShowsShadow(bool shows) {
    showsShadow_ = shows;
    updateShadow();
}

void DrawerController::updateShadow() {
    // Clipping is on only without a shadow, since a shadow falls outside the bounds. The path is
    // taken from the present bounds, so a change of the centre's size calls for another run.
    centerContainer_->setClips(!showsShadow_);
    centerContainer_->setShadow(showsShadow_ ? Shadow{.radius = 3, .opacity = 0.6} : Shadow{.radius = 0});
    QPainterPath path;
    if (showsShadow_) path.addRect(centerContainer_->bounds());
    if (path != centerContainer_->shadowPath()) centerContainer_->setShadowPath(path);
}

DrawerController::VisualState DrawerController::parallaxVisualState(double factor) {
    return [factor](DrawerController& drawer, DrawerSide side, double visible) {
        if (visible > 1) return drawer.applyOvershootScaleTransformForDrawerSide(side, visible);
        const Ref<View> view = drawer.paneView(side);
        if (!view) return;
        const double width = std::max(drawer.maximumWidth(side), drawer.visibleWidth(side));
        // For a left pane of 280 and factor 2, half in sight gives 280 * -0.5 / 2 = -70, and
        // wholly in sight gives 0. The factor must not be 0.
        view->setTransform(Transform::shifted(openingDirection(side) * width * (visible - 1) / factor, 0));
    };
}

// Without a custom state, parts below 1 are raised to 1, which leaves the pane unscaled and
// unshifted. A custom state gets them as they are, above 1 too.
void DrawerController::updateDrawerVisualStateForDrawerSide(DrawerSide side, double visible) {
    if (drawerVisualState)
        drawerVisualState(*this, side, visible);
    else if (shouldStretchDrawer)
        applyOvershootScaleTransformForDrawerSide(side, std::max(visible, 1.0));
}

// The pane's outer edge stays where it is; its inner one follows the centre.
void DrawerController::applyOvershootScaleTransformForDrawerSide(DrawerSide side, double visible) {
    // At 1.1 a left pane of 280 grows by 28, 14 on each side of its middle; the shift of 14 puts
    // the outer edge back. This relies on an anchor in the middle.
    if (const Ref<View> view = paneView(side))
        view->setTransform(
            {.scaleX = visible, .shiftX = openingDirection(side) * (visible - 1) * maximumWidth(side) / 2});
}

// Undoes what a visual state may have left on the view; anything beyond anchor, transform and
// alpha stays.
void DrawerController::resetDrawerVisualStateForDrawerSide(DrawerSide side) {
    const Ref<View> view = paneView(side);
    if (!view) return;
    view->setAnchor({0.5, 0.5});
    view->setTransform({});
    view->setAlpha(1);
}

void DrawerController::bouncePreviewForDrawerSide(DrawerSide side, const Completion& completion) {
    bouncePreviewForDrawerSide(side, 50, completion);
}

void DrawerController::bouncePreviewForDrawerSide(DrawerSide side, double distance, const Completion& completion) {
    // Refused requests still hear no, so a caller waiting for the completion is not left hanging.
    if (isAnimating_ || openSide_ != DrawerSide::None || !paneView(side)) return completion(false);
    preparePane(side, true);
    updateDrawerVisualStateForDrawerSide(side, 1);

    QList<double> places;
    for (const int step : bounceSteps)
        places.append(centerContainer_->bounds().center().x() + openingDirection(side) * distance * step / 128);
    // The pane's appearance ends first; then, if the centre's frame does not uncover it, it is
    // told that it disappears, so that its calls stay paired.
    const auto land = [=, this] {
        endPaneAppearance(side);
        // The customer may have opened that side meanwhile.
        if (side != sideUncoveredAt(centerContainer_->x())) beginPaneAppearance(side, false, false);
        endPaneAppearance(side);
        completion(true);
    };
    keyframes(centerContainer_, bounceKey, Keyframes::x(places, 0.8), {this, land});
}

// While it bounces the centre is drawn at the bounce's place, wherever its frame has gone.
void DrawerController::stopBounce() {
    // Must use the key under which the bounce was started.
    removeAnimation(centerContainer_, bounceKey);
}
