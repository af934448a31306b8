#include "demo/records/files.h"
#include "demo/records/money.h"
#include "demo/routes.h"

namespace {

// Later requests name their language and currency themselves, so there is nothing to remember.
DemoReply setLanguage(DemoCall& request) {
    return request.has("toLan") ? success() : refusal("Which language?");
}

DemoReply setCurrency(DemoCall& request) {
    return DemoCurrency::find(request.param("toCurrency")) ? success() : refusal("We do not take this currency.");
}

DemoReply currencies(DemoCall&) {
    Json rows = Json::list();
    for (const DemoCurrency& currency : DemoCurrency::all())
        rows.append({{"name", currency.code}, {"icon", currency.symbol}});
    return success(rows);
}

// A bare list: the one that the app ships.
DemoReply countries(DemoCall&) {
    return shippedJson("Zones.txt");
}

const ComRoutes routes("ajax",
                       {{"setLanguage", setLanguage}, {"setCurrency", setCurrency}, {"getZonesList", countries}});
const ComRoutes settings("setting", {{"getCurrencyList", currencies}});

}  // namespace
