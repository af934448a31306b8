#pragma once

#include <QImage>
#include <QPainter>

#include "toolkit/view/view.h"

class KeptPicture;

// Paints views into an image. Its transforms lead from a view's bounds to pixels and never turn: a turned view is
// painted into a picture of its own first. So every clip is a plain rectangle of pixels.
class ViewPainter {
public:
    ViewPainter(QImage& target, double scale);

    // Null for a size that is empty or absurd.
    static QImage clearImage(QSizeF size, double scale);
    // A part of the view's bounds; its own alpha, place and transform do not count.
    static QImage pictureOf(View& view, QRectF area, double scale, bool withShadow = true);
    // Yes when the view leaves nothing of what lies below it to be seen in the area.
    static bool covers(View& view, const QTransform& parentToPixels, QRect area);

    void paint(View& view, const QTransform& parentToPixels, QRect clip);
    void erase(QRect area, QColor color);

    // The steps of paint() around the children, for a view whose subtree lies on several canvases.
    void paintShadow(View& view, const QTransform& toPixels, QRect clip);
    void paintGround(View& view, const QTransform& toPixels, QRect clip);
    void paintDrawing(View& view, const QTransform& toPixels, QRect clip);
    void paintBorder(View& view, const QTransform& toPixels, QRect clip);

private:
    void paintOpaque(View& view, const QTransform& toPixels, QRect clip);
    void paintBody(View& view, const QTransform& toPixels, QRect clip);
    void paintSeenGround(View& view, const QTransform& toPixels, QRect clip);
    void paintFaded(View& view, const QTransform& toPixels, QRect clip);
    void paintFromPicture(View& view, const QTransform& toPixels, QRect clip);
    void copy(const QImage& opaque, QPoint place, QRect part);
    static void refresh(KeptPicture& picture, View& view, QRect wanted);

    QImage& target_;
    double scale_;
    // Between the steps it has no transform and no clip.
    QPainter painter_;
};

bool isTurned(const QTransform& transform);
// The nearest whole pixels, and all pixels that are touched within a limit.
QRect nearestPixels(QRectF rect);
QRect touchedPixels(QRectF rect, QRect limit);
// The view's corner radius in pixels.
double radiusInPixels(View& view, const QTransform& toPixels);
QPainterPath roundedPath(QRectF rect, double radius);
