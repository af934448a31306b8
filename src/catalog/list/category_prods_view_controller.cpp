/*
 * Shows the products of a category or a search and loads them again when the target, order,
 * warehouse or filters change. query_ holds what is wanted; loadFirstPage copies it into
 * lastQueryParams_, from which getDatas asks for each page. The list hands pages to takePage, and
 * a first page also renews the bar, the banners and the title. Choices made in the bar or filter
 * window arrive as cateNewestModel_ and pass through refreshLocal into query_. The list must be
 * drawn before the header, which attaches its banners and fading to it.
 */
#include "catalog/list/category_prods_view_controller.h"

#include <limits>

#include "analytics/kq_analytics.h"
#include "analytics/recommend_tracker.h"
#include "analytics/statbox_tracker.h"
#include "app/core/app_envs.h"
#include "app/core/app_session.h"
#include "app/core/i_context.h"
#include "app/core/notify.h"
#include "app/net/kq_img_handler.h"
#include "app/util/text_util.h"
#include "catalog/filter/cate_newest_model.h"
#include "catalog/filter/cate_screening_view.h"
#include "catalog/list/bar_fader.h"
#include "catalog/list/cate_banners.h"
#include "catalog/list/list_codes.h"
#include "catalog/list/list_mode_switcher.h"
#include "catalog/list/related_links.h"
#include "catalog/tree/cate_handler.h"
#include "catalog/tree/x_smart_cate.h"
#include "platform/core/notifications.h"
#include "platform/json/record.h"
#include "platform/kits/deep_link_kit.h"
#include "platform/queues/main_queue.h"
#include "routing/route_handler.h"
#include "routing/web/web_view_controller.h"
#include "search/search_handler.h"
#include "toolkit/controls/endless_scroll.h"
#include "toolkit/motion/animation.h"
#include "toolkit/overlays/progress_overlay.h"
#include "toolkit/overlays/share_sheet.h"
#include "toolkit/screens/navigation_controller.h"
#include "toolkit/text/label.h"
#include "toolkit/text/text_field.h"
#include "ui/base/kelb_navi_bar.h"
#include "ui/base/kq_ui_handler.h"
#include "ui/base/paged_products.h"
#include "user/currency/currency_handler.h"

namespace {

// The style goes both to PagedProducts and into the saved CateStyle, so all of them must mean the
// same numbers.
constexpr int cards = PagedProducts::cardStyle;
constexpr int rows = PagedProducts::rowStyle;
constexpr int cardsIcon = 9;
constexpr int rowsIcon = 178;
constexpr double nearEnd = 200;

}  // namespace

// Only the id is taken from the node; the title comes later with the reply's cate_name.
CategoryProdsViewController::CategoryProdsViewController(const Ref<CateNode>& node)
    : CategoryProdsViewController(node->nodeId) {}

CategoryProdsViewController::CategoryProdsViewController(const Ref<XSmartCate>& smartCate)
    : CategoryProdsViewController(smartCate->cateId) {}

CategoryProdsViewController::CategoryProdsViewController(const QString& target, ListMode mode)
    : query_{.mode = mode}, cateNewestModel_(make<CateNewestModel>()), relatedLinks_(make<RelatedLinks>()) {
    if (mode == ListMode::Search)
        query_.keyword = TextUtil::urlDecode(target);
    else
        query_.cateId = target;
    // In the other modes cateStyle_ stays null, and changeListStyleTo then saves nothing for a
    // category.
    if (mode == ListMode::Category) restoreSavedStyle();
}

CategoryProdsViewController::~CategoryProdsViewController() = default;

// Brings back style, warehouse and order. The saved filter and price range are not applied.
void CategoryProdsViewController::restoreSavedStyle() {
    cateStyle_ = CateHandler::getCateStyle(query_.cateId);
    initListStyle = cateStyle_->listType;
    query_.warehouse = cateStyle_->warehouse;
    query_.sort = cateStyle_->sortType;
}

