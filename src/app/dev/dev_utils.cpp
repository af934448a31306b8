#include "app/dev/dev_utils.h"

#include "app/core/app_envs.h"
#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "app/core/notify.h"
#include "app/core/startup_serial_tasks.h"
#include "app/net/cookie_utils.h"
#include "app/util/ex_util.h"
#include "app/util/text_util.h"
#include "platform/core/journal.h"
#include "platform/core/notifications.h"
#include "platform/device/pasteboard.h"
#include "platform/store/settings.h"
#include "platform/text/format.h"
#include "routing/push/push_handler.h"
#include "routing/route_handler.h"
#include "toolkit/overlays/action_sheet.h"
#include "toolkit/overlays/alert.h"
#include "toolkit/screens/screen_registry.h"
#include "toolkit/text/text_field.h"
#include "ui/base/alert_utils.h"
#include "ui/base/kq_navigation_controller.h"
#include "user/kq_user.h"
#include "user/user_keys.h"

namespace {

// Hosts

struct Server {
    const char* command;
    const char* name;
    // The name of the setting that holds the host, not the host itself.
    const char* setting;
    // Where the setting is a list.
    int index = 0;
};

constexpr Server live{"app", "live", "hosts.api"};
constexpr Server preRelease{"pre", "Pre", "hosts.apiPreRelease"};
constexpr Server beta{"beta", "Beta", "hosts.apiBeta"};
// The first three have names of their own because the options sheet offers them too. The numbered
// betas share one list setting: "beta3" takes its entry 2.
constexpr Server servers[] = {
    live,
    preRelease,
    beta,
    {"beta1", "Beta1", "hosts.apiOtherBetas", 0},
    {"beta2", "Beta2", "hosts.apiOtherBetas", 1},
    {"beta3", "Beta3", "hosts.apiOtherBetas", 2},
    {"beta4", "Beta4", "hosts.apiOtherBetas", 3},
    {"beta5", "Beta5", "hosts.apiOtherBetas", 4},
    {"ios2", "ios2", "hosts.apiSecond"},
    {"dal", "Dal", "hosts.apiDal"},
};

void switchTo(const Server& server) {
    const Json host = Settings::get(server.setting);
    // The setting holds a bare host name, or a list of them from which the index picks. The host
    // has to be set before canParsed posts its notification, or those who load anew would still
    // ask the old server.
    DevUtils::setHost("http://" + (host.isList() ? host.at(server.index) : host).toText());
    DevUtils::canParsed(format("Switched to the %@ server", server.name));
}

void switchHttps(bool on) {
    // The command speaks of https being on, the setter of it being disabled, hence the negation.
    DevUtils::setDisableAllHttps(!on);
    DevUtils::canParsed(on ? "Https enabled" : "All https disabled");
}

// Identifiers of the device

const KQUser& user() {
    return *IContext::getCtx()->user;
}

void tell(const QString& message) {
    AlertUtils::showMessage(message, 3);
}

void logId(const QString& name, const Json& id) {
    // Identifiers reach the log from debug level 2 upwards; below that the call does nothing.
    if (IContext::debugLevel() >= 2) log(name + u':' + id.toText());
}

void copyAndShow(const QString& title, const QString& id) {
    DevUtils::saveTextToClipboard(id);
    Alert::show(title, id, KQLanguage::get("OK"));
}

// Tells the tester when the service has not handed it out yet.
bool isKnown(const QString& name, const QString& id) {
    if (TextUtil::isNotEmpty(id)) return true;
    AlertUtils::alert(format("No %@ yet, please wait or check the connection", name));
    return false;
}

void showDeviceId() {
    log("deviceId:" + user().deviceId);
    copyAndShow("OPENUDID", user().deviceId);
}

void showAdvertisingId() {
    logId("idfa", user().idfaUuid);
    copyAndShow("IDFA", user().idfaUuid);
}

void copyPushToken() {
    const QString token = user().firebasePushToken;
    // An empty token ends here, after isKnown has told the tester, so the clipboard keeps what it
    // had.
    if (!isKnown("push token", token)) return;
    logId("fireapntoken", Secret(token));
    DevUtils::saveTextToClipboard(token);
    tell("push token is copyed to your clipboard");
}

void copyOneSignalId() {
    const QString id = user().oneSignalUserId;
    if (!isKnown("oneSignalUserId", id)) return;
    logId("oneSignalUserId", id);
    DevUtils::saveTextToClipboard(id);
    tell("oneSignal userId is copyed to your clipboard");
}

void savePushToken() {
    const QString token = user().firebasePushToken;
    // The push token is checked first, and a missing one skips the second check, so at most one
    // alert appears. Both identifiers must be there before the task is queued.
    if (!isKnown("push token", token) || !isKnown("oneSignalUserId", user().oneSignalUserId)) return;
    logId("fireapntoken", Secret(token));
    // The work joins the startup chain instead of running at once, so it waits for the startup
    // tasks queued before it.
    StartupSerialTasks::instance()->addStartupTask("savePushToken", &PushHandler::savePushToken);
}

void setDebugChannel(bool subscribed) {
    const QString token = user().firebasePushToken;
    // Without a token neither subscribing nor unsubscribing is tried.
    if (TextUtil::isEmpty(token)) return tell("no push token found!");
    if (!subscribed) {
        PushHandler::unSubscribeToDebugTopic();
        return tell("you will drop from debug channel soon");
    }
    logId("FireBaseToken", Secret(token));
    DevUtils::saveTextToClipboard(token);
    PushHandler::subscribeToDebugTopic();
    tell("you will subscribe to debug channel soon");
}

// Hidden screens

void push(const QString& className) {
    // The screen goes onto the app's own navigation stack, while present below gives it a new
    // navigation controller on top of everything in the root screen.
    IContext::getCtx()->rootNavController->push(makeScreen(className), true);
}

void present(const QString& className) {
    IContext::getCtx()->rootViewController->present(make<KQNavigationController>(makeScreen(className)), true);
}

struct Command {
    const char* word;
    void (*run)();
};

// The words stand without their #, which invokeCommand takes off. A word that is also a server's
// command would never get here, as runCommand searches the servers first.
constexpr Command commands[] = {
    {"https", [] { switchHttps(true); }},
    {"nohttps", [] { switchHttps(false); }},
    {"uuid", showDeviceId},
    {"ifa", showAdvertisingId},
    {"fcm", copyPushToken},
    {"fone", copyOneSignalId},
    {"savefcm", savePushToken},
    {"pushme", [] { setDebugChannel(true); }},
    {"unpushme", [] { setDebugChannel(false); }},
    {"cateimgs", DevUtils::outputAllCateImsg},
    {"smartcates", DevUtils::downRemoteCateDefines},
    {"su", [] { RouteHandler::canHandelURLByString("kelbrin://rudiro"); }},
    {"test", [] { RouteHandler::openWebViewUrl(Settings::text("dev.testPage")); }},
    {"talk", [] { push("RudiroTalkViewController"); }},
    {"brand", [] { push("BrandListViewController"); }},
    {"brazil", [] { present("BrazilPayViewController"); }},
};

bool runCommand(const QString& word) {
    // At debug level 0 the word goes on to the two tables; neither lists it, so the answer is
    // false and no sheet opens.
    if (word == u"options" && IContext::debugLevel() > 0) {
        DevUtils::showDevOptions();
        return true;
    }
    if (const auto server = std::ranges::find(servers, word, &Server::command); server != std::end(servers)) {
        // "#app" clears the flag and the other servers' words set it. This happens before
        // switchTo, whose notification makes others act on the new state.
        IContext::getCtx()->ENVS_HOST_BETA_USE = word != live.command;
        switchTo(*server);
        return true;
    }
    // The match is exact, including case: "fcm" is found, "FCM" is not.
    const auto command = std::ranges::find(commands, word, &Command::word);
    if (command == std::end(commands)) return false;
    command->run();
    return true;
}

// Cookies

void changeCookie(const QString& input) {
    if (TextUtil::isEmpty(input)) return;
    const QStringList parts = input.split(u'=');
    // "a=1" splits into two parts and sets the cookie a to 1 for the shop's hosts. "a" alone is
    // one part and deletes the cookie of that name.
    if (parts.size() == 2)
        CookieUtils::setCookie(AppEnvs::allShopHosts(), parts[0], parts[1]);
    else
        CookieUtils::deleteCookieWithName(input, "https://" + Settings::text("hosts.web"));
    // Shows the values as they are after the change, so the tester sees whether it took effect.
    AlertUtils::alert(CookieUtils::getCookieValues(IContext::getCtx()->envs->appCookieNames()));
}

void askForCookie() {
    const auto alert = make<Alert>("", "Format xxx=1, one at a time; xxx alone deletes it");
    const Ref<TextField> field = alert->addField();
    field->setIdentifier("CookieInput");
    // The action holds the field, since its text is read when Done is tapped, long after this
    // function has returned. It does not hold the alert, which would then keep itself alive
    // through its own action.
    alert->addAction("Done", [field] { changeCookie(field->text()); });
    alert->show();
}

}  // namespace

