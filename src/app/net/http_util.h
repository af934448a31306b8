#pragma once

#include <optional>

#include "platform/json/json.h"
#include "platform/net/http.h"

class QNetworkCookie;

struct HttpResult {
    bool isError = false;
    // Decoded, with its entities unescaped.
    QString html;
    // After redirects.
    QString url;
};

// Makes the app's requests, and fetches web pages outside the shop's API. Every fetch waits on the calling thread.
// Charset names: "utf8", "gbk", "gb2312", "big5", "big52", "iso"; none (a null text) means "gbk".
class HttpUtil {
public:
    static HttpRequest getRequest(const QString& url);
    static HttpRequest getFormRequest(const QString& url);
    // In which the reply is read; in which the fields are sent. An unknown name changes nothing.
    static void setEncoding(HttpRequest& request, const QString& enc);
    static void setPostEncoding(HttpRequest& request, const QString& enc);

    static QString getAbsUrl(const QString& link, const QString& base);
    static std::optional<HttpResult> getUrlHtml(const QString& url, const QString& enc = "gbk");
    static HttpResult postUrl(const QString& link, const QString& pageUrl, const Json& fields, const QString& enc);
    // Where a link leads in the end. It is asked without cookies.
    static std::optional<HttpResult> getUniLinkResultURL(const QString& link);

    // The charset that a page declares: "utf8", "gbk" or "big5".
    static QString getEncByHtml(const QString& html);
    static QString getEnc(const QString& url);

    static QList<QNetworkCookie> getCookieInfoWithName(const QString& url);
};
