/*
 * Reads the currency cookie of the shop's host and, if it names another listed currency, changes
 * the app to it and has the index reloaded.
 */
#include "routing/web/cookie_synchronous_handler.h"

#include <QNetworkCookie>

#include "app/core/app_envs.h"
#include "app/core/i_context.h"
#include "app/core/notify.h"
#include "app/net/http_util.h"
#include "routing/web/web_pages.h"
#include "user/currency/currency_change.h"
#include "user/currency/currency_handler.h"

void CookieSynchronousHandler::SetCookieLocalCurrency() {
    QString code;
    const QString host = WebPages::secured(IContext::getCtx()->envs->hostServer.get());
    // The loop runs to the end, so of several such cookies the last counts.
    for (const QNetworkCookie& cookie : HttpUtil::getCookieInfoWithName(host))
        if (cookie.name() == "currency") code = cookie.value();

    if (CurrencyHandler::isUsing(code) ||
        std::ranges::count(CurrencyHandler::allCurrencys(), code, &KelbCurrency::name) == 0)
        return;
    // Changed before the notice goes out, so those who reload find the new currency.
    changeCurrencyLocally(code);
    Notifications::post(Notify::reloadIndex);
}
