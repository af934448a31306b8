/*
 * Strokes an optional dashed outline just inside the edge of a view that takes no touches.
 * setDashedOutline() only stores the values and asks for a redraw; draw() reads them.
 */
#include "toolkit/view/layer.h"

#include <QPainter>

#include "toolkit/view/view_state.h"

Layer::Layer(QRectF frame, const QString& name) : View(frame), name_(name) {
    state().role = State::Role::Layer;
    state().userInteraction = false;
}

void Layer::setDashedOutline(QColor color, double width, const QList<double>& dashes) {
    outlineColor_ = color;
    outlineWidth_ = width;
    dashes_ = dashes;
    setNeedsDisplay();
}

void Layer::draw(QPainter& painter) {
    // Past this point the width is a divisor, so zero must not get through.
    if (outlineWidth_ <= 0 || !outlineColor_.isValid()) return;
    // Qt wants pairs, measured in widths of the pen.
    QList<double> pattern = dashes_.size() % 2 ? dashes_ + dashes_ : dashes_;
    for (double& length : pattern) length /= outlineWidth_;
    QPen pen(outlineColor_, outlineWidth_, Qt::SolidLine, Qt::FlatCap);
    pen.setDashPattern(pattern);
    painter.setPen(pen);
    // The middle of the stroke runs half a width inside the bounds, so its radius shrinks by as
    // much: corner 8 and width 2 give 7.
    const double radius = std::max(cornerRadius() - outlineWidth_ / 2, 0.0);
    painter.drawRoundedRect(grown(bounds(), -outlineWidth_ / 2), radius, radius);
}
