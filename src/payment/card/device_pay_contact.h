#pragma once

#include "platform/json/json.h"

// The shipping contact of the device's payment sheet, on its way there and back.
class DevicePayContact {
public:
    // From the place-order record's address and the customer; absent when there is nothing to fill in.
    static Json prefilled(const Json& record, const QString& typedPhone);
    // The same for any customer on any system, with the typed phone before the stored one.
    static Json withTypedPhone(const Json& record, const QString& typedPhone);
    // What the shop is told of the contact that the customer confirmed.
    static Json fields(const Json& contact);
};
