#pragma once

#include "app/net/shop_change.h"
#include "ui/base/errands.h"

class ProgressOverlay;
class View;

// What the segments and the success view ask of the place-order page.
class PlaceOrderDelegate {
public:
    virtual ~PlaceOrderDelegate() = default;

    // No from the moment in which she goes back.
    virtual bool isSeen() { return true; }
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

// The ends of a request that changes the order. PLACE ORDER waits from now until the answer, with which `always` runs
// first. Then the page gets the order's new record, and after a lost answer asks for it.
struct OrderChange {
    Callback<> always;
    Callback<void(const Json& refusal)> refused = tellRefusal;
    // The shop has made the change, or may have. What else depends on it has to follow.
    Callback<> changed = {};

    ChangeEnds of(const Weak<PlaceOrderDelegate>& page) const;
};
// Locks the page below its bar. The caller hides it.
Ref<ProgressOverlay> showPageHUD(const Weak<PlaceOrderDelegate>& page);
