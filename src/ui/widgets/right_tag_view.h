#pragma once

#include "toolkit/view/view.h"

// A coloured status tag with a pointed left end.
class RightTagView : public View {
public:
    RightTagView(QRectF frame, QColor color, const QString& text);

protected:
    void draw(QPainter& painter) override;

private:
    const QColor color_;
};
