#pragma once

#include "cart/cart_json.h"
#include "toolkit/view/view.h"

class CheckboxView;

// Below the cart: the tick for all lines, the total of the selected ones, and CHECKOUT.
class CartBottomBar : public View {
public:
    explicit CartBottomBar(const CartJson& cart);

    void onCartProds(const CartJson& cart);

    void tapSelectAllLabel();
    // Waits for the ticks and quantities that are still on their way.
    void tapCheckout();

private:
    void addCheckoutButton();
    void onNotifyCartState(const Json& reply);
    void updateTotalPrice();
    void updateCheckoutTitle();
    void onChangeSelectedState(bool on);
    void doCheckout();
    void takeCheckoutReply(const Json& reply);
    void openOrder(const Json& order);
    void takeEmptyOrder(const Json& reply);
    void failCheckout(const QString& message);

    CartJson cart_;
    Ref<CheckboxView> checkAll_;
    Ref<Label> selectAll_, total_, checkout_;
    // With its whole text.
    double selectAllWidth_ = 0;
};
