/*
 * Builds the list of home banners from the index data, dropping entries that lead nowhere and
 * newsletter banners that are listed already.
 */
#include "home/home_banners.h"

#include "app/util/text_util.h"

namespace {

// A product takes precedence over the url. Its value is kept if it begins with "http", otherwise
// it is marked as an id: "123" becomes "product:123".
QString actionOf(const Json& banner) {
    const QString product = banner.safeString("products_id");
    if (TextUtil::isEmpty(product)) return banner.safeString("url");
    return product.startsWith("http") ? product : productBannerPrefix + product;
}

QList<Banner> topBanners(const Json& entries) {
    QList<Banner> banners;
    for (const Json& entry : entries) {
        const Banner banner{.imgUrl = entry.safeString("banner_image"), .action = actionOf(entry)};
        if (TextUtil::isNotEmpty(banner.action)) banners.append(banner);
    }
    return banners;
}

}  // namespace

QList<Banner> homeBanners(const Json& indexData, const QList<Banner>& former) {
    // The former list already holds the newsletter banners of the last load. The comparison below
    // keeps them from being added a second time.
    QList<Banner> banners = indexData["banners"].isNothing() ? former : topBanners(indexData["banners"]);
    for (const Json& entry : indexData["edm"]) {
        const Banner banner{.imgUrl = entry.safeString("edm_img"), .action = entry.safeString("edm_link")};
        // Both picture and action must agree, so one picture may stand twice with different
        // targets.
        const auto isSame = [&](const Banner& other) {
            return other.imgUrl == banner.imgUrl && other.action == banner.action;
        };
        if (TextUtil::isNotEmpty(banner.imgUrl) && TextUtil::isNotEmpty(banner.action) &&
            std::ranges::none_of(banners, isSame))
            banners.append(banner);
    }
    return banners;
}
