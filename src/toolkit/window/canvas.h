#pragma once

#include <QImage>
#include <QRegion>
#include <QTransform>
#include <vector>

#include "toolkit/view/view.h"

class HostView;
class ViewPainter;

// What lies in one gap between hosted widgets, in drawing order; the lowest also has whatever lies beside them. Its
// measures are pixels of the screen. It holds no view, so it is used in the turn in which it was made.
struct Slice {
    struct Rounding {
        QRect rect;
        double radius;
    };
    // How the ancestors place and cut a view.
    struct Setting {
        QTransform toPixels;
        QRect clip;
        std::vector<Rounding> roundings;
    };
    struct Piece {
        enum class Kind { Subtree, Shadow, Ground, Drawing, Border };

        View* view;
        Kind kind;
        // That of the parent for a subtree, the view's own for the other kinds.
        Setting setting;

        QRect area() const;
    };

    // Cuts trees at each widget that can stand on the screen itself. There is always one slice more than widgets.
    static std::vector<Slice> of(const QList<Ref<View>>& roots, QRect screen, double scale);
    // All that the pieces paint.
    QRect area() const;
    // Where the widget stands, in points.
    QRect hostFrame(double scale) const;

    // The widget right below this slice and how it is placed; none for the lowest.
    HostView* host = nullptr;
    Setting hostSetting;
    // What this widget and those below it cover.
    QRegion widgets;
    std::vector<Piece> pieces;
};

// The painted pixels of one slice.
class Canvas {
public:
    Canvas() = default;
    // Paints into pixels that belong to somebody else and cover the screen.
    explicit Canvas(QImage&& borrowed) : pixels_(std::move(borrowed)), area_(pixels_.rect()) {}

    // What has changed in these trees since the last call, in pixels of the screen.
    static QRegion takeDamage(const QList<Ref<View>>& roots, QRect screen, double scale);

    // Answers what it has painted: the damage, or all when the area is a new one.
    QRegion paint(const Slice& slice, QRect area, double scale, QColor ground, QRegion damage);

    const QImage& pixels() const { return pixels_; }
    QRect area() const { return area_; }

private:
    void paintPart(ViewPainter& painter, const Slice& slice, QRect part, QColor ground);
    void paintPiece(ViewPainter& painter, const Slice::Piece& piece, QRect part, size_t rounding = 0);

    QImage pixels_;
    QRect area_;
};
