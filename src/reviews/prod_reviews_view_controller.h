#pragma once

#include "toolkit/view/pending_screen.h"

// The reviews of a product.
class ProdReviewsViewController : public PendingScreen {
public:
    explicit ProdReviewsViewController(const QString& productId);
    static Ref<ProdReviewsViewController> withProdJson(const Json& product);
};
