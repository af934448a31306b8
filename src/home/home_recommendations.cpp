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
#include "home/category_weights.h"
#include "home/home_cate_grid_scroller.h"
#include "home/home_preorder_view.h"
#include "home/home_view_controller.h"
#include "platform/core/record.h"
#include "platform/device/device.h"
#include "platform/net/images.h"
#include "product/product_handler.h"
#include "routing/one_signal_handler.h"
#include "routing/route_handler.h"
#include "toolkit/controls/endless_scroll.h"
#include "toolkit/controls/progress_overlay.h"
#include "ui/base/kelb_navi_bar.h"
#include "ui/base/kq_ui_handler.h"
#include "ui/cells/product_cells.h"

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
    return page > 1 && page <= lastPageToResume ? page : 0;
}

// Reports the visit and keeps the products for the next start.
Json receivedRows(const PagedList::Page& page, const QString& screen) {
    StatboxTracker::sharedIntance()->trackCall(recommendationPath, screen);
    RecommendTracker::sharedInstance()->addRecommendsGCD(page.rows());
    return page.rows();
}

}  // namespace

void HomeViewController::initCollectionContainer() {
    const QRectF frame(0, KelbNaviBar::barHeight, ctx->envs->screenWidth, ctx->envs->screenHeightNoNavBar);
    collectionContainer_ = view()->addSubview(make<CollectionView>(frame, createWaterFlowLayout()));
    collectionContainer_->setIdentifier("MainCollectionView");
    collectionContainer_->setAutoresizing(FlexibleSize);
    collectionContainer_->setDelegate(this);
    registerProductCells(*collectionContainer_);
    EndlessScroll::attach(collectionContainer_, {this, &HomeViewController::loadNextPage});
    KQUIHandler::customInfiniteScrollingView(collectionContainer_);
    onListChange(initListStyle);
}

void HomeViewController::onListChange(int style) {
    initListStyle = style;
    const auto layout = collectionContainer_->layout().as<Waterfall>();
    showsRows() ? configRowLayout(*layout) : configCardLayout(*layout);
    collectionContainer_->setCss(showsRows() ? "#ffffff" : "#f4f4f4");
    reloadList();
}

void HomeViewController::reloadList() {
    if (collectionContainer_) collectionContainer_->reload();
}

int HomeViewController::itemCount(CollectionView&) {
    return datas_->count();
}

QSizeF HomeViewController::itemSize(CollectionView& list, int index) {
    return showsRows() ? collectionViewRowSizeForItem(list, index, datas_)
                       : collectionViewSizeForItem(list, index, datas_);
}

Ref<Cell> HomeViewController::itemCell(CollectionView& list, int index) {
    const Ref<Record> item = datas_->at(index);
    return showsRows() ? collectionViewRowCellForItem(list, index, item) : collectionViewCellForItem(list, index, item);
}

double HomeViewController::headerHeight(CollectionView&) {
    return bigHeaderContainer_->height();
}

void HomeViewController::fillHeader(CollectionView&, View& container) {
    if (!bigHeaderContainer_->superview()) container.addSubview(bigHeaderContainer_);
}

void HomeViewController::didSelectItem(CollectionView&, int index) {
    const Ref<Record> item = datas_->at(index);
    if (!item || item->json.isMockItem()) return;
    KQAnalytics::logEvent(getAnalyPage(), "Recommend_Prod");
    RouteHandler::openProdDetailFromJson(item->json);
}

void HomeViewController::didScroll(ScrollView& list) {
    followScrolling();
    if (IContext::debugLevel() > 10) stickRecommendHeader();
    if (list.bounds().bottom() + nearTheEnd > list.contentSize().height() && showPrefetchedPage())
        getNextPageInBackground();
}

void HomeViewController::followScrolling() {
    collectionContainer_->setBounces(collectionContainer_->contentOffset().y() > 100);
    if (ctx->state->isUseAutoHideNav) followScrollNavi(collectionContainer_, nullptr);
}

void HomeViewController::stickRecommendHeader() {
    const double restingY = preorderView_->bottom();
    const bool sticks = collectionContainer_->contentOffset().y() > restingY + KelbNaviBar::barHeight - 54;
    const Ref<View> parent = sticks ? view() : bigHeaderContainer_;
    if (recommendHeaderContainer_->superview() == parent) return;
    parent->addSubview(recommendHeaderContainer_);
    const double stickyY = Device::current().isPad() ? 54 : 10;
    recommendHeaderContainer_->setY(sticks ? stickyY : restingY);
    if (!sticks) resetAllHeightsReload();
}

