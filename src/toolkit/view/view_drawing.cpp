/*
 * Keeps the placement of each view, meaning its pixel-aligned position, drawn area and child
 * order, and renders a view to an image on request. A change marks the view stale and climbs
 * through the parents to the root, which asks the screen for an update if it is on screen. Nothing
 * is worked out at that point: placement() recomputes a stale view when it is next read and asks
 * the children on the way, so extents and holdsHost flow upwards.
 */
#include "platform/device/device.h"
#include "toolkit/motion/animator.h"
#include "toolkit/view/shadow_picture.h"
#include "toolkit/view/view_painter.h"
#include "toolkit/view/view_state.h"
#include "toolkit/window/phone_screen.h"

namespace {

// Whole pixels keep lines sharp, and let a kept picture be copied instead of filtered.
void snapToPixels(Look& look) {
    const double scale = Device::current().drawingScale();
    const auto snap = [scale](double value) { return std::floor(value * scale + 0.5) / scale; };
    // Both edges are rounded and the length is their difference, so views that touch still touch
    // afterwards. At scale 2 a span from 10.3 to 20.4 gets the edges 10.5 and 20.5; one from 10.1
    // to 10.2 would vanish and is given one pixel, 0.5.
    const auto length = [&](double from, double to) {
        return to > from ? std::max(snap(to) - snap(from), 1 / scale) : 0;
    };
    const QRectF frame = look.frame.normalized();
    look.frame = {snap(frame.x()), snap(frame.y()), length(frame.left(), frame.right()),
                  length(frame.top(), frame.bottom())};
    look.offset = {snap(look.offset.x()), snap(look.offset.y())};
    look.transform.shiftX = snap(look.transform.shiftX);
    look.transform.shiftY = snap(look.transform.shiftY);
}

bool isFinite(const QRectF& rect) {
    // One infinite or NaN part makes the whole sum so.
    return std::isfinite(rect.x() + rect.y() + rect.width() + rect.height());
}

bool liesLower(const View* a, const View* b) {
    return a->state().zPosition < b->state().zPosition;
}

}  // namespace

void View::setNeedsDisplay() {
    state_->contentChanged();
}

void View::setKeepsPicture(bool keeps) {
    state_->keepsPicture = keeps;
    if (!keeps) state_->keptPicture.drop();
}

Image View::picture(double scale) {
    if (scale <= 0) scale = Device::current().drawingScale();
    layoutIfNeeded();
    Animator::showPresent();
    const QImage pixels = ViewPainter::pictureOf(*this, state_->placement().bounds, scale);
    return pixels.isNull() ? Image() : Image(pixels, scale);
}

void View::State::contentChanged() {
    if (keepsPicture)
        keptPicture.outdateAll();
    else
        keptPicture.drop();
    if (!shadowPicture.isNull()) shadowPicture = {};
    placeChanged();
}

void View::State::placeChanged() {
    isChanged = isPlacementStale_ = true;
    if (parent)
        parent->state_->changedInside();
    else if (isOnScreen)
        PhoneScreen::setNeedsUpdate();
}

void View::State::changedInside() {
    isChangedBelow = isPlacementStale_ = true;
    // Here the shadow takes its shape from what is inside, so a change in a child spoils the
    // shadow picture too. contentChanged tells the parent itself, hence the return.
    if (castsShadow() && shadowFollowsContent()) return contentChanged();
    if (parent)
        parent->state_->changedInside();
    else if (isOnScreen)
        PhoneScreen::setNeedsUpdate();
}

const Placement& View::State::placement() {
    // The flag is cleared before the work, so a change reported during the update leaves the
    // placement stale for the next read.
    if (std::exchange(isPlacementStale_, false)) updatePlacement();
    return placement_;
}

void View::State::updatePlacement() {
    Placement& now = placement_;
    now.look = shown();
    snapToPixels(now.look);
    const QRectF bounds(now.look.offset, now.look.frame.size());
    // The pictures are reset directly because contentChanged would mark this view and its
    // ancestors stale again in the middle of the update.
    if (std::exchange(now.bounds, bounds) != bounds) {
        keptPicture.outdateAll();
        shadowPicture = {};
    }
    now.toParent = now.look.toParent(anchor);
    now.isVisible = !hidden && now.look.alpha > faintestAlpha && isFinite(now.toParent.mapRect(bounds));

    now.holdsHost = role == Role::Host;
    now.content = unite(grown(bounds, drawMargin), contentsRect(bounds));
    now.drawOrder.clear();
    for (const Ref<View>& child : children) {
        const Placement& below = child->state_->placement();
        if (!below.isVisible) continue;
        now.drawOrder.push_back(child.get());
        now.content = unite(now.content, below.extent);
        now.holdsHost |= below.holdsHost;
    }
    // Children with equal zPosition keep their order in `children`.
    if (!std::is_sorted(now.drawOrder.begin(), now.drawOrder.end(), liesLower))
        std::stable_sort(now.drawOrder.begin(), now.drawOrder.end(), liesLower);

    // Has to come before the shadow is added: shadowRect reads the content, and a shadow may lie
    // outside the bounds that clip it.
    if (clips) now.content = bounds;
    now.reach = castsShadow() ? unite(now.content, shadowRect()) : now.content;
    now.extent = now.isVisible ? now.toParent.mapRect(now.reach) : QRectF();
}

bool View::State::isSeen() const {
    for (const View* step = &view; step; step = step->state_->parent)
        if (!step->state_->placement().isVisible) return false;
    return root().state_->isOnScreen;
}

bool View::State::shadowFollowsContent() const {
    return look.shadowPath.isEmpty() && !pattern && (!look.background.isValid() || look.background.alpha() == 0);
}

QRectF View::State::shadowRect() const {
    const QPainterPath& path = placement_.look.shadowPath;
    const QRectF shape = shadowFollowsContent() ? placement_.content
                         : path.isEmpty()       ? placement_.bounds
                                                : path.boundingRect();
    return shape.isEmpty() ? QRectF() : grown(shape.translated(shadow.offset), shadowSpread(shadow));
}

QRectF View::State::contentsRect(QRectF bounds) const {
    if (!contents) return {};
    const bool hasGivenSize = contentsMode == ContentMode::Center && !contentsSize.isEmpty();
    return placeOfPicture(hasGivenSize ? contentsSize : contents.size(), bounds, contentsMode);
}

QRectF placeOfPicture(QSizeF picture, QRectF bounds, ContentMode mode) {
    if (mode == ContentMode::Stretch) return bounds;
    // A 200 by 100 picture in bounds of 100 by 100 becomes 100 by 50 with Fit, leaving 25 free
    // above and below. Keeping the ratio by expanding leaves it at 200 by 100, 50 over on the left
    // and right.
    if (mode != ContentMode::Center)
        picture.scale(bounds.size(), mode == ContentMode::Fit ? Qt::KeepAspectRatio : Qt::KeepAspectRatioByExpanding);
    QRectF place({}, picture);
    place.moveCenter(bounds.center());
    return place;
}
