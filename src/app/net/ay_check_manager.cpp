/*
 * Asks the store for the app's record and offers an update when the versions differ in the store's
 * favour. The record goes into the user defaults first, and the later steps read it from there:
 * the alert takes its notes from them, openAPPStore its page or item id. A skipped version is
 * remembered there as well and silences the outcome until the store shows another version.
 */
#include "app/net/ay_check_manager.h"

#include "app/core/kq_language.h"
#include "app/net/kq_cloud.h"
#include "app/util/app_utils.h"
#include "platform/core/per_app.h"
#include "platform/device/device.h"
#include "platform/device/other_apps.h"
#include "platform/kits/store_page_kit.h"
#include "platform/queues/main_queue.h"
#include "platform/store/settings.h"
#include "platform/store/user_defaults.h"
#include "platform/text/format.h"
#include "toolkit/overlays/alert.h"
#include "toolkit/screens/view_controller.h"
#include "toolkit/window/window.h"
#include "ui/base/alert_utils.h"

namespace {

constexpr auto lastVersionKey = "APPLastVersion";
constexpr auto releaseNotesKey = "APPReleaseNotes";
constexpr auto storePageKey = "APPTRACKVIEWURL";
constexpr auto storeItemKey = "TRACKID";
constexpr auto skippedVersionKey = "SKIPVERSION";
constexpr auto isSkippingKey = "SKIPCURRENTVERSION";

// A bare Ref would begin as null; the initializer makes the manager together with its holder.
struct Instance {
    Ref<AYCheckManager> manager = make<AYCheckManager>();
};
PerApp<Instance> instance;

QString stored(const char* key) {
    return UserDefaults::get(key).toText();
}

QString titleFor(const QString& version) {
    return format(KQLanguage::get("LABEL.ABOUTUS.NEWVER"), version);
}

QString titleOr(const QString& title, const char* textKey) {
    return title.isEmpty() ? KQLanguage::get(textKey) : title;
}

void skipStoreVersion() {
    // The two values belong together: the flag silences the check, and the version tells
    // takeStoreRecord when the flag has had its day.
    UserDefaults::set(isSkippingKey, true);
    UserDefaults::set(skippedVersionKey, stored(lastVersionKey));
}

// Null while there is no key window, so callers have to check.
Ref<ViewController> rootScreen() {
    const Ref<Window> window = Window::key();
    return window ? window->root() : nullptr;
}

}  // namespace

// The title has no version in it until a store record has been taken.
AYCheckManager::AYCheckManager() : alertTitle(titleFor("")) {}

Ref<AYCheckManager> AYCheckManager::sharedCheckManager() {
    return instance->manager;
}

void AYCheckManager::checkAppStoreVersionCompletion(const Callback<>& completion) {
    // "US" gives "country=US&", which stands before bundleId in the query; without a country the
    // parameter is left out.
    const QString country = countryAbbreviation.isEmpty() ? "" : format("country=%@&", countryAbbreviation);
    const QString url = format("https://%@/lookup?%@bundleId=%@", Settings::text("hosts.storeLookup"), country,
                               Device::current().appIdentifier);
    KQCloud::get(url, {this, [this, completion](const Json& reply) {
                           // Completion runs whatever the reply holds, and before the record is
                           // stored, so it must not count on the new version being there. A reply
                           // with no result, or with several, changes nothing.
                           completion();
                           if (reply.safeIntKeyPath("resultCount") == 1) takeStoreRecord(reply["results"].at(0));
                       }});
}

void AYCheckManager::takeStoreRecord(const Json& record) {
    const QString version = record.safeString("version");
    alertTitle = titleFor(version);
    UserDefaults::set(lastVersionKey, version);
    UserDefaults::set(releaseNotesKey, record.safeString("releaseNotes"));
    UserDefaults::set(storePageKey, record.safeString("trackViewUrl"));
    UserDefaults::set(storeItemKey, record.safeString("trackId"));
    // With 2.1 skipped and 2.0 installed, a store version of 2.1 leaves the flag set and the user
    // undisturbed. Store version 2.2 clears it, and so does installing 2.1. This must precede
    // tellOutcome, which reads the flag.
    if (version == AppUtils::appVersion() || version != stored(skippedVersionKey))
        UserDefaults::set(isSkippingKey, false);
    MainQueue::post(this, [this, version] { tellOutcome(version); });
}

