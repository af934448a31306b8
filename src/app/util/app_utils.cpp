/*
 * Answers questions about the device, the network and other apps, adds language and currency to
 * requests, and measures and empties the caches folder. Most functions stand alone and keep no
 * state, passing the question on to the platform. cacheFolderSize and cleanCache belong together:
 * both work on disposableCaches, which leaves out the folders that CacheHandler claims.
 */
#include "app/util/app_utils.h"

#include <QDirIterator>

#include "app/core/app_envs.h"
#include "app/core/crash_handler.h"
#include "app/core/i_context.h"
#include "app/store/cache_handler.h"
#include "platform/core/journal.h"
#include "platform/device/device.h"
#include "platform/device/other_apps.h"
#include "platform/device/permission.h"
#include "platform/kits/device_pay_kit.h"
#include "platform/net/network.h"
#include "platform/store/folders.h"
#include "platform/store/keychain.h"
#include "platform/store/resources.h"
#include "toolkit/pictures/image.h"
#include "toolkit/screens/view_controller.h"
#include "toolkit/window/window.h"
#include "user/currency/currency_handler.h"
#include "user/language/language_handler.h"

namespace {

// Hidden and system entries count too. "." and ".." must stay out, since cleanCache would
// otherwise delete the caches folder itself and its parent.
constexpr QDir::Filters everyEntry = QDir::AllEntries | QDir::Hidden | QDir::System | QDir::NoDotAndDotDot;

QString mobileNetworkKind(Network::Radio radio) {
    using enum Network::Radio;
    // Without a known radio, or on a system below 7, the kind cannot be told and the general name
    // is used.
    if (radio == None || !Device::current().isSystemAtLeast("7")) return "Network_MOBILE";
    if (radio == Lte) return "Network_4G";
    // A radio not named here counts as 3G.
    return radio == Edge || radio == Gprs || radio == Cdma1x ? "Network_2G" : "Network_3G";
}

bool canPayByDevice() {
    // The version is checked first, so the pay kit is not called at all on systems below 9.0.
    if (!Device::current().isSystemAtLeast("9.0")) return false;
    const bool canPay = DevicePayKit::canPay();
    const bool hasCard = DevicePayKit::canPayWith({"Visa", "MasterCard", "AmEx"});
    return canPay && hasCard;
}

// What lies directly in the caches folder, but for the key-value caches.
QFileInfoList disposableCaches() {
    QFileInfoList entries = QDir(Folders::caches()).entryInfoList(everyEntry);
    entries.removeIf([](const QFileInfo& entry) { return CacheHandler::isStoreFolder(entry.fileName()); });
    return entries;
}

// A link to a folder is not one: what it leads to is not the app's.
bool isOwnFolder(const QFileInfo& entry) {
    return entry.isDir() && !entry.isSymLink();
}

}  // namespace

QString AppUtils::networkingStates() {
    const Network::State network = Network::state();
    if (!network.reachable) return "Network_NONE";
    if (network.mobile) return mobileNetworkKind(network.radio);
    // A network that is reachable but still has to be connected by hand counts as none.
    return network.connecting == Network::Connecting::ByHand ? "Network_NONE" : "Network_WIFI";
}

QString AppUtils::appVersion() {
    return Device::current().appVersion;
}

QString AppUtils::appBuild() {
    return Device::current().appBuild;
}

void AppUtils::appendLangCurrency(Json& params) {
    params.set("currency", CurrencyHandler::usingCurrencyName());
    appendLanguage(params);
}

void AppUtils::appendLanguage(Json& params) {
    params.set("lang", LanguageHandler::languageKey());
}

void AppUtils::openAppInStore() {
    OtherApps::open(OtherApps::storePageAddress());
}

void AppUtils::openSystemAppSetting() {
    // From system 8 on the app's own settings page is opened, before that the system's page for
    // notifications.
    const bool hasOwnPage = IContext::getCtx()->envs->systemVersion >= 8;
    OtherApps::open(hasOwnPage ? OtherApps::settingsPageAddress() : "prefs:root=NOTIFICATIONS_ID");
}

bool AppUtils::isFacebookInstalled() {
    return OtherApps::canOpen("fb://");
}

bool AppUtils::isWhatsAppInstalled() {
    return OtherApps::canOpen("whatsapp://");
}

bool AppUtils::isGPlusInstalled() {
    return OtherApps::canOpen("gplus://");
}

bool AppUtils::isEnablePush() {
    return Permission::isAllowed(Permission::Kind::Push);
}

bool AppUtils::isCanMakeApplePay() {
    const bool canPay = canPayByDevice();
    CrashHandler::log(canPay ? "Device Support Apple Pay" : "Device Not Support Apple Pay");
    return canPay;
}

// Follows the chain of presented screens from the root to its end. Null when there is no key
// window or it has no root.
Ref<ViewController> AppUtils::getTopMostController() {
    const Ref<Window> window = Window::key();
    Ref<ViewController> screen = window ? window->root() : nullptr;
    while (screen && screen->presented()) screen = screen->presented();
    return screen;
}

Image AppUtils::takeSnapshot(const Ref<View>& view) {
    // No view gives an empty image.
    return view ? view->picture(Device::current().drawingScale()) : Image();
}

bool AppUtils::isFileExistsInBundle(const QString& fileName) {
    return Resources::exists(fileName);
}

// Most pictures are shipped as drawings, which answer to the name of their PNG.
bool AppUtils::isPNGExistsInBundle(const QString& name) {
    return bool(Resources::image(name + ".png"));
}

QString AppUtils::applicationDocumentsDirectory() {
    return Folders::documents();
}

qint64 AppUtils::cacheFolderSize() {
    qint64 size = 0;
    for (const QFileInfo& entry : disposableCaches()) {
        size += entry.size();
        if (!isOwnFolder(entry)) continue;
        // The walk goes through all levels but does not follow links to folders, so foreign files
        // are not counted and a link back to a parent cannot make it endless.
        for (QDirIterator below(entry.filePath(), everyEntry, QDirIterator::Subdirectories); below.hasNext();)
            size += below.nextFileInfo().size();
    }
    return size;
}

void AppUtils::cleanCache() {
    // The list is made before the first deletion, so removing entries does not disturb the loop.
    for (const QFileInfo& entry : disposableCaches()) {
        if (entry.fileName().contains("DS_STORE")) continue;
        // A link to a folder is removed as a file: the link goes, and what it leads to stays.
        isOwnFolder(entry) ? QDir(entry.filePath()).removeRecursively() : QFile::remove(entry.filePath());
    }
}

void AppUtils::printAllKeyChains() {
    for (const Keychain::Account& account : Keychain::accounts()) log(account.service + ", " + account.name);
}
