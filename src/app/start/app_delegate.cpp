/*
 * Carries the app through its launch in a fixed order of steps, then passes on what the system
 * reports. The context comes first, since later steps read the language and the customer from it;
 * the window comes before the steps that use it, and the launch's own push or address after both.
 * Addresses are offered to one handler after another until one takes them. Pushes go to the push
 * handler, directly while the app runs and as a queued task when they launched it.
 */
#include "app/start/app_delegate.h"

#include "analytics/db_service.h"
#include "analytics/iad_handler.h"
#include "analytics/kelb_tap_logger.h"
#include "analytics/kq_analytics.h"
#include "analytics/parse_handler.h"
#include "analytics/secrets.h"
#include "analytics/utm_handler.h"
#include "app/core/crash_handler.h"
#include "app/core/i_context.h"
#include "app/core/startup_params.h"
#include "app/core/startup_serial_tasks.h"
#include "app/net/kq_img_handler.h"
#include "app/start/init_context.h"
#include "app/store/cache_handler.h"
#include "catalog/list/sql_handler.h"
#include "catalog/tree/cate_handler.h"
#include "catalog/tree/smart_cate_handler.h"
#include "home/home_view_controller.h"
#include "platform/core/journal.h"
#include "platform/device/application.h"
#include "platform/device/device.h"
#include "platform/device/permission.h"
#include "platform/kits/card_kit.h"
#include "platform/kits/crash_kit.h"
#include "platform/kits/deep_link_kit.h"
#include "platform/kits/facebook_kit.h"
#include "platform/kits/google_sign_in_kit.h"
#include "platform/kits/push_kit.h"
#include "platform/kits/rating_kit.h"
#include "platform/kits/vk_kit.h"
#include "platform/queues/global_queue.h"
#include "routing/branch_handler.h"
#include "routing/deeplink_handler.h"
#include "routing/links/app_indexing_handler.h"
#include "routing/links/shop_pages.h"
#include "routing/links/sys_menu_handler.h"
#include "routing/push/one_signal_handler.h"
#include "routing/push/push_action.h"
#include "routing/push/push_handler.h"
#include "toolkit/window/status_bar.h"
#include "toolkit/window/window.h"
#include "ui/base/closing.h"
#include "ui/base/kq_navigation_controller.h"
#include "ui/drawer/app_drawer.h"
#include "ui/drawer/drawer_controller.h"
#include "ui/drawer/rtl_helper.h"
#include "user/language/language_handler.h"
#include "user/social/facebook_handler.h"
#include "user/social/google_handler.h"

namespace {

constexpr auto paymentReturnScheme = "kelbrin.shop.payments";

// The note is written before the work, so if a step hangs or crashes, the journal's last start-up
// entry names it.
void step(const QString& name, const Callback<>& work) {
    Journal::note(AppDelegate::journalService, name);
    work();
}

// For a push that launched the app. The flags are set at once, so that the start-up can see them,
// while the push itself waits as a started task. The cold-push flag is taken back after the
// handling, so that later pushes do not count as the one that started the app.
void handlePushOnceStarted(const Json& payload) {
    const Ref<StartupParams> params = IContext::getCtx()->startupParams;
    params->isHasStartupDeepLink = true;
    params->isStartupByColdPush = true;
    if (pushMayNeedCustomer(payload)) params->isStartMustLogined = true;
    const auto handle = StartupSerialTasks::onMainThread([params, payload] {
        PushHandler::handlePush(payload);
        params->isStartupByColdPush = false;
    });
    StartupSerialTasks::instance()->addStartedTask("coldPush", handle);
}

}  // namespace

Ref<AppDelegate> AppDelegate::current() {
    return Application::delegate().as<AppDelegate>();
}

void AppDelegate::didLaunch(const LaunchOptions& options) {
    // A second call returns here, so the steps run once per delegate.
    if (std::exchange(hasLaunched_, true)) return;
    step("context", &initContext);
    step("direction", &RTLHelper::initRTL);
    step("google", &GoogleHandler::initOnStartup);
    step("facebook", [&] { FacebookHandler::initOnStartup(options); });
    step("errorLog", &ParseHandler::initOnStartup);
    step("deepLinks", [&] { BranchHandler::initBranch(options); });
    step("searchAds", &iADHandler::initIADData);
    // Relies on the context step, which has restored the language that the categories are keyed
    // by.
    step("categories", [] { CateHandler::initLangCateByKey(LanguageHandler::languageKey()); });
    step("smartCategories", [] {
        SmartCateHandler::initSmartCatesJson(SmartCateHandler::shippedVersion, LanguageHandler::languageKey());
    });
    step("oneSignal", [&] { OneSignalHandler::initOnStartup(options); });
    step("window", [this] { initAppWindow(); });
    step("others", [this] { initOthers(); });
    // After the window step, because an address is opened at once and may need the navigation that
    // the step creates.
    step("payload", [&] { handlePayload(options); });
    step("cleanOldData", [] {
        IContext::getCtx()->cacheHandler->cleanOldData();
        // Posted at background priority, so the launch does not wait for the database.
        GlobalQueue::post(&DBService::cleanUp, GlobalQueue::Priority::Background);
    });
}

