#include "checkout/page/order_in_doubt.h"

#include "app/core/notify.h"
#include "platform/queues/main_queue.h"
#include "toolkit/screens/view_controller.h"
#include "ui/base/closing.h"

void announceOrderInDoubt() {
    Notifications::post(Notify::placeOrderDirty);
    Notifications::post(Notify::shopcartStateNeedRefresh);
}

void onTotalInDoubt(ViewController& screen, const Callback<>& doubt, const Callback<>& reload, const char* ownTotal) {
    static constexpr const char* changes[] = {
        // The address book, and an order that may have been changed or paid.
        Notify::placeOrderDirty.name,
        Notify::shopCartAddressChange.name,
        Notify::shopcartStateNeedRefresh.name,
        // What is in the cart.
        Notify::cartProdsDirty.name,
        Notify::cartProdsReload.name,
        Notify::cartProdsState.name,
        Notify::shopcartAddCartDone.name,
        // The second comes also for a currency that a payment page has set, and for another language.
        Notify::currencyChange.name,
        Notify::reloadIndex.name,
        // The account has a cart and prices of its own, and points that may have been spent elsewhere.
        Notify::userLogined.name,
        Notify::couponPointsChange.name,
    };
    const auto follow = [&screen, doubt, reload] {
        doubt();
        MainQueue::post(&screen, [&screen, reload] {
            if (isInFront(screen)) reload();
        });
    };
    for (const char* change : changes)
        if (!ownTotal || qstrcmp(change, ownTotal) != 0) Notifications::observe(QString(change), &screen, follow);
}
