/*
 * Fetches the shop's index data and turns it into the first drawing, the login state and later
 * reloads. A launch passes through firstTimeLoad, startUp, initStepUserSession and initStepFinal:
 * a cached copy is drawn at once, then the shop is asked, and its reply settles who is logged in.
 * The waiting is done on the global queue, while the page's data and views are handed to the main
 * queue, where data must be posted ahead of the drawing that needs it. Reloads share getIndexData
 * and the counter indexLoad_, by which a late reply finds that a newer request has begun.
 */
#include "analytics/recommend_tracker.h"
#include "app/core/app_envs.h"
#include "app/core/app_state.h"
#include "app/core/i_context.h"
#include "app/core/notify.h"
#include "app/core/startup_params.h"
#include "app/start/events_handler.h"
#include "app/start/startup_screen_handler.h"
#include "app/util/app_utils.h"
#include "app/util/ex_util.h"
#include "app/util/text_util.h"
#include "catalog/tree/cate_handler.h"
#include "catalog/tree/smart_cate_handler.h"
#include "home/home_banners.h"
#include "home/home_cate_grid_scroller.h"
#include "home/home_view_controller.h"
#include "home/wishes/wish_handler.h"
#include "platform/core/global_queue.h"
#include "platform/core/main_queue.h"
#include "platform/core/notifications.h"
#include "platform/core/record.h"
#include "platform/store/disk_cache.h"
#include "promotions/float_event_handler.h"
#include "routing/push_handler.h"
#include "toolkit/controls/endless_scroll.h"
#include "ui/drawer/drawer_controller.h"
#include "user/kq_user.h"
#include "user/language_handler.h"
#include "user/register_notify_handler.h"
#include "user/user_handler.h"

namespace {

constexpr auto indexDataPath = "/index.php?com=index&t=getIndexData";
constexpr auto indexDataCacheKey = "indexData";
constexpr int favouriteCategoryCount = 4;

// Waits for the shop. Absent when the request failed or the reply holds no data.
Json fetchIndexData() {
    Json params = Json::dict();
    const QString favourites = RecommendTracker::sharedInstance()->getLastUpdateCateIds(favouriteCategoryCount);
    // Without favourites the parameter is left out rather than sent empty.
    if (!favourites.isEmpty()) params.set("fav_cat_ids", favourites);
    const Json data = KQCloud::get(indexDataPath, params).result();
    return TextUtil::isDictionaryNoNULL(data) ? data : Json();
}

// The properties are filled in before userLogined goes out, so its observers find the customer's
// data in place.
void continueSession(KQUser& user, const Json& indexData) {
    user.fetchProperties(indexData);
    WishHandler::initRemoateWishlistIds();
    Notifications::post(Notify::userLogined, {});
}

// The end of the automatic login is announced even for an empty cart. A count of 0 leaves
// shopcartNum alone and posts no cartNumChanged.
void continueAsGuest(KQUser& user, const Json& indexData) {
    Notifications::post(Notify::userAutoLoginFinish);
    const int cartCount = indexData.intValueForKey("shopcart_num");
    if (cartCount <= 0) return;
    user.shopcartNum = cartCount;
    Notifications::post(Notify::cartNumChanged);
}

}  // namespace

void HomeViewController::firstTimeLoad() {
    const Json cached = DiskCache().get(indexDataCacheKey);
    const bool showsAdvert = startupScreenHandler_->drawAppFakeScreen(cached);
    // A turn later the launch has ended, and has said whether this start needs the login.
    MainQueue::post(this, [=, this] {
        // A start that must log in does not show the cached page: startUp then finds no
        // dictionary, and the first drawing waits for initStepFinal.
        const Json drawable = ctx->startupParams->isStartMustLogined ? Json() : cached;
        GlobalQueue::post({this, [=, this] { startUp(drawable, showsAdvert); }}, GlobalQueue::Priority::High);
    });
}

void HomeViewController::startUp(const Json& cached, bool advertRemovesSplash) {
    const int load = ++indexLoad_;
    const bool drawsFromCache = cached.isDict();
    if (drawsFromCache) {
        // This posts the data to the main queue before postFirstDrawing posts the drawing. The
        // other way round, drawIt would run without it.
        parseIndexData(cached, true);
        postFirstDrawing(true, !advertRemovesSplash);
    }

    // Posted before the request, since the next line holds this queue up until the shop has
    // answered.
    MainQueue::post([] { Notifications::post(Notify::userAutoLogining); });
    const Json fresh = getIndexData(load);
    initStepUserSession(fresh);
    initStepFinal(drawsFromCache, fresh.isDict());
}

// The login is settled in two blocks on the main queue, with the stored login tried between them
// on the calling queue. The blocks capture locals by reference and triesStoredLogin is read right
// after the first, so MainQueue::now has to return only when its block has run.
void HomeViewController::initStepUserSession(const Json& fresh) {
    const Ref<KQUser> user = ctx->user;
    bool triesStoredLogin = false;
    MainQueue::now([&] {
        ctx->state->setMiddleEastKeys(fresh.safeArrayKeyPath("iptocountry.middle_east_countries"));
        if (fresh.intValueForKey("isLogin") != 0) continueSession(*user, fresh);
        triesStoredLogin = !user->isLogined && !user->isNotAutoLogin;
    });
    if (triesStoredLogin) UserHandler::autoLogin(true);

    MainQueue::now([&] {
        // Asked anew, because autoLogin may have logged the customer in since the first block.
        if (!user->isLogined) continueAsGuest(*user, fresh);
        // Without a reply the customer's choices are unknown, and "none" would switch them all on.
        if (!EXUtil::isFirstTimeUse("subscribeToPromoTopic") && fresh.isDict())
            PushHandler::setPushStatus(fresh.safeDict("notify_settings"));
    });
}

