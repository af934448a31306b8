/*
 * Makes a carousel of the banners in a reply and fits this view's height to it, telling the owner
 * through onHeightChange so that the layout around it can follow.
 */
#include "catalog/list/cate_banners.h"

#include "catalog/filter/cate_screening_view.h"
#include "ui/widgets/banner_carousel.h"

namespace {

constexpr double barHeight = CateScreeningView::barHeight;
constexpr double bannerRatio = 35.0 / 13;
constexpr BannerCarousel::Variant bannerPace{.secondsPerBanner = 10, .slideSeconds = 1, .hidesSingleDot = true};

}  // namespace

CateBanners::CateBanners(double width) : View({0, 0, width, barHeight}) {}

void CateBanners::drawBanners(const Json& reply) {
    Json banners = Json::list();
    QStringList pictures;
    for (const Json& banner : reply["categoryBanners"]) {
        // Skipped for both lists alike, so a tapped picture's index also finds its banner.
        if (banner.safeString("banners_url").contains("/deals/")) continue;
        banners.append(banner);
        pictures.append(banner.safeString("banners_image"));
    }
    if (pictures.isEmpty()) return removeBanners();

    if (bannerView_) bannerView_->removeFromSuperview();
    // A width of 350 gives pictures 130 high, placed below the room for the bar.
    bannerView_ = make<BannerCarousel>(QRectF(0, barHeight, width(), width() / bannerRatio), bannerPace, pictures);
    bannerView_->onBannerTap = {this, [this, banners](int index) { onBannerTap(banners.at(index)); }};
    setHeight(addSubview(bannerView_)->bottom());
    onHeightChange();
}

void CateBanners::removeBanners() {
    // Without banners the height is already barHeight, so the owner is not told.
    if (!bannerView_) return;
    std::exchange(bannerView_, nullptr)->removeFromSuperview();
    setHeight(barHeight);
    onHeightChange();
}

void CateBanners::nudge() {
    if (bannerView_) bannerView_->nudge();
}
