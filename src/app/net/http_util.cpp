/*
 * Builds requests with a common User-Agent, fetches pages and turns their bytes into text.
 * Fetching blocks the calling thread until the reply or a failure is there. A charset set on the
 * request goes before the one in the Content-Type header. Where a method returns an optional, no
 * value means that there was no usable address, while a failed transfer is a result with isError
 * set.
 */
#include "app/net/http_util.h"

#include "app/util/text_util.h"
#include "platform/core/journal.h"
#include "platform/net/cookies.h"
#include "platform/net/web_address.h"
#include "platform/text/charset.h"
#include "platform/text/html.h"
#include "routing/links/link.h"
#include "routing/links/shop_pages.h"
#include "routing/web/html_util.h"

namespace {

constexpr auto userAgent =
    "Mozilla/5.0 (Macintosh; Intel Mac OS X 10_7_3) AppleWebKit/534.55.3 (KHTML, like Gecko) Version/5.1.5 "
    "Safari/534.55.3";
constexpr double pageTimeLimit = 30;
constexpr int mostRedirects = 20;

// A null name counts as "gbk" and gives GB18030. A name that the table lacks, also an empty one
// that is not null, leaves the charset as it was.
void setCharset(QByteArray& charset, const QString& enc) {
    static const QHash<QString, QByteArray> charsets = {{"big5", "Big5-HKSCS"}, {"big52", "Big5"},
                                                        {"gbk", "GB18030"},     {"gb2312", "HZ-GB-2312"},
                                                        {"utf8", "UTF-8"},      {"iso", "ISO-8859-1"}};
    charset = charsets.value(enc.isNull() ? "gbk" : enc, charset);
}

QString withScheme(const QString& url) {
    return url.startsWith(u"http", Qt::CaseInsensitive) ? url : "http://" + url;
}

HttpRequest pageRequest(const QString& url) {
    HttpRequest request = HttpUtil::getRequest(url);
    request.timeLimit = pageTimeLimit;
    return request;
}

// A failure is logged but still returned, so callers have to test failed() themselves.
HttpReply fetch(const HttpRequest& request) {
    const HttpReply reply = Http::sendNow(request);
    if (reply.failed()) log("error:" + reply.errorText);
    return reply;
}

QString htmlOf(const HttpReply& reply, const HttpRequest& request) {
    const QString charset = request.replyCharset.isEmpty() ? TextUtil::parseCharset(reply.headers.value("Content-Type"))
                                                           : QString::fromLatin1(request.replyCharset);
    // Decoding comes first, because entities are looked for in text, not in bytes.
    return Html::unescape(decodeText(reply.body, charset));
}

}  // namespace

HttpRequest HttpUtil::getRequest(const QString& url) {
    return HttpRequest::get(url).setHeader("User-Agent", userAgent);
}

HttpRequest HttpUtil::getFormRequest(const QString& url) {
    return HttpRequest::post(url).setHeader("User-Agent", userAgent);
}

void HttpUtil::setEncoding(HttpRequest& request, const QString& enc) {
    setCharset(request.replyCharset, enc);
}

void HttpUtil::setPostEncoding(HttpRequest& request, const QString& enc) {
    setCharset(request.fieldCharset, enc);
}

QString HttpUtil::getAbsUrl(const QString& link, const QString& base) {
    return TextUtil::getAbsUrl(link, base);
}

std::optional<HttpResult> HttpUtil::getUrlHtml(const QString& url, const QString& enc) {
    if (url.isEmpty()) return {};
    HttpRequest request = pageRequest(withScheme(url));
    // A null enc sets GB18030 here, so the page's Content-Type is then not consulted.
    setEncoding(request, enc);

    const HttpReply reply = fetch(request);
    if (reply.failed()) return HttpResult{.isError = true};
    return HttpResult{.html = htmlOf(reply, request), .url = reply.url};
}

// A relative link is resolved against pageUrl, which also goes out as the Referer. The result does
// not tell the address of the reply.
HttpResult HttpUtil::postUrl(const QString& link, const QString& pageUrl, const Json& fields, const QString& enc) {
    HttpRequest request = getFormRequest(getAbsUrl(link, pageUrl));
    request.setHeader("Referer", pageUrl);
    // A field is either a plain value or a dictionary with its text under "value": both "1" and
    // {"value": "1"} send "1".
    for (const auto& [name, value] : fields.entries())
        request.addField(name, (value.isDict() ? value["value"] : value).toText());
    // Fields and reply have separate charsets, so both are set; otherwise the form could be sent
    // in one encoding and its answer read in another.
    setPostEncoding(request, enc);
    setEncoding(request, enc);

    const HttpReply reply = Http::sendNow(request);
    if (reply.failed()) return {.isError = true};
    return {.html = htmlOf(reply, request)};
}

std::optional<HttpResult> HttpUtil::getUniLinkResultURL(const QString& link) {
    if (link.isEmpty()) return {};
    const QByteArray url = urlAsWritten(withScheme(link)).toEncoded();
    if (url.isEmpty()) return {};
    // Redirects are followed by hand, so that each next address can be checked before it is
    // requested.
    HttpRequest request = pageRequest(QString::fromLatin1(url)).follow(false);
    request.usesCookies = false;
    // The hop runs from 0 to 20, which allows 21 requests; the address named by the last redirect
    // is returned without being requested.
    for (int hop = 0;; ++hop) {
        const HttpReply reply = fetch(request);
        const QString location = reply.headers.value("Location");
        // Without a Location the chain has ended, either at a page or in a failure, which isError
        // tells apart.
        if (location.isEmpty()) return HttpResult{.isError = reply.failed(), .url = reply.url};
        const QUrl next = urlAsWritten(request.url).resolved(urlAsWritten(location));
        const QString address = next.toString(QUrl::FullyEncoded);
        // A call of the shop names its own screen. Asked for without a login, it would only lead to the login.
        const bool leavesHttps = request.url.startsWith(u"https:") && next.scheme() != u"https";
        // Stopping here is no error: the result is the next address itself.
        if (hop == mostRedirects || leavesHttps || !ShopPages::mayOpen(address)) return HttpResult{.url = address};
        request.url = address;
    }
}

// Maps the declared charset to a name for setEncoding. "text/html; charset=GB2312" gives "gbk", so
// the page is read as the wider GB18030 and not through the table's "gb2312" entry. A page that
// declares nothing known counts as "utf8".
QString HttpUtil::getEncByHtml(const QString& html) {
    const Json withContent = HtmlUtil::getTag("meta>content>charset", html);
    const Json value =
        withContent.isAbsent() ? HtmlUtil::getTag("meta>charset", html)["charset"] : withContent["content"];
    const QString declared = value.toText().toLower();
    if (declared.contains(u"utf")) return "utf8";
    if (declared.contains(u"gb2312") || declared.contains(u"gbk")) return "gbk";
    return declared.contains(u"big5") ? "big5" : "utf8";
}

// Reading the page as UTF-8 is enough to find the declaration, which is plain ASCII. An empty
// address or a failed fetch leaves no html, and the answer is "utf8".
QString HttpUtil::getEnc(const QString& url) {
    return getEncByHtml(getUrlHtml(url, "utf8").value_or(HttpResult()).html);
}

// Selects by address, not by name.
QList<QNetworkCookie> HttpUtil::getCookieInfoWithName(const QString& url) {
    return Cookies::forUrl(url);
}
