/*
 * Finds painted pixels in a picture and converts between its stored pixels and points by its
 * scale.
 */
#include "tests/support/ink.h"

#include "toolkit/pictures/image.h"

namespace {

bool isInk(QRgb pixel, QColor color) {
    if (qAlpha(pixel) < 100) return false;
    if (!color.isValid()) return true;
    // The three differences are added up: a pixel off by 10 in each channel gives 30 and counts,
    // one off by 15 gives 45 and does not.
    return std::abs(qRed(pixel) - color.red()) + std::abs(qGreen(pixel) - color.green()) +
               std::abs(qBlue(pixel) - color.blue()) <
           40;
}

}  // namespace

QRectF inkRect(const Image& picture, QColor color) {
    const QImage pixels = picture.pixels().convertToFormat(QImage::Format_ARGB32);
    QRect ink;
    for (int y = 0; y < pixels.height(); ++y)
        for (int x = 0; x < pixels.width(); ++x)
            if (isInk(pixels.pixel(x, y), color)) ink |= QRect(x, y, 1, 1);
    // Where nothing matched, this is an empty rectangle at the origin.
    return {QPointF(ink.topLeft()) / picture.scale(), QSizeF(ink.size()) / picture.scale()};
}

QColor colorAt(const Image& picture, QPointF point) {
    return picture.pixels().pixelColor(int(point.x() * picture.scale()), int(point.y() * picture.scale()));
}
