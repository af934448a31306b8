#pragma once

#include "platform/json/json.h"

struct KelbCurrency {
    static KelbCurrency fromJson(const Json& json) { return {json["name"].toText(), json["icon"].toText()}; }
    Json toJson() const { return {{"name", name}, {"icon", icon}}; }

    // The code, "USD", and the symbol, "US$".
    QString name;
    QString icon;
};