void HomeViewController::initStepFinal(bool isDrawnFromCache, bool hasFreshData) {
    // A customer whom the reply has logged in got her wish ids in continueSession.
    if (!ctx->user->isLogined && !ctx->state->isFirstUseApp && !ctx->startupParams->isDeepLinkOpenMode)
        MainQueue::post([] { WishHandler::initRemoateWishlistIds(); });

    // A page drawn from the cache already stands, so only its deals and banners are renewed.
    // Otherwise this is the first drawing, and without a reply it shows the no-network page.
    if (isDrawnFromCache) {
        MainQueue::post(this, [this] {
            if (superdeals_.isAbsent()) return;
            updateFlashDealAndOrders();
            reloadBanners();
        });
    } else {
        postFirstDrawing(hasFreshData, true);
    }
    ctx->state->isFullyStarted = true;
}

void HomeViewController::postFirstDrawing(bool hasData, bool removesSplash) {
    const Json stored = RecommendTracker::sharedInstance()->getIndexRecommendsV3();
    MainQueue::post(this, [=, this] {
        initRecommentDatas(stored);
        realViewLoad(hasData);
        if (removesSplash) startupScreenHandler_->removeSplashScreen();
    });
}

// Returns the reply even when it has been overtaken, but then neither shows nor caches it. If load
// is 1 and reloadHome has meanwhile raised indexLoad_ to 2, the first reply stops at this check
// and the second one fills the page.
Json HomeViewController::getIndexData(int load) {
    const Json data = fetchIndexData();
    // What a later request has overtaken may be in the former language or currency.
    if (data.isAbsent() || load != indexLoad_) return data;
    startupScreenHandler_->checkIsFullScreenAD(data);
    parseIndexData(data, false);
    DiskCache().set(indexDataCacheKey, data);
    return data;
}

// The category handlers are set up on the calling queue, and the screen's own fields follow on the
// main queue.
void HomeViewController::parseIndexData(const Json& data, bool isCache) {
    CateHandler::initDisabledCateFromIndexData(data);
    SmartCateHandler::initSmartCatesJson(data.safeString("category_tree_version"), LanguageHandler::languageKey());
    MainQueue::post(this, [=, this] { takeIndexData(data, isCache); });
}

void HomeViewController::takeIndexData(const Json& data, bool isCache) {
    json_ = data;
    banners_ = homeBanners(data, banners_);
    // Deals stay as they were when the reply does not mention flashDeal, whereas the preorders are
    // replaced each time.
    if (data.has("flashDeal")) superdeals_ = data["flashDeal"]["superdeals"];
    preorders_ = data["preorder"].toList();
    if (data.has("appVersion")) takeAppStoreVersion(data["appVersion"].safeString("ios"));
    if (data.safeString("openIntimate") == u"1") ctx->state->isOpenIntimate = true;
    // Events and the request for push permission wait for a fresh reply, since a launch may take
    // in the cached copy first and would otherwise raise them twice.
    if (!isCache) {
        FloatEventHandler::processStartupEvent(data["float_event"], this);
        const bool hasPopUp = TextUtil::isDictionaryNoNULL(data["pop_event"]);
        if (!hasPopUp && !ctx->state->isFirstUseApp && !AppUtils::isEnablePush())
            RegisterNotifyHandler::showRegisterNotify();
    }
    if (data.has("blocks") && cateGridScroller_) cateGridScroller_->appendBlocks(data["blocks"]);
}

void HomeViewController::takeAppStoreVersion(const QString& version) {
    if (version.isEmpty()) return;
    appStoreVersionStr_ = version;
    // The dots are dropped to make a number: "4.10.2" stays as text in appStoreVersionStr_ and
    // becomes 4102 here.
    ctx->envs->appStoreVersion = int(Json(QString(version).remove(u'.')).toInt());
}

void HomeViewController::realViewLoad(bool hasData) {
    setDrawerOpenMask(DrawerController::OpenByPanOnCenter);
    removeAllSubviewsExceptNavi();
    initTopNaviBar();
    initNotifys();
    if (IContext::debugLevel() > 10) EventsHandler::startLoopCheck();
    hasData ? drawIt() : showNoNetwork();
}

// The number is drawn when the reload is asked for, not when it runs, so a second call overtakes
// the first at once. It is compared again on the main queue, because another reload may begin
// between the reply and the drawing; the newer one then finishes the page.
void HomeViewController::reloadHome() {
    const auto fetch = [this, load = ++indexLoad_] {
        const bool hasData = getIndexData(load).isDict();
        MainQueue::post(this, [=, this] {
            if (load == indexLoad_) finishReload(hasData);
        });
    };
    GlobalQueue::post({this, fetch}, GlobalQueue::Priority::High);
}

void HomeViewController::finishReload(bool hasData) {
    removePageLoading();
    if (!hasData) return showNoNetwork();
    // The old products go only once there is new data to draw, and the trigger below starts the
    // emptied list again.
    datas_->clear();
    drawIt();
    EndlessScroll::of(collectionContainer_)->trigger();
}

void HomeViewController::onReloadIndex() {
    cacheNextPageDatas_ = {};
    restartPagesAfter(page_);
    reloadHome();
}

void HomeViewController::onNetworkReload() {
    removeNoNetwork();
    showPageLoading();
    reloadHome();
}

// Draws again from json_ without asking the shop, so it shows the no-network page if no data has
// ever arrived.
void HomeViewController::onRedrawHome() {
    drawTopNaviBar();
    initTopNaviBar();
    json_.isDict() ? drawIt() : showNoNetwork();
}

void HomeViewController::showNoNetwork() {
    removeModules();
    drawNoNetwork();
}
