#include "toolkit/controls/spinner.h"

namespace {

constexpr int spokes = 8;

double sideOf(SpinnerStyle style) {
    return style == SpinnerStyle::LargeWhite ? 37 : 20;
}

QColor colorOf(SpinnerStyle style) {
    if (style == SpinnerStyle::Gray) return {0x80, 0x80, 0x88};
    return style == SpinnerStyle::Black ? QColor(0x1c, 0x1c, 0x1e) : QColor(Qt::white);
}

}  // namespace

Spinner::Spinner(SpinnerStyle style)
    : TurningView({0, 0, sideOf(style), sideOf(style)}, colorOf(style)), style_(style) {}

double Spinner::wheelRadius() const {
    return sideOf(style_) / 2;
}

void Spinner::drawWheel(QPainter& painter) const {
    const double radius = wheelRadius();
    const double thickness = radius / 4.2;
    for (int spoke = 0; spoke < spokes; ++spoke) {
        QColor shade = color();
        shade.setAlphaF(shade.alphaF() * (1 - 0.8f * float(spoke) / (spokes - 1)));
        painter.setPen(QPen(shade, thickness, Qt::SolidLine, Qt::RoundCap));
        painter.drawLine(QPointF(0, -radius / 2), QPointF(0, thickness / 2 - radius));
        painter.rotate(-360.0 / spokes);
    }
}
