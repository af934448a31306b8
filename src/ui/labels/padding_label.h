#pragma once

#include "toolkit/text/label.h"

// A label that keeps its text away from its edges.
class PaddingLabel : public Label {
public:
    PaddingLabel(QMarginsF padding, QRectF frame) : Label(frame), padding_(padding) {}

    // The whole text, with the left padding on both sides and the top padding above and below.
    QRectF textRect() const override;
    QSizeF sizeThatFits(QSizeF size) const override { return textRect().size(); }

protected:
    void drawText(QPainter& painter, QRectF rect) override;

private:
    QMarginsF padding_;
};
