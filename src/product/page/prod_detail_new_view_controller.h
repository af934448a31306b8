#pragma once

#include "toolkit/view/pending_screen.h"

// The product page.
class ProdDetailNewViewController : public PendingScreen {
public:
    explicit ProdDetailNewViewController(const QString& productId);
    // Shows what the card knows before its own requests return.
    static Ref<ProdDetailNewViewController> withProductCardCell(const Json& card);

    QString getProdId() const { return productId_; }
    // Before the page loads.
    void updateInitWarehouse(int warehouse);
    // The picture of what was added flies to the page's cart.
    void aniGoodToCart(const QString& imageUrl, const QString& accProdImgs);

private:
    QString productId_;
};
