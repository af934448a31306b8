/*
 * Paints a flat five-sided tag whose point faces left, or right in a right-to-left layout, and
 * centres a small white label in the rectangular part beside the point.
 */
#include "ui/widgets/right_tag_view.h"

#include <QPainter>

#include "toolkit/text/label.h"

namespace {

constexpr double pointDepth = 12;

}  // namespace

RightTagView::RightTagView(QRectF frame, QColor color, const QString& text) : View(frame), color_(color) {
    setZPosition(999);
    const auto label = addSubview(make<Label>(bounds().adjusted(pointDepth, 0, 0, 0)));
    label->setCss("b12,white,center");
    label->setText(text);
    label->rtlToParent();
}

void RightTagView::draw(QPainter& painter) {
    const double w = width(), h = height();
    // Maps x to w - x, so the point at x = 0 lands on the right edge.
    if (isRTL()) painter.setTransform(QTransform(-1, 0, 0, 1, w, 0), true);
    painter.setRenderHint(QPainter::Antialiasing);
    painter.setPen(Qt::NoPen);
    painter.setBrush(color_);
    painter.drawPolygon(QPolygonF({{pointDepth, 0}, {0, h / 2}, {pointDepth, h}, {w, h}, {w, 0}}));
}
