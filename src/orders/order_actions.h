#pragma once

#include "orders/order_record.h"
#include "platform/core/callback.h"

class View;
class ViewController;

// What an order's row and its page do alike.
class OrderActions {
public:
    static constexpr auto refundPath = "/index.php?com=customer&t=oaApplyRefundSubmit";

    // The shop's own tracking page, or the carrier's site.
    static void doTrack(const OrderRecord& order);
    static void doConfirmDelivery(const OrderRecord& order, const Callback<>& onOrderChange = {});
    // Asks for the reason; `apply` gets the parameters for `refundPath`.
    static void doRefund(const OrderRecord& order, const Ref<View>& host,
                         const Callback<void(const Json& params)>& apply);
    // For a change of that order whose answer was lost.
    static void tellInDoubt(const QString& orderId);
    static void openProduct(const OrderItem& item);
    // For a screen whose work is done. One that has come to lie on it meanwhile stays.
    static void close(const Ref<ViewController>& screen);
};
