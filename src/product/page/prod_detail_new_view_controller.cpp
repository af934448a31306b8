/*
 * Runs the product page from the card or the bare id to the purchase. `viewDidLoad` starts a
 * `DetailLoader`, whose answer `drawFullPage` turns into a column of blocks, used as the header of
 * the list of related products, with a `DetailPurchase` that works on those blocks. A later
 * answer, after a deal's end or a change of country, goes through `redraw`, which builds most
 * blocks again under the same pictures. `list_` is set once the page is drawn, and many methods
 * take it as the sign that the banner, the description and `purchase_` exist.
 */
#include "product/page/prod_detail_new_view_controller.h"

#include "analytics/kq_analytics.h"
#include "analytics/recommend_tracker.h"
#include "app/core/app_envs.h"
#include "app/core/app_session.h"
#include "app/core/crash_handler.h"
#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "app/core/notify.h"
#include "app/core/remote_config.h"
#include "app/net/shop_change.h"
#include "app/util/text_util.h"
#include "product/description/detail_prod_description_view.h"
#include "product/options/quick_option_view.h"
#include "product/options/unbeat_package_view.h"
#include "product/page/back_to_top_button.h"
#include "product/page/detail_action_bar.h"
#include "product/page/detail_bottom_bar.h"
#include "product/page/detail_links.h"
#include "product/page/detail_loader.h"
#include "product/page/detail_options_flow.h"
#include "product/page/detail_predraw_view.h"
#include "product/page/detail_price_row.h"
#include "product/page/detail_purchase.h"
#include "product/page/detail_related_list.h"
#include "product/page/detail_rows.h"
#include "product/page/detail_shipping_flow.h"
#include "product/page/detail_title_block.h"
#include "product/page/detail_top_prod_imgs_banner.h"
#include "reviews/detail_user_reviews.h"
#include "toolkit/motion/animation.h"
#include "toolkit/overlays/progress_overlay.h"
#include "toolkit/overlays/way_back.h"
#include "toolkit/text/label.h"
#include "ui/base/alert_utils.h"
#include "ui/base/errands.h"
#include "ui/cells/product_cells.h"
#include "ui/style/decoration.h"
#include "ui/widgets/ui_util.h"
#include "user/country/country_select_view_controller.h"

namespace {

constexpr double statusBarHeight = 20;
constexpr double barHeight = DetailBottomBar::barHeight;
// Beyond this offset the page counts as scrolled down.
constexpr double nearTop = 100;

}  // namespace

// The random `uuid_` is appended to the names of notifications, so that two open product pages do
// not hear each other's options and countries.
ProdDetailNewViewController::ProdDetailNewViewController(const QString& productId)
    : productId_(productId), uuid_(TextUtil::generateRandomStr()) {}

Ref<ProdDetailNewViewController> ProdDetailNewViewController::withProductCardCell(const Json& card) {
    const auto page = make<ProdDetailNewViewController>(card.kq_productId());
    // Until the shop answers, `json_` holds the card. It feeds the view drawn in advance and gives
    // the loader its address.
    page->json_ = card;
    page->warehouse_ = page->ctx->session->lastSelectedWarehouse;
    return page;
}

QString ProdDetailNewViewController::getMemcacheURL() const {
    return loader_ ? loader_->memcacheURL() : QString();
}

void ProdDetailNewViewController::viewDidLoad() {
    KelbViewController::viewDidLoad();
    KQAnalytics::logEvent(DetailFlow::analyPage);
    setTitle(KQLanguage::get("PAGE.TITLE.DETAIL"));
    // Must exist before loading, as the blocks are added to it.
    flows_ = make<DetailFlow>();
    Notifications::observe(Notify::productPoaChanged + uuid_, this, &ProdDetailNewViewController::onNotifyPOAChanged);
    Notifications::observe(Notify::countrySelected + uuid_, this, &ProdDetailNewViewController::onNotifyCountryChanged);
    Notifications::observe(Notify::userLogined, this, &ProdDetailNewViewController::followLogin);
    Notifications::observe(Notify::userLogout, this, &ProdDetailNewViewController::followLogin);
    // A restored page does not load here.
    if (!isInitByRestoration()) loadDatas();
    addBackButton();
}

