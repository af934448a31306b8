#include "app/net/country.h"

#include "platform/core/format.h"

QString Country::description() const {
    return format("name:%@ isoCode:%@ id:%@ areaCode:%@", name, isoCode, nodeId, areaCode);
}
