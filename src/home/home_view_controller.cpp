/*
 * Draws the shop's first screen and connects the objects that do its work. viewDidLoad makes the
 * recommendations and the loader, and the first appearance starts the loader, which reports back
 * through realViewLoad, showFreshDeals and finishReload. realViewLoad sets up the bar, the helpers
 * and the observers, and drawIt then builds the modules and wires them to the list and the loader.
 * The loader, the modules and this screen share index_, so a redraw needs no request. modules_ and
 * listStickBar_ are made and dropped together, which is why code that may run without a drawn page
 * tests modules_ first.
 */
#include "home/home_view_controller.h"

#include "analytics/kq_analytics.h"
#include "app/core/app_envs.h"
#include "app/core/app_state.h"
#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "app/core/notify.h"
#include "app/start/events_handler.h"
#include "app/util/app_utils.h"
#include "app/util/ex_util.h"
#include "app/util/text_util.h"
#include "home/home_loader.h"
#include "home/home_modules.h"
#include "home/home_recommendations.h"
#include "home/home_session.h"
#include "home/menu/menu_navigator.h"
#include "home/quick_add_cart.h"
#include "home/wishes/wish_move.h"
#include "platform/core/notifications.h"
#include "platform/device/application.h"
#include "platform/device/device.h"
#include "platform/net/images.h"
#include "platform/net/network.h"
#include "promotions/events/float_event_handler.h"
#include "routing/push/one_signal_handler.h"
#include "routing/route_handler.h"
#include "search/search_handler.h"
#include "toolkit/screens/navigation_controller.h"
#include "toolkit/screens/screen_registry.h"
#include "toolkit/view/button.h"
#include "ui/base/alert_utils.h"
#include "ui/base/kelb_navi_bar.h"
#include "ui/base/list_stick_bar.h"
#include "ui/base/paged_products.h"
#include "ui/drawer/drawer_controller.h"
#include "ui/drawer/rtl_helper.h"
#include "user/currency/currency_handler.h"
#include "user/kq_user.h"

SCREEN(HomeViewController);

namespace {

constexpr auto refreshPath = "/index.php?com=index&t=refreshIndexData";
constexpr int connectionToastSeconds = 5;

void reportPushPermission() {
    const bool isAllowed = AppUtils::isEnablePush();
    // Each state has a key of its own, so allowing push and refusing it are counted apart.
    if (EXUtil::isTwoTimeUse(isAllowed ? "PushOpenLog" : "PushCloseLog"))
        KQAnalytics::logEvent(isAllowed ? "Global_Notification_Set" : "Global_Notification_Unset");
}

}  // namespace

HomeViewController::HomeViewController() : index_(make<HomeIndex>()) {}

// Defined here because the header only declares the classes to which its members refer.
HomeViewController::~HomeViewController() = default;

void HomeViewController::viewDidLoad() {
    KelbViewController::viewDidLoad();
    // The drawer cannot be pulled open over an undrawn page; realViewLoad allows it.
    setDrawerOpenMask(DrawerController::OpenNever);
    // Made before the loader, whose callbacks lead to methods that use the recommendations.
    recommendations_ = make<HomeRecommendations>(*this, initListStyle);
    recommendations_->onScroll = {this, [this](double offset) {
                                      if (modules_ && IContext::debugLevel() > 10)
                                          modules_->stickRecommendHeader(offset);
                                  }};
    loader_ = make<HomeLoader>(*this, index_);
    loader_->onFirstDrawing = {this, &HomeViewController::realViewLoad};
    loader_->onStartedFromCache = {this, &HomeViewController::showFreshDeals};
    loader_->onReloaded = {this, &HomeViewController::finishReload};
}

void HomeViewController::viewWillAppear(bool animated) {
    KelbViewController::viewWillAppear(animated);
    // The cart leaves this word when its currency was changed.
    if (isBackFrom(u"ReopenShopcart")) {
        // The prices here depend on the currency too, so the page is requested anew before the
        // cart covers it again.
        onReloadIndex();
        RouteHandler::goShopcart();
    }
    // The flag is set in the same step as it is read, so later appearances do not start the loader
    // again.
    if (!std::exchange(hasAppeared_, true)) loader_->firstTimeLoad();
}

void HomeViewController::viewDidAppear(bool animated) {
    KelbViewController::viewDidAppear(animated);
    KQAnalytics::logEvent(getAnalyPage());
    reportPushPermission();
    lockMenuSide(false);
    if (modules_) modules_->setBannersPaused(false);

    // The first appearance raises the count to 1 and ends here, as the page is only being loaded.
    // Later ones move the banners on and redraw the categories, provided there are modules.
    if (++atomTouch == 1 || !modules_) return;
    modules_->nudgeBanners();
    modules_->redrawCates();
}

void HomeViewController::viewWillDisappear(bool animated) {
    KelbViewController::viewWillDisappear(animated);
    if (modules_) modules_->setBannersPaused(true);
}

void HomeViewController::viewDidDisappear(bool animated) {
    KelbViewController::viewDidDisappear(animated);
    // The counterpart of the unlocking in viewDidAppear. Without it the menu could be opened over
    // the screens above this one.
    lockMenuSide(true);
}