void ProdDetailNewViewController::viewWillAppear(bool animated) {
    KelbViewController::viewWillAppear(animated);
    CrashHandler::logFormat("[Product Appear] %@", productId_);
    // Without a drawn page there is no banner to move.
    if (isInitByRestoration() && animated && topProdsImgs_) topProdsImgs_->swipeToFirst();
}

void ProdDetailNewViewController::viewDidAppear(bool animated) {
    KelbViewController::viewDidAppear(animated);
    renewal_.replaceIfOutdated(*this, {this, &ProdDetailNewViewController::madeAnew});
    // Otherwise the screen that she opens next would take itself for the one below the login, and load twice.
    ctx->session->lastPopViewControllerClass = QString();
    followLogin();
    // The count goes up on each appearance, drawn or not. The first has nothing to resume, since
    // `drawFullPage` starts the banner itself. Later ones undo `viewDidDisappear` and show another
    // picture.
    if (atomTouch++ == 0 || !list_) return;
    prodDescView_->resumeState();
    topProdsImgs_->resumeState();
    topProdsImgs_->autoSwipeThumbNext();
}

void ProdDetailNewViewController::viewDidDisappear(bool animated) {
    KelbViewController::viewDidDisappear(animated);
    // This is for a page that is covered and may come back. Stopping for good is the work of
    // `didLeave`.
    if (!list_ || !navigationController()) return;
    topProdsImgs_->suspendState();
    prodDescView_->suspendState();
}

void ProdDetailNewViewController::didLeave() {
    KelbViewController::didLeave();
    // Comes before the check, because the observers were added in `viewDidLoad`, even if the
    // product never arrived.
    Notifications::remove(this);
    if (!list_) return;
    purchase_->stop();
    prodDescView_->clearVars();
    topProdsImgs_->clearVars();
}

// Carries over what she has chosen. The shipping and accessories views themselves go to the new
// page, whose `drawFlows` uses them instead of making its own. The product is left behind, so the
// new page shows the loading sign and asks the shop.
Ref<ViewController> ProdDetailNewViewController::madeAnew() const {
    const auto page = make<ProdDetailNewViewController>(productId_);
    page->warehouse_ = warehouse_;
    page->chosenValueIds_ = chosenValueIds_;
    page->shipping_ = shipping_;
    page->accessories_ = accessories_;
    return page;
}

void ProdDetailNewViewController::addBackButton() {
    // Starts just outside the left edge. `rtlToParent` mirrors that to just outside the right one,
    // and the animation brings it in from the side where it was put.
    backButton_ = view()->addSubview(
        make<WayBack>(QRectF(-barHeight, ctx->envs->screenHeight - barHeight, barHeight, barHeight)));
    backButton_->setIdentifier("DetailBackPrevBtn");
    const bool isRTL = backButton_->isRTL();
    Decoration::addGlyph(*backButton_, {6, 7, 36, 36}, isRTL ? Glyph::angleRight : Glyph::angleLeft, 18, Qt::black)
        ->setAlignment(Alignment::Center);
    backButton_->rtlToParent();
    backButton_->onTap(this, &ProdDetailNewViewController::doBackPrev);
    animate(1, [&] { backButton_->setX(isRTL ? ctx->envs->screenWidth - barHeight : 0); });
}

void ProdDetailNewViewController::loadDatas() {
    // This can happen before `addBackButton` has run, which is why `failLoading` checks the
    // button.
    if (TextUtil::isEmpty(productId_)) return failLoading({{"result", KQLanguage::get("PROD.NOT.EXIST")}});
    if (json_.isDict())
        predraw_ = view()->addSubview(make<DetailPredrawView>(json_));
    else
        showPageLoadingNoNav();
    loader_ = make<DetailLoader>(this, productId_, warehouse_);
    loader_->onLoaded = {this, &ProdDetailNewViewController::drawFullPage};
    loader_->onFailed = {this, &ProdDetailNewViewController::failLoading};
    // After a failure `json_` is still the card, so another try shows the card again and uses the
    // same address. Without a card the address is empty.
    loader_->loadDatas(json_.safeString("url"));
}

// She goes on reading where she is. After a failure a fresh page says so, and offers to try again.
void ProdDetailNewViewController::loadAnew() {
    // `redraw` reads the session and the pack address from `loader_`, so the new loader has to be
    // in place before its answer comes.
    loader_ = make<DetailLoader>(this, productId_, warehouse_);
    loader_->onLoaded = {this, &ProdDetailNewViewController::redraw};
    loader_->onFailed = {this, [this] { Renewal::replace(*this, {this, &ProdDetailNewViewController::madeAnew}); }};
    loader_->loadDatas({});
}

