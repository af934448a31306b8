#pragma once

#include "toolkit/view/view.h"

// A benefit of the VIP centre: a picture above a title, half as wide as the screen. The caller places it.
class HalfSizeSquareMenuView : public View {
public:
    // The picture's name is kept as the value "iconName".
    HalfSizeSquareMenuView(const QString& icon, const QString& title, const Action& action);
};
