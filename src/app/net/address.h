#pragma once

#include "platform/json/json.h"

// A postal address, as it is kept for a customer who is not logged in.
struct Address {
    static Address fromJson(const Json& json);
    Json toJson() const;
    // As the shop takes it. It is the guest's only one, and its name is kept in one piece.
    Json fields() const;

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