// Builds from the inside out: home screen, navigation around it, drawer, and last the window that
// shows them. The navigation controller is put into the context before the drawer is made.
void AppDelegate::initAppWindow() {
    IContext* ctx = IContext::getCtx();
    ctx->rootViewController = make<HomeViewController>();
    ctx->rootNavController = make<KQNavigationController>(ctx->rootViewController);
    ctx->rootNavController->setRestorationIdentifier("Rest_HomeNV");
    const Ref<DrawerController> drawer = makeAppDrawer();

    if (Device::current().isPad()) StatusBar::setHidden(false);
    // The context knows the window before the home screen loads, which draws the splash into it.
    ctx->rootWindow = window_ = make<Window>();
    window_->setBackground(Qt::white);
    // The root is set before the window is shown, so the window does not appear empty.
    window_->setRoot(drawer);
    window_->makeKeyAndVisible();
    // Comes after the window is key and visible, so that the status bar is worked out with the
    // screens in place.
    StatusBar::update();
}

void AppDelegate::initOthers() {
    SqlHandler::onAppStartCheck();
    // Touches are not cancelled, so the controls beneath still get the taps that the logger sees.
    // This needs the window from the earlier step.
    if (IContext::debugLevel() > 10) window_->addRecognizer(make<KelbTapLogger>())->setCancelsTouches(false);
    if (IContext::debugLevel() > 0) UtmHandler::printUtms();
    KQImgHandler::configImageCache();
    ShopPages::guardWebPages();
    // The same scheme is compared in openAddress; the two must agree, or a returning payment is
    // not recognised.
    CardKit::setReturnScheme(paymentReturnScheme);
    CrashKit::start({"deepLink"});
    PushKit::onMessage(&PushHandler::handlePush);
}

// One launch can carry both. The push is merely queued here, whereas the address is opened
// straight away.
void AppDelegate::handlePayload(const LaunchOptions& options) {
    if (!options.push.isAbsent()) handlePushOnceStarted(options.push);
    if (!options.address.isEmpty()) openAddress(options.address, options.sourceApp);
}

void AppDelegate::didBecomeActive() {
    PushHandler::onAppBecomeActive();
    // The rating kit is told whether the root screen is bare, so that a return to something lying
    // over it can be told apart.
    KQAnalytics::appOpen();
    // She may come back from her bank's app to a payment.
    RatingKit::countUse(isBare(IContext::getCtx()->rootViewController));
}

void AppDelegate::didEnterBackground() {
    PushHandler::onAppEnterBackground();
}

// The order decides who gets an address that several could take. Answers true once a handler has
// accepted it.
bool AppDelegate::openAddress(const QString& address, const QString& sourceApp) {
    if (FacebookKit::openAddress(address, sourceApp)) return true;
    // Ends the search whatever Google's kit answers: such an address is not offered to the
    // handlers below.
    if (address.contains("/oauth2callback")) return GoogleSignInKit::openAddress(address, sourceApp);
    if (VkKit::openAddress(address, sourceApp)) return true;
    if (DeeplinkHandler::handleOpenURL(address, sourceApp)) return true;
    const bool isPaymentReturn = address.section(':', 0, 0).compare(paymentReturnScheme, Qt::CaseInsensitive) == 0;
    return isPaymentReturn && CardKit::openAddress(address, sourceApp);
}

bool AppDelegate::continueActivity(const Activity& activity) {
    CrashHandler::logFormat("UNI-Link:%@", withoutSecrets(activity.webAddress));
    // A link that the deep link kit takes is finished here, and is neither counted nor saved
    // below.
    if (DeepLinkKit::continueActivity(activity.webAddress)) return true;
    if (!activity.webAddress.isEmpty()) {
        KQAnalytics::logEvent("Universal_Link");
        ParseHandler::saveDataMap({{"url", activity.webAddress}, {"type", activity.kind}}, "UniLinks");
    }
    const bool isFromSite = activity.kind == Activity::webBrowsing;
    // The second argument tells a page opened from the web from an item found by app indexing.
    // Activities of other kinds are recorded above, if they have an address, but not opened.
    if (isFromSite || activity.kind == AppIndexingHandler::activityKind)
        DeeplinkHandler::handleMobileSiteUrls(activity.webAddress, isFromSite);
    return true;
}

void AppDelegate::performQuickAction(const QuickAction& action, const Callback<>& done) {
    SysMenuHandler::open(action);
    done();
}

void AppDelegate::requirePushPermission() {
    // The empty callback ignores the answer, and the registration below does not wait for it.
    Permission::ask(Permission::Kind::Push, {});
    Application::registerForPush();
}

void AppDelegate::didRegisterForPush(const QByteArray& token) {
    PushHandler::onRegisterPushToken(token);
}

void AppDelegate::didFailToRegisterForPush(const QString& error) {
    log(format("Error in registration. Error: %@", error));
}

void AppDelegate::didReceivePush(const Json& payload, const Callback<>& done) {
    // The payload is stripped of its secrets before it is written to the log.
    IContext::debugLog(format("receive push message in runing app:%@", QString(withoutSecrets(payload).serialize())));
    PushHandler::handlePush(payload);
    done();
}

// The push handler shows a banner of its own.
void AppDelegate::willShowNotification(const Json& payload, const Callback<void(bool)>& done) {
    PushHandler::handlePush(payload);
    // False tells the system not to show the notification, which would otherwise appear beside the
    // app's banner.
    done(false);
}

void AppDelegate::didAnswerNotification(const Json& payload, const Callback<>& done) {
    PushHandler::handlePush(payload);
    done();
}
