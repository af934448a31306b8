/*
 * Decides which touches reach the centre while a side is open: all of them, none, or those on the
 * first navigation bar that has content. With both sides closed, every hit goes through.
 */
#include "ui/drawer/drawer_center_container_view.h"

#include "toolkit/screens/navigation_bar.h"

namespace {

Ref<View> firstNavigationBar(const View& view) {
    for (const Ref<View>& child : view.subviews()) {
        if (child.as<NavigationBar>() && !child->subviews().isEmpty()) return child;
        if (const Ref<View> bar = firstNavigationBar(*child)) return bar;
    }
    return nullptr;
}

}  // namespace

Ref<View> DrawerCenterContainerView::hitTest(QPointF point) {
    const Ref<View> hit = View::hitTest(point);
    if (!hit || openSide == DrawerSide::None || centerInteractionMode == DrawerCenterInteraction::Full) return hit;
    if (centerInteractionMode == DrawerCenterInteraction::None) return nullptr;
    const Ref<View> bar = firstNavigationBar(*this);
    // The bar may sit several levels down, so its bounds are converted to this view's coordinates
    // first.
    return bar && bar->convert(bar->bounds(), this).contains(point) ? hit : nullptr;
}
