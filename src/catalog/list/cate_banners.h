#pragma once

#include "toolkit/view/view.h"

class BannerCarousel;

// What scrolls above a category's products: room for the sort bar, and below it the category's banners.
class CateBanners : public View {
public:
    explicit CateBanners(double width);

    void drawBanners(const Json& reply);
    void removeBanners();
    void nudge();

    Callback<void(const Json& banner)> onBannerTap;
    Callback<> onHeightChange;

private:
    Ref<BannerCarousel> bannerView_;
};
