#pragma once

#include "cart/cart_requests.h"

class IContext;
class KelbViewController;

// Adds to the cart whatever any screen posts as "notify.quick.add.cart", and tells the customer how it went.
class QuickAddCart : public Counted {
public:
    explicit QuickAddCart(KelbViewController& home);

    // Also what still waits for its turn, before she logs out.
    void sendAll();

private:
    struct Addition;

    void onNotifyQuickAddCart(const Json& item);
    void sendNext();
    void send(Addition& addition);
    void end(const Addition& addition);
    void tellOfAddition(const Json& item, CartRequests::Addition addition);
    void didAdd(const Json& item);
    bool flyToCart(const Json& item);
    void showAddedCartMessage();
    bool isShowingRightWish() const;

    IContext* const ctx;
    const Weak<KelbViewController> home_;
    QList<Ref<Addition>> onTheirWay_;
};
