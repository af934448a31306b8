#pragma once

#include "platform/core/json.h"
#include "platform/core/ref.h"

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
    virtual void doPlaceOrder() {}
    virtual void scrollToActiveTextField() {}
    virtual void sendStaticsDataToCloud() {}
    virtual QString getPaymentMethod() { return {}; }
};
