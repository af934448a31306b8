/*
 * Converts an address to and from JSON. fromJson and toJson share their keys, so what one writes
 * the other reads back, while fields uses the shop's names.
 */
#include "app/net/address.h"

Address Address::fromJson(const Json& json) {
    return {
        .fullname = json["fullname"].toText(),
        .streetAddress = json["streetAddress"].toText(),
        .aptSuit = json["aptSuit"].toText(),
        .countryId = json["countryId"].toText(),
        .areaId = json["areaId"].toText(),
        .city = json["city"].toText(),
        .zipCode = json["zipCode"].toText(),
        .zoneName = json["zoneName"].toText(),
        .telephone = json["telephone"].toText(),
    };
}

// A key renamed here must be renamed in fromJson too, and addresses already kept under the old key
// would lose that value.
Json Address::toJson() const {
    return {
        {"fullname", fullname},   {"streetAddress", streetAddress},
        {"aptSuit", aptSuit},     {"countryId", countryId},
        {"areaId", areaId},       {"city", city},
        {"zipCode", zipCode},     {"zoneName", zoneName},
        {"telephone", telephone},
    };
}

Json Address::fields() const {
    // Some names differ from ours: areaId goes out as zone_id and aptSuit as address2. The first
    // and last name stay empty beside the full name.
    return {{"full_name", fullname}, {"first_name", ""},       {"last_name", ""},       {"address", streetAddress},
            {"address2", aptSuit},   {"postcode", zipCode},    {"city", city},          {"country_id", countryId},
            {"zone_id", areaId},     {"telephone", telephone}, {"zone_name", zoneName}, {"default", 1}};
}
