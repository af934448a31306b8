#pragma once

#include "platform/core/ref.h"

class IContext;
class Json;
class KelbViewController;

// Adds to the cart whatever any screen posts as "notify.quick.add.cart", and tells the customer how it went.
class QuickAddCart : public Counted {
public:
    explicit QuickAddCart(KelbViewController& home);

private:
    void onNotifyQuickAddCart(const Json& item);
    void takeAddToCartReply(const Json& item, const Json& reply);
    bool flyToCart(const Json& item);
    void showAddedCartMessage();
    bool isShowingRightWish() const;

    IContext* const ctx;
    const Weak<KelbViewController> home_;
};
