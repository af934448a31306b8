/*
 * Starts analytics, conversion tracking, push messaging and the remote switches with the app, and
 * runs the log-in with Google. The switches are fetched at the end of the start and written to the
 * context's RemoteConfig when the answer comes. The log-in works through a delegate: `login` keeps
 * the completion, the sign-in kit answers to `didSignIn`, and a complete profile goes to the shop
 * as a SocialLogin. The kit's own screens are shown on the root navigation controller.
 */
#include "user/social/google_handler.h"

#include "app/core/crash_handler.h"
#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "app/core/remote_config.h"
#include "app/util/text_util.h"
#include "platform/core/notifications.h"
#include "platform/core/per_app.h"
#include "platform/device/device.h"
#include "platform/kits/app_analytics_kit.h"
#include "platform/kits/conversion_kit.h"
#include "platform/kits/push_kit.h"
#include "platform/kits/remote_config_kit.h"
#include "platform/kits/web_analytics_kit.h"
#include "routing/push/push_handler.h"
#include "toolkit/overlays/progress_overlay.h"
#include "toolkit/screens/navigation_controller.h"
#include "ui/base/alert_utils.h"
#include "ui/base/kq_ui_handler.h"
#include "user/kq_user.h"
#include "user/login/login_handler.h"
#include "user/social/social_login.h"

namespace {

constexpr double dispatchSeconds = 60;
constexpr int logErrorsOnly = 1;
constexpr double remoteConfigExpiry = 3600;
// The statuses of a fetch, as the service numbers them.
constexpr int fetchSucceeded = 1, fetchFailed = 2;

PerApp<Ref<GoogleHandler>> handler;

void takeRemoteConfig(const KitAnswer& answer) {
    // Logged before the return below, so that a failed fetch leaves a trace as well.
    CrashHandler::logFormat("remotecfg state:%i", answer.isDone() ? fetchSucceeded : fetchFailed);
    // After a failed fetch the switches keep the values they had.
    if (!answer.isDone()) return;
    // Fetched values come into force with the activation, so it has to precede the reads below.
    RemoteConfigKit::activate();

    const IContext* ctx = IContext::getCtx();
    RemoteConfig& config = *ctx->remoteConfig;
    // Just the text "1" turns a switch on; "0", "true" or an empty text leaves it off.
    const auto isOn = [](const char* key) { return RemoteConfigKit::text(key) == u"1"; };
    config.remoteConfigIsShowShipMethod = isOn("showShipMethod");
    config.remoteConfigIsPushViewedContent = isOn("pushViewedContent");
    config.remoteConfigIsCheckGainPoints = isOn("checkGainPoints");
    config.remoteConfigIsUseProdLargeImgs = isOn("useProdLargeImgs");
    config.remoteConfigLargeProdNameKeys = RemoteConfigKit::text("largeProdNameKeys");
    CrashHandler::logFormat("remotecfg = ss:%i pvc:%i cgp:%i lpi:%i lpk:%@", int(config.remoteConfigIsShowShipMethod),
                            int(config.remoteConfigIsPushViewedContent), int(config.remoteConfigIsCheckGainPoints),
                            int(config.remoteConfigIsUseProdLargeImgs), config.remoteConfigLargeProdNameKeys.get());
    // Comes after the log line, which therefore shows the switch as fetched and not as overridden.
    // When debugging or on a beta host, viewed content is not pushed whatever the service says.
    if (IContext::debugLevel() > 0 || ctx->ENVS_HOST_BETA_USE != 0) config.remoteConfigIsPushViewedContent = false;
}

}  // namespace

GoogleHandler* GoogleHandler::instance() {
    // Made on first use and then kept, so that the completion stored by `login` is still there
    // when the kit answers.
    if (!*handler) *handler = make<GoogleHandler>();
    return handler->get();
}

void GoogleHandler::initOnStartup() {
    WebAnalyticsKit::start(dispatchSeconds, logErrorsOnly, false);
    ConversionKit::enableUsageReports();
    ConversionKit::conversion(ConversionKit::Goal::Launch, "0.00", false);
    AppAnalyticsKit::configure();
    PushKit::launch();
    // Covers a token that arrives or changes later. One that the kit already holds is picked up
    // directly a few lines below.
    Notifications::observe(PushKit::tokenRefreshed, [] { PushHandler::tokenRefreshNotification(); });
    if (Device::current().isSystemAtLeast("9.0")) AppAnalyticsKit::registerForAppIndexing();
    // An empty token is skipped, so that it does not overwrite the one the user object has.
    if (const QString token = PushKit::token(); !token.isEmpty()) IContext::getCtx()->user->firebasePushToken = token;
    RemoteConfigKit::fetch(remoteConfigExpiry, &takeRemoteConfig);
}

void GoogleHandler::login(const Callback<>& completion) {
    // Stored before the kit is called, because the answer comes through `didSignIn`, which has no
    // other way to the completion.
    loginSuccess_ = completion;
    GoogleSignInKit::signIn(this);
}

void GoogleHandler::didSignIn(const KitAnswer& answer) {
    // A cancelled and a failed sign-in both end here without a message. No overlay has been shown
    // yet, so there is none to hide.
    if (!answer.isDone()) return;
    const Json& profile = answer.value;
    const SocialLogin login{.type = LoginType::google,
                            .provider = "Google",
                            .userId = profile["userId"].toText(),
                            .email = profile["email"].toText(),
                            .name = profile["name"].toText(),
                            .givenName = profile["givenName"].toText(),
                            .familyName = profile["familyName"].toText(),
                            .token = profile["idToken"].toText(),
                            .avatar = profile.safeString("picture")};
    // The address is checked first: a profile that lacks both address and name reports just the
    // address. Without an address there would be nothing to identify her by in the credentials
    // that `send` encrypts.
    if (TextUtil::isEmpty(login.email)) {
        AlertUtils::error(KQLanguage::get("ERRMSG.LOGIN.NOMAIL"));
    } else if (TextUtil::isEmpty(login.name)) {
        AlertUtils::error(KQLanguage::get("ERRMSG.LOGIN.NONAME"));
    } else {
        // The overlay is created only once both checks have passed, since from here on `send` sees
        // to hiding it.
        login.send(KQUIHandler::showHUDFullScreen(), loginSuccess_);
    }
}

void GoogleHandler::presentSignIn(const Ref<Counted>& screen) {
    // The kit's interface passes its screen as a plain Counted, so it is cast to a view controller
    // before it can be presented.
    IContext::getCtx()->rootNavController->present(screen.as<ViewController>(), true);
}

void GoogleHandler::dismissSignIn(const Ref<Counted>&) {
    IContext::getCtx()->rootNavController->dismiss(true);
}
