#pragma once

#include "toolkit/view/button.h"

// The button by which a screen is left. It can be tapped also while the screen waits (ProgressOverlay).
class WayBack : public Button {
public:
    using Button::Button;
};
