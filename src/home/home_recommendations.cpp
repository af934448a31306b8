/*
 * Feeds the endless list of recommendations and tries to keep one page ready ahead of the
 * customer. Requests go through pages_, which calls getFlowDatas; takeNextPage puts the reply into
 * cacheNextPageDatas_, and showPrefetchedPage moves it from there into the list. isPageAwaited_
 * decides whether a reply is shown at once or kept until scrolling needs it. The page number lives
 * in page_, apart from the list, so the list can be rebuilt or emptied while the stream goes on.
 */
#include "home/home_recommendations.h"

#include "analytics/kq_analytics.h"
#include "analytics/recommend_tracker.h"
#include "analytics/statbox_tracker.h"
#include "app/core/ad_params.h"
#include "app/core/app_envs.h"
#include "app/core/app_state.h"
#include "app/core/i_context.h"
#include "app/core/startup_params.h"
#include "app/util/collection_utils.h"
#include "app/util/ex_util.h"
#include "app/util/text_util.h"
#include "home/category_weights.h"
#include "product/product_handler.h"
#include "toolkit/controls/endless_scroll.h"
#include "toolkit/overlays/progress_overlay.h"
#include "ui/base/kelb_navi_bar.h"
#include "ui/base/kelb_view_controller.h"
#include "ui/base/kq_ui_handler.h"
#include "ui/base/paged_products.h"

namespace {

constexpr auto recommendationPath = "/index.php?com=index&t=showRecommendation";
constexpr auto lastPageKey = "HomeLastRecommonPage";
constexpr int lastPageToResume = 30;
constexpr int firstPageWithoutDeepLinkMode = 5;
// The pages of these requests begin with links to the categories that the customer has visited.
constexpr int requestsWithCategoryLinks[] = {3, 17};
constexpr int categoryLinkCount = 5;
constexpr double nearTheEnd = 300;
constexpr int itemsWorthTrimming = 10;
constexpr int itemsKeptAtTop = 6;

// The page that the last run had reached, so that a customer does not meet the same products at every start.
int resumedPage() {
    const int page = EXUtil::getVal(lastPageKey).toInt();
    // A stored 12 resumes after page 12, while 1 or 31 gives 0 and the stream starts over.
    return page > 1 && page <= lastPageToResume ? page : 0;
}

}  // namespace

// makeList reads ctx, home_ and listStyle_, so these have to stay declared before list_ in the
// class.
HomeRecommendations::HomeRecommendations(KelbViewController& home, int listStyle)
    : ctx(IContext::getCtx()),
      home_(&home),
      listStyle_(listStyle),
      list_(makeList()),
      pages_(make<PagedList>(PagedList::Request(this, &HomeRecommendations::getFlowDatas))),
      currentFlowId_(TextUtil::generateRandomStr()) {}

HomeRecommendations::~HomeRecommendations() = default;

Ref<PagedProducts> HomeRecommendations::makeList() {
    const QRectF frame(0, KelbNaviBar::barHeight, ctx->envs->screenWidth, ctx->envs->screenHeightNoNavBar);
    const auto list = make<PagedProducts>(frame, *home_.ref(), listStyle_);
    list->showEmpty = [] {};
    return list;
}

void HomeRecommendations::initCollectionContainer(const Ref<View>& header) {
    // The products are read before list_ is replaced, because the old list is their only holder.
    // They go into the new one last, when its header and handlers are in place.
    const Json products = list_->rows()->toJson();
    list_ = home_->view()->addSubview(makeList());
    list_->setIdentifier("MainCollectionView");
    list_->setAutoresizing(FlexibleSize);
    list_->setHeaderView(header);
    list_->willOpen = {this, [this] { KQAnalytics::logEvent(home_->getAnalyPage(), "Recommend_Prod"); }};
    EndlessScroll::attach(list_, {this, &HomeRecommendations::loadNextPage});
    KQUIHandler::customInfiniteScrollingView(list_);
    list_->onOffset.add(this, &HomeRecommendations::scrollViewDidScroll);
    list_->setRows(products);
}

void HomeRecommendations::removeCollectionContainer() {
    // At the top of the list the bar is back in its place.
    list_->onOffset.remove(this);
    // The scroll handler is already removed, so this jump neither reports an offset nor shows a
    // page. That is why followScrolling is called by hand next.
    list_->setContentOffset({});
    followScrolling();
    list_->setHeaderView(nullptr);
    list_->removeFromSuperview();
}

void HomeRecommendations::onListChange(int style) {
    list_->setListStyle(listStyle_ = style);
}

void HomeRecommendations::scrollViewDidScroll(QPointF offset) {
    followScrolling();
    onScroll(offset.y());
    // With content 5000 high in a list 700 high, this begins past an offset of 4000. If no page is
    // ready, nothing is requested here; the footer's loadNextPage does that at the end of the
    // list.
    if (list_->bounds().bottom() + nearTheEnd > list_->contentSize().height() && showPrefetchedPage())
        getNextPageInBackground();
}

void HomeRecommendations::followScrolling() {
    list_->setBounces(list_->contentOffset().y() > 100);
    if (ctx->state->isUseAutoHideNav) home_->followScrollNavi(list_, nullptr);
}

void HomeRecommendations::initRecommentDatas(const Json& stored) {
    if (stored.count() == 0) return loadNextPage();
    list_->appendRows(CollectionUtils::getRandomRows(stored));
    // The restart has to precede the request: after a stored page 12, page 13 is asked for next.
    // The kept products are shown in random order meanwhile.
    restartPagesAfter(resumedPage());
    getNextPageInBackground();
}

