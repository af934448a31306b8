/*
 * Reads one address in two ways: as a web URL, with http assumed where no scheme is written, and
 * as text from which route and query are cut. The constructor settles text and URL once; the other
 * methods derive their answers from these.
 */
#include "routing/links/link.h"

#include "analytics/secrets.h"
#include "app/util/kelb_string.h"
#include "app/util/text_util.h"
#include "platform/net/web_address.h"
#include "platform/store/settings.h"
#include "platform/text/links.h"

namespace {

constexpr int longestLink = 16'000;

// "host/a:b" passes as a web address, but "host:8080/a" does not: a colon or @ before the first
// slash, question mark or # marks other text, as does a space anywhere.
QUrl webUrlOf(const QString& text) {
    // Another scheme, a mail address or a sentence.
    static const QRegularExpression otherText(R"(^[^/?#]*[:@]|\s)");
    if (hasWebScheme(text)) return urlAsWritten(text);
    return text.isEmpty() || text.contains(otherText) ? QUrl() : urlAsWritten("http://" + text);
}

}  // namespace

// The length is measured before trimming. The URL is made from text_, so text_ must stay declared
// before url_.
Link::Link(const QString& text)
    : text_(text.size() > longestLink ? QString() : text.trimmed()),
      url_(webUrlOf(text_)),
      isTooLong_(text.size() > longestLink) {}

Link Link::ofShop(const QString& text) {
    Link link(text);
    link.isShopsWord_ = true;
    return link;
}

Link Link::leadingTo(const QString& text) const {
    return isShopsWord_ ? ofShop(text) : Link(text);
}

QString Link::ofRoute(const QString& route) {
    return route.startsWith(appScheme) ? route : appScheme + route;
}

Link Link::reportable() const {
    return leadingTo(withoutSecrets(text_));
}

QString Link::parameter(const QString& name) const {
    return KelbString::intercept(text_.section(u'#', 0, 0), name);
}

Json Link::query() const {
    Json query = Json::dict();
    // Split first and decoded after, so an encoded "&" stays inside its value. "a=b=c" gives "b=c"
    // for "a"; pairs without a name or without "=" are dropped.
    for (const QString& pair : text_.section(u'#', 0, 0).section(u'?', 1).split(u'&'))
        if (pair.indexOf(u'=') > 0)
            query.set(TextUtil::urlDecode(pair.section(u'=', 0, 0)), TextUtil::urlDecode(pair.section(u'=', 1)));
    return query;
}

QString Link::webAddress() const {
    if (!url_.isValid() || url_.host().isEmpty()) return {};
    return hasWebScheme(text_) ? text_ : "http://" + text_;
}

bool Link::isOn(const QString& hostSetting) const {
    return url_.isValid() && isOnDomain(url_, Settings::text("hosts." + hostSetting));
}

QString Link::route() const {
    const QString withoutQuery = text_.mid(appScheme.size()).section(u'#', 0, 0).section(u'?', 0, 0);
    // Browsers like to add a slash at the end.
    return withoutQuery.section(u'/', -1, -1, QString::SectionSkipEmpty);
}
