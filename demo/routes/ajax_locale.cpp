#include <QFile>

#include "demo/records/money.h"
#include "demo/routes.h"
#include "platform/store/resources.h"

namespace {

// Later requests name their language and currency themselves, so there is nothing to remember.
DemoReply setLanguage(DemoCall& request) {
    return request.has("toLan") ? success() : refusal("Which language?");
}

DemoReply setCurrency(DemoCall& request) {
    const QList<DemoCurrency>& all = DemoCurrency::all();
    const bool isKnown = std::ranges::find(all, request.param("toCurrency"), &DemoCurrency::code) != all.end();
    return isKnown ? success() : refusal("We do not take this currency.");
}

DemoReply currencies(DemoCall&) {
    Json rows = Json::list();
    for (const DemoCurrency& currency : DemoCurrency::all())
        rows.append({{"name", currency.code}, {"icon", currency.symbol}});
    return success(rows);
}

// A bare list: the one that the app ships.
DemoReply countries(DemoCall&) {
    QFile file(Resources::folder() + "/data/Zones.txt");
    return file.open(QFile::ReadOnly) ? DemoReply(Json::parse(file.readAll())) : DemoReply::notFound();
}

const ComRoutes routes("ajax",
                       {{"setLanguage", setLanguage}, {"setCurrency", setCurrency}, {"getZonesList", countries}});
const ComRoutes settings("setting", {{"getCurrencyList", currencies}});

}  // namespace
