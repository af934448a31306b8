#include "reviews/prod_reviews_view_controller.h"

#include "platform/core/pending.h"

ProdReviewsViewController::ProdReviewsViewController(const QString& productId) {
    PENDING("ProdReviewsViewController::ProdReviewsViewController");
}

Ref<ProdReviewsViewController> ProdReviewsViewController::withProdJson(const Json& product) {
    return PENDING("ProdReviewsViewController::withProdJson"), make<ProdReviewsViewController>(product.kq_productId());
}