void HomeViewController::willAnimateRotation(bool toLandscape, double seconds) {
    KelbViewController::willAnimateRotation(toLandscape, seconds);
    // Before the first drawing there is nothing to turn.
    if (!topNavBar()->leftMenuBtn()) return;
    // Read before the redraw, which replaces the list's container. Afterwards the offset is cut to
    // what the new layout allows: 1800 becomes 1500 if the list can now scroll only to 1500.
    const double offset = recommendations_->list()->contentOffset().y();
    onRedrawHome();
    const Ref<ScrollView> list = recommendations_->list();
    if (offset > 0) list->scrollTo({0, std::min(offset, list->maxOffset().y())}, false);
}

void HomeViewController::didRotate() {
    KelbViewController::didRotate();
    ctx->searchHandler->fitToScreen();
}

void HomeViewController::doBackPrev() {
    // This screen is the root of the stack, so going back means closing whatever lies above it.
    ctx->rootNavController->popToRoot();
}

// Meant for the first drawing alone, since initNotifys makes the helpers and registers the
// observers. Later drawings come through finishReload or onRedrawHome, which leave both as they
// are.
void HomeViewController::realViewLoad(bool hasData, const Json& storedProducts) {
    recommendations_->initRecommentDatas(storedProducts);
    setDrawerOpenMask(DrawerController::OpenByPanOnCenter);
    removeAllSubviewsExceptNavi();
    initTopNaviBar();
    initNotifys();
    if (IContext::debugLevel() > 10) EventsHandler::startLoopCheck();
    hasData ? drawIt() : showNoNetwork();
}

void HomeViewController::initTopNaviBar() {
    addLogoAndWish();
    addLeftMenu();
    updateTopShopcartNum();
}

void HomeViewController::initNotifys() {
    quickAddCart_ = make<QuickAddCart>(*this);
    session_ = make<HomeSession>(*this);
    // HomeSession calls this before it logs the user out, so additions still waiting in
    // quickAddCart_ go to her own cart. quickAddCart_ must therefore exist before this line.
    session_->onLeaving = {quickAddCart_, &QuickAddCart::sendAll};
    session_->onLoggedOut = {recommendations_, &HomeRecommendations::reloadFlowDatas};
    navigator_ = make<MenuNavigator>(*this);

    using Home = HomeViewController;
    Notifications::observe(Notify::reloadIndex, this, &Home::onReloadIndex);
    Notifications::observe(Notify::redrawIndex, this, &Home::onRedrawHome);
    Notifications::observe(Notify::leftMenuShowed, this, &Home::onNotifyLeftMenuShowed);
    Notifications::observe(Notify::mmController, this, &Home::onNotifyMMController);
    Notifications::observe(Application::didEnterBackground, this, &Home::onNotifyEnterBackground);
    Notifications::observe(Notify::devPropsChange, this, &Home::onNotifyDevPropsChange);
    Notifications::observe(Notify::languageChange, this, &Home::onNotifyLanguageChange);
    Notifications::observe(Notify::wishEdit, this, &moveWishes);
    Network::onChange().add(this, [this] { Network::isReachable() ? onNetConnect() : onNetLost(); });
}

// Builds the page from index_ and may be called repeatedly, as it first takes down what the last
// drawing left. The callbacks are set again each time because they point to the new modules.
void HomeViewController::drawIt() {
    removeModules();
    CurrencyHandler::initExchangeRate();

    modules_ = make<HomeModules>(*this, index_, recommendations_->listStyle());
    recommendations_->initCollectionContainer(modules_);
    modules_->onHeightChange = {recommendations_->list(), &PagedProducts::invalidateLayout};
    modules_->onTapTitle = {recommendations_, &HomeRecommendations::tapTabRecommend};
    modules_->onListChange = {recommendations_, &HomeRecommendations::onListChange};
    // Until this is set anew, blocks that arrive late would go to the modules of the former
    // drawing.
    loader_->onBlocks = {modules_, &HomeModules::appendBlocks};

    const QStringList quickItems{ListStickBar::searchItem, ListStickBar::cartItem, ListStickBar::topItem};
    listStickBar_ = make<ListStickBar>(this, quickItems, getAnalyPage());
    // The views added above would otherwise cover the floating event.
    FloatEventHandler::keepInFront(*view());
    ctx->state->setAppStarted();
}

void HomeViewController::removeModules() {
    // Comes before the test, because the no-network page stands just when there are no modules.
    removeNoNetwork();
    if (!modules_) return;
    recommendations_->removeCollectionContainer();
    // The member is emptied before the old modules are cleared, so whatever runs meanwhile finds
    // none. The stick bar needs no test of its own, since drawIt makes both.
    std::exchange(modules_, nullptr)->clearForRedraw();
    std::exchange(listStickBar_, nullptr)->clearSelf();
}

void HomeViewController::showNoNetwork() {
    removeModules();
    drawNoNetwork();
}

// Follows a start from the cache: the page stands already, so only the parts that age quickly are
// renewed.
void HomeViewController::showFreshDeals() {
    if (!modules_ || index_->superdeals.isAbsent()) return;
    modules_->updateFlashDealAndOrders();
    modules_->reloadBanners();
}

