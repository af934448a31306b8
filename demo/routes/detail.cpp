#include "demo/records/details.h"
#include "demo/records/money.h"
#include "demo/routes.h"

namespace {

DemoReply description(DemoCall& request) {
    return aboutProduct(request, request.param("pid"), productDescription);
}

DemoReply currencyRates(DemoCall&) {
    Json rates;
    for (const DemoCurrency& currency : DemoCurrency::all())
        rates.set(currency.code, Json::list({currency.perDollar, currency.symbol, int(currency.symbolLeads),
                                             currency.hasCents ? 2 : 0}));
    return success().set("rate", rates).set("currencyLoss", 1).set("currencyKQLoss", 0).set("lossRates", Json::list());
}

const ComRoutes routes("detail", {{"getDetailCDN", description}, {"getCurrencyRate", currencyRates}});

}  // namespace
