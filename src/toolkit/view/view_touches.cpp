/*
 * Finds the view that a touch belongs to and passes on what a responder does not handle. hitTest()
 * goes down the tree to the highest view under a point, while the default touch methods go up it
 * through nextResponder() until one is overridden or the chain ends. Recognizers are held by their
 * view and point back to it, so the two sides are changed together.
 */
#include "toolkit/screens/view_controller.h"
#include "toolkit/touch/gestures.h"
#include "toolkit/view/view_state.h"

void Responder::touchesBegan(const Touch& touch) {
    if (const Ref<Responder> next = nextResponder()) next->touchesBegan(touch);
}

void Responder::touchesMoved(const Touch& touch) {
    if (const Ref<Responder> next = nextResponder()) next->touchesMoved(touch);
}

void Responder::touchesEnded(const Touch& touch) {
    if (const Ref<Responder> next = nextResponder()) next->touchesEnded(touch);
}

void Responder::touchesCancelled(const Touch& touch) {
    if (const Ref<Responder> next = nextResponder()) next->touchesCancelled(touch);
}

Ref<Responder> View::nextResponder() const {
    if (const Ref<ViewController> screen = state_->screen.ref()) return screen;
    return superview();
}

Ref<ViewController> View::controller() const {
    for (const View* view = this; view; view = view->state_->parent)
        if (const Ref<ViewController> screen = view->state_->screen.ref()) return screen;
    return nullptr;
}

bool View::userInteraction() const {
    return state_->userInteraction;
}

void View::setUserInteraction(bool on) {
    state_->userInteraction = on;
}

bool View::pointInside(QPointF point) const {
    const QRectF area = bounds();
    // The right and bottom edges are excluded, so a point where two neighbours meet belongs to one
    // of them.
    return point.x() >= area.left() && point.x() < area.right() && point.y() >= area.top() && point.y() < area.bottom();
}

Ref<View> View::hitTest(QPointF point) {
    // A child that sticks out of its parent gets no touches there, since the parent is refused
    // first.
    if (hidden() || alpha() <= faintestAlpha || !userInteraction() || !pointInside(point)) return nullptr;
    // No point can be converted into a view that is scaled to nothing.
    if (!state_->look.toParent(anchor()).isInvertible()) return nullptr;
    // Later children stand above earlier ones, so the list is searched from its end. Layers are
    // not in it.
    const QList<Ref<View>> children = subviews();
    for (auto child = children.rbegin(); child != children.rend(); ++child)
        if (const Ref<View> hit = (*child)->hitTest((*child)->convertFrom(point, this))) return hit;
    return this;
}

void View::attachRecognizer(const Ref<Recognizer>& recognizer) {
    if (!recognizer) return;
    if (const Ref<View> former = recognizer->view()) former->removeRecognizer(recognizer);
    recognizer->view_ = this;
    state_->recognizers.push_back(recognizer);
}

void View::removeRecognizer(const Ref<Recognizer>& recognizer) {
    // The caller's reference may be the very element that is erased.
    const Ref<Recognizer> held = recognizer;
    if (std::erase(state_->recognizers, held) == 0) return;
    held->stop();
    held->view_ = nullptr;
}

QList<Ref<Recognizer>> View::recognizers() const {
    return {state_->recognizers.begin(), state_->recognizers.end()};
}

void View::removeAllGestureRecognizers() {
    // recognizers() answers a copy, so the view's own list may shrink meanwhile.
    for (const Ref<Recognizer>& recognizer : recognizers()) removeRecognizer(recognizer);
}

void View::onTap(Action action) {
    // Without this hitTest() would pass the view over and the tap would not reach it.
    setUserInteraction(true);
    addRecognizer(make<Tap>(action));
}

void View::onTapLong(double seconds, Action action) {
    setUserInteraction(true);
    addRecognizer(make<LongPress>(action, seconds));
}
