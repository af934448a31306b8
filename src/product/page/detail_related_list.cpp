/*
 * Feeds the scrolling list of the product page in stages. The constructor fills it with the
 * related products that came with the product; the first time the end is reached it asks for one
 * more page, the next time for banners, which go into the footer. countWhenAsked_ tells these
 * stages apart, and stopLoadNext closes the list.
 */
#include "product/page/detail_related_list.h"

#include "analytics/kq_analytics.h"
#include "product/page/detail_bottom_banners.h"
#include "product/page/detail_flow.h"
#include "toolkit/controls/endless_scroll.h"
#include "ui/base/kelb_view_controller.h"

namespace {

constexpr int mostProducts = 120;

PagedRows::Request relatedTo(const Json& product, KelbViewController& page) {
    return PagedRows::pagesOf(page, "/cdn.html?com=detail&t=showRelate",
                              {{"pid", product.kq_productId()}, {"AutoDayCache", "1"}});
}

}  // namespace

DetailRelatedList::DetailRelatedList(QRectF frame, KelbViewController& page, const Json& product, int listStyle)
    : PagedProducts(frame, page, listStyle, relatedTo(product, page)),
      catePath_(product.safeString("cate_path")),
      footer_(make<DetailBottomBanners>()) {
    setIdentifier("DetailMainCollectionView");
    setClips(false);
    setBounces(false);
    convertsPrices = true;
    // Without related products the list shows no notice of its own.
    showEmpty = [] {};
    willOpen = [] { KQAnalytics::logEvent(DetailFlow::analyPage, "Relates_Prod"); };
    onPage = {this, &DetailRelatedList::didLoadPage};
    EndlessScroll::attach(this, {this, &DetailRelatedList::getRecommendDatas});
    setRows(product["relate"].toList());
}

double DetailRelatedList::footerHeight(CollectionView&) {
    return footer_->height();
}

void DetailRelatedList::fillFooter(CollectionView&, View& container) {
    container.addSubview(footer_);
}

void DetailRelatedList::getRecommendDatas() {
    if (countWhenAsked_) return loadBottomBanners();
    // Counted before the request, so that didLoadPage can see whether the page added anything.
    countWhenAsked_ = rows()->count();
    loadNextPage();
}

void DetailRelatedList::didLoadPage(const Page& page) {
    // An empty page leads straight on to the banners instead of waiting for another scroll. With
    // 20 rows before and 30 after, loading stays on for them; with 20 still, or 120 or more when
    // asked, it stops. While countWhenAsked_ is empty, both comparisons are false.
    if (page.rows().count() == 0) return EndlessScroll::of(this)->trigger();
    if (countWhenAsked_ == rows()->count() || countWhenAsked_ >= mostProducts) stopLoadNext();
}

void DetailRelatedList::loadBottomBanners() {
    screen()->httpGet("/index.php?com=cate&t=getNewBanners",
                      {{"page", 0}, {"cate_id", DetailBottomBanners::getRandomCateId(catePath_)}},
                      {this, &DetailRelatedList::showBanners});
}

void DetailRelatedList::showBanners(const Json& reply) {
    const double offset = contentOffset().y();
    // Measured before the footer grows. With a largest offset of 3000 and a height of 700,
    // anything beyond 2300 counts as the end.
    const bool isAtEnd = offset > maxOffset().y() - height();
    if (reply.rows().count() > 0) {
        footer_->appendBannerToBottom(reply.rows());
        invalidateLayout();
    }
    stopLoadNext();
    // A customer who has scrolled up again meanwhile is left alone.
    const double grown = footer_->height() - DetailBottomBanners::emptyHeight;
    // Glides by what the banners added, but not past the new end.
    if (isAtEnd && grown > 0) glideTo({0, std::min(offset + grown, maxOffset().y())}, 0.3);
}

void DetailRelatedList::stopLoadNext() {
    const Ref<EndlessScroll> more = EndlessScroll::of(this);
    more->stop();
    // Turned off as well as stopped, as there is nothing left to load.
    more->setEnabled(false);
}
