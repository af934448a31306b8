/*
 * Loads the shop's index data, keeps the shared HomeIndex up to date and settles who the visitor
 * is at the start. firstTimeLoad reads the copy on the disk and hands it to startUp, which works
 * off the main thread: it draws the copy if there is one, asks the shop, sorts out the login and
 * finishes the drawing. reloadHome uses the same getIndexData later on. indexLoad_ numbers the
 * requests, so that a reply overtaken by a newer request is not taken over. Whatever touches the
 * index or the screen is posted to the main queue.
 */
#include "home/home_loader.h"

#include "analytics/recommend_tracker.h"
#include "app/core/app_envs.h"
#include "app/core/app_state.h"
#include "app/core/i_context.h"
#include "app/core/notify.h"
#include "app/core/startup_params.h"
#include "app/start/startup_screen_handler.h"
#include "app/store/cache_handler.h"
#include "app/util/app_utils.h"
#include "app/util/ex_util.h"
#include "app/util/text_util.h"
#include "catalog/tree/cate_handler.h"
#include "catalog/tree/smart_cate_handler.h"
#include "home/home_banners.h"
#include "home/wishes/wish_handler.h"
#include "payment/unseen_payment.h"
#include "platform/core/notifications.h"
#include "platform/queues/global_queue.h"
#include "platform/queues/main_queue.h"
#include "promotions/events/float_event_handler.h"
#include "routing/push/push_handler.h"
#include "ui/base/kelb_view_controller.h"
#include "user/kq_user.h"
#include "user/language/language_handler.h"
#include "user/notifications/register_notify_handler.h"
#include "user/session_renewal.h"
#include "user/user_handler.h"

namespace {

constexpr auto indexDataPath = "/index.php?com=index&t=getIndexData";
constexpr int favouriteCategoryCount = 4;

// Waits for the shop. Absent when the request failed or the reply holds no data.
Json fetchIndexData() {
    Json params = Json::dict();
    const QString favourites = RecommendTracker::sharedInstance()->getLastUpdateCateIds(favouriteCategoryCount);
    if (!favourites.isEmpty()) params.set("fav_cat_ids", favourites);
    const Json data = KQCloud::get(indexDataPath, params).result();
    // An empty reply turns into an absent value, so callers need to test for one kind of failure
    // only.
    return TextUtil::isDictionaryNoNULL(data) ? data : Json();
}

// The customer is only ever taken from a fresh reply, and nothing of them may outlast a logout on the disk.
Json withoutProfile(Json indexData) {
    for (const char* key :
         {"isLogin", "userid", "email", "nickname", "phone", "gender", "useravatar", "points", "coupon", "level_info",
          "shopcart_num", "wishListNumber", "ds_user", "ws_user", "notify_settings"})
        indexData.remove(key);
    return indexData;
}

// The end of the automatic login is announced in any case. The cart is touched only for a count
// above zero, so a missing one does not wipe what is there.
void continueAsGuest(KQUser& user, const Json& indexData) {
    Notifications::post(Notify::userAutoLoginFinish);
    const int cartCount = indexData.intValueForKey("shopcart_num");
    if (cartCount <= 0) return;
    user.shopcartNum = cartCount;
    Notifications::post(Notify::cartNumChanged);
}

}  // namespace

HomeLoader::HomeLoader(KelbViewController& home, const Ref<HomeIndex>& index)
    : ctx(IContext::getCtx()), home_(&home), index_(index), startupScreenHandler_(make<StartupScreenHandler>(&home)) {}

HomeLoader::~HomeLoader() = default;

void HomeLoader::firstTimeLoad() {
    const Json cached = DiskCache().get(CacheHandler::homeDataKey);
    const bool showsAdvert = startupScreenHandler_->drawAppFakeScreen(cached);
    // A turn later the launch has ended, and has said whether this start needs the login.
    MainQueue::post(this, [=, this] {
        // If the start needs a login, the copy is withheld. startUp then finds no dictionary and
        // draws nothing before the shop has answered.
        const Json drawable = ctx->startupParams->isStartMustLogined ? Json() : cached;
        // Paired with endStart in initStepUserSession.
        SessionRenewal::beginStart();
        GlobalQueue::post({this, [=, this] { startUp(drawable, showsAdvert); }}, GlobalQueue::Priority::High);
    });
}

// Blocks its thread while the shop is asked, and so has to run off the main queue. An advert that
// was put up removes the splash screen itself, in which case the drawing from the copy leaves it
// alone.
void HomeLoader::startUp(const Json& cached, bool advertRemovesSplash) {
    const int load = ++indexLoad_;
    const bool drawsFromCache = cached.isDict();
    if (drawsFromCache) {
        parseIndexData(cached, true);
        postFirstDrawing(true, !advertRemovesSplash);
    }

    MainQueue::post([] { Notifications::post(Notify::userAutoLogining); });
    // Noted before the request, so that initStepUserSession can tell whether somebody logged in or
    // out while it was under way.
    const int session = ctx->user->sessionCount;
    const Json fresh = getIndexData(load);
    initStepUserSession(fresh, session);
    initStepFinal(drawsFromCache, fresh.isDict());
}