// Call it before the view loads, as viewDidLoad hands the filter to the model and sends the first
// request.
void CategoryProdsViewController::setDeepLinkOrderAndFilterJsons(const QStringList& parts) {
    // value(2) gives an empty text when the link has fewer parts, whereas parts[3] below needs the
    // check of the size.
    query_.sort = int(Json(parts.value(2)).toInt());
    if (parts.size() > 3) query_.filterJson = TextUtil::urlDecode(parts[3]);
}

void CategoryProdsViewController::viewDidLoad() {
    KelbViewController::viewDidLoad();
    // Each mode other than Category is logged as a search.
    analyPage_ = query_.mode == ListMode::Category ? "Product_List" : "Product_Search";
    KQAnalytics::logEvent(analyPage_);
    // A restored screen stops here with no list, bar or search field, which is why other methods
    // ask for list_ or isDrawn() first.
    if (isInitByRestoration()) return;

    // Other lists may be open below or above this one.
    Notifications::observe(Notify::cateFilterReload, this, [this](const Ref<CateNewestModel>& model) {
        // Compared by identity: all open lists hear the notice, but only the one that owns this
        // very model loads again.
        if (model == cateNewestModel_) filtrateSourceModel(model);
    });
    // takeChoices later reads the model, so a filter from a link must stand there too, or the
    // first change of order could lose it.
    cateNewestModel_->filterJson = query_.filterJson;
    // Before drawHeader, which puts its view into list_ and follows its scrolling.
    drawCardList();
    if (query_.isFilterable()) {
        drawHeader();
        // The model needs a real index, so a negative warehouse becomes 0 there, while query_
        // keeps its own value.
        cateNewestModel_->lastSelectWarehouse = std::max(query_.warehouse, 0);
    }
    initTopNavi();
    loadFirstPage(Start::Opening);
}

void CategoryProdsViewController::viewDidAppear(bool animated) {
    KelbViewController::viewDidAppear(animated);
    // Needed at each return, since viewDidDisappear empties the session's value.
    noteWarehouse();
    dropForeignPriceRange();
    // The count passes 1 at the second appearance, so the banners are not nudged when the screen
    // first opens.
    if (++atomTouch > 1 && banners_) banners_->nudge();
}

// What she finds elsewhere, also above this list, comes from the usual warehouse.
void CategoryProdsViewController::viewDidDisappear(bool animated) {
    KelbViewController::viewDidDisappear(animated);
    ctx->session->lastSelectedWarehouse = QString();
}

void CategoryProdsViewController::onNotifyRightWishShowed(const QString& shown) {
    KelbViewController::onNotifyRightWishShowed(shown);
    // The session has one value for all screens, so a list that is not in front must not write it.
    if (!isShown()) return;
    // "1" empties the warehouse as if this list had gone; any other text puts it back.
    if (shown == u"1")
        ctx->session->lastSelectedWarehouse = QString();
    else
        noteWarehouse();
}

void CategoryProdsViewController::initTopNavi() {
    searchField_ = addSearchBar();
    searchField_->setText(query_.keyword);
    rightIcon_ = addRightMenuWithIcon(
        initListStyle == cards ? cardsIcon : rowsIcon, [this] { tapListStyle(); }, QColor(0x66, 0x66, 0x66), 16);
}

void CategoryProdsViewController::drawCardList() {
    const QRectF frame(0, 0, ctx->envs->screenWidth, ctx->envs->screenHeightNoNavBar);
    const PagedRows::Request request(this, &CategoryProdsViewController::getDatas);
    list_ = containerView()->addSubview(make<PagedProducts>(frame, *this, initListStyle, request));
    list_->setIdentifier("ProductList");
    // Hidden until the first page has come. showFirstPage and tapListStyle read this as "nothing
    // shown yet".
    list_->setHidden(true);
    list_->setBounces(false);
    // The top edge stays firm at offsets up to 100; beyond that, the list may bounce.
    list_->onOffset.add(this, [this](QPointF offset) { list_->setBounces(offset.y() > 100); });
    list_->convertsPrices = true;
    list_->useNoDatasView();
    list_->enableFetchingAhead(nearEnd);
    // The related links are added when a page fetched ahead is about to be shown, so they also
    // count if they came after the page.
    list_->willShowPageAhead = {relatedLinks_, &RelatedLinks::appendRelateMockRows};
    list_->onPage = {this, &CategoryProdsViewController::takePage};
    list_->onSelect = {this, [this](const Ref<Record>& row) {
                           // A tap that puts away the keyboard does not also open the product.
                           if (!dismissKeyboard()) list_->openProduct(row);
                       }};
    EndlessScroll::attach(list_, {list_, &PagedProducts::loadNextPage});
}

