#pragma once

#include <QColor>
#include <QFont>
#include <QImage>
#include <QPainter>

// One of data/art in one of the shop's colours, named as in "lamp-teal".
class Drawing {
public:
    explicit Drawing(const QString& name);

    bool exists() const { return !svg_.isEmpty() && colour_.isValid(); }
    // A pale colour to stand on, 1 being white. Dark goods get blue, since their own would be a dull grey.
    QColor ground(double paleness) const;

    // Into a square, standing on its shadow.
    void paint(QPainter& painter, const QRectF& square) const;

private:
    QByteArray svg_;
    QColor colour_;
};

// By its key in data/features.json; invalid for any other.
QColor shopColour(const QString& key);
// One of them, always the same for a text.
QColor shopColourFor(const QString& text);
// `share` of the way from one to the other.
QColor blend(const QColor& from, const QColor& to, double share);

QFont pictureFont(double pixels, QFont::Weight weight = QFont::Bold);

// A picture in the making, with its painter.
struct Sheet {
    Sheet(QSize size, const QColor& ground);

    void circle(QPointF centre, double radius, const QColor& colour);
    void text(const QRectF& box, const QString& text, const QFont& font, const QColor& colour,
              int flags = Qt::AlignCenter);
    QImage finish();

    QImage image;
    QPainter painter;
};
