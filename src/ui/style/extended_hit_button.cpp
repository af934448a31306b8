#include "ui/style/extended_hit_button.h"

bool ExtendedHitButton::pointInside(QPointF point) const {
    constexpr double margin = 35;
    return bounds().adjusted(-margin, -margin, margin, margin).contains(point);
}