void HomeLoader::initStepUserSession(const Json& fresh, int session) {
    const Ref<KQUser> user = ctx->user;
    // Nothing once somebody has logged in or out while the shop was asked.
    Json visitor;
    bool triesStoredLogin = false;
    // Waits for the main queue, because visitor and triesStoredLogin are filled in here and read
    // right after it.
    MainQueue::now([&] {
        ctx->state->setMiddleEastKeys(fresh.safeArrayKeyPath("iptocountry.middle_east_countries"));
        if (user->sessionCount == session) visitor = fresh;
        // What she has put into the cart meanwhile is counted already.
        if (user->shopcartNum > 0) visitor.set("shopcart_num", user->shopcartNum);
        if (visitor.intValueForKey("isLogin") != 0) UserHandler::takeLogin(visitor, session);
        const bool hasStoredLogin = !user->usermail.isEmpty() && !user->userPwd.isEmpty();
        // Looked at after takeLogin, so the stored login is tried only if the reply did not log
        // her in already.
        triesStoredLogin = hasStoredLogin && !user->isLogined && !user->isNotAutoLogin;
    });
    // autoLogin stands before the test of the data, so it is tried even when the index request
    // failed. The start counts as answered only if both went well or no login was due.
    const bool hasAnswered = (!triesStoredLogin || UserHandler::autoLogin(true)) && fresh.isDict();

    MainQueue::now([&] {
        SessionRenewal::endStart(hasAnswered);
        // Asked again, as autoLogin may have changed it since.
        if (!user->isLogined) continueAsGuest(*user, visitor);
        if (!EXUtil::isFirstTimeUse("subscribeToPromoTopic"))
            PushHandler::setPushStatus(visitor.safeDict("notify_settings"));
        UnseenPayment::tell();
    });
}

void HomeLoader::initStepFinal(bool isDrawnFromCache, bool hasFreshData) {
    if (!ctx->user->isLogined && !ctx->state->isFirstUseApp && !ctx->startupParams->isDeepLinkOpenMode)
        MainQueue::post([] { WishHandler::initRemoateWishlistIds(); });

    // A screen drawn from the copy only needs to be told that the start is over. Otherwise this is
    // the first drawing, and it happens without fresh data too, since the splash screen would stay
    // up if it did not.
    if (isDrawnFromCache) {
        MainQueue::post(this, [this] { onStartedFromCache(); });
    } else {
        postFirstDrawing(hasFreshData, true);
    }
    ctx->state->isFullyStarted = true;
}

void HomeLoader::postFirstDrawing(bool hasData, bool removesSplash) {
    // Fetched on the calling thread, so the main queue only has to draw.
    const Json stored = RecommendTracker::sharedInstance()->getIndexRecommendsV3();
    MainQueue::post(this, [=, this] {
        onFirstDrawing(hasData, stored);
        // Set before showFloatEvent, which does nothing until then. The splash screen goes last,
        // when the home screen beneath it is drawn.
        isDrawn_ = true;
        showFloatEvent();
        if (removesSplash) startupScreenHandler_->removeSplashScreen();
    });
}

Json HomeLoader::getIndexData(int load) {
    const Json data = fetchIndexData();
    // What a later request has overtaken may be in the former language or currency.
    if (data.isAbsent() || load != indexLoad_) return data;
    startupScreenHandler_->checkIsFullScreenAD(data);
    parseIndexData(data, false);
    // The profile is left out of the stored copy only. The index in memory was given the full
    // reply.
    DiskCache().set(CacheHandler::homeDataKey, withoutProfile(data));
    return data;
}

// The category tables are set up on the calling thread. takeIndexData is posted before the caller
// posts its drawing or onReloaded, so those find index_ filled.
void HomeLoader::parseIndexData(const Json& data, bool isCache) {
    CateHandler::initDisabledCateFromIndexData(data);
    SmartCateHandler::initSmartCatesJson(data.safeString("category_tree_version"), LanguageHandler::languageKey());
    MainQueue::post(this, [=, this] { takeIndexData(data, isCache); });
}

void HomeLoader::takeIndexData(const Json& data, bool isCache) {
    index_->json = data;
    index_->banners = homeBanners(data, index_->banners);
    // Stays as it was when the reply has no "flashDeal", whereas the preorders are replaced each
    // time.
    if (data.has("flashDeal")) index_->superdeals = data["flashDeal"]["superdeals"];
    index_->preorders = data["preorder"].toList();
    if (data.has("appVersion")) takeAppStoreVersion(data["appVersion"].safeString("ios"));
    if (data.safeString("openIntimate") == u"1") ctx->state->isOpenIntimate = true;
    // The stored copy brings up neither an event nor the question about notifications. That
    // question is also held back if the reply has a pop-up, so the two don't meet.
    if (!isCache) {
        floatEvent_ = data["float_event"];
        showFloatEvent();
        const bool hasPopUp = TextUtil::isDictionaryNoNULL(data["pop_event"]);
        if (!hasPopUp && !ctx->state->isFirstUseApp && !AppUtils::isEnablePush())
            RegisterNotifyHandler::showRegisterNotify();
    }
    if (data.has("blocks")) onBlocks(data["blocks"]);
}

// The first drawing clears the screen, so an event that comes before it waits.
void HomeLoader::showFloatEvent() {
    if (isDrawn_) FloatEventHandler::processStartupEvent(floatEvent_, home_.ref());
}

void HomeLoader::takeAppStoreVersion(const QString& version) {
    if (version.isEmpty()) return;
    index_->appStoreVersionStr = version;
    // The dots are dropped to get one number: "5.12.3" becomes 5123.
    ctx->envs->appStoreVersion = int(Json(QString(version).remove(u'.')).toInt());
}

void HomeLoader::reloadHome() {
    // The number is drawn when the reload is asked for, not when the queue gets to it, so earlier
    // requests count as overtaken at once. It is compared again on the main queue, because another
    // reload may have begun since the reply came.
    const auto fetch = [this, load = ++indexLoad_] {
        const bool hasData = getIndexData(load).isDict();
        MainQueue::post(this, [=, this] {
            if (load == indexLoad_) onReloaded(hasData);
        });
    };
    GlobalQueue::post({this, fetch}, GlobalQueue::Priority::High);
}
