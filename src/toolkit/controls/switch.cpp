#include "toolkit/controls/switch.h"

#include <QPainter>

#include "toolkit/controls/control_look.h"
#include "toolkit/view/reading_direction.h"

Switch::Switch(QPointF origin) : Toggle({origin, QSizeF(51, 31)}, ControlLook::good) {}

void Switch::drawAt(QPainter& painter, double shown) const {
    const double radius = height() / 2;
    QColor lit = tint();
    lit.setAlphaF(float(shown));
    painter.setPen(Qt::NoPen);
    for (const QColor& color : {ControlLook::line, lit}) {
        painter.setBrush(color);
        painter.drawRoundedRect(bounds(), radius, radius);
    }

    const QRectF place(shown * (width() - height()), 0, height(), height());
    const QRectF knob = inReadingDirection(place, *this).adjusted(2, 2, -2, -2);
    painter.setBrush(QColor(0, 0, 0, 26));
    painter.drawEllipse(knob.adjusted(-0.5, 0.3, 0.5, 1.3));
    painter.setOpacity(painter.opacity() / (enabled() ? 1 : ControlLook::disabledAlpha));
    painter.setBrush(Qt::white);
    painter.drawEllipse(knob);
}
