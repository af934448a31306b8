#pragma once

#include "ui/cells/prod_cell.h"

// A product across the list: its picture beside name, price, the number sold, stars and buttons.
class ProdRowCell : public ProdCell {
public:
    static constexpr auto reuseId = "ProductRow";
    // That of its picture, unless the picture is so flat that the texts would have no room.
    static double heightFor(double imageHeight);

    explicit ProdRowCell(QRectF frame);

    void setProductPrice(const QString& text, float usdPrice) override;
    void setImageSize(int width, int height) override;
    // Nothing shows for "" and "0".
    void setSold(const QString& sold);

    // The number sold.
    Ref<Label> srcPrice;

private:
    void addButtons();

    Ref<View> line_;
};
