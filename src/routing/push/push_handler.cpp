/*
 * Brings the device's push token to the shop and to OneSignal, and decides whether an arriving
 * push opens a screen or shows a banner. A token is looked for when the system registers the
 * device, when it is refreshed and whenever a connection succeeds. takeToken() stores it in the
 * user object and queues savePushToken(), which sends it from the main queue. The topic calls read
 * that same stored token, so they have an effect only after takeToken() has found one.
 */
#include "routing/push/push_handler.h"

#include "app/core/app_envs.h"
#include "app/core/app_state.h"
#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "app/core/startup_params.h"
#include "app/core/startup_serial_tasks.h"
#include "app/net/shop_change.h"
#include "app/start/app_delegate.h"
#include "app/util/ex_util.h"
#include "app/util/text_util.h"
#include "platform/device/application.h"
#include "platform/device/device.h"
#include "platform/kits/object_store_kit.h"
#include "platform/kits/push_kit.h"
#include "platform/queues/main_queue.h"
#include "platform/text/format.h"
#include "routing/push/one_signal_handler.h"
#include "routing/push/push_action.h"
#include "routing/push/push_choice.h"
#include "toolkit/overlays/alert.h"
#include "toolkit/overlays/message_banner.h"
#include "user/kq_user.h"
#include "user/language/language_handler.h"

namespace {

constexpr auto saveTokenPath = "/index.php?com=device&t=setFirebaseToken";
constexpr auto promoTopic = "/topics/promo";
constexpr auto debugTopic = "/topics/debug";

KQUser& user() {
    return *IContext::getCtx()->user;
}

bool keepsInstallationRecord() {
    return IContext::debugLevel() > 10;
}

void updateInstallationRecord() {
    const Device& device = Device::current();
    IContext::debugLog(format("idfa:%@", user().idfaUuid));
    IContext::debugLog(format("deviceId:%@", user().deviceId));
    Json fields = {{"badge", 0},
                   {"uuid", user().deviceId},
                   {"langKey", LanguageHandler::languageKey()},
                   {"appVer", QString::number(IContext::getCtx()->envs->appVersionInt)},
                   {"modelString", device.modelId}};
    // An empty version or idfa is left out of the record instead of being written as a blank.
    if (!device.systemVersion.isEmpty()) fields.set("iosVer", device.systemVersion);
    if (!user().idfaUuid.isEmpty()) fields.set("idfa", user().idfaUuid);
    ObjectStoreKit::saveInstallation({}, fields);
}

// No while the service has none.
bool takeToken() {
    const QString token = PushKit::token();
    if (token.isEmpty()) return false;
    user().firebasePushToken = token;
    // The sending is left to the start-up tasks, so a yes from here means that a token was found,
    // not that the shop has it.
    StartupSerialTasks::instance()->addStartupTask("savePushToken", &PushHandler::savePushToken);
    return true;
}

// Each way out finishes the source, because the next start-up step waits for it: with no at once
// when something is missing or the shop already has this token, else when the shop's answer is in.
void sendTokenToShop(const TaskSource& source) {
    // This stands before the login check, so a guest's device joins the promotion topic too.
    if (EXUtil::isFirstTimeUse("subscribeToPromoTopic")) PushHandler::subscribeToPromoTopic();
    // Asked for before the check below, which gives up while this id is still empty.
    if (user().oneSignalUserId.isEmpty()) OneSignalHandler::saveOneSignalUserId();

    const QString token = user().firebasePushToken;
    if (!user().isLogined || token.isEmpty() || user().oneSignalUserId.isEmpty()) return source.finish(false);
    // The key carries the user's id, so a second customer on the same device gets the token sent
    // for her as well. For the id 42 the key is fireToken42.
    const QString savedKey = "fireToken" + user().userId.get();
    // At a debug level above 0 even an unchanged token is sent again.
    if (EXUtil::getVal(savedKey) == token && IContext::debugLevel() <= 0) return source.finish(false);

    // The token is noted only after the shop has taken it. The source finishes before OneSignal is
    // told, so the start-up does not wait for that call.
    const auto keep = [=] {
        EXUtil::setKey(savedKey, token);
        source.finish(true);
        OneSignalHandler::sendDeviceIdToken(token);
    };
    // The next start sends it again.
    const auto leave = [=] { source.finish(false); };
    KQCloud::changeByGet(saveTokenPath, {{"token", token}, {"playerId", user().oneSignalUserId}},
                         {.done = keep, .refused = leave, .unknown = leave});
}

void connectToFcm() {
    PushKit::connect([](const KitAnswer& answer) {
        if (!answer.isDone()) return IContext::debugLog(format("Unable to connect to FCM. %@", answer.error));
        IContext::debugLog("Connected to FCM.");
        // Each successful connection queues another save; sendTokenToShop() drops it when the
        // token has not changed.
        takeToken();
    });
}

void disconnectToFcm() {
    PushKit::disconnect();
    IContext::debugLog("Disconnected from FCM");
}

void follow(const QString& topic, bool follows) {
    // A call without a token is dropped, not kept for later, so the caller has to ask again once
    // there is one.
    if (user().firebasePushToken.isEmpty()) return;
    follows ? PushKit::subscribe(topic) : PushKit::unsubscribe(topic);
}

}  // namespace

