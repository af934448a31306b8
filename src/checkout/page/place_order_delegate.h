#pragma once

#include "app/net/shop_change.h"

class ProgressOverlay;
class View;

// What the segments and the success view ask of the place-order page.
class PlaceOrderDelegate {
public:
    virtual ~PlaceOrderDelegate() = default;

    virtual bool isKeyboardMasking() { return false; }
    virtual void reloadPlaceOrderWithHUD() {}
    // Takes the result of a reply as the new record.
    virtual void onPlaceOrderJsonUpdate(const Json& result) {}
    // The host for a progress overlay.
    virtual Ref<View> getContainerView() { return nullptr; }
    // After a segment has changed its height.
    virtual void reorderFlows() {}
    // Around each request that changes the order: PLACE ORDER waits until every mark has been taken back.
    virtual void markBackgroundCalling() {}
    virtual void unmarkBackgroundCalling() {}
    // A change got no answer or was made on another screen, so the shop may have another total than the page.
    virtual void doubtRecord() {}
    virtual void doPlaceOrder() {}
    virtual void scrollToActiveTextField() {}
    virtual void sendStaticsDataToCloud() {}
    virtual QString getPaymentMethod() { return {}; }
};

// The completion for a request that changes the order. PLACE ORDER waits from now until the reply, which goes to
// `onReply` first; then the page gets its record.
Callback<void(const Json& reply)> orderChange(const Weak<PlaceOrderDelegate>& page,
                                              const Callback<void(const Json& reply)>& onReply);
// Locks the page below its bar. The caller hides it.
Ref<ProgressOverlay> showPageHUD(const Weak<PlaceOrderDelegate>& page);
