#pragma once

#include "ui/base/kelb_view_controller.h"

// The product page.
class ProdDetailNewViewController : public KelbViewController {
public:
    explicit ProdDetailNewViewController(const QString& productId);
    // Shows what the card knows before its own requests return.
    static Ref<ProdDetailNewViewController> withProductCardCell(const Json& card);

    QString getProdId() const { return productId_; }
    // The address of the request for the product's static part.
    QString getMemcacheURL() const;
    // Before the page loads.
    void updateInitWarehouse(int warehouse);
    // For a block whose height has changed: stacks all of them anew and keeps the scroll position.
    void resetAllHeights();
    // The picture of what was added flies to the page's cart.
    void aniGoodToCart(const QString& imageUrl, const QString& accProdImgs);

private:
    QString productId_;
};
