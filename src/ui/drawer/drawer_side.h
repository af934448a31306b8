#pragma once

enum class DrawerSide { None, Left, Right };

// What the centre still receives while a side is open.
enum class DrawerCenterInteraction { None, Full, NavigationBarOnly };
