#pragma once

#include "platform/json/json.h"

// One entry of the address book, as the shop sends it.
struct AddressRecord {
    QString id() const { return json.safeString("address_book_id"); }
    QString firstName() const { return json.safeString("entry_firstname"); }
    QString lastName() const { return json.safeString("entry_lastname"); }
    QString streetAddress() const { return json.safeString("entry_street_address"); }
    QString streetAddress2() const { return json.safeString("entry_street_address2"); }
    // The directions that a courier in the Middle East needs.
    QString street() const { return json.safeString("entry_street"); }
    QString city() const { return json.safeString("entry_city"); }
    QString postcode() const { return json.safeString("entry_postcode"); }
    QString state() const { return json.safeString("entry_state"); }
    QString zoneId() const;
    QString countryId() const { return json.safeString("entry_country_id"); }
    QString countryName() const { return json.safeString("countries_name"); }
    QString telephone() const { return json.safeString("address_telephone"); }
    bool isDefault() const;

    QString fullName() const { return firstName() + u' ' + lastName(); }
    // All that is not empty, from the street to the telephone: what she sees of it, and what an order is held to.
    QStringList parts() const;

    Json json;
};
