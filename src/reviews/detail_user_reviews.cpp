#include "reviews/detail_user_reviews.h"

#include "platform/core/pending.h"

DetailUserReviews::DetailUserReviews(const Json& product, const Weak<ProdDetailNewViewController>& page) {
    PENDING("DetailUserReviews::DetailUserReviews");
}