// The bar lies over the list, above the room that the header keeps for it.
void CategoryProdsViewController::drawHeader() {
    banners_ = make<CateBanners>(ctx->envs->screenWidth);
    banners_->onBannerTap = {this, &CategoryProdsViewController::tapBanner};
    // The list has already measured its header by the time banners come or go, so it must lay out
    // again.
    banners_->onHeightChange = {list_, &PagedProducts::invalidateLayout};
    list_->setHeaderView(banners_);
    screeningView_ = view()->addSubview(make<CateScreeningView>(this, false));
    // Keeps the bar above views that are added to the screen later.
    screeningView_->setZPosition(std::numeric_limits<float>::max());
    screeningView_->setKeepsPicture(true);
    // Last, as it needs both the bar and the list.
    barFader_ = make<BarFader>(screeningView_, *list_);
}

Ref<CloudFuture> CategoryProdsViewController::getDatas(int page, const Finish& finish) {
    // Reads the copy made by loadFirstPage, so that a change of query_ in between cannot mix two
    // lists' pages.
    return httpGet(query_.path(), ProdListQuery::pageParams(lastQueryParams_, page), finish);
}

void CategoryProdsViewController::loadFirstPage(Start start) {
    // Kept in a member because takePage is told only the page, not why it was asked for.
    start_ = start;
    // Must precede the load, which reaches getDatas and reads these parameters.
    lastQueryParams_ = query_.params();
    noteWarehouse();
    list_->loadFirstPage(start == Start::NewTarget ? PagedRows::Wait::Hud : PagedRows::Wait::PageLoading);
}

void CategoryProdsViewController::takePage(const Page& page) {
    // A failed page ahead was not asked for by the customer, so it changes nothing on the screen.
    if (page.isAhead && page.failed()) return;
    // A page can be first and ahead at once, when the first try failed. The start is used up by
    // one page, so a later first page counts as Opening and gets its title and links.
    if (page.isFirst) showFirstPage(page, std::exchange(start_, Start::Opening));
    // Pages fetched ahead are neither tracked nor followed by another fetch from here.
    if (page.isAhead) return;
    trackPage(page);
    // Also after a page that failed or was empty, where the list itself would rest.
    list_->fetchAhead();
}

void CategoryProdsViewController::showFirstPage(const Page& page, Start start) {
    // Must be read before the list is unhidden below, or the very first page would seem to follow
    // an earlier one.
    const bool keepsTarget = !list_->hidden() && start == Start::NewChoices;
    if (screeningView_) {
        if (list_->hidden()) view()->bringToFront(screeningView_);
        // Ends the lock that refreshLocal put on the bar.
        screeningView_->setUserInteraction(true);
        screeningView_->rebuildHeader(page.reply, lastQueryParams_, cateNewestModel_);
        // The bar is drawn anew, so a heading left at Down must go, or the next drag downward
        // would not fade it.
        barFader_->forgetHeading();
        banners_->drawBanners(page.reply);
    }
    list_->setHidden(false);
    // A new order or filter keeps title, position and links, which refreshLocal has already seen
    // to.
    if (keepsTarget) return;

    const QString cateName = page.reply.safeString("cate_name");
    // If she searches for "dress" here and the reply names "Dresses", the field keeps "dress"; a
    // list that is just opening shows "Dresses".
    const bool keepsKeyword = start == Start::NewTarget && TextUtil::isNotEmpty(query_.keyword);
    if (TextUtil::isNotEmpty(cateName) && !keepsKeyword) searchField_->setText(cateName);
    if (start == Start::NewTarget) backToTop();
    relatedLinks_->fetchRelateCateDatas(query_);
}

void CategoryProdsViewController::noteWarehouse() {
    ctx->session->lastSelectedWarehouse = ListWarehouse::at(query_.warehouse).requestValue;
}

