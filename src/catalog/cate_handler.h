#pragma once

#include "app/net/country.h"

// The categories of the current language.
class CateHandler {
public:
    static QList<Country> loadCountrysWithZones();
};
