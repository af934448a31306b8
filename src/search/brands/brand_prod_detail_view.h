#pragma once

#include "platform/json/json.h"
#include "toolkit/view/view.h"

// A grid of product pictures with their prices, above a grey band. It sets its own height.
class BrandProdDetailView : public View {
public:
    BrandProdDetailView(QRectF frame, const Json& products);

private:
    void addTile(QRectF frame, Json product);
};
