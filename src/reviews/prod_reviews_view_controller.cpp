#include "reviews/prod_reviews_view_controller.h"

#include "platform/core/pending.h"

ProdReviewsViewController::ProdReviewsViewController(const QString& productId) {
    PENDING("ProdReviewsViewController::ProdReviewsViewController");
}
