/*
 * Chooses promotions for the foot of the product page and stacks their pictures under a ruled
 * title. The view is an empty strip at first; appendBannerToBottom filters the list through
 * bestOf, lays out the pictures and only then sets the height. A tap is logged and opens the
 * banner's address. getRandomCateId uses none of this state and can be called without a view.
 */
#include "product/page/detail_bottom_banners.h"

#include "analytics/kq_analytics.h"
#include "analytics/recommend_tracker.h"
#include "app/core/app_envs.h"
#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "app/util/text_util.h"
#include "platform/core/random.h"
#include "product/page/detail_flow.h"
#include "product/page/detail_links.h"
#include "toolkit/pictures/image_view.h"
#include "toolkit/text/label.h"
#include "ui/style/decoration.h"

namespace {

constexpr int mostBanners = 3;
constexpr double bannerShape = 2.6923077;

// Goes through the list once per mark, so a collection at the end still comes before a product at
// the start. A banner that bears both marks is taken once. If none bears a mark, the first banner
// stands alone.
Json bestOf(const Json& banners) {
    Json best = Json::list();
    for (const auto mark : {u"collection", u"-p-"})
        for (const Json& banner : banners)
            if (best.count() < mostBanners && banner.safeString("banners_url").contains(QStringView(mark)) &&
                !best.contains(banner))
                best.append(banner);
    return best.count() > 0 ? best : Json::list({banners.at(0)});
}

void tapBottomBanner(const QString& link) {
    if (link.isEmpty()) return;
    KQAnalytics::logEvent(DetailFlow::analyPage, "Promotion_AD");
    DetailLinks::openAddress(Link::ofShop(link));
}

}  // namespace

DetailBottomBanners::DetailBottomBanners() : View(QRectF(0, 0, Decoration::screenWidth(), emptyHeight)) {
    setIdentifier("ProdBottomBanners");
}

// The recent ids are shuffled before six are kept, so the choice differs between calls. Prepending
// turns the path round, and ids already among the recent ones stay there: path "1-2-3" with recent
// "2,9" gives "3,1,2,9".
QString DetailBottomBanners::getRandomCateId(const QString& catePath) {
    QStringList recent = RecommendTracker::sharedInstance()->getLastUpdateCateIds(20).split(u',');
    Random::shuffle(recent);
    recent = recent.mid(0, 6);
    QStringList ids = recent;
    for (const QString& id : catePath.split(u'-'))
        if (!recent.contains(id)) ids.prepend(id);
    return ids.join(u',');
}

void DetailBottomBanners::appendBannerToBottom(const Json& banners) {
    addTitle();
    double y = lastSubviewBottom() + IContext::getCtx()->envs->prodCardSpacing;
    for (const Json& banner : bestOf(banners)) {
        const auto picture = addSubview(make<ImageView>(QRectF(10, y, width() - 20, (width() - 20) / bannerShape)));
        picture->setIdentifier("ProdBottomBanner");
        picture->setCss("2");
        picture->setImageWithURL(TextUtil::fixUrlEncode4ImageUrl(banner.safeString("banners_image")),
                                 SpinnerStyle::Gray);
        picture->onTap([link = banner.safeString("banners_url")] { tapBottomBanner(link); });
        // The gap is added after the last picture too, so the final height leaves 10 points below
        // it.
        y = picture->bottom() + 10;
    }
    setHeight(y);
}

void DetailBottomBanners::addTitle() {
    const auto row = addSubview(make<View>(QRectF(0, 0, width(), 30)));
    const auto title = row->addLabel(row->bounds(), "14,#aaaaaa,fitWidth", KQLanguage::get("EDM.PROMOTION"));
    title->setCenterX(width() / 2);
    // Leaves 10 points at the screen's edge and 10 before the title. With a width of 320 and a
    // title of 100, the title starts at 110 and both lines are 90 long, from 10 and from 220. A
    // title too wide for that gets no lines.
    const double lineLength = title->x() - 20;
    if (lineLength <= 0) return;
    for (const double x : {10.0, title->right() + 10})
        row->addLine(x, title->centerY(), lineLength, Decoration::hairline(), "#aaaaaa");
}
