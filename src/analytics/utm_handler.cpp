/*
 * Keeps the campaign values through EXUtil under the names that links use, so one list of keys
 * serves for reading a link, storing and sharing. An incoming link goes through
 * saveQueryUtmsByUrl() to saveQueryUtms(), which stores the values decoded. appendUtmToUrl() reads
 * them back and encodes them once for the shared link.
 */
#include "analytics/utm_handler.h"

#include <QUrlQuery>

#include "app/util/ex_util.h"
#include "app/util/text_util.h"
#include "platform/core/journal.h"
#include "routing/share/share_links.h"

namespace {

constexpr auto sourceKey = "utm_source";
constexpr auto campaignKey = "utm_campaign";
constexpr auto designKey = "utm_design";
constexpr auto mediumKey = "utm_medium";
constexpr auto termKey = "utm_term";
constexpr auto idKey = "utmid";
constexpr const char* allKeys[] = {sourceKey, campaignKey, designKey, mediumKey, termKey, idKey};

QString shareQuery() {
    QStringList pairs;
    for (const QString key : allKeys) {
        // Only the query gets this campaign; the stored one stays. With nothing but utm_source
        // stored, as mail, the result is utm_source=mail&utm_campaign=ios-share.
        const QString value = key == campaignKey ? "ios-share" : EXUtil::getVal(key);
        if (TextUtil::isNotEmpty(value)) pairs.append(key + u'=' + QString::fromLatin1(QUrl::toPercentEncoding(value)));
    }
    return pairs.join('&');
}

}  // namespace

QString UtmHandler::source() {
    return EXUtil::getVal(sourceKey);
}

// Like the other single setters it hands on even an empty value; only saveQueryUtms() checks for
// that.
void UtmHandler::saveSource(const QString& value) {
    EXUtil::setKey(sourceKey, value);
}

QString UtmHandler::campaign() {
    return EXUtil::getVal(campaignKey);
}

void UtmHandler::saveCampaign(const QString& value) {
    EXUtil::setKey(campaignKey, value);
}

QString UtmHandler::design() {
    return EXUtil::getVal(designKey);
}

void UtmHandler::saveDesign(const QString& value) {
    EXUtil::setKey(designKey, value);
}

QString UtmHandler::medium() {
    return EXUtil::getVal(mediumKey);
}

void UtmHandler::saveMedium(const QString& value) {
    EXUtil::setKey(mediumKey, value);
}

QString UtmHandler::term() {
    return EXUtil::getVal(termKey);
}

void UtmHandler::saveTerm(const QString& value) {
    EXUtil::setKey(termKey, value);
}

QString UtmHandler::utmid() {
    return EXUtil::getVal(idKey);
}

void UtmHandler::saveUtmId(const QString& value) {
    EXUtil::setKey(idKey, value);
}

void UtmHandler::saveQueryUtms(const Json& params) {
    for (const char* key : allKeys) {
        const QString value = params[key].toText();
        if (TextUtil::isNotEmpty(value)) EXUtil::setKey(key, value);
    }
}

void UtmHandler::saveQueryUtmsByUrl(const QString& url) {
    // The fragment goes first, then everything up to the first question mark: p?utm_source=a#top
    // leaves utm_source=a, and a link without a question mark leaves nothing to store.
    const QUrlQuery query(url.section('#', 0, 0).section('?', 1));
    Json params;
    for (const auto& [key, value] : query.queryItems(QUrl::FullyDecoded)) params.set(key, value);
    saveQueryUtms(params);
}

QString UtmHandler::appendUtmToUrl(const QString& url) {
    return ShareLinks::withQuery(url, shareQuery());
}

void UtmHandler::printUtms() {
    log("saved utm params:" + appendUtmToUrl(""));
}