// What is still on its way would undo the warehouse or the country that she has chosen meanwhile.
void ProdDetailNewViewController::askAgain() {
    // With nothing on its way, what she has chosen stands and no request is needed.
    if (loader_->isLoading()) loadAnew();
}

void ProdDetailNewViewController::failLoading(const Json& failure) {
    removePageLoading();
    if (predraw_) std::exchange(predraw_, nullptr)->removeFromSuperview();
    drawNoNetwork(failure);
    // The failure is drawn over the whole view, and she must still be able to go back.
    if (backButton_) view()->bringToFront(backButton_);
}

void ProdDetailNewViewController::onNetworkReload() {
    removeNoNetwork();
    loadDatas();
    // `loadDatas` may have put the card's view on top of the button.
    view()->bringToFront(backButton_);
}

void ProdDetailNewViewController::drawFullPage(const Json& product) {
    removePageLoading();
    // From here on `json_` is the product. The card is kept just long enough to tell the banner
    // which picture she came from.
    const Json card = std::exchange(json_, product);
    drawThumbs(card);
    // The bar comes before the blocks because `drawFlows` hands it to the purchase. It joins the
    // screen in `initCollectionContainer`, above the list.
    drawDetailBottomBar();
    drawFlows();
    initCollectionContainer();
    purchase_->start();
    topProdsImgs_->startAutoSwipe();
    // Removed last: `drawThumbs` takes its image, and it covers the wait while the page is built.
    if (predraw_) std::exchange(predraw_, nullptr)->removeFromSuperview();
}

void ProdDetailNewViewController::drawDetailBottomBar() {
    bottomBar_ =
        make<DetailBottomBar>(json_.safeString("url"),
                              KQLanguage::get(DetailPurchase::isRudiro(json_) ? "RUSH.TO.BUY" : "LABEL.DETAIL.TOCART"));
}

void ProdDetailNewViewController::drawThumbs(const Json& card) {
    const DetailTopProdImgsBanner::Jump jump{DetailPredrawView::getPredrawProdImg(card),
                                             predraw_ ? predraw_->drawnImage() : Image()};
    // Added first, so the pictures stand above the other blocks. They are not part of `drawFlows`,
    // since a redraw leaves them alone.
    topProdsImgs_ = flows_->addSubview(make<DetailTopProdImgsBanner>(json_, this, uuid_, jump));
}

// All that stands under the pictures.
void ProdDetailNewViewController::drawFlows() {
    // Serves the first drawing and each redraw. The order of the `addSubview` calls is the order
    // on the page. Shipping, accessories and description are made once and added again afterwards,
    // which keeps their state.
    KQAnalytics::addViewedProd(json_);
    RecommendTracker::sharedInstance()->addVisProduct(json_);
    setExchangeRate(json_);

    const Callback<> restack(this, &ProdDetailNewViewController::resetAllHeights);
    DetailPurchase::Blocks blocks{.bar = bottomBar_};
    drawProductNames();
    blocks.title = title_;
    drawOptions();
    blocks.options = options_;
    flows_->addSubview(DetailRows::drawSold(json_));
    // `purchase_` is made at the end of this method, but this runs on a later tap. The warehouse
    // is stored before `askAgain`, whose new loader is given it.
    const auto changeWarehouse = [this](const QString& warehouse) {
        warehouse_ = warehouse;
        purchase_->onUpdateWarehouse(warehouse);
        askAgain();
    };
    flows_->addSubview(DetailRows::drawWarehouse(json_, !warehouse_.isEmpty(), {this, changeWarehouse}));

    const bool showsMethods = DetailPurchase::isRudiro(json_) || ctx->remoteConfig->remoteConfigIsShowShipMethod;
    if (!shipping_) shipping_ = make<DetailShippingFlow>(showsMethods);
    blocks.shipping = flows_->addSubview(shipping_);
    blocks.shipping->onHeightChange = restack;
    blocks.shipping->drawShipping(json_);
    blocks.stockLine = flows_->addSubview(make<DetailStockLine>());
    if (!accessories_) accessories_ = make<UnbeatPackageView>(Json());
    // Also on views that were kept, since a new answer can bring other accessories.
    accessories_->updateAccNode(json_["accesories"]);
    blocks.accessories = flows_->addSubview(accessories_);

    if (!prodDescView_) prodDescView_ = make<DetailProdDescriptionView>(json_, this, restack);
    flows_->addSubview(prodDescView_);
    flows_->addSubview(make<DetailUserReviews>(json_, this));
    flows_->addSubview(DetailRows::drawAskQuestion(json_));
    flows_->addSubview(DetailRows::drawRelates(json_, initListStyle,
                                               {this, &ProdDetailNewViewController::onNotifyProdListStyleChange},
                                               {this, &ProdDetailNewViewController::didSelectLink}));
    resetAllHeights();
    // Comes last because it works on the finished blocks. `blocks.options` is null for a product
    // without options.
    purchase_ = make<DetailPurchase>(this, json_, loader_->session(), blocks);
}

