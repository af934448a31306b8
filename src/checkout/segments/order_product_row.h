#pragma once

#include "toolkit/view/view.h"

// A cart line on the place-order page: picture, name, options, tags, price and quantity. Mirrored, and as high as
// it needs.
class OrderProductRow : public View {
public:
    OrderProductRow(double width, const Json& product, const QStringList& tags = {});

    Callback<> onImageTap, onNameTap;

private:
    void drawImage(const QString& url);
    // Behind the one before it, or at the beginning of the next line.
    void addToLastLine(const Style& style, const QString& text, double gapAfter);

    QPointF next_;
};