Ref<CloudFuture> HomeRecommendations::getFlowDatas(int page, const KQCloud::Finish& finish) {
    // This counts requests in this run, not pages: after resuming at page 12, the first request
    // has the count 1 and page 13.
    ++nextCount_;
    page_ = page;
    if (page >= firstPageWithoutDeepLinkMode) ctx->startupParams->isDeepLinkOpenMode = false;

    Json params = {{"uid", currentFlowId_}, {"page", page}};
    if (const QString weights = categoryWeights(); !weights.isEmpty()) params.set("cate_like", weights);
    if (const QString wanted = ctx->adParams->customRecPids; !wanted.isEmpty()) params.set("pids", wanted);
    return KQCloud::get(recommendationPath, params, finish);
}

// Reports the visit and keeps the products for the next start.
Json HomeRecommendations::receivedRows(const PagedList::Page& page) {
    StatboxTracker::sharedIntance()->trackCall(recommendationPath, home_->className());
    RecommendTracker::sharedInstance()->addRecommendsGCD(page.rows());
    return page.rows();
}

void HomeRecommendations::getNextPageInBackground() {
    pages_->loadNext({this, &HomeRecommendations::takeNextPage});
}

void HomeRecommendations::loadNextPage() {
    if (showPrefetchedPage()) return;
    // Set before the request, so that takeNextPage shows the rows as soon as they come.
    isPageAwaited_ = true;
    getNextPageInBackground();
}

void HomeRecommendations::takeNextPage(const PagedList::Page& page) {
    const Json rows = receivedRows(page);
    if (rows.count() == 0) return stopWaitingForPage();
    cacheNextPageDatas_.appendAll(rows);
    // Showing the page clears isPageAwaited_, so the request that follows fills the cache and does
    // not set off another one.
    if (isPageAwaited_ && showPrefetchedPage()) getNextPageInBackground();
}

bool HomeRecommendations::showPrefetchedPage() {
    if (cacheNextPageDatas_.count() == 0) return false;
    // The cache is emptied before the rows are appended, so that a scroll event caused by the
    // longer list cannot show them twice.
    appendDatasToUICollection(std::exchange(cacheNextPageDatas_, {}));
    stopWaitingForPage();
    return true;
}

void HomeRecommendations::appendDatasToUICollection(const Json& rows) {
    Json page = rows;
    // On scrolling and in takeNextPage the following request goes out only after this, so
    // nextCount_ still belongs to the rows at hand. An empty list gets no links.
    if (!list_->rows()->isEmpty() && std::ranges::count(requestsWithCategoryLinks, nextCount_))
        ProductHandler::appendByViewHistoryCateItems(page, categoryLinkCount);
    list_->appendRows(page);
}

void HomeRecommendations::stopWaitingForPage() {
    isPageAwaited_ = false;
    if (const Ref<EndlessScroll> footer = EndlessScroll::of(list_)) footer->stop();
    if (const Ref<ProgressOverlay> overlay = std::exchange(globalHud_, nullptr)) overlay->hide();
}

// Drops the request under way, and with it whatever waits for it.
void HomeRecommendations::restartPagesAfter(int page) {
    pages_->reset(page_ = page);
    stopWaitingForPage();
}

void HomeRecommendations::tapTabRecommend() {
    // Hides an overlay left by an earlier tap before globalHud_ is overwritten; otherwise nothing
    // could hide it any more.
    stopWaitingForPage();
    globalHud_ = home_->showHUD();
    // The stream goes on here too: with page_ at 7 the tap brings page 8, which replaces the
    // listed products.
    pages_->loadFirst({this, &HomeRecommendations::takeTabPage}, page_ + 1);
}

void HomeRecommendations::takeTabPage(const PagedList::Page& page) {
    stopWaitingForPage();
    const Json rows = receivedRows(page);
    // An empty reply leaves the old products in place.
    if (rows.count() == 0) return;
    KQUIHandler::setAniProdShowNextTime(1.0);
    list_->setRows(rows);
}

void HomeRecommendations::replaceProducts() {
    list_->clearRows();
    // The footer is attached in initCollectionContainer, so a list that is not on the screen may
    // have none to trigger.
    if (list_->superview()) EndlessScroll::of(list_)->trigger();
}

void HomeRecommendations::reloadFlowDatas() {
    restartPagesAfter(0);
    // Has to come before the rows are cleared, while the viewed products are still listed.
    list_->commitViewedProdsRank();
    replaceProducts();
    list_->scrollTo({}, false);
}

void HomeRecommendations::dropPagesAhead() {
    cacheNextPageDatas_ = {};
    // The numbering goes on: with page_ at 7, page 8 is asked for next, now with the new settings.
    restartPagesAfter(page_);
}

void HomeRecommendations::refreshRecommends() {
    MainQueue::after(0.6, this, [this] {
        if (list_->rows()->count() <= itemsWorthTrimming) return;
        // Eleven products shrink to the last six, while ten stay as they are. The check above also
        // guarantees that six exist.
        Json kept = Json::list();
        for (const Ref<Record>& row : list_->rows()->records.last(itemsKeptAtTop)) kept.append(row->json);
        list_->setRows(kept);
    });
}

void HomeRecommendations::onNotifyEnterBackground() {
    list_->commitViewedProdsRank();
    // The rows that come back pass through receivedRows, which gives the next start something to
    // show, and resumedPage reads the number stored below.
    getNextPageInBackground();
    EXUtil::setKey(lastPageKey, page_);
}
