#pragma once

#include "cart/older/cart_page_delegate.h"
#include "toolkit/controls/keyboard_scroll_view.h"

struct CartGroup;

// The scrolling stack of the one-page cart's blocks, called flows.
class CartFlows : public KeyboardScrollView {
public:
    CartFlows(QRectF frame, const Weak<CartPageDelegate>& page);

    // In place of all that was drawn before. Below a cart with items it leaves room for the payment bar.
    void drawIt(const CartGroup& group);
    void clearAllFlows();

    void reorderFlows();
    void resetContainer();
    void removeContainerFromFlows(const Ref<View>& flow);

    Callback<> onContinueShop;

private:
    void drawOrders(const CartGroup& group);
    void drawPutAside(const CartGroup& group);
    void addFlow(const Ref<View>& flow);
    double getLastPosY() const { return flows_.isEmpty() ? 0 : flows_.last()->bottom(); }

    const Weak<CartPageDelegate> page_;
    const double fullHeight_;
    QList<Ref<View>> flows_;
};
