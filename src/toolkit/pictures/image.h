#pragma once

#include <QColor>
#include <QList>
#include <QRectF>

#include "platform/core/callback.h"

class QImage;
class QPainter;

// A picture as a value, measured in points. Calls on an empty one answer empty.
class Image {
public:
    enum class Orientation { Up, Down, Left, Right, UpMirrored, DownMirrored, LeftMirrored, RightMirrored };

    Image() = default;
    explicit Image(const QImage& pixels, double scale = 1, Orientation orientation = Orientation::Up);
    // A moving picture; `seconds` holds the time of each frame.
    static Image moving(const QList<QImage>& frames, const QList<double>& seconds, double scale = 1);
    // One of the app's resources.
    static Image named(const QString& name);
    static Image fromFile(const QString& path, double scale = 1);
    static Image fromData(const QByteArray& data, double scale = 1);
    static Image draw(QSizeF size, double scale, const Callback<void(QPainter&)>& paint);
    static Image filled(QColor color, QSizeF size = {1, 1});

    bool isEmpty() const { return !data_; }
    explicit operator bool() const { return bool(data_); }
    // The same picture, not an equal one.
    bool operator==(const Image& other) const { return data_ == other.data_; }

    QSizeF size() const;
    double width() const { return size().width(); }
    double height() const { return size().height(); }
    double scale() const;
    Orientation orientation() const;
    // The resource it was made from, or "".
    QString name() const;
    // As stored: the orientation is not applied.
    QImage pixels() const;

    int frameCount() const;
    double frameSeconds(int frame) const;
    void paint(QPainter& painter, QRectF target, int frame = 0) const;

    Image cropped(QRectF points) const;
    Image resized(QSizeF size, double scale) const;
    Image mirrored() const;
    Image tinted(QColor color) const;
    QByteArray png() const;
    // Quality from 0 to 1.
    QByteArray jpeg(double quality) const;

    // The shop's transforms. Their bodies stand in src/app/util and src/ui/drawer.
    Image imageAtRect(QRectF pixels) const;
    Image imageByScalingProportionallyToMinimumSize(QSizeF size) const;
    Image imageByScalingProportionallyToSize(QSizeF size) const;
    Image imageByScalingByFixWidth(double width) const;
    Image imageByScalingByFixHeight(double height) const;
    Image imageByScalingToSize(QSizeF size) const;
    Image imageRotatedByDegrees(double degrees) const;
    Image imageRotatedByRadians(double radians) const;
    static Image imageWithContentsOfResolutionIndependentFile(const QString& path);
    Image fixOrientation() const;
    Image rtl() const;

    struct Data;

private:
    friend class Payload;

    Ref<Data> data_;
};
