#include "toolkit/controls/ring_spinner.h"

RingSpinner::RingSpinner(QRectF frame) : TurningView(frame, QColor(0x98, 0x98, 0xa0)) {}

void RingSpinner::setStroke(double width) {
    stroke_ = width;
    wheelChanged();
}

void RingSpinner::setRadius(double radius) {
    radius_ = radius;
    wheelChanged();
}

QSizeF RingSpinner::sizeThatFits(QSizeF) const {
    return {2 * wheelRadius(), 2 * wheelRadius()};
}

double RingSpinner::wheelRadius() const {
    return radius_ > 0 ? radius_ : TurningView::wheelRadius();
}

void RingSpinner::drawWheel(QPainter& painter) const {
    // Angles run against the clock: the head is at the top, with room for its round end, and the tail follows it.
    constexpr int head = 90, capRoom = 20, length = 310;
    QColor clear = color();
    clear.setAlpha(0);
    QConicalGradient tail({0, 0}, head - capRoom);
    tail.setStops({{0, color()}, {0.2, color()}, {(capRoom + length) / 360.0, clear}});

    const double radius = wheelRadius() - stroke_ / 2;
    painter.setPen(QPen(tail, stroke_, Qt::SolidLine, Qt::RoundCap));
    painter.drawArc(QRectF(-radius, -radius, 2 * radius, 2 * radius), head * 16, length * 16);
}
