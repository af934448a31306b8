#pragma once

#include "cart/cart_requests.h"
#include "platform/queues/main_queue.h"

class IContext;
class KelbViewController;

// Adds to the cart whatever any screen posts as "notify.quick.add.cart", and tells the customer how it went.
class QuickAddCart : public Counted {
public:
    explicit QuickAddCart(KelbViewController& home);

private:
    void onNotifyQuickAddCart(const Json& item);
    void sendNext();
    void tellOfAddition(const Json& item, CartRequests::Addition addition);
    void didAdd(const Json& item);
    bool flyToCart(const Json& item);
    void showAddedCartMessage();
    bool isShowingRightWish() const;

    IContext* const ctx;
    const Weak<KelbViewController> home_;
    QList<Json> onTheirWay_;
    // Sends those of them that have not gone out yet.
    QList<Callback<>> waiting_;
    Timer turn_;
};
