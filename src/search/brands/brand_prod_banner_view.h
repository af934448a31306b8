#pragma once

#include "platform/json/json.h"
#include "toolkit/view/view.h"

class BannerCarousel;

// The self-running banners of a brand screen, above a grey band. It sets its own height.
class BrandProdBannerView : public View {
public:
    // The brands home has its pictures under "img" and pairs them on a pad held sideways; a brand's page has them
    // under "banner_image".
    enum class Place { BrandsHome, BrandPage };

    BrandProdBannerView(QRectF frame, const Json& banners, Place place);

    // For a customer who comes back to the screen.
    void startBanner();
    // Until startBanner().
    void stopRollBanner();

    // Only for a banner that has a "url".
    Callback<void(const QString& url)> onOpen;

private:
    Ref<BannerCarousel> bannerView_;
};