void HomeViewController::initRecommentDatas(const Json& stored) {
    if (stored.count() == 0) return loadNextPage();
    datas_->appendRows(CollectionUtils::getRandomRows(ProductHandler::filterSameProds({}, stored)));
    restartPagesAfter(resumedPage());
    getNextPageInBackground();
}

Ref<CloudFuture> HomeViewController::getFlowDatas(int page, const Finish& finish) {
    ++nextCount_;
    page_ = page;
    if (page >= firstPageWithoutDeepLinkMode) ctx->startupParams->isDeepLinkOpenMode = false;

    Json params = {{"uid", currentFlowId_}, {"page", page}};
    if (const QString weights = categoryWeights(); !weights.isEmpty()) params.set("cate_like", weights);
    if (const QString wanted = ctx->adParams->customRecPids; !wanted.isEmpty()) params.set("pids", wanted);
    return KQCloud::get(recommendationPath, params, finish);
}

void HomeViewController::getNextPageInBackground() {
    pages_->loadNext({this, &HomeViewController::takeNextPage});
}

void HomeViewController::loadNextPage() {
    if (showPrefetchedPage()) return;
    isPageAwaited_ = true;
    getNextPageInBackground();
}

void HomeViewController::takeNextPage(const PagedList::Page& page) {
    const Json rows = receivedRows(page, className());
    if (rows.count() == 0) return stopWaitingForPage();
    cacheNextPageDatas_.appendAll(rows);
    if (isPageAwaited_ && showPrefetchedPage()) getNextPageInBackground();
}

bool HomeViewController::showPrefetchedPage() {
    if (cacheNextPageDatas_.count() == 0) return false;
    appendDatasToUICollection(std::exchange(cacheNextPageDatas_, {}));
    stopWaitingForPage();
    return true;
}

void HomeViewController::appendDatasToUICollection(const Json& rows) {
    Json unseen = ProductHandler::filterSameProds(datas_->toJson(), rows);
    if (datas_->isEmpty() || !collectionContainer_) {
        datas_->appendRows(unseen);
        return reloadList();
    }
    if (std::ranges::count(requestsWithCategoryLinks, nextCount_))
        ProductHandler::appendByViewHistoryCateItems(unseen, categoryLinkCount);
    collectionContainer_->appendDatas(datas_, unseen);
}

void HomeViewController::stopWaitingForPage() {
    isPageAwaited_ = false;
    if (const Ref<EndlessScroll> footer = EndlessScroll::of(collectionContainer_)) footer->stop();
    if (const Ref<ProgressOverlay> overlay = std::exchange(globalHud_, nullptr)) overlay->hide();
}

// Drops the request under way, and with it whatever waits for it.
void HomeViewController::restartPagesAfter(int page) {
    pages_->reset(page_ = page);
    stopWaitingForPage();
}

void HomeViewController::tapTabRecommend() {
    stopWaitingForPage();
    globalHud_ = showHUD();
    pages_->loadFirst({this, &HomeViewController::takeTabPage}, page_ + 1);
}

void HomeViewController::takeTabPage(const PagedList::Page& page) {
    stopWaitingForPage();
    const Json rows = receivedRows(page, className());
    if (rows.count() == 0) return;
    datas_->clear();
    KQUIHandler::setAniProdShowNextTime(1.0);
    appendDatasToUICollection(rows);
}

void HomeViewController::reloadFlowDatas() {
    restartPagesAfter(0);
    commitViewedProdsRank();
    datas_->clear();
    reloadList();
    if (collectionContainer_) EndlessScroll::of(collectionContainer_)->trigger();
}

void HomeViewController::backToTop() {
    if (!collectionContainer_) return;
    collectionContainer_->scrollTo({}, true);
    dynamicUpdateFlashdealPreorders();
    if (!Device::current().isPad()) refreshRecommends();
}

void HomeViewController::refreshRecommends() {
    cateGridScroller_->redrawCates();
    MainQueue::after(0.6, this, [this] {
        if (datas_->count() <= itemsWorthTrimming) return;
        datas_->records = datas_->records.last(itemsKeptAtTop);
        reloadList();
    });
}

void HomeViewController::onNotifyEnterBackground() {
    Images::clearMemory();
    commitViewedProdsRank();
    getNextPageInBackground();
    EXUtil::setKey(lastPageKey, page_);
    OneSignalHandler::sendUserInfos();
}
