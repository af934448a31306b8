#include "reviews/prod_review_post_view_controller.h"

#include "platform/core/pending.h"

ProdReviewPostViewController::ProdReviewPostViewController(const Json&, const QString&) {
    PENDING("ProdReviewPostViewController::ProdReviewPostViewController");
}
