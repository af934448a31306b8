/*
 * Reads the entries whose keys come from Assumed, and gathers the filled parts of an address for
 * display.
 */
#include "account/address/address_record.h"

#include "app/net/assumed.h"

QString AddressRecord::zoneId() const {
    return json.safeString(Assumed::field("addressZoneId"));
}

bool AddressRecord::isDefault() const {
    return json.safeBool(Assumed::field("addressIsDefault"));
}

QStringList AddressRecord::parts() const {
    QStringList parts = {streetAddress(), streetAddress2(), city(), state(), countryName(), postcode(), telephone()};
    // Spaces alone count as empty, so joining leaves no stray commas.
    parts.removeIf([](const QString& part) { return part.trimmed().isEmpty(); });
    return parts;
}
