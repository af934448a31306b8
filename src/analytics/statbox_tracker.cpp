/*
 * Turns a visit into a record and posts it to the statistics service. trackCall() strips the
 * secrets, writes the visited page and adds the visitor's fields, then hands the record to the
 * queue or straight to postData(), where both ways meet. The reply goes to noteReply(), which
 * saves the visits that came from a campaign. The context must have its envs before the first
 * sharedIntance(), and its user before a visit is tracked.
 */
#include "analytics/statbox_tracker.h"

#include "analytics/parse_handler.h"
#include "analytics/reports.h"
#include "analytics/secrets.h"
#include "app/core/app_envs.h"
#include "app/core/i_context.h"
#include "app/net/cookie_utils.h"
#include "app/net/kq_cloud.h"
#include "app/util/text_util.h"
#include "platform/core/journal.h"
#include "platform/core/per_app.h"
#include "platform/store/settings.h"
#include "platform/text/format.h"
#include "user/kq_user.h"
#include "user/language/language_handler.h"

namespace {

PerApp<StatboxTracker> tracker;

// Letters of other scripts stay as they are: the statistics service expects that.
QString escapeReserved(const QString& text) {
    // The percent sign is among them, so text that is already escaped is escaped again: a space
    // gives %20, and %20 gives %2520. All of them are ASCII, so two hex digits are enough.
    constexpr QStringView reserved = u"!*'\"();:@&=+$,/?%#[] ";
    QString escaped;
    for (const QChar c : text) escaped += reserved.contains(c) ? format("%%%02X", int(c.unicode())) : QString(c);
    return escaped;
}

// Each pair brings its own &, even the first: cart with a = 1 becomes cart?&a=1 and then
// cart%3F%26a%3D1, since the finished page is escaped as a whole.
QString visitedPage(QString path, const Json& params) {
    if (params.count() > 0 && !path.contains(u'?')) path += u'?';
    for (const auto& [key, value] : params.entries()) path += format("&%@=%@", key, value);
    return escapeReserved(path);
}

// A page made from a path is already escaped in the beacon, so the prefix is escaped too and
// compares as Attribution%3F.
bool isFromCampaign(const Json& beacon) {
    return beacon["visit_page"].toText().startsWith(escapeReserved("Attribution?")) &&
           TextUtil::isNotEmpty(beacon["utm_source"]);
}

// The first key that starts with Version decides, even when its flag is off; without such a key
// the answer is no.
bool isAttributedInstall(const Json& details) {
    for (const auto& [key, value] : details.entries())
        if (key.startsWith(u"Version")) return value["iad-attribution"].toBool();
    return false;
}

// Of the cookies only the names: a value can be the login session.
void noteReply(const Json& beacon, const Json& reply) {
    if (Reports::isVerbose()) {
        log("DC-Params:" + Reports::jsonText(beacon));
        log("DC-Response:" + Reports::jsonText(reply));
        log("DC-Cookie");
        CookieUtils::printCookieValues();
    }
    if (!isFromCampaign(beacon)) return;
    ParseHandler::saveDataMap({{"postData", Reports::jsonText(beacon)},
                               {"response", Reports::jsonText(reply)},
                               {"cookies", Reports::jsonText(CookieUtils::getCookies().keys())}},
                              "AttriUtms");
}

}  // namespace

StatboxTracker::StatboxTracker() : appVersion_(IContext::getCtx()->envs->appVersionStr) {}

StatboxTracker* StatboxTracker::sharedIntance() {
    return &*tracker;
}

void StatboxTracker::trackCall(const QString& path, const QString& screen) {
    trackCall(path, Json(), screen);
}

void StatboxTracker::trackCall(const QString& path, const Json& params, const QString& screen, int level) {
    if (level < 0) return;

    Json record = withoutSecrets(params.toDict());
    // The page is built from the cleaned record and not from params, or a value dropped from the
    // record would come back in the page.
    const QString page = TextUtil::isEmpty(path) ? screen : visitedPage(withoutSecrets(path), record);
    record.set("visit_page", page).merge(visitorFields());
    level == 0 ? enqueue(record) : postData(record);
}

void StatboxTracker::postAppleSearchADParams(const Json& details) {
    if (!TextUtil::isDictionaryNoNULL(details)) return;
    if (isAttributedInstall(details)) ParseHandler::saveDataMap(details, "SearchADSource");
    enqueue(Json{{"appleSearchAD", Reports::jsonText(details)}}.merge(visitorFields()));
}

void StatboxTracker::postData(const Json& record) {
    Reports::logPost(record);
    KQCloud::post("http://" + Settings::text("hosts.statistics") + "/?com=record&t=visit", record, true,
                  [record](const Json& reply) { noteReply(record, reply); });
}

// Read when the visit is tracked, not when the queue sends it, so a waiting beacon keeps the
// customer and the language of its moment.
Json StatboxTracker::visitorFields() const {
    const KQUser* user = IContext::getCtx()->user.get();
    // After a logout the stored id of the last login comes back with the next run.
    const bool isLoggedOut = !user->isLogined && user->isNotAutoLogin;
    return {{"device_number", user->deviceId},
            {"kqlang", LanguageHandler::languageKey()},
            {"customers_id", isLoggedOut ? QString("") : user->userId.get()},
            {"dcApp", "IosApp"},
            {"v", appVersion_}};
}

void StatboxTracker::enqueue(const Json& record) {
    queue_.post([this, record] { postData(record); });
}