void PushHandler::askPushPermission() {
    // onRegisterPushToken() sets this flag once it has found a token; until then a further call
    // makes the request again.
    if (IContext::getCtx()->state->isRegisterPushRunned) return;
    AppDelegate::requirePushPermission();
}

void PushHandler::kindlyAskPushPermission(const Callback<>& onAllow) {
    const IContext* ctx = IContext::getCtx();
    if (ctx->ENVS_AUTO_UI_TEST) return;
    // A phone 375 wide gives 375 - 75 = 300, the same side as on a pad; one 414 wide gives 339.
    const double side = Device::current().isPad() ? 300 : ctx->envs->screenWidth - 75;
    const auto alert = make<Alert>(KQLanguage::get("TURN.ON.PUSH"), KQLanguage::get("TURN.ON.PUSH.SUBTITLE"));
    alert->setPicture(Image::named("push.png"), QSizeF(side, side));
    alert->setRounding(4);
    alert->setClosesOnTapOutside(true);
    alert->addCancel(KQLanguage::get("NO"));
    alert->addAction(KQLanguage::get("ALLOW"), onAllow);
    alert->show();
}

void PushHandler::onRegisterPushToken(const QByteArray& deviceToken) {
    if (keepsInstallationRecord())
        ObjectStoreKit::saveInstallation(deviceToken, {{"deviceType", "ios"}, {"channels", Json::list({"kelbrin"})}});
    if (takeToken()) IContext::getCtx()->state->isRegisterPushRunned = true;
}

void PushHandler::tokenRefreshNotification() {
    // The token may still be empty here; connectToFcm() looks for it once more when the connection
    // stands.
    takeToken();
    connectToFcm();
}

void PushHandler::savePushToken(TaskSource source) {
    // The step may start on any thread, but the user object and the kits are used on the main one.
    MainQueue::post([source] { sendTokenToShop(source); });
}

void PushHandler::setPushStatus(const Json& notifySettings) {
    // Without settings each kind adopts its own note. That leaves the note as it was, but still
    // brings the user's switches and the promotion topic in line with it.
    const bool isTold = TextUtil::isDictionaryNoNULL(notifySettings);
    for (const PushChoice& choice : PushChoice::all())
        choice.adopt(isTold ? notifySettings[choice.name].toInt() != 0 : choice.isNotedOn());
}

void PushHandler::subscribeToPromoTopic() {
    follow(promoTopic, true);
}

void PushHandler::unSubscribeToPromoTopic() {
    follow(promoTopic, false);
}

void PushHandler::subscribeToDebugTopic() {
    follow(debugTopic, true);
}

void PushHandler::unSubscribeToDebugTopic() {
    follow(debugTopic, false);
}

void PushHandler::handlePush(const Json& payload) {
    if (payload["aps"].isNothing()) return;
    const Json alert = payload["aps"]["alert"];
    // The alert is either a plain text or a dictionary with the text under "body".
    const QString message = (alert.isDict() ? alert["body"] : alert).toText();
    IContext::debugLog(format(">>>>>>>>>>> Get push message:%@", message));

    StartupParams& params = *IContext::getCtx()->startupParams;
    params.isOpenByPush = true;
    // A cold start by a push, or an app that is not active, counts as a tap, so the screen opens
    // without a banner.
    if (params.isStartupByColdPush || Application::state() != Application::State::Active)
        return handlePushAction(payload);
    // A customer who is in the shop needs no reminder of the cart.
    if (payload["t"].toText() == u"c" || message.trimmed().isEmpty()) return;
    MessageBanner::post(
        {.title = "Kelbrin", .subtitle = message, .picture = Image::named("Icon.png"), .onTap = [payload] {
             handlePushAction(payload);
         }});
}

void PushHandler::onAppBecomeActive() {
    Application::setBadge(0);
    // The connection is held from here until the app enters the background.
    connectToFcm();
    if (keepsInstallationRecord()) updateInstallationRecord();
}

void PushHandler::onAppEnterBackground() {
    disconnectToFcm();
}
