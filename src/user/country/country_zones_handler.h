#pragma once

#include <QHash>
#include <optional>

#include "app/net/country.h"

// The countries that the shop delivers to, with their states or provinces. Main thread.
class CountryZonesHandler {
public:
    // These load the list unless it is there. The map goes by country id.
    static QList<Country> getCountrys();
    static QHash<QString, Country> getCountrysMap();
    static void initIfCountryNotLoad();

    // Without loading.
    static std::optional<QList<Country>> countrys();
    static QHash<QString, Country> countrysMap();

    // The map stays until the next load.
    static void clearCountryCache();
};