void CategoryProdsViewController::trackPage(const Page& page) {
    // Outside a search each page that was not fetched ahead is counted. A search is reported once,
    // with its first page, and only if it has a word.
    if (query_.mode != ListMode::Search)
        return RecommendTracker::sharedInstance()->increaseCateRanksCountGCD(query_.cateId, TrackList);
    if (!page.isFirst || TextUtil::isEmpty(query_.keyword)) return;
    const Json params = {{"keyword", query_.keyword}};
    StatboxTracker::sharedIntance()->trackCall(query_.path(), params, className());
    KQAnalytics::logFacebookProdKeyWord(query_.keyword, page.rows().count() > 0);
    // Sent for the shop's sake only: the empty finish ignores the answer.
    KQCloud::get("/index.php?com=search&t=getDebrisBySearch", params, Finish());
}

void CategoryProdsViewController::filtrateSourceModel(const Ref<CateNewestModel>& model) {
    if (!model) return;
    cateNewestModel_ = model;
    // Before the list is drawn, or once the screen has gone, the model is kept but nothing is
    // loaded.
    if (isDrawn() && !isGone()) refreshLocal();
}

void CategoryProdsViewController::refreshLocal() {
    // Rows, banners and position go before the request, so that products of the former choice are
    // not taken for the new one while she waits.
    list_->clearRows();
    if (banners_) banners_->removeBanners();
    list_->setContentOffset({0, 0});

    // Taken before takeChoices overwrites the id, since the links are fetched again only if the
    // category really changed.
    const QString formerCateId = query_.cateId;
    query_.takeChoices(*cateNewestModel_);
    if (query_.cateId != formerCateId) relatedLinks_->fetchRelateCateDatas(query_);
    if (TextUtil::isNotEmpty(cateNewestModel_->cateName)) searchField_->setText(cateNewestModel_->cateName);

    // No second choice can be made in the bar until showFirstPage opens it again.
    if (screeningView_) screeningView_->setUserInteraction(false);
    loadFirstPage(Start::NewChoices);
}

// The currency may have changed on a screen above this one.
void CategoryProdsViewController::dropForeignPriceRange() {
    // One limit is enough to make a range: "from 20" alone also depends on the currency.
    const bool hasRange = !query_.minPrice.isEmpty() || !query_.maxPrice.isEmpty();
    if (!hasRange || CurrencyHandler::isUsing(query_.priceCurrency)) return;
    // The limits are emptied in the model, not in query_, because refreshLocal copies the model
    // over and would bring them back.
    cateNewestModel_->lastMinPrice = cateNewestModel_->lastMaxPrice = "";
    filtrateSourceModel(cateNewestModel_);
}

void CategoryProdsViewController::reloadCardListPageWithSearchKey(const QString& keyword) {
    reloadCardListPage(ListMode::Search, "", keyword);
}

void CategoryProdsViewController::reloadCardListPageWithCateId(const QString& cateId) {
    reloadCardListPage(ListMode::Category, cateId, "");
}

void CategoryProdsViewController::reloadCardListPage(ListMode mode, const QString& cateId, const QString& keyword) {
    // Only the order is carried over. Warehouse, filter and prices start from their defaults for
    // the new target.
    query_ = {.mode = mode, .cateId = cateId, .keyword = keyword, .sort = query_.sort};

    // Otherwise the next change of order would lead back to the former category.
    const Ref<CateNode> node = CateHandler::getCate(cateId);
    // A search has no category, and an id may be unknown to the tree; the name is then empty and
    // the reply may supply it.
    cateNewestModel_->chooseCategory(cateId, node ? node->name : QString());
    cateNewestModel_->clearFilters();
    // A list not drawn yet needs no more, as viewDidLoad starts from query_.
    if (!isDrawn()) return;

    if (screeningView_) screeningView_->closeMenus();
    // Shows the known name or word at once. For a category the reply's cate_name may replace it.
    searchField_->setText(mode == ListMode::Search ? keyword : cateNewestModel_->cateName);
    loadFirstPage(Start::NewTarget);
}

