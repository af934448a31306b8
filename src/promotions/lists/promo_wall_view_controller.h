#pragma once

#include "promotions/lists/promotion_screen.h"

// The banners of the running promotions, chosen for the categories that the customer looked at last.
class PromoWallViewController : public PromotionScreen {
public:
    void viewDidLoad() override;

private:
    Ref<CloudFuture> askBanners(const Finish& finish);
};
