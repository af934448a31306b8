#pragma once

#include <QColor>
#include <QRectF>

class Image;

// The smallest rectangle, in points, around what is painted in a picture; with a colour, around what has that colour.
QRectF inkRect(const Image& picture, QColor color = {});
// The colour of the stored pixel at a point.
QColor colorAt(const Image& picture, QPointF point);
