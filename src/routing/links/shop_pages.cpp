#include "routing/links/shop_pages.h"

#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "platform/net/local_proxy.h"
#include "platform/net/web_address.h"
#include "platform/store/settings.h"
#include "routing/links/link.h"
#include "routing/web/web_pages.h"
#include "toolkit/web/web_guard.h"
#include "ui/base/alert_utils.h"

namespace {

// The shop's calls, told apart by "com" and "t", that only answer a page to read.
constexpr struct {
    const char* path;
    const char* com;
    const char* t;
} readingCalls[] = {
    // The front page.
    {"/index.php", "", ""},
    {"/index.php", "index", "whatshot"},
    {"/index.php", "setting", "showEULA"},
    {"/index.php", "shopcart", "getHowToPay"},
    // What customers share with others: a product, a list of several categories, a post of the forum.
    {"/index.php", "detail", "index"},
    {"/index.php", "cate", "showFilterProduct"},
    {"/index.php", "review", "showReviews"},
    {"/cdn.html", "detail", "getDesc"},
};

constexpr int httpsPort = 443;

// Written in any other way, an address could mean something else to the shop's server than it does here. Some servers
// name the port of https in their redirects.
bool isPlainlyWritten(const QUrl& url) {
    const bool isWeb = QStringList{"http", "https"}.contains(url.scheme());
    return isWeb && url.userInfo().isEmpty() && url.port(httpsPort) == httpsPort && !url.host().endsWith(u'.');
}

// A server that decodes it once more would read another path, or a query.
bool isAmbiguous(const QString& path) {
    static const QRegularExpression trick(R"([\x00-\x1f\\?#;]|%[0-9a-f]{2}|(^|/)\.\.?(/|$))",
                                          QRegularExpression::CaseInsensitiveOption);
    return path.contains(trick);
}

// A page, a picture or the like by its name alone, such as "/deals/spring.html", "/blog/" and "/wishlist-7".
bool namesFile(const QString& path) {
    static const QRegularExpression file(
        R"(^(.*/([^./]*|[^/]*\.(html?|css|js|jpe?g|png|gif|webp|bmp|svg|ico|woff2?|ttf|mp4|webm|pdf)))?$)",
        QRegularExpression::CaseInsensitiveOption);
    return path.contains(file) && !path.contains(u".php", Qt::CaseInsensitive);
}

// The parameters by their decoded names; nothing when one of them is oddly named or "com" or "t" stands twice.
std::optional<QHash<QString, QString>> parametersOf(const QUrl& url) {
    // The server cuts a name at its bracket. Campaigns begin some of theirs with "$" or "~".
    static const QRegularExpression plainName(R"(^([\w.$~-]*)(\[[\w.-]*\])*$)");
    static const QRegularExpression separator("[&;]");
    QHash<QString, QString> parameters;
    for (const QString& pair : url.query(QUrl::FullyEncoded).split(separator)) {
        const auto match = plainName.match(QUrl::fromPercentEncoding(pair.section(u'=', 0, 0).toLatin1()));
        const QString name = match.captured(1).toLower();
        const bool isRepeated = parameters.contains(name) && (name == u"com" || name == u"t");
        if (!match.hasMatch() || isRepeated) return {};
        parameters.insert(name, QUrl::fromPercentEncoding(pair.section(u'=', 1).toLatin1()));
    }
    return parameters;
}

bool mayOpen(const QUrl& url, bool isPicture = false) {
    if (!url.isValid()) return false;
    if (!WebPages::isShopPage(url)) return true;
    const auto parameters = parametersOf(url);
    const QString path = QUrl::fromPercentEncoding(url.path(QUrl::FullyEncoded).toLatin1());
    if (!isPlainlyWritten(url) || !parameters || isAmbiguous(path)) return false;
    // Without "com" there is no call; many sites number a file's versions with "t". Scripts make pictures, too.
    if (!parameters->contains("com") && (isPicture || namesFile(path))) return true;
    return std::ranges::any_of(readingCalls, [&](const auto& call) {
        return url.path(QUrl::FullyEncoded) == QLatin1String(call.path) &&
               parameters->value("com") == QLatin1String(call.com) && parameters->value("t") == QLatin1String(call.t);
    });
}

// Its addresses lead on, or show an issue. Nothing there needs a login.
bool isNewsletter(const QUrl& url) {
    return isOnDomain(url, Settings::text("hosts.news"));
}

// Its scripts, links and forms are the shop's own, so they may ask for whatever they like. Over plain http anybody on
// the way could have written them.
bool speaksForShop(const QUrl& page) {
    const bool isSafe = page.scheme() == u"https" || IContext::getCtx()->ENVS_DISABLE_ALL_HTTPS || LocalProxy::isOn();
    return WebPages::isShopPage(page) && !isNewsletter(page) && isSafe;
}

// A picture's address may be another customer's writing, on the shop's own pages too.
bool mayGoOut(const WebRequest& request) {
    if (!WebPages::isShopPage(request.url) || isNewsletter(request.url)) return true;
    if (!request.sendsForm && mayOpen(request.url, request.isPicture)) return true;
    return !request.isPicture && request.wish != WebWish::Others;
}

}  // namespace

bool ShopPages::mayOpen(const Link& link) {
    const QUrl url = urlAsWritten(link.text());
    return link.isShopsWord() || isNewsletter(url) || ::mayOpen(url);
}

void ShopPages::tellRefused() {
    AlertUtils::error(KQLanguage::get("LINK.REFUSED"));
}

void ShopPages::guardWebPages() {
    WebGuard::set({&speaksForShop, &mayGoOut, &tellRefused});
}
