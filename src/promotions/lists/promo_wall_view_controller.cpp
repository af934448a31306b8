/*
 * Shows promotion banners as a table with one picture in a row. The request carries the ids of
 * recently updated categories from RecommendTracker, and the rows get one fixed height from the
 * table's width, so that the banners keep their ratio. A tap passes the banner's link on to
 * openPromotionLink().
 */
#include "promotions/lists/promo_wall_view_controller.h"

#include "analytics/kq_analytics.h"
#include "analytics/recommend_tracker.h"
#include "app/core/kq_language.h"
#include "app/net/assumed.h"
#include "app/net/cloud_future.h"
#include "promotions/promotion_link.h"
#include "toolkit/lists/cell.h"
#include "toolkit/pictures/image_view.h"
#include "toolkit/screens/screen_registry.h"
#include "ui/base/paged_table.h"
#include "ui/widgets/reply_picture.h"

SCREEN(PromoWallViewController);

namespace {

constexpr int recentCategories = 50;
constexpr double bannerRatio = 1050.0 / 390;
constexpr double margin = 10;

void drawBanner(Cell& cell, const Ref<Record>& banner) {
    cell.setSelectionStyle(Cell::SelectionStyle::None);
    // Without this, a cell that is drawn again would pile up pictures.
    cell.content()->removeAllSubviews();
    const auto picture = addReplyPicture(*cell.content(), cell.bounds().adjusted(margin, margin, -margin, 0),
                                         banner->json.safeString("banners_image"));
    picture->setCss("2");
    picture->setIdentifier("PromotionBanner");
}

void tapBanner(const Ref<Record>& banner) {
    const QString link = banner->json.safeString("banners_url");
    // A banner without a link opens nothing, and its tap is not logged either.
    if (link.isEmpty()) return;
    KQAnalytics::logEvent("Promotion_Wall", "Promotion_AD");
    openPromotionLink(link);
}

}  // namespace

void PromoWallViewController::viewDidLoad() {
    PromotionScreen::viewDidLoad();
    setNaviTitle(KQLanguage::get("HOT.BANNERS"));
    // The page number is dropped, as askBanners() asks for page 0 whatever the list wants.
    const auto list = addTable({this, [this](int, const Finish& finish) { return askBanners(finish); }});
    list->removeFooter();
    // The picture has a margin at the left, the right and the top but none below, so the row is
    // one margin higher than the picture. A table 370 wide gives 350 / (1050 / 390) = 130, and so
    // a row of 140.
    list->setRowHeight(std::round((list->width() - 2 * margin) / bannerRatio) + margin);
    list->setCell<Cell>(&drawBanner);
    list->onSelect = &tapBanner;
    loadList();
}

Ref<CloudFuture> PromoWallViewController::askBanners(const Finish& finish) {
    const QString categories = RecommendTracker::sharedInstance()->getLastUpdateCateIds(recentCategories);
    return httpGet(Assumed::path("promotionWall"), {{"page", 0}, {"cate_id", categories}}, finish);
}
