#include "home/home_flashdeal_view.h"

#include "platform/core/pending.h"

HomeFlashdealView::HomeFlashdealView(const Json& products) {
    PENDING("HomeFlashdealView::HomeFlashdealView");
}

void HomeFlashdealView::updateProds(const Json& products, bool animated) {
    PENDING("HomeFlashdealView::updateProds");
}
