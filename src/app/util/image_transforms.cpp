/*
 * Makes changed pictures by cropping, scaling and rotating. The scaling methods work out how large
 * the picture is drawn and leave the painting to centredIn(), whose canvas has the target size. An
 * empty picture gives an empty result there.
 */
#include <QFileInfo>
#include <QPainter>
#include <QtMath>

#include "platform/core/journal.h"
#include "platform/device/device.h"
#include "toolkit/pictures/image.h"

namespace {

// The picture, `drawn` large, in the middle of a new one with one pixel to the point.
Image centredIn(QSizeF size, const Image& image, QSizeF drawn) {
    if (!image) return {};
    const Image result = Image::draw(size, 1, [&](QPainter& painter) {
        image.paint(painter, {{(size.width() - drawn.width()) / 2, (size.height() - drawn.height()) / 2}, drawn});
    });
    if (!result) log("could not scale image");
    return result;
}

}  // namespace

Image Image::imageAtRect(QRectF rect) const {
    // The rectangle counts in pixels and is first cut to the picture. Rounding then goes outward,
    // so 0.5 to 10.2 becomes 0 to 11, which still lies inside.
    const QRect inside = (rect & QRectF(pixels().rect())).toAlignedRect();
    return inside.isEmpty() ? Image() : Image(pixels().copy(inside));
}

Image Image::imageByScalingProportionallyToMinimumSize(QSizeF target) const {
    // Fills the target and loses what sticks out: 200x100 for 50x50 is drawn 100x50 at x = -25.
    return centredIn(target, *this, size().scaled(target, Qt::KeepAspectRatioByExpanding));
}

Image Image::imageByScalingProportionallyToSize(QSizeF target) const {
    // Shows the whole picture and leaves bands: 200x100 for 50x50 is drawn 50x25 at y = 12.5.
    return centredIn(target, *this, size().scaled(target, Qt::KeepAspectRatio));
}

Image Image::imageByScalingByFixWidth(double target) const {
    // The check comes before the division by the width. A 200x100 picture at width 50 gets height
    // 25.
    return isEmpty() ? Image() : imageByScalingToSize({target, height() * target / width()});
}

Image Image::imageByScalingByFixHeight(double target) const {
    return isEmpty() ? Image() : imageByScalingToSize({width() * target / height(), target});
}

Image Image::imageByScalingToSize(QSizeF target) const {
    return centredIn(target, *this, target);
}

Image Image::imageRotatedByDegrees(double degrees) const {
    const QRectF aboutMiddle({-width() / 2, -height() / 2}, size());
    // The canvas is the box around the turned picture: 200x100 turned by 90 degrees needs 100x200.
    const QRectF canvas = QTransform().rotate(degrees).mapRect(aboutMiddle);
    return draw(canvas.size(), 1, [&](QPainter& painter) {
        // The shift has to come before the rotation, since the painter applies the later call to
        // the points first. The other way round, the shift itself would be turned.
        painter.translate(-canvas.topLeft());
        painter.rotate(degrees);
        paint(painter, aboutMiddle);
    });
}

Image Image::imageRotatedByRadians(double radians) const {
    return imageRotatedByDegrees(qRadiansToDegrees(radians));
}

Image Image::imageWithContentsOfResolutionIndependentFile(const QString& path) {
    const QFileInfo file(path);
    const QString twin = file.path() + '/' + file.completeBaseName() + "@2x." + file.suffix();
    const Device& device = Device::current();
    const bool takesTwin = device.isSystemAtLeast("4") && device.scale == 2.0 && QFileInfo::exists(twin);
    return takesTwin ? fromFile(twin, 2) : fromFile(path);
}

Image Image::fixOrientation() const {
    return orientation() == Orientation::Up ? *this : resized(size(), 1);
}