void ProdDetailNewViewController::drawProductNames() {
    title_ = flows_->addSubview(make<DetailTitleBlock>(json_, loader_->edmMediumPackUrl(), false));
    title_->priceRow()->onLink = {this, &ProdDetailNewViewController::didSelectLink};
    // With a deal its price has ended. A snap-up only begins then, for which DetailPurchase waits.
    if (!DetailPurchase::isRudiro(json_))
        title_->priceRow()->onCountdownEnd = {this, [this] {
                                                  purchase_->onDealEnd();
                                                  loadAnew();
                                              }};
    // Asked for at the time of sharing, as no picture has arrived yet.
    title_->actionBar()->sharedImage = {topProdsImgs_, &DetailTopProdImgsBanner::getFirstThumbImage};
}

void ProdDetailNewViewController::drawOptions() {
    // A redraw may bring a product without options, and the view of the former one must not be
    // used on.
    options_ = nullptr;
    if (!TextUtil::isArrayNoNULL(json_["options"])) return;
    // For other products than a snap-up the options are shown here only for reading, and nothing
    // is chosen in them.
    const bool isViewOnly = !DetailPurchase::isRudiro(json_);
    const auto options = flows_->addSubview(make<DetailOptionsFlow>(json_, uuid_, isViewOnly));
    options->onHeightChange = {this, &ProdDetailNewViewController::resetAllHeights};
    options_ = options->optionView();
    // Each value that is chosen changes the list.
    if (!isViewOnly) options_->choose(QStringList(chosenValueIds_));
}

void ProdDetailNewViewController::initCollectionContainer() {
    const double width = ctx->envs->screenWidth, height = ctx->envs->screenHeight;
    // The lower edge is at the screen's height less the bar, plus 1, so the list reaches one point
    // under the bar and leaves no gap.
    const QRectF frame(0, statusBarHeight, width, height - statusBarHeight - barHeight + 1);
    list_ = view()->addSubview(make<DetailRelatedList>(frame, *this, json_, initListStyle));
    // As the header, all the blocks scroll together with the related products.
    list_->setHeaderView(flows_);
    list_->onOffset.add(this, &ProdDetailNewViewController::scrollViewDidScroll);
    // The list draws beyond its edges, and would show between the signs of the status bar.
    view()->addSubview(make<View>(QRectF(0, 0, width, statusBarHeight)))->setBackground(Qt::white);

    view()->addSubview(bottomBar_);
    // The bar was added after the button and would cover it.
    view()->bringToFront(backButton_);
    drawBackToTop();
}

void ProdDetailNewViewController::drawBackToTop() {
    const QPointF place(10, ctx->envs->screenHeight - barHeight - 42);
    btnBackTop_ = view()->addSubview(make<BackToTopButton>(place));
    btnBackTop_->rtlToParent();
    btnBackTop_->onTap(this, &ProdDetailNewViewController::tapQuickTop);
}

void ProdDetailNewViewController::resetAllHeights() {
    UIUtil::resetChildViewsHeight(flows_);
    // `drawFlows` comes here before the list exists on the first drawing.
    if (list_) list_->invalidateLayout();
}

void ProdDetailNewViewController::aniGoodToCart(const QString& imageUrl, const QString& accProdImgs) {
    // The bar is missing until the product has arrived. Then only the number in the cart is
    // renewed.
    if (bottomBar_) return bottomBar_->aniGoodToCart(imageUrl, accProdImgs);
    updateTopShopcartNum();
}

