/*
 * Puts a country on one line of text, leaving out its zones.
 */
#include "app/net/country.h"

#include "platform/text/format.h"

QString Country::description() const {
    return format("name:%@ isoCode:%@ id:%@ areaCode:%@", name, isoCode, nodeId, areaCode);
}
