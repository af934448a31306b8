/*
 * Draws the box on a square of 24 units, from empty to ticked as `shown` runs from 0 to 1, and
 * takes touches beyond a small frame.
 */
#include "toolkit/controls/animated_check_box.h"

#include <QPainter>

#include "toolkit/controls/control_look.h"

AnimatedCheckBox::AnimatedCheckBox(QRectF frame, Shape shape) : Toggle(frame, ControlLook::accent), shape_(shape) {}

bool AnimatedCheckBox::pointInside(QPointF point) const {
    // A box of 22 by 22 takes touches 9 points beyond each edge; a side longer than 40 stays as it
    // is.
    QRectF reach({}, size().expandedTo({40, 40}));
    reach.moveCenter(bounds().center());
    return reach.contains(point);
}

void AnimatedCheckBox::drawAt(QPainter& painter, double shown) const {
    const double scale = std::min(width(), height()) / 24;
    painter.translate(bounds().center());
    painter.scale(scale, scale);

    const double radius = shape_ == Shape::Round ? 11 : 5.5;
    const QRectF box(-11, -11, 22, 22);
    // The fill is translucent on the way, so the empty box stays beneath it until the end.
    if (shown < 1) {
        painter.setPen(QPen(ControlLook::faintInk, 1.6));
        painter.setBrush(Qt::white);
        painter.drawRoundedRect(box, radius, radius);
    }
    if (shown <= 0) return;
    QColor lit = tint();
    lit.setAlphaF(float(shown));
    painter.setPen(QPen(lit, 1.6));
    painter.setBrush(lit);
    painter.drawRoundedRect(box, radius, radius);

    const QLineF down(-5.5, 0.5, -1.5, 4.5), up(-1.5, 4.5, 5.5, -4);
    // The short stroke is complete at a third and the long one takes the rest: at 0.5 it is a
    // quarter drawn.
    QPolygonF tick({down.p1(), down.pointAt(std::min(1.0, shown * 3))});
    if (shown * 3 > 1) tick.append(up.pointAt((shown * 3 - 1) / 2));
    painter.setPen(QPen(Qt::white, 2.2, Qt::SolidLine, Qt::RoundCap, Qt::RoundJoin));
    painter.drawPolyline(tick);
}
