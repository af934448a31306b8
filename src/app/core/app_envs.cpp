/*
 * Works out at the start what the app then reads as plain numbers and texts: screen measures,
 * layout widths, versions and the API host. The constructor runs the steps in an order that
 * counts, and also sets the app's cookies and the rating prompt. Later calls repeat only parts of
 * this: initAppCookies() when a cookie's value or host has changed, and the two updateCardColumn
 * methods when a pad is turned.
 */
#include "app/core/app_envs.h"

#include "app/core/i_context.h"
#include "app/net/cookie_utils.h"
#include "app/util/app_utils.h"
#include "app/util/ex_util.h"
#include "platform/device/device.h"
#include "platform/kits/rating_kit.h"
#include "platform/net/cookies.h"
#include "platform/store/settings.h"
#include "platform/store/user_defaults.h"
#include "user/currency/currency_handler.h"
#include "user/kq_user.h"
#include "user/language/language_handler.h"
#include "user/user_keys.h"

namespace {

constexpr int navBarHeight = 64;
constexpr int padDrawerWidth = 320;
constexpr int padCardSpacing = 10;

int leadingNumber(const QString& text) {
    return int(Json(text).toInt());
}

struct AppCookie {
    QString url, name, value;
};

// Built anew at each call, so the values are those of the moment. Language and currency go to the
// API host alone, the others to every host of the shop.
QList<AppCookie> appCookies(const QString& hostServer) {
    const QString allShopHosts = AppEnvs::allShopHosts();
    return {
        {hostServer, "_kqLang", LanguageHandler::languageKey()},
        {hostServer, "currency", CurrencyHandler::currency().name},
        {allShopHosts, "device_number", IContext::getCtx()->user->deviceId},
        {allShopHosts, "app_version", AppUtils::appVersion()},
        {allShopHosts, "app_build", AppUtils::appBuild()},
        {allShopHosts, "app_sys", "ios"},
        {allShopHosts, "kq_api", "4"},
    };
}

}  // namespace

AppEnvs::AppEnvs() {
    prodListStyle = leadingNumber(EXUtil::getVal(prodListStyleKey)) != 0;
    initMetrics();
    initAppVers();
    initHostServer();
    // The app was closed before the shop had heard of a logout.
    if (UserDefaults::get(UserKey::isLeaving).toBool()) Cookies::clear();
    // Removed only after the clearing, so that a run that ends in between clears again next time.
    UserDefaults::remove(UserKey::isLeaving);
    // Needs hostServer, and has to follow the clearing, which would otherwise take the new cookies
    // with it.
    initAppCookies();
    initIRate();
}

QString AppEnvs::hostServerFor(int environment) {
    if (environment <= 0) return "http://" + Settings::text("hosts.api");
    return "http://" + Settings::text(environment <= 2 ? "hosts.apiBeta" : "hosts.apiPreRelease");
}

QString AppEnvs::allShopHosts() {
    return "http://." + Settings::text("hosts.domain");
}

void AppEnvs::initAppCookies() const {
    for (const auto& [url, name, value] : appCookies(hostServer)) Cookies::keepStanding(url, name, value);
    if (IContext::debugLevel() > 0) CookieUtils::printCookieValues();
}

QStringList AppEnvs::appCookieNames() const {
    QStringList names;
    for (const AppCookie& cookie : appCookies(hostServer)) names.append(cookie.name);
    return names;
}

// The size is that of the upright pad, so the sides are swapped here: 768 by 1024 is laid out as
// 1024 wide.
void AppEnvs::updateCardColumn4Landscape() {
    const QSizeF upright = EXUtil::screenSizeOrientationIndependent();
    layOutForPad(int(upright.height()), int(upright.width()));
}

void AppEnvs::updateCardColumn4Portrait() {
    const QSizeF upright = EXUtil::screenSizeOrientationIndependent();
    layOutForPad(int(upright.width()), int(upright.height()));
}

void AppEnvs::initMetrics() {
    const Device& device = Device::current();
    const QSizeF screen = device.screenSize();
    isRetina = EXUtil::isRetina();
    isLandscape = screen.width() > screen.height();
    setScreenSize(int(screen.width()), int(screen.height()));

    // Judged by the width alone, once setScreenSize() has stored it: 320 is none of the three, 375
    // is isIPhoneBig and isIPhone6, 414 is isIPhoneBig and isIPhone6Plus. A pad 768 wide counts
    // like 414.
    isIPhoneBig = screenWidth > 370;
    isIPhone6 = isIPhoneBig && screenWidth < 400;
    isIPhone6Plus = screenWidth > 400;
    cardRowBtnWidth = cardRowBtnHeight = isIPhoneBig ? 40 : 30;
    prodRowWidth = isIPhoneBig ? 120 : 100;
    // Two cards and three gaps: 375 gives (375 - 15) / 2 = 180. On a pad layOutForPad() replaces
    // this.
    prodCardWidth = (screenWidth - 3 * prodCardSpacing) / 2;
    if (!device.isPad()) return;

    leftMenuWidth = rightWishWidth = padDrawerWidth;
    isLandscape ? updateCardColumn4Landscape() : updateCardColumn4Portrait();
}

void AppEnvs::initAppVers() {
    systemVersion = leadingNumber(Device::current().systemVersion);
    appVersionStr = AppUtils::appVersion();
    appVersionInt = leadingNumber(QString(appVersionStr).remove('.'));
    appBuild = leadingNumber(AppUtils::appBuild());
}

void AppEnvs::initHostServer() {
    hostServer = hostServerFor(IContext::getCtx()->ENVS_HOST_BETA_USE);
}

void AppEnvs::initIRate() const {
    if (IContext::getCtx()->ENVS_AUTO_UI_TEST) return;
    RatingKit::configure({.daysUntilPrompt = 0, .usesUntilPrompt = 20, .daysUntilReminder = 15});
}

void AppEnvs::setScreenSize(int width, int height) {
    screenWidth = width;
    screenHeight = height;
    screenHeightNoNavBar = height - navBarHeight;
    screenHeightNoStatusBar = height - statusBarHeight;
    topStatusBarVersionHeight = statusBarHeight;
}

void AppEnvs::layOutForPad(int width, int height) {
    setScreenSize(width, height);
    cardColumnCount = 3;
    // Three cards and four gaps, rounded down: 1024 gives 984 / 3 = 328, and 768 gives 728 / 3 =
    // 242.
    prodCardWidth = (width - padCardSpacing * (cardColumnCount + 1)) / cardColumnCount;
}
