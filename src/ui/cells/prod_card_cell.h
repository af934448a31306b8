#pragma once

#include "ui/cells/prod_cell.h"

// A product in the grid: its picture above name, price and buttons.
class ProdCardCell : public ProdCell {
public:
    static constexpr auto reuseId = "ProductCard";
    // What a card adds to the height of its picture.
    static int infoHeight();

    explicit ProdCardCell(QRectF frame);

    void setProductPrice(const QString& text, float usdPrice) override;
    void setImageSize(int width, int height) override;

private:
    void addButtons();

    Ref<View> bottomLines_;
};
