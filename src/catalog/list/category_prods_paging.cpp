// The pages of a product list. One is always fetched ahead, so that it is there when the customer nears the end.

#include "analytics/kq_analytics.h"
#include "analytics/recommend_tracker.h"
#include "analytics/statbox_tracker.h"
#include "app/core/app_session.h"
#include "app/core/i_context.h"
#include "app/util/text_util.h"
#include "catalog/filter/cate_screening_view.h"
#include "catalog/list/category_prods_view_controller.h"
#include "catalog/list/list_codes.h"
#include "catalog/list/related_links.h"
#include "platform/core/record.h"
#include "product/product_handler.h"
#include "toolkit/controls/endless_scroll.h"
#include "toolkit/view/text_field.h"

namespace {

constexpr double nearEnd = 200;

void stopSpinner(const Ref<CollectionView>& list) {
    // A list may have no endless scrolling attached, or not exist yet.
    if (const auto endless = EndlessScroll::of(list)) endless->stop();
}

}  // namespace

Ref<CloudFuture> CategoryProdsViewController::requestPage(int page, const Finish& finish) {
    // Uses the parameters kept by loadFirstPage, not query_ as it is now, so that all pages of one
    // list answer the same question.
    return httpGet(query_.path(), ProdListQuery::pageParams(lastQueryParams_, page), finish);
}

void CategoryProdsViewController::loadFirstPage(Start start) {
    // The page fetched ahead belongs to the former query and would otherwise be appended to the
    // new list.
    cacheNextPageRows_ = {};
    stopSpinner(collectView_);
    lastQueryParams_ = query_.params();
    noteWarehouse();
    pages_->loadFirst({this, [this, start](const Page& page) {
                           showFirstPage(page, start);
                           trackPage(page);
                           autoCacheNextPage();
                       }});
}

// It may have overtaken another first page, so it ends whatever waiting any of them began.
void CategoryProdsViewController::showFirstPage(const Page& page, Start start) {
    // Must be read before drawCardList below, which sets collectView_.
    const bool keepsTarget = collectView_ && start == Start::NewChoices;
    removePageLoading();
    hideHud();
    if (screeningView_) {
        screeningView_->setUserInteraction(true);
        // With Down left in place, the next drag downward would count as no change and the bar
        // would stay visible.
        heading_ = Heading::None;
        screeningView_->rebuildHeader(page.reply, lastQueryParams_, cateNewestModel_);
    }
    drawBanners(page.reply);

    // Cleared first, or unlistedRows would compare the new products with those of the former list.
    datas_->clear();
    datas_->appendRows(start == Start::Opening ? unlistedRows(page) : page.rows());
    if (!collectView_) drawCardList();
    collectView_->reload();
    showNoDatas(datas_->isEmpty());
    // After a new order or filter the target is the same, so title and related links stay.
    if (keepsTarget) return;

    const QString cateName = page.reply.safeString("cate_name");
    // A word she has just searched for stays in the field even when the reply names a category.
    const bool keepsKeyword = start == Start::NewTarget && TextUtil::isNotEmpty(query_.keyword);
    if (TextUtil::isNotEmpty(cateName) && !keepsKeyword) searchField_->setText(cateName);
    if (start == Start::NewTarget) backToTop();
    relatedLinks_->fetchRelateCateDatas(query_);
}

void CategoryProdsViewController::autoCacheNextPage() {
    pages_->loadNext({this, &CategoryProdsViewController::takePageAhead});
}

void CategoryProdsViewController::takePageAhead(const Page& page) {
    // Nothing is shown or tried again here; loadNextPage asks once more when she reaches the end.
    if (page.failed()) return;
    if (page.isFirst) {
        // It had failed and has come at the second try.
        showFirstPage(page, Start::Opening);
        return autoCacheNextPage();
    }
    cacheNextPageRows_ = unlistedRows(page);
    // A list that does not fill the screen cannot be scrolled to ask for more.
    if (collectView_->contentSize().height() <= collectView_->height()) showCachedPageNearEnd();
}

void CategoryProdsViewController::loadNextPage() {
    // Rows already fetched are shown without a request. Only an empty cache leads to a load that
    // she has to wait for.
    if (cacheNextPageRows_.count() > 0) {
        stopSpinner(collectView_);
        return showCachedPage();
    }
    noteWarehouse();
    pages_->loadNext({this, [this](const Page& page) {
                          if (page.isFirst)
                              showFirstPage(page, Start::Opening);
                          else
                              collectView_->appendDatas(datas_, unlistedRows(page));
                          stopSpinner(collectView_);
                          trackPage(page);
                          autoCacheNextPage();
                      }});
}

void CategoryProdsViewController::showCachedPage() {
    // The cache is emptied in the same step, so that the same rows cannot be appended twice while
    // the next page is on its way.
    collectView_->appendDatas(datas_, std::exchange(cacheNextPageRows_, {}));
    autoCacheNextPage();
}

void CategoryProdsViewController::showCachedPageNearEnd() {
    // Content of 3000 with the visible part ending at 2850 leaves 150, which is near enough.
    const double toEnd = collectView_->contentSize().height() - collectView_->bounds().bottom();
    if (toEnd >= nearEnd || cacheNextPageRows_.count() == 0) return;
    // Related links are mixed in only when the page is about to be shown, so links that arrived
    // after the fetch still find a place.
    cacheNextPageRows_ = relatedLinks_->appendRelateMockRows(cacheNextPageRows_);
    showCachedPage();
}

// Pages can overlap when products move between two requests, so rows already in the list are
// dropped. Call it before the page is appended.
Json CategoryProdsViewController::unlistedRows(const Page& page) const {
    return ProductHandler::filterSameProds(datas_->toJson(), page.rows());
}

void CategoryProdsViewController::noteWarehouse() {
    ctx->session->lastSelectedWarehouse = ListWarehouse::at(query_.warehouse).requestValue;
}

void CategoryProdsViewController::trackPage(const Page& page) {
    // Outside a search each tracked page is counted. A search is counted once, at its first page,
    // and only if it has a word.
    if (query_.mode != ListMode::Search)
        return RecommendTracker::sharedInstance()->increaseCateRanksCountGCD(query_.cateId, TrackList);
    if (!page.isFirst || TextUtil::isEmpty(query_.keyword)) return;
    const Json params = {{"keyword", query_.keyword}};
    StatboxTracker::sharedIntance()->trackCall(query_.path(), params, className());
    KQAnalytics::logFacebookProdKeyWord(query_.keyword, page.rows().count() > 0);
    // The finish is empty, as nothing here waits for the answer.
    KQCloud::get("/index.php?com=search&t=getDebrisBySearch", params, Finish());
}
