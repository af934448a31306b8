/*
 * Converts points and rectangles between the coordinates of views, and holds the setters that move
 * and size a view. Conversions multiply the matrices of Look::toParent step by step up the
 * parents, using the look as it was set and not the placement rounded to pixels. The setters for
 * an edge, a centre or a size end in setFrame, which tells a mere move from a new size that also
 * needs redrawing, layout and resizing of children.
 */
#include "toolkit/view/view_state.h"

namespace {

QTransform toAncestor(const View& view, const View& ancestor) {
    QTransform result;
    // Qt applies the left factor first, so each parent's matrix is multiplied on the right.
    // `ancestor` must be the view itself or lie above it.
    for (const View* step = &view; step != &ancestor; step = step->state().parent)
        result *= step->state().look.toParent(step->anchor());
    return result;
}

// Outside any window the topmost ancestor stands in for one, without its own origin.
QTransform toWindow(const View& view) {
    return toAncestor(view, view.state().root());
}

QTransform toScreen(const View& view) {
    const View& root = view.state().root();
    return view.state().isInWindow() ? toWindow(view) * root.state().look.toParent(root.anchor()) : toWindow(view);
}

QTransform between(const View& from, const Ref<View>& to) {
    if (!to) return toWindow(from);
    // Through the nearest common ancestor, so that a view scaled to nothing further up does no harm.
    for (const View* ancestor = &from; ancestor; ancestor = ancestor->state().parent)
        for (const View* other = to.get(); other; other = other->state().parent)
            if (other == ancestor) return toAncestor(from, *ancestor) * toAncestor(*to, *ancestor).inverted();
    // Views in separate trees share no ancestor and meet in screen coordinates.
    return toScreen(from) * toScreen(*to).inverted();
}

// Exact at the quarter turns, so that a view turned by half stays on whole pixels.
double exact(double sine) {
    return std::abs(sine - std::round(sine)) < 1e-6 ? std::round(sine) : sine;
}

}  // namespace

QTransform Look::toParent(QPointF anchor) const {
    if (transform.isIdentity()) return QTransform::fromTranslate(frame.x() - offset.x(), frame.y() - offset.y());
    const QPointF pivot(anchor.x() * frame.width(), anchor.y() * frame.height());
    const double cosine = exact(std::cos(transform.angle));
    const double sine = exact(std::sin(transform.angle));
    // Moves the pivot to zero, scales, turns, then puts the pivot at its place in the parent. With
    // the frame (10, 20, 100, 50), the anchor in the middle, no offset and a half turn, the corner
    // (0, 0) becomes (-50, -25), then (50, 25), then (110, 70).
    return QTransform::fromTranslate(-offset.x() - pivot.x(), -offset.y() - pivot.y()) *
           QTransform::fromScale(transform.scaleX * exact(std::cos(transform.angleY)),
                                 transform.scaleY * exact(std::cos(transform.angleX))) *
           QTransform(cosine, sine, -sine, cosine, frame.x() + pivot.x() + transform.shiftX,
                      frame.y() + pivot.y() + transform.shiftY);
}

void View::setFrame(QRectF frame) {
    if (frame == frame_) return;
    // Taken before the write, because autoresizeChildren compares it with the new size.
    const QSizeF oldSize = size();
    state_->willChange(Animated::Frame);
    state_->look.frame = frame_ = frame;
    // Pins of siblings may refer to this frame, so even a move has them solved again.
    if (state_->parent && state_->parent->state_->hasPinnedChildren) state_->askAncestorsForLayout();
    if (frame.size() == oldSize) return state_->placeChanged();

    state_->contentChanged();
    setNeedsLayout();
    state_->autoresizeChildren(oldSize);
}

QRectF View::bounds() const {
    return {state_->look.offset, size()};
}

void View::setBoundsOrigin(QPointF origin) {
    if (origin == state_->look.offset) return;
    state_->willChange(Animated::Offset);
    state_->look.offset = origin;
    state_->contentChanged();
}

void View::setX(double x) {
    setFrame({x, y(), width(), height()});
}

void View::setY(double y) {
    setFrame({x(), y, width(), height()});
}

void View::setWidth(double width) {
    setFrame({x(), y(), width, height()});
}

void View::setHeight(double height) {
    setFrame({x(), y(), width(), height});
}

void View::setOrigin(QPointF origin) {
    setFrame({origin, size()});
}

void View::setSize(QSizeF size) {
    setFrame({origin(), size});
}

void View::setRight(double right) {
    setX(right - width());
}

void View::setBottom(double bottom) {
    setY(bottom - height());
}

void View::setCenter(QPointF center) {
    setOrigin(center - QPointF(width(), height()) / 2);
}

void View::setCenterX(double x) {
    setX(x - width() / 2);
}

void View::setCenterY(double y) {
    setY(y - height() / 2);
}

QPointF View::convert(QPointF point, const Ref<View>& to) const {
    return between(*this, to).map(point);
}

QRectF View::convert(QRectF rect, const Ref<View>& to) const {
    // A turned rectangle comes back as the upright rectangle around it.
    return between(*this, to).mapRect(rect);
}

QPointF View::convertFrom(QPointF point, const Ref<View>& from) const {
    return between(*this, from).inverted().map(point);
}

QRectF View::convertFrom(QRectF rect, const Ref<View>& from) const {
    return between(*this, from).inverted().mapRect(rect);
}