void ProdDetailNewViewController::scrollViewDidScroll(QPointF offset) {
    // An offset of exactly 100 still counts as the top. There the list does not bounce, while
    // further down it does.
    const bool isScrolledDown = offset.y() > nearTop;
    list_->setBounces(isScrolledDown);
    btnBackTop_->setShown(isScrolledDown);
    topProdsImgs_->scrollViewDidScroll(offset.y(), *title_->getDetailInfoStartShadow());
}

void ProdDetailNewViewController::tapQuickTop() {
    KQAnalytics::logEvent(DetailFlow::analyPage, "Back_Top");
    list_->scrollTo({0, 0}, true);
    topProdsImgs_->autoSwipeThumbNext();
}

void ProdDetailNewViewController::onNotifyProdListStyleChange(int style) {
    // Kept, because the next redraw passes it to the row that heads the related products.
    initListStyle = style;
    list_->setListStyle(style);
}

void ProdDetailNewViewController::didSelectLink(const QString& link) {
    DetailLinks::didSelectLink(link, productId_, {this, &ProdDetailNewViewController::refreshStock});
}

void ProdDetailNewViewController::refreshStock() {
    // While `drawOptions` puts the chosen values back, their notifications arrive before
    // `purchase_` is made, both on the first drawing and in a redraw.
    if (purchase_) purchase_->initPropertiesByPOA(true, false);
}

void ProdDetailNewViewController::followLogin() {
    if (purchase_) purchase_->followLogin();
}

void ProdDetailNewViewController::onNotifyPOAChanged() {
    // Stored as she chooses, for the next redraw or a page made anew. Without options the former
    // values stay.
    if (options_) chosenValueIds_ = options_->getOptionSelectedValues();
    refreshStock();
}

void ProdDetailNewViewController::onNotifyCountryChanged(const Ref<ChosenCountry>& country) {
    if (!country || !purchase_) return;
    // The warehouse comes from the purchase, which knows the current one even if she has not
    // picked any herself and `warehouse_` is empty.
    const Json params{{"country", country->nodeId}, {"pid", productId_}, {"warehouse", purchase_->currentWarehouse()}};
    // Until the shop has answered, the page shows the former country, and she can choose again.
    changeByGet("/index.php?com=detail&t=modifyShipCountry", params,
                {.done = {this, &ProdDetailNewViewController::takeCountry},
                 .refused = tellRefusal,
                 .unknown = [] { tellRefusal(KQCloud::errorHttpJson()); },
                 .always = [hud = showHUD()] { hud->hide(); }});
}

void ProdDetailNewViewController::takeCountry(const Json& reply) {
    // Both refusals leave before anything is touched, so the page stays usable with the former
    // country.
    if (!reply.isOK() || !reply.result().isDict()) return void(AlertUtils::error(reply.errorMsg()));
    // A product without a list of pictures is taken as not offered for that country.
    if (reply.result()["image_list"].isNull()) return void(AlertUtils::error(KQLanguage::get("PROD.NOT.EXIST")));
    redraw(reply.result());
    // This is already the new purchase, which `redraw` has made. The old one was stopped there.
    purchase_->initPropertiesByPOA(false, false);
    askAgain();
}

// The pictures stay, and the description as she has opened it.
void ProdDetailNewViewController::redraw(const Json& product) {
    json_ = product;
    // The old purchase is stopped before its blocks go, and the member is null until `drawFlows`
    // has made the next.
    std::exchange(purchase_, nullptr)->stop();
    // Shipping and accessories are taken out too, but their members keep them alive, and
    // `drawFlows` puts them back in their place among the new blocks.
    for (const Ref<View>& flow : flows_->subviews())
        if (flow != topProdsImgs_ && flow != prodDescView_) flow->removeFromSuperview();

    // While the blocks come back one by one the page is short, which would move it.
    const double offset = list_->contentOffset().y(), description = prodDescView_->y();
    drawFlows();
    purchase_->start();
    list_->appendRows(json_["relate"].toList());
    // Above the description she stays at the same offset. From there on the page moves with it:
    // with the description going from 900 to 960, an offset of 1000 becomes 1060, while one of 500
    // stays.
    const double moved = offset < description ? 0 : prodDescView_->y() - description;
    // The new page may be shorter, so the offset ends at the furthest that the list allows.
    list_->setContentOffset({0, std::min(offset + moved, list_->maxOffset().y())});
}
