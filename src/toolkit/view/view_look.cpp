/*
 * Reads and writes the properties that decide how a view looks. Apart from setContents, a setter
 * reports a change only when the value is new. It calls placeChanged where the view's own drawing
 * stays good, as for alpha, hidden, transform, anchor and zPosition, and otherwise has the content
 * drawn again. Properties that go through storeAnimated are announced to willChange first.
 */
#include "toolkit/view/view_state.h"

namespace {

// These answer whether the value is a new one.
template <class T>
bool store(T& field, const T& value) {
    if (field == value) return false;
    field = value;
    return true;
}

template <class T>
bool storeAnimated(View::State& state, Animated property, T& field, const T& value) {
    // willChange has to run while the field still holds the old value.
    if (field != value) state.willChange(property);
    return store(field, value);
}

}  // namespace

double View::alpha() const {
    return state_->look.alpha;
}

void View::setAlpha(double alpha) {
    if (storeAnimated(*state_, Animated::Alpha, state_->look.alpha, alpha)) state_->placeChanged();
}

bool View::hidden() const {
    return state_->hidden;
}

void View::setHidden(bool hidden) {
    if (store(state_->hidden, hidden)) state_->placeChanged();
}

QColor View::background() const {
    return state_->look.background;
}

void View::setBackground(QColor color) {
    const bool hadPattern = store(state_->pattern, Image());
    // The store stands first in the condition, so the colour is written even when the lost pattern
    // alone would call for a redraw.
    if (storeAnimated(*state_, Animated::Background, state_->look.background, color) || hadPattern) setNeedsDisplay();
}

void View::setBackgroundPattern(const Image& repeated) {
    // This clears the old pattern along with the colour, so an empty `repeated` is no change
    // afterwards and asks for no second redraw.
    setBackground({});
    if (store(state_->pattern, repeated)) setNeedsDisplay();
}

Image View::contents() const {
    return state_->contents;
}

void View::setContents(const Image& image, ContentMode mode, QSizeF size) {
    // Nothing is compared here, so setting the same image again still redraws. The size counts
    // only in Center mode and when it is not empty.
    state_->contents = image;
    state_->contentsMode = mode;
    state_->contentsSize = size;
    setNeedsDisplay();
}

double View::cornerRadius() const {
    return state_->look.cornerRadius;
}

void View::setCornerRadius(double radius) {
    if (storeAnimated(*state_, Animated::CornerRadius, state_->look.cornerRadius, radius)) state_->contentChanged();
}

double View::borderWidth() const {
    return state_->borderWidth;
}

void View::setBorderWidth(double width) {
    if (store(state_->borderWidth, width)) state_->contentChanged();
}

QColor View::borderColor() const {
    return state_->borderColor;
}

void View::setBorderColor(QColor color) {
    if (store(state_->borderColor, color)) state_->contentChanged();
}

void View::setBorder(double width, QColor color) {
    setBorderWidth(width);
    setBorderColor(color);
}

bool View::clips() const {
    return state_->clips;
}

void View::setClips(bool clips) {
    if (store(state_->clips, clips)) state_->contentChanged();
}

Shadow View::shadow() const {
    return state_->shadow;
}

void View::setShadow(const Shadow& shadow) {
    if (store(state_->shadow, shadow)) state_->contentChanged();
}

QPainterPath View::shadowPath() const {
    return state_->look.shadowPath;
}

void View::setShadowPath(const QPainterPath& path) {
    if (store(state_->look.shadowPath, path)) state_->contentChanged();
}

double View::zPosition() const {
    return state_->zPosition;
}

void View::setZPosition(double z) {
    // placeChanged also makes the parent's placement stale, and that is where the children are
    // sorted by zPosition.
    if (store(state_->zPosition, z)) state_->placeChanged();
}

Transform View::transform() const {
    return state_->look.transform;
}

void View::setTransform(const Transform& transform) {
    if (storeAnimated(*state_, Animated::Transform, state_->look.transform, transform)) state_->placeChanged();
}

QPointF View::anchor() const {
    return state_->anchor;
}

void View::setAnchor(QPointF anchor) {
    if (store(state_->anchor, anchor)) state_->placeChanged();
}

void View::State::setTextColor(QColor color) {
    // Replaced before the comparison, so an invalid colour set on black text is no change.
    if (!color.isValid()) color = Qt::black;
    if (storeAnimated(*this, Animated::TextColor, look.textColor, color)) contentChanged();
}
