#pragma once

#include "platform/json/json.h"

// A postal address, as it is kept for a customer who is not logged in.
struct Address {
    static Address fromJson(const Json& json);
    Json toJson() const;

    QString fullname;
    QString streetAddress;
    QString aptSuit;
    QString countryId;
    QString areaId;
    QString city;
    QString zipCode;
    QString zoneName;
    QString telephone;
};
