#pragma once

#include "toolkit/view/view.h"
#include "ui/drawer/drawer_side.h"

// Holds the drawer's centre, and keeps touches away from it while a side is open.
class DrawerCenterContainerView : public View {
public:
    using View::View;

    Ref<View> hitTest(QPointF point) override;

    DrawerCenterInteraction centerInteractionMode = DrawerCenterInteraction::NavigationBarOnly;
    DrawerSide openSide = DrawerSide::None;
};
