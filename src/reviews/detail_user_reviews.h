#pragma once

#include "toolkit/view/view.h"

class ProdDetailNewViewController;

// The review block of the product page. It calls the page's resetAllHeights() whenever its height changes.
class DetailUserReviews : public View {
public:
    DetailUserReviews(const Json& product, const Weak<ProdDetailNewViewController>& page);
};