bool DevUtils::invokeCommand(const QString& text) {
    if (text.startsWith(u"kq://")) {
        RouteHandler::canHandelURLByString(QString(text).replace("kq://", "kelbrin://"));
        return true;
    }
    // A # with nothing or an unknown word after it gives false.
    return text.startsWith(u'#') && runCommand(text.mid(1));
}

void DevUtils::showDevOptions() {
    const auto sheet = make<ActionSheet>("Developer options");
    sheet->addAction("Set cookie", &askForCookie);
    sheet->addAction("Old cart", &RouteHandler::goShopcartOld);
    // The action copies its server, because the list in this loop is gone by the time somebody
    // taps.
    for (const Server& server : {live, preRelease, beta})
        sheet->addAction(format("Server: %@", server.name), [server] { switchTo(server); });
    sheet->setCancel("Close");
    const Ref<View> stack = IContext::getCtx()->rootNavController->view();
    sheet->setAnchorView(stack);
    sheet->show(stack);
}

bool DevUtils::canParsed(const QString& message) {
    AlertUtils::ok(message);
    Notifications::post(Notify::devPropsChange);
    return true;
}

void DevUtils::setHost(const QString& hostUrl) {
    AppEnvs& envs = *IContext::getCtx()->envs;
    envs.hostServer = hostUrl;
    // The host is set for this run and also stored under "devHost".
    EXUtil::setKey("devHost", hostUrl);
    envs.initAppCookies();
}

void DevUtils::setDisableAllHttps(bool disabled) {
    IContext::getCtx()->ENVS_DISABLE_ALL_HTTPS = disabled;
    CookieUtils::followHttpsSwitch(!disabled);
    // Stored in the negative sense: disabling https writes "1", enabling it writes "0". The
    // cookies were told the opposite value just above.
    EXUtil::setKey(UserKey::disableHttps, disabled ? "1" : "0");
}

void DevUtils::saveTextToClipboard(const QString& text) {
    Pasteboard::setText(text);
}