void HomeViewController::backToTop() {
    if (!modules_) return;
    recommendations_->list()->scrollTo({}, true);
    dynamicUpdateFlashdealPreorders();
    // On an iPad the tap only scrolls up and asks for new deals; the categories and
    // recommendations stay as they are.
    if (Device::current().isPad()) return;
    modules_->redrawCates();
    recommendations_->refreshRecommends();
}

void HomeViewController::dynamicUpdateFlashdealPreorders() {
    // The request is kept so that onReloadIndex can cancel it.
    dealsRequest_ = httpGet(refreshPath, [this](const Json& reply) {
        const Json result = reply.result();
        const Json deals = result["flashDeal"]["superdeals"];
        const bool hasDeals = TextUtil::isArrayNoNULL(deals);
        if (hasDeals) index_->superdeals = deals;
        if (!TextUtil::isArrayNoNULL(result["preorder"])) return;
        index_->preorders = result["preorder"];
        // The page may have been taken down while the request was out. A reply without flashDeal
        // redraws for the preorders alone, while one whose flashDeal holds no usable superdeals
        // only updates index_.
        if (modules_ && (hasDeals || !result.has("flashDeal"))) modules_->updateFlashDealAndOrders();
    });
}

void HomeViewController::onReloadIndex() {
    // Its prices may be in the former currency.
    if (dealsRequest_) dealsRequest_->cancel();
    // Pages fetched ahead belong to the old list and must not continue the new one.
    recommendations_->dropPagesAhead();
    loader_->reloadHome();
}

void HomeViewController::onNetworkReload() {
    removeNoNetwork();
    // Stays until finishReload removes it, whether or not data has come.
    showPageLoading();
    loader_->reloadHome();
}

void HomeViewController::finishReload(bool hasData) {
    removePageLoading();
    if (!hasData) return showNoNetwork();
    // The container has to be drawn before its products are replaced. Without data neither
    // happens, and the no-network page takes the place of the modules.
    drawIt();
    recommendations_->replaceProducts();
}

void HomeViewController::onRedrawHome() {
    drawTopNaviBar();
    initTopNaviBar();
    index_->json.isDict() ? drawIt() : showNoNetwork();
}

// The menu opens over this screen only.
void HomeViewController::lockMenuSide(bool locked) {
    (RTLHelper::isRTL() ? ctx->state->isDisableRightMenu : ctx->state->isDisableLeftMenu) = locked;
}

void HomeViewController::setDrawerOpenMask(int mask) {
    // The screen may not be inside a drawer, and then there is no gesture to set.
    if (const Ref<DrawerController> drawer = drawerController()) drawer->setOpenDrawerGestureModeMask(mask);
}

void HomeViewController::onNotifyLeftMenuShowed(const QString& shown) {
    // The button exists by now, since realViewLoad draws the bar before initNotifys registers this
    // observer.
    topNavBar()->leftMenuBtn()->setSelected(shown == u"1");
}

// Widens the left menu to the whole screen or returns it to its usual width; other words change
// nothing.
void HomeViewController::onNotifyMMController(const QString& word) {
    const Ref<DrawerController> drawer = drawerController();
    if (!drawer) return;
    if (word == u"LeftMax") drawer->setMaximumLeftDrawerWidth(ctx->envs->screenWidth, true);
    if (word == u"LeftDefault") drawer->setMaximumLeftDrawerWidth(ctx->envs->leftMenuWidth, true);
}

void HomeViewController::onNotifyLanguageChange() {
    if (modules_) modules_->fitRecommendTitle();
    initTopNaviBar();
    OneSignalHandler::sendUserInfos();
}

void HomeViewController::onNotifyDevPropsChange() {
    // Runs when doLogout has finished, with the shop's answer or after its time limit, so the
    // reload no longer goes out for the former customer. The banners are emptied first so that
    // none of the old ones is carried over.
    const auto startAgain = [this] {
        index_->banners.clear();
        navigator_->focusCenterArea();
        addBetaIfNeeded();
        loader_->reloadHome();
    };
    session_->doLogout({this, startAgain});
}

void HomeViewController::onNotifyEnterBackground() {
    // A closed app waits five seconds at most. The first addition of a guest has to begin her session.
    if (ctx->user->isLogined) quickAddCart_->sendAll();
    // The images can be loaded again, so their memory is given back while nobody sees them.
    Images::clearMemory();
    recommendations_->onNotifyEnterBackground();
    OneSignalHandler::sendUserInfos();
}

void HomeViewController::onNetLost() {
    // The flag lets the message through once per loss, however often the network reports it.
    if (!std::exchange(netLastLost_, true)) AlertUtils::error(KQLanguage::get("NET.LOST"), connectionToastSeconds);
}

void HomeViewController::onNetConnect() {
    // Shown only after a loss that was announced, so a first report that the network is reachable
    // stays silent.
    if (std::exchange(netLastLost_, false)) AlertUtils::ok(KQLanguage::get("NET.RECONNECT"), connectionToastSeconds);
}
