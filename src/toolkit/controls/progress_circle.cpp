#include "toolkit/controls/progress_circle.h"

ProgressCircle::ProgressCircle(QRectF frame) : View(frame) {
    setUserInteraction(false);
}

void ProgressCircle::setProgress(double progress, bool animated) {
    progress_ = std::isnan(progress) ? 0 : std::clamp(progress, 0.0, 1.0);
    const auto step = [this, from = shownProgress_](double part) {
        shownProgress_ = std::lerp(from, progress_, part);
        setNeedsDisplay();
    };
    growth_.run(animated ? 0.25 : 0, Curve::EaseOut, {this, step});
}

void ProgressCircle::setStroke(double width) {
    stroke_ = width;
    setNeedsDisplay();
}

void ProgressCircle::setColor(QColor color) {
    color_ = color;
    setNeedsDisplay();
}

void ProgressCircle::draw(QPainter& painter) {
    const double radius = std::min(width(), height()) / 2 - stroke_ / 2;
    const QRectF ring(bounds().center() - QPointF(radius, radius), QSizeF(2 * radius, 2 * radius));
    QColor pale = color_;
    pale.setAlphaF(color_.alphaF() / 5);

    painter.setRenderHint(QPainter::Antialiasing);
    painter.setBrush(Qt::NoBrush);
    painter.setPen(QPen(pale, stroke_));
    painter.drawEllipse(ring);
    if (shownProgress_ <= 0) return;
    painter.setPen(QPen(color_, stroke_, Qt::SolidLine, Qt::RoundCap));
    painter.drawArc(ring, 90 * 16, -qRound(shownProgress_ * 360 * 16));
}
