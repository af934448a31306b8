/*
 * Builds one address out of the method's entry and the order's fields, loads it, and then watches
 * each address the web view asks for. The shop's success address ends the payment here; everything
 * else is left to the base class.
 */
#include "payment/web/web_pay_view_controller.h"

#include "analytics/secrets.h"
#include "app/core/app_envs.h"
#include "app/core/i_context.h"
#include "app/util/kelb_string.h"
#include "payment/web/web_pay_method.h"
#include "platform/text/format.h"
#include "user/currency/currency_change.h"
#include "user/currency/currency_handler.h"

QString WebPayViewController::className() const {
    return method_.screenName;
}

void WebPayViewController::viewDidLoad() {
    PayPageViewController::viewDidLoad();
    setNaviTitle(method_.title());
    webView()->setScalesToFit(method_.trait == WebPayMethod::ScalesToFit);

    const QString address = submitAddress();
    // The address repeats the fields of postInfo_, so both pass through withoutSecrets before they
    // are logged.
    IContext::debugLog(format("postInfo%@", QString::fromUtf8(withoutSecrets(postInfo_).serialize())));
    IContext::debugLog(format("<%@>%@", method_.logName, withoutSecrets(address)));
    HttpHeaders headers;
    headers.set("Accept-Encoding", "gzip");
    webView()->load(address, headers);
}

QString WebPayViewController::submitAddress() const {
    // For "sofort" the query holds com=shopcart, t=checkoutGlobebillSubmit and payCode=sofort,
    // besides the order's fields.
    Json query = {{"com", "shopcart"}, {"t", method_.submitAction}};
    if (*method_.payCode) query.set("payCode", method_.payCode);
    QByteArrayList pairs;
    for (const auto& [key, value] : query.merge(postInfo_).entries())
        pairs.append(QUrl::toPercentEncoding(key) + '=' + QUrl::toPercentEncoding(value.toText()));
    // Percent-encoding leaves only ASCII, so reading the pairs as Latin-1 loses nothing.
    return KelbString::replaceHTTPS(ctx->envs->hostServer.get() + "/index.php?") + QString::fromLatin1(pairs.join('&'));
}

void WebPayViewController::viewDidAppear(bool animated) {
    PayPageViewController::viewDidAppear(animated);
    if (method_.trait != WebPayMethod::NeedsEuro || CurrencyHandler::isUsing("EUR")) return;
    changeCurrencyLocally("EUR");
}

bool WebPayViewController::shouldLoad(WebView& view, const QUrl& url, WebNavigation kind, bool mainFrame) {
    IContext::debugLog(format("<%@>URL:%@", method_.logName, withoutSecrets(QString::fromLatin1(url.toEncoded()))));
    if (!isShopAddressWith(url, "t=checkoutSuccess"))
        return PayPageViewController::shouldLoad(view, url, kind, mainFrame);
    // The stage is set before close(), so that this leaving is not taken for one in doubt.
    setStage(Stage::Over);
    // The exchange empties onPayed_ before the call, so isUpToPage() is already false while it
    // runs, and a second success address would call an empty callback, which does nothing.
    std::exchange(onPayed_, nullptr)();
    close();
    return false;
}
