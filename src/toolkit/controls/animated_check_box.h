#pragma once

#include "toolkit/controls/toggle.h"

// A box, as large as the view, that fills and draws its tick when it is switched on.
class AnimatedCheckBox : public Toggle {
public:
    enum class Shape { Square, Round };

    explicit AnimatedCheckBox(QRectF frame = {0, 0, 22, 22}, Shape shape = Shape::Square);

    // A small box still takes a finger's width.
    bool pointInside(QPointF point) const override;

protected:
    void drawAt(QPainter& painter, double shown) const override;

private:
    Shape shape_;
};