void AYCheckManager::tellOutcome(const QString& storeVersion) {
    if (UserDefaults::get(isSkippingKey).toBool()) return;
    const QString installed = AppUtils::appVersion();
    // The comparison is true when the installed version is the newer one, so both conditions mean
    // that there is nothing to update to.
    if (storeVersion == installed || isEqualByCompareLastVersion(storeVersion, installed))
        AlertUtils::ok(KQLanguage::get("LABEL.ABOUTUS.NOUP"));
    else
        compareWithCurrentVersion();
}

void AYCheckManager::compareWithCurrentVersion() {
    if (stored(lastVersionKey) == AppUtils::appVersion()) return;
    const auto alert = make<Alert>(alertTitle, stored(releaseNotesKey));
    // The later and update buttons fall back to texts of the current language. The skip button has
    // no fallback: it appears only when its title has been set.
    const QString later = titleOr(nextTimeTitle, "CANCEL");
    const QString update = titleOr(confimTitle, "UPDATE");
    // From system 8 on, skipping takes the cancel place and later is an ordinary action. Before
    // that, later is the cancel button, and updating goes through AppUtils instead of
    // openAPPStore.
    if (Device::current().isSystemAtLeast("8")) {
        alert->addAction(later);
        alert->addAction(update, {this, &AYCheckManager::openAPPStore});
        if (!skipVersionTitle.isEmpty()) alert->addCancel(skipVersionTitle, [] { skipStoreVersion(); });
    } else {
        alert->addCancel(later);
        alert->addAction(update, [] { AppUtils::openAppInStore(); });
        if (!skipVersionTitle.isEmpty()) alert->addAction(skipVersionTitle, [] { skipStoreVersion(); });
    }
    alert->show();
}

void AYCheckManager::openAPPStore() {
    if (!openAPPStoreInsideAPP) {
        OtherApps::open(stored(storePageKey));
        return;
    }
    const auto present = [](const Ref<Counted>& page) {
        // The root is looked up once the page has arrived, as the window may have changed while it
        // loaded. Without a root or a page nothing is presented.
        const Ref<ViewController> root = rootScreen();
        if (root && page) root->present(page.as<ViewController>());
    };
    StorePageKit::load(stored(storeItemKey), present, {this, &AYCheckManager::productViewControllerDidFinish});
}

void AYCheckManager::productViewControllerDidFinish() {
    // The page was presented from the root screen, so it is dismissed there.
    if (const Ref<ViewController> root = rootScreen()) root->dismiss();
}

bool AYCheckManager::isEqualByCompareLastVersion(const QString& storeVersion, const QString& installedVersion) {
    const QStringList store = storeVersion.split(u'.');
    const QStringList installed = installedVersion.split(u'.');
    for (qsizetype part = 0; part < std::max(store.size(), installed.size()); ++part) {
        const qint64 ofStore = Json(store.value(part)).toInt();
        const qint64 ofInstalled = Json(installed.value(part)).toInt();
        // The first part that differs decides, compared as a number: store 2.9.1 against installed
        // 2.10.0 gives true, because 10 is greater than 9. Equal versions give false, as does a
        // newer store version.
        if (ofStore != ofInstalled) return ofInstalled > ofStore;
    }
    return false;
}

double AYCheckManager::floatForVersion(const QString& version) {
    // Keeps the first dot and removes the others: "2.1.3" splits into "2" and "1.3", and becomes
    // 2.13.
    return Json(version.section(u'.', 0, 0) + u'.' + version.section(u'.', 1).remove(u'.')).toFloat();
}
