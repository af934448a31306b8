/*
 * Lays a carousel above a grey band and reports taps through onOpen. Only the width of the given
 * frame matters, since the height follows from the carousel and the band.
 */
#include "search/brands/brand_prod_banner_view.h"

#include "search/brands/brand_parts.h"
#include "ui/widgets/banner_carousel.h"

namespace {

constexpr double bannerRatio = 2.6923077;

}  // namespace

BrandProdBannerView::BrandProdBannerView(QRectF frame, const Json& banners, Place place) : View(frame) {
    const bool isHome = place == Place::BrandsHome;
    QStringList pictures;
    // Adds an entry even for a banner without a picture, so that a tap's index fits both lists.
    for (const Json& banner : banners) pictures.append(banner.safeString(isHome ? "img" : "banner_image"));
    const BannerCarousel::Variant variant{.secondsPerBanner = 10,
                                          .slideSeconds = 1,
                                          .hidesDotsOfOnePage = true,
                                          .pairsBanners = isHome,
                                          .stretches = true};

    // A width of 375 gives a height of about 139.
    bannerView_ = addSubview(make<BannerCarousel>(QRectF(0, 0, width(), width() / bannerRatio), variant, pictures));
    // Holds its own copy of the banners, as taps come long after the constructor.
    bannerView_->onBannerTap = {this, [this, banners](int index) {
                                    const QString url = banners.at(index).safeString("url");
                                    if (!BrandParts::dismissesKeyboard() && !url.isEmpty()) onOpen(url);
                                }};
    setHeight(addGrayBand(bannerView_->bottom())->bottom());
}

void BrandProdBannerView::startBanner() {
    bannerView_->setPaused(false);
    bannerView_->nudge();
}

void BrandProdBannerView::stopRollBanner() {
    bannerView_->setPaused(true);
}
