/*
 * Each pan action sets the view's origin to the one it had when the pan began plus the whole
 * translation since then, so no step builds on the one before.
 */
#include "toolkit/controls/draggable.h"

Ref<Draggable> Draggable::attach(const Ref<View>& view) {
    if (const Ref<Draggable> attached = of(view)) return attached;
    view->setUserInteraction(true);
    return view->addRecognizer(make<Draggable>());
}

Ref<Draggable> Draggable::of(const Ref<View>& view) {
    for (const Ref<Recognizer>& recognizer : view->recognizers())
        if (const auto found = recognizer.as<Draggable>()) return found;
    return nullptr;
}

Draggable::Draggable() {
    addAction({this, &Draggable::moveView});
}

void Draggable::moveView() {
    const Ref<View> moved = view();
    if (!moved || state() == State::Cancelled) return;
    if (state() == State::Began) start_ = moved->origin();

    const Ref<View> parent = moved->superview();
    QPointF origin = start_ + translation(parent);
    if (isKeptInside_ && parent) {
        // Limits for the origin: in a parent 300 wide, a view 100 wide gets x from 0 to 200. The
        // max comes last, so a view larger than its parent stays at the left or top edge.
        const QRectF room = parent->bounds().adjusted(0, 0, -moved->width(), -moved->height());
        origin = {std::max(room.left(), std::min(origin.x(), room.right())),
                  std::max(room.top(), std::min(origin.y(), room.bottom()))};
    }
    moved->setOrigin(origin);
}
