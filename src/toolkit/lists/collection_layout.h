#pragma once

#include <QList>
#include <QMarginsF>
#include <QRectF>

#include "platform/core/ref.h"

// Places the items of a collection. After a change of its fields the collection needs invalidateLayout() or reload().
class CollectionLayout : public Counted {
public:
    struct Request {
        QSizeF viewSize;
        QList<QSizeF> itemSizes;
        double headerHeight = 0;
        double footerHeight = 0;
    };
    // No item begins before the one in front of it, along the axis.
    struct Places {
        QList<QRectF> items;
        QRectF header;
        QRectF footer;
        QSizeF contentSize;
    };

    virtual Qt::Orientation axis() const = 0;
    virtual Places place(const Request& request) const = 0;

    // Around the items; header and footer lie outside.
    QMarginsF insets;
    double itemSpacing = 10;
    double headerHeight = 0;
    double footerHeight = 0;
    // For a delegate that answers no sizes.
    QSizeF itemSize{50, 50};
};

// Equally wide columns; each item goes to the shortest, the leftmost on a tie.
class Waterfall : public CollectionLayout {
public:
    Qt::Orientation axis() const override { return Qt::Vertical; }
    Places place(const Request& request) const override;
    double columnWidth(double viewWidth) const;

    int columns = 2;
    double columnSpacing = 10;
    // Yes: the size asked is scaled to the column. No: only its height counts.
    bool keepsRatio = false;
};

// One horizontal row, its items in the middle of the height. It has no header or footer.
class Strip : public CollectionLayout {
public:
    Qt::Orientation axis() const override { return Qt::Horizontal; }
    Places place(const Request& request) const override;
};
