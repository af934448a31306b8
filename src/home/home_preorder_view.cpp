#include "home/home_preorder_view.h"

#include "platform/core/pending.h"

HomePreorderView::HomePreorderView(const Json& products) {
    PENDING("HomePreorderView::HomePreorderView");
}

void HomePreorderView::updateProds(const Json& products, bool animated) {
    PENDING("HomePreorderView::updateProds");
}
