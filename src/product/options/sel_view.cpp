/*
 * Paints an orange triangle at the lower right and a white tick over it, at fixed points that do
 * not scale.
 */
#include "product/options/sel_view.h"

#include <QPainter>

void SelView::draw(QPainter& painter) {
    painter.setPen(Qt::NoPen);
    painter.setBrush(QColor(0xff, 0x65, 0x03));
    painter.drawPolygon(QPolygonF{{40.5, 14.5}, {40.5, 30.5}, {22.5, 30.5}});
    painter.setPen(QPen(Qt::white, 1, Qt::SolidLine, Qt::FlatCap, Qt::BevelJoin));
    painter.drawPolyline(QPolygonF{{32, 24.78}, {34.57, 27}, {38, 22}});
}
