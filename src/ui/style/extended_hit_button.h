#pragma once

#include "toolkit/view/button.h"

// A small button that also takes the touches around it.
class ExtendedHitButton : public Button {
public:
    using Button::Button;
    static Ref<ExtendedHitButton> extendedHitButton() { return make<ExtendedHitButton>(); }

    bool pointInside(QPointF point) const override;
};