void CategoryProdsViewController::tapListStyle() {
    // Until the first page is shown, a tap on the icon does nothing.
    if (list_->hidden()) return;
    const int style = initListStyle == cards ? rows : cards;
    // Stored as the general style here, and for this category by changeListStyleTo.
    ListModeSwitcher::storeListStyle(style);
    changeListStyleTo(style);
}

void CategoryProdsViewController::changeListStyleTo(int style) {
    initListStyle = style;
    // An unknown style still reaches the icon and the list, but is not saved.
    if (cateStyle_ && (style == cards || style == rows)) {
        cateStyle_->listType = style;
        CateHandler::saveCateStyle(*cateStyle_);
    }
    if (rightIcon_) rightIcon_->setText(ListModeSwitcher::glyphOf(style));
    if (list_) list_->setListStyle(style);
}

void CategoryProdsViewController::tapBanner(const Json& banner) {
    const QString address = banner.safeString("banners_url");
    // The keyboard is asked first, so a tap that puts it away is not logged as a click.
    if (dismissKeyboard() || TextUtil::isEmpty(address)) return;
    KQAnalytics::logEvent(analyPage_, "Top_Banner_Click");
    const Link link = Link::ofShop(address);
    // What the app can open itself ends here; other links become a web page.
    if (RouteHandler::canHandelURLByString(link)) return;
    if (const auto navigation = navigationController()) navigation->push(make<WebViewController>(link));
}

// While the keyboard is up, a tap only puts it away.
bool CategoryProdsViewController::dismissKeyboard() {
    if (!KQUIHandler::isKeyboardShowing()) return false;
    view()->endEditing();
    return true;
}

void CategoryProdsViewController::doBackPrev() {
    ctx->session->lastPopViewControllerClass = className();
    // With a menu open, going back only closes it, and the next press leaves the list.
    if (screeningView_ && screeningView_->getCateSelectorShowing()) return screeningView_->closeMenus();
    ctx->rootNavController->pop();
}

void CategoryProdsViewController::tapQuickSearch() {
    // Lights up the field at once; after 0.3 seconds the light fades within one second.
    searchField_->superview()->setBackground(QColor::fromRgbF(1, 1, 1, 0.2f));
    MainQueue::after(0.3, this,
                     [this] { animate(1.0, [&] { searchField_->superview()->setBackground(Qt::transparent); }); });
    // refreshLocal skips an empty name, so a later change of filter does not write the former
    // category over the field.
    cateNewestModel_->cateName.clear();
    // A category list has no word, and the search then keeps its last one.
    if (!query_.keyword.isEmpty()) ctx->searchHandler->setLastKeyWord(query_.keyword);
    ctx->searchHandler->showButSearchNotJump();
}

void CategoryProdsViewController::backToTop() {
    // The list is missing before loading and on a restored screen, so this and the two locks below
    // check for it.
    if (list_) list_->scrollTo({0, 0}, true);
}

void CategoryProdsViewController::lockContainer() {
    if (list_) list_->setScrollEnabled(false);
}

void CategoryProdsViewController::unlockContainer() {
    if (list_) list_->setScrollEnabled(true);
}

void CategoryProdsViewController::tapTopRightShare(const Ref<View>& tapped) {
    // An empty list still can be shared: the record is then built from the query and an empty
    // product.
    const Ref<Record> first = list_ ? list_->rows()->at(0) : nullptr;
    const Json record = query_.shareRecord(first ? first->json : Json());
    // The record is made before the wait, so it describes the list as it was at the tap. The
    // tapped view is held weakly, as it may be gone when the link arrives.
    const auto share = [this, record, overlay = showHUD(), anchor = weak(tapped)](const KitAnswer& link) {
        // Hidden before the checks, or a failed link would leave the overlay on the screen.
        overlay->hide();
        if (!link.isDone() || isGone()) return;
        // Counted only once a link has come, not at the tap.
        KQAnalytics::logEvent("Product_List", query_.mode == ListMode::Search ? "Share_Search_List" : "Share_List");
        ShareSheet::show({.text = record.safeString("$og_title"),
                          .picture = KQImgHandler::getImageFromCache(record.safeString("$og_image_url")),
                          .address = link.value.toText()},
                         anchor.ref());
    };
    DeepLinkKit::shortLink(record, "cateList", "share", {this, share});
}
