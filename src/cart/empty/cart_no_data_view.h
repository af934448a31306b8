#pragma once

#include "toolkit/view/view.h"

// What an empty cart shows: the way back to the shop and, where there is room, some recommended products.
class CartNoDataView : public View {
public:
    CartNoDataView();

    void goShopping();

private:
    void drawIt();
    void loadRecommendData();
    void drawRecommendProds(const Json& products);
};
