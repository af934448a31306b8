/*
 * Takes links into the app, settles the language they ask for, and opens them. Links of the app's
 * scheme run through handleDeepLink() to AppRoutes; links of the mobile site run through
 * handleMobileSiteUrls() to handelAbsUrl(), which falls back to a web page. Both paths ask whether
 * the app has started: if not, they leave notes in the shared startup parameters and queue the
 * link as a startup task. Both then pass through syncSetLanguageTo(), which may have to wait for
 * the shop before the link is opened.
 */
#include "routing/deeplink_handler.h"

#include "analytics/kq_analytics.h"
#include "analytics/statbox_tracker.h"
#include "app/core/app_state.h"
#include "app/core/crash_handler.h"
#include "app/core/i_context.h"
#include "app/core/notify.h"
#include "app/core/startup_params.h"
#include "app/core/startup_serial_tasks.h"
#include "app/net/shop_change.h"
#include "app/util/gcd_utils.h"
#include "catalog/tree/cate_handler.h"
#include "catalog/tree/smart_cate_handler.h"
#include "platform/core/notifications.h"
#include "routing/links/app_routes.h"
#include "routing/links/link_action.h"
#include "routing/links/web_routes.h"
#include "routing/route_handler.h"
#include "user/language/language_change.h"
#include "user/language/language_handler.h"

namespace {

// Of several in one address the last counts.
constexpr std::pair<const char*, const char*> languageMarkers[] = {
    {"/fr/", "fr-FR"}, {"/it/", "it-IT"}, {"/es/", "es-ES"}, {"/pt/", "pt-BR"}, {"/ru/", "ru-RU"}, {"/de/", "de-DE"}};

bool isStarted() {
    return IContext::getCtx()->state->isAppStarted();
}

// Drawn from the cache, the home screen stands before the automatic login has ended: a customer's link would then ask
// them to log in.
void noteColdLink(bool needsCustomer) {
    const Ref<StartupParams> params = IContext::getCtx()->startupParams;
    params->isHasStartupDeepLink = true;
    // Set but not cleared here: a later link that needs no customer leaves the mark of an earlier
    // one standing.
    if (needsCustomer) params->isStartMustLogined = true;
}

void loadCategories(const QString& languageKey) {
    CateHandler::initLangCateByKey(languageKey);
    SmartCateHandler::initSmartCatesJson(SmartCateHandler::shippedVersion, languageKey);
}

}  // namespace

bool DeeplinkHandler::handleOpenURL(const QString& address, const QString& sourceApplication) {
    const Link link(address);
    // Recorded before the scheme is checked, so an address that is turned down below still counts
    // as a source.
    KQAnalytics::saveUtmSourceToGA(link.text(), sourceApplication);
    if (!link.isApp()) return false;
    LinkSteps::uncoverStack();
    return handleDeepLink(address);
}

bool DeeplinkHandler::handleDeepLink(const Link& link) {
    IContext::getCtx()->startupParams->isDeepLinkOpenMode = true;
    // handleDeepLinkCore() returns nothing; the comma operator makes the answer true.
    if (isStarted()) return handleDeepLinkCore(link), true;
    noteColdLink(AppRoutes::needsCustomer(link));
    StartupSerialTasks::instance()->addStartedTaskDeepLink(link);
    return true;
}

void DeeplinkHandler::handleDeepLinkCore(const Link& link) {
    CrashHandler::logFormat("DeepLink:%@", link.reportable().text());
    // The link is captured by value, since the callback may run only after the shop's answer, when
    // the caller's link can be gone.
    checkSetLanguage(link.text(), [link] {
        if (link.isApp()) AppRoutes::open(link);
    });
}

void DeeplinkHandler::handleMobileSiteUrls(const Link& link, bool isFromMobileUrl) {
    IContext::debugLog("handle mobile url:" + link.reportable().text());
    Json visit = isFromMobileUrl ? Json{{"is_wap", "1"}} : Json::dict();
    StatboxTracker::sharedIntance()->trackCall("Refer", visit.merge(link.reportable().query()), "UniLinks");
    IContext::getCtx()->startupParams->isDeepLinkOpenMode = true;
    // By now the visit has been tracked, even for an empty link; there is just nothing to open.
    if (link.text().isEmpty()) return;

    const auto open = [link] {
        LinkSteps::uncoverStack();
        const auto route = [link] { handelAbsUrl(link); };
        // The route needs the categories. When kelbCates() says there are none, they are loaded in
        // the app's present language, and the route follows as the second step.
        if (CateHandler::kelbCates()) return route();
        GCDUtils::wait([] { loadCategories(LanguageHandler::languageKey()); }, route);
    };
    if (isStarted()) return open();
    noteColdLink(WebRoutes::needsCustomer(link));
    StartupSerialTasks::instance()->addStartedTask("coldDeepLink", StartupSerialTasks::onMainThread(open));
}

void DeeplinkHandler::handelAbsUrl(const Link& link) {
    QString language;
    // The order of the table decides, not that of the address: "/de/x/fr/" gives de-DE, because
    // "/de/" stands after "/fr/" in the table.
    for (const auto& [marker, key] : languageMarkers)
        if (link.text().contains(QLatin1String(marker))) language = key;
    syncSetLanguageTo(language, [link] {
        if (!RouteHandler::canHandelURLByString(link)) LinkSteps::openWebPage(link);
    });
}

void DeeplinkHandler::checkSetLanguage(const QString& address, const Callback<>& then) {
    syncSetLanguageTo(Link(address).parameter("lang"), then);
}

void DeeplinkHandler::syncSetLanguageTo(const QString& key, const Callback<>& then) {
    // A key that is no language, and the language already in use, go straight on without a request
    // to the shop.
    if (!LanguageHandler::isLanguageKey(key) || key == LanguageHandler::languageKey()) return then();
    const auto follow = [key, then] {
        adoptLanguage(key);
        // Home has its own texts at once, and the shop's when they come.
        Notifications::post(Notify::redrawIndex);
        // Comes last, so that the link opens after the new language has been adopted.
        then();
    };
    // The shop answers in the language of the app's cookie, so it goes on in the present one.
    KQCloud::changeByGet("/index.php?com=ajax&t=setLanguage", {{"toLan", key}},
                         {.done = follow, .refused = then, .unknown = then});
}
