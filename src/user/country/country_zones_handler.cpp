/*
 * Loads the countries on first demand and keeps them per app, as a list and by node id. The get
 * functions load when needed, while countrys() and countrysMap() answer only what is there.
 */
#include "user/country/country_zones_handler.h"

#include "catalog/tree/cate_handler.h"
#include "platform/core/per_app.h"

namespace {

struct Countries {
    // Not set before the first load and after clearCountryCache().
    std::optional<QList<Country>> list;
    QHash<QString, Country> byId;
};

PerApp<Countries> countries;

}  // namespace

QList<Country> CountryZonesHandler::getCountrys() {
    initIfCountryNotLoad();
    return *countries->list;
}

QHash<QString, Country> CountryZonesHandler::getCountrysMap() {
    initIfCountryNotLoad();
    return countries->byId;
}

// No address can be entered without countries, so an empty list does not count as loaded.
void CountryZonesHandler::initIfCountryNotLoad() {
    if (countries->list && !countries->list->isEmpty()) return;
    const QList<Country> list = CateHandler::loadCountrysWithZones();
    *countries = {.list = list};
    // The assignment has emptied byId, so nothing from an earlier load remains.
    for (const Country& country : list) countries->byId.insert(country.nodeId, country);
}

std::optional<QList<Country>> CountryZonesHandler::countrys() {
    return countries->list;
}

QHash<QString, Country> CountryZonesHandler::countrysMap() {
    return countries->byId;
}

void CountryZonesHandler::clearCountryCache() {
    // Enough to make the next get function load again, which also replaces the map.
    countries->list.reset();
}
