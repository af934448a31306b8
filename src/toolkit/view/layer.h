#pragma once

#include "toolkit/view/view.h"

// A plain colour, a dashed outline or a picture that addLayer() puts on a view. It is drawn and animated as a view is,
// but it is no subview: no tag finds it and no touch reaches it.
class Layer : public View {
public:
    explicit Layer(QRectF frame = {}, const QString& name = {});

    QString name() const { return name_; }
    // Inside the bounds, rounded by the corner radius. `dashes` holds the lengths of strokes and gaps in turn.
    void setDashedOutline(QColor color, double width, const QList<double>& dashes);

protected:
    void draw(QPainter& painter) override;

private:
    QString name_;
    QColor outlineColor_;
    double outlineWidth_ = 0;
    QList<double> dashes_;
};
