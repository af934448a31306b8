#pragma once

#include "platform/core/callback.h"

class Json;

// Sets and cancels the alert that tells a customer when a product has become cheaper.
class PriceAlerts {
public:
    // Once the shop has agreed, the device remembers it and `Notify::wishAddPriceAlert` or `wishRemovePriceAlert` is
    // posted; a product with an alert is also a wish. A refusal is shown. The warehouse may be empty.
    static void change(const Json& product, const QString& warehouse, bool sets, const Callback<>& done);
};
