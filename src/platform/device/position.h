#pragma once

#include "platform/core/callback.h"
#include "platform/json/json.h"

// Where the device is. Scripts answer "position.ask" with "latitude" and "longitude".
struct Position {
    using Completion = Callback<void(const std::optional<Position>& position, const QString& error)>;

    // Asks for the permission first.
    static void ask(const Completion& completion);
    // "street", "city", "state", "postalCode", "country" and "countryCode", or absent. The desktop has no service
    // for this: only a script ("position.place") knows places.
    static void place(const Position& position, const Callback<void(const Json& address)>& completion);

    double latitude = 0;
    double longitude = 0;
};
