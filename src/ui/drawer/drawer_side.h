#pragma once

enum class DrawerSide { None, Left, Right };

// What the centre still receives while a side is open.
enum class DrawerCenterInteraction { None, Full, NavigationBarOnly };

// Along x: where the centre goes to uncover that side.
constexpr double openingDirection(DrawerSide side) {
    return side == DrawerSide::Left ? 1 : side == DrawerSide::Right ? -1 : 0;
}

constexpr DrawerSide sideUncoveredAt(double centerX) {
    return centerX > 0 ? DrawerSide::Left : centerX < 0 ? DrawerSide::Right : DrawerSide::None;
}

constexpr DrawerSide oppositeSide(DrawerSide side) {
    return sideUncoveredAt(-openingDirection(side));
}
