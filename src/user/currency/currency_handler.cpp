/*
 * Holds the customer's currency, the list of currencies and the exchange rate in one shared state,
 * and formats dollar amounts with them. A reply with rates passes through `takeRates`, which keeps
 * it, rebuilds the rate and then renews the list. Since the reply is kept, `setCurrency` can build
 * the rate for another currency without asking the shop again. Until a first good reply, `rate` is
 * the plain dollar, whatever currency is current.
 */
#include "user/currency/currency_handler.h"

#include "app/core/app_envs.h"
#include "app/core/i_context.h"
#include "app/net/kq_cloud.h"
#include "platform/core/per_app.h"
#include "platform/store/user_defaults.h"
#include "user/currency/kelb_currency_rate.h"
#include "user/user_keys.h"

namespace {

constexpr auto listKey = "AllCurrencys";

QList<KelbCurrency> builtInCurrencies() {
    return {{"USD", "US$"}, {"EUR", "€"},    {"GBP", "£"},   {"AUD", "AU$"}, {"CAD", "CA$"}, {"RUB", "руб."},
            {"BRL", "R$"},  {"CHF", "SFr"},  {"DKK", "Dkr"}, {"PHP", "₱"},   {"SGD", "S$"},  {"CZK", "Kč"},
            {"HUF", "Ft"},  {"MXN", "Mex$"}, {"NOK", "Kr"},  {"NZD", "$"},   {"PLN", "zł"},  {"THB", "฿"},
            {"HKD", "HK$"}, {"ILS", "₪"},    {"SEK", "Kr"},  {"ZAR", "R"},   {"KRW", "₩"},   {"CLP", "$"},
            {"TRY", "TRY"}, {"INR", "Rs"},   {"JPY", "JPY"}, {"AED", "AED"}, {"MYR", "RM"},  {"IDR", "Rp"},
            {"UAH", "₴"},   {"KWD", "K.D."}, {"QAR", "QR."}, {"BHD", "BD."}, {"SAR", "S.R."}};
}

// `setAllCurrency` writes this list, so the shop's last one is used from the start. The built-in
// one serves while nothing is stored.
QList<KelbCurrency> storedCurrencies() {
    QList<KelbCurrency> currencies;
    for (const Json& stored : UserDefaults::get(listKey)) currencies.append(KelbCurrency::fromJson(stored));
    return currencies.isEmpty() ? builtInCurrencies() : currencies;
}

struct Currencies {
    // Members are initialized before this body runs, so `find` already has the full list. A stored
    // code that is not in it leaves the current currency at US dollars.
    Currencies() { current = find(UserDefaults::get(UserKey::currency).toText()).value_or(current); }

    std::optional<KelbCurrency> find(const QString& code) const {
        const auto found = std::ranges::find(all, code, &KelbCurrency::name);
        return found == all.end() ? std::nullopt : std::optional(*found);
    }

    // Without a rate for the customer's currency prices show in dollars, never as dollars under another symbol.
    void rebuildRate() {
        const KelbCurrencyRate built = KelbCurrencyRate::fromReply(lastReply, current.name);
        rate = built.initSuccess ? built : KelbCurrencyRate();
    }

    QList<KelbCurrency> all = storedCurrencies();
    KelbCurrency current{"USD", "US$"};
    // Kept whole, because both `rebuildRate` and `setAllCurrency` read from it later.
    Json lastReply;
    KelbCurrencyRate rate;
};

PerApp<Shared<Currencies>> currencies;

KelbCurrencyRate currentRate() {
    return currencies->change([](const Currencies& state) { return state.rate; });
}

// A failed reply leaves the former rates and list in force. `setAllCurrency` reads `lastReply`
// from the state, so it has to come after the change.
void takeRates(const Json& reply) {
    if (!reply.isOK()) return;
    currencies->change([&](Currencies& state) {
        state.lastReply = reply;
        state.rebuildRate();
    });
    CurrencyHandler::setAllCurrency();
}

}  // namespace

KelbCurrency CurrencyHandler::currency() {
    return currencies->get().current;
}

QString CurrencyHandler::usingCurrencyName() {
    return currency().name;
}

bool CurrencyHandler::isUsing(const QString& code) {
    return usingCurrencyName() == code;
}

// Currency and rate change in one step, so a reader does not meet the new currency with the former
// one's rate. Without a context the currency still changes and just the cookies are left alone.
void CurrencyHandler::setCurrency(const KelbCurrency& currency) {
    currencies->change([&](Currencies& state) {
        state.current = currency;
        state.rebuildRate();
    });
    if (const IContext* context = IContext::getCtx()) context->envs->initAppCookies();
}

void CurrencyHandler::setCurrentCurrency(const QString& code) {
    if (const auto found = currencies->get().find(code)) setCurrency(*found);
}

bool CurrencyHandler::canConvert() {
    // `rebuildRate` falls back to a rate named "USD". With EUR as the current currency and no
    // usable row the names differ, and the answer is no; for a customer with dollars they match
    // even then.
    return currencies->change([](const Currencies& state) { return state.rate.name == state.current.name; });
}

QList<KelbCurrency> CurrencyHandler::allCurrencys() {
    return currencies->get().all;
}

void CurrencyHandler::initExchangeRate() {
    KQCloud::get("/cdn.html?com=detail&t=getCurrencyRate", [](const Json& reply) { takeRates(reply); });
}

void CurrencyHandler::setAllCurrency() {
    QList<KelbCurrency> all;
    Json stored = Json::list();
    for (const auto& [code, row] : currencies->get().lastReply["rate"].entries()) {
        // Each row has the layout that `KelbCurrencyRate::fromReply` reads, with the symbol at
        // index 1.
        all.append({code, row.at(1).toText()});
        stored.append(all.last().toJson());
    }
    // A reply without rates must not wipe the list, neither here nor in the defaults.
    if (all.isEmpty()) return;
    currencies->change([&](Currencies& state) { state.all = all; });
    UserDefaults::set(listKey, stored);
}

QString CurrencyHandler::getCurrencyPrice(double usd) {
    return currentRate().price(usd);
}

QString CurrencyHandler::formatNoSymbolPrice(double usd) {
    return currentRate().number(usd);
}

QString CurrencyHandler::getAttrRangeString(const Json& range) {
    // One copy serves both ends of the range, so a change of rate in between cannot mix two
    // currencies.
    const KelbCurrencyRate rate = currentRate();
    const double low = range["min"].toFloat();
    const double high = range["max"].toFloat();
    if (low == high) return rate.price(low);
    // The symbols differ, for example, when prices fall back to dollars for a customer with euros.
    // Both ends then carry the symbol, as in "US$1.00~US$2.50".
    if (currency().icon != rate.symbol) return rate.price(low) + u'~' + rate.price(high);
    // The symbol is written once, on the outer side: before the low price if it is a prefix, else
    // after the high one, as in "100~200JPY".
    return rate.isPrefix ? rate.price(low) + u'~' + rate.number(high) : rate.number(low) + u'~' + rate.price(high);
}
