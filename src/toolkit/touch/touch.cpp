/*
 * Converts points between the screen and a view by way of the origin of its window.
 */
#include "toolkit/touch/touch.h"

#include "toolkit/window/window.h"

namespace {

QPointF windowOrigin(const Ref<View>& view) {
    // A view without a window counts as if its window began at the screen's origin.
    const Ref<Window> window = view->window();
    return window ? window->origin() : QPointF();
}

}  // namespace

QPointF fromScreen(QPointF point, const Ref<View>& view) {
    return view ? view->convertFrom(point - windowOrigin(view)) : point;
}

QPointF toScreen(QPointF point, const Ref<View>& view) {
    // Needs a view, unlike fromScreen().
    return view->convert(point) + windowOrigin(view);
}

QPointF Touch::location(const Ref<View>& in) const {
    return fromScreen(point, in);
}

QPointF Touch::startLocation(const Ref<View>& in) const {
    return fromScreen(startPoint, in);
}

Ref<View> Touch::view() const {
    return hit.ref();
}
