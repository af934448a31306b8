/*
 * Builds everything one call needs before it is sent: address, description for the logs, HTTP
 * request and, for a GET, the cache and its key. Parameters are appended in sorted order, so the
 * order in which a caller lists them does not split the cache. A POST carries them as form fields
 * and keeps the default of no cache.
 */
#include "app/net/cloud_request.h"

#include "analytics/secrets.h"
#include "app/core/app_envs.h"
#include "app/core/i_context.h"
#include "app/net/http_util.h"
#include "app/util/kelb_string.h"
#include "platform/text/format.h"
#include "user/language/language_handler.h"

namespace {

using Cache = CloudRequest::Cache;

constexpr double uploadTimeLimit = 300;
constexpr int firstHostWithLocalReferer = 2;

// A path that begins with "http" is taken as a whole address; any other is put after the current
// host.
QString baseUrl(const QString& path) {
    return KelbString::replaceHTTPS(path.startsWith(u"http") ? path
                                                             : IContext::getCtx()->envs->hostServer.get() + path);
}

QStringList sorted(QStringList keys) {
    keys.sort(Qt::CaseInsensitive);
    return keys;
}

// Only the text "1" switches a cache on. With another value the key is an ordinary parameter, so
// "AutoDayCache" with "0" is sent to the shop.
Cache cacheSwitchedOn(const QString& key, const Json& value) {
    if (value != Json("1")) return Cache::None;
    if (key == u"AutoWeekCache") return Cache::Week;
    if (key == u"AutoDayCache") return Cache::Day;
    return key == u"AutoMemCache" ? Cache::Memory : Cache::None;
}

// The shop reads the language from a cookie, and only the week's cache outlasts a change of it.
QString keyIn(Cache cache, const QString& api) {
    // Each language has its own entry, so switching back can find the earlier reply.
    return cache == Cache::Week ? api + u'#' + LanguageHandler::languageKey() : api;
}

QString textOf(const Json& value) {
    if (value.isBool()) return QString::number(value.toInt());
    return value.isList() || value.isDict() ? QString::fromUtf8(value.serialize()) : value.toText();
}

// Begins with "&", so the path must bring its own "?". Cache switches are left out: "AutoDayCache"
// with "1" and "b" with "x y" give "&b=x%20y". A list goes as one JSON text here, unlike in a
// form.
QString queryOf(const Json& params) {
    QString query;
    for (const QString& key : sorted(params.keys()))
        if (cacheSwitchedOn(key, params[key]) == Cache::None)
            query += u'&' + QString::fromLatin1(QUrl::toPercentEncoding(key, "[]") + '=' +
                                                QUrl::toPercentEncoding(textOf(params[key]), "/?"));
    return query;
}

// A list becomes one field for each element: "ids" with 7 and 9 gives "ids[0]" = 7 and "ids[1]" =
// 9. An empty list adds no field.
void addFields(HttpRequest& form, const QString& key, const Json& value) {
    if (!value.isList()) {
        form.addField(key, textOf(value));
        return;
    }
    for (int index = 0; index < value.count(); ++index)
        form.addField(format("%@[%ld]", key, index), textOf(value.at(index)));
}

QString referer() {
    if (IContext::getCtx()->ENVS_HOST_BETA_USE >= firstHostWithLocalReferer) return "http://localhost";
    return AppEnvs::hostServerFor(0);
}

}  // namespace

CloudRequest CloudRequest::get(const QString& path, const Json& params) {
    const QString api = baseUrl(path) + queryOf(params);
    Cache cache = Cache::None;
    // The smallest enum value wins, so Day and Memory switched on together give Day.
    for (const auto& [key, value] : params.entries()) cache = std::min(cache, cacheSwitchedOn(key, value));
    const QString description = withoutSecrets(api);
    HttpRequest request = HttpUtil::getRequest(api);
    request.expectsJson = true;
    return {.path = path,
            .api = api,
            .description = description,
            .http = request,
            .cache = cache,
            .cacheKey = keyIn(cache, api)};
}

CloudRequest CloudRequest::post(const QString& path, const Json& params, const KQCloud::Upload& upload) {
    const QString url = baseUrl(path);
    HttpRequest form = HttpUtil::getFormRequest(url);
    form.expectsJson = true;
    form.setHeader("Referer", referer());
    HttpUtil::setEncoding(form, "utf8");

    // Card numbers and passwords are posted, so the description that goes to the logs names fields without values.
    QString description = withoutSecrets(url);
    for (const QString& key : sorted(params.keys() + upload.photos.keys())) {
        description += u'&' + key;
        if (upload.photos.contains(key))
            form.addFile(key, "photo.jpg", "image/jpeg", upload.photos[key]);
        else
            addFields(form, key, params[key]);
    }
    // Only an upload whose progress is followed gets the long limit; photos without onProgress
    // keep the request's usual one.
    if (upload.onProgress && !upload.photos.isEmpty()) {
        form.onProgress = upload.onProgress;
        form.timeLimit = uploadTimeLimit;
    }
    return {.path = path, .api = url + queryOf(params), .description = description, .http = form};
}
