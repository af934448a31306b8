#include "home/home_middle_banner_view.h"

#include "platform/core/pending.h"

HomeMiddleBannerView::HomeMiddleBannerView(const Json& middleBanner) {
    PENDING("HomeMiddleBannerView::HomeMiddleBannerView");
}
