#pragma once

#include "checkout/page/automatic_reorder.h"
#include "checkout/page/place_order_delegate.h"
#include "checkout/page/place_order_record.h"
#include "ui/base/kelb_view_controller.h"

class CodPayHandler;
class KeyboardScrollView;
class PlaceOrderAddress;
class PlaceOrderBottomBar;
class PlaceOrderCouponPoints;
class PlaceOrderDetail;
class PlaceOrderErrorItem;
class PlaceOrderPaymethod;
class PlaceOrderSegmentView;
class PlaceOrderTotal;

// The checkout of the cart: `make<PlaceOrderViewController>(reply.result())`. It holds the shop's latest record of the
// order and hands it to its segments.
class PlaceOrderViewController : public KelbViewController, public PlaceOrderDelegate {
public:
    explicit PlaceOrderViewController(const Json& placeOrderJson) : record_{placeOrderJson} {}

    void viewDidLoad() override;
    void viewWillAppear(bool animated) override;
    void viewWillDisappear(bool animated) override;
    void doBackPrev() override;
    void onNotifyRightWishShowed(const QString& shown) override;

    const PlaceOrderRecord& record() const { return record_; }
    // What goes with the order beside the shop's own record of it.
    Json getPayInfo() const;

    bool isSeen() override { return isShown(); }
    void reloadPlaceOrderWithHUD() override;
    void onPlaceOrderJsonUpdate(const Json& result) override;
    Ref<View> getContainerView() override { return containerView(); }
    void reorderFlows() override;
    void markBackgroundCalling() override;
    void unmarkBackgroundCalling() override;
    void doPlaceOrder() override;
    void scrollToActiveTextField() override;
    void sendStaticsDataToCloud() override;
    QString getPaymentMethod() override;

private:
    void drawIt();
    template <class Segment>
    Ref<Segment> addSegment();
    void installNotifys();
    void placeOrderToTop();
    void close();

    // No once the order is paid or the page has gone.
    bool takesChanges() const { return !isPaid_ && !isGone(); }
    // For an order that has come back empty: there is nothing left to pay, or the shop has ended the session.
    void closeUnlessRenewed(const Ref<ProgressOverlay>& hud, const Callback<>& onRenewed = {});
    // The order may have changed elsewhere.
    void follow();
    void tellWhatLoginChanged();
    void takeRecordOf(const Json& reply);
    void updateUIState(const Json& record);
    void confirmCodChoice();

    bool isPaymentViewCanShow(const QString& code);
    void saveToAnalyticsInitiatedCheckout(const QString& code);
    void dispatch(const QString& code);
    void changeToCurrencyAndReload(const QString& currency);
    void continueReorder();

    void onNotifyPlaceOrderFail();
    void onNotifyPlaceOrderSuccess(const Json& payResult);
    void drawSuccessOrder(const Json& payResult);

    PlaceOrderRecord record_;
    // Until the order that follows a login has come.
    QString totalBeforeLogin_;
    bool hasAppeared_ = false;
    Ref<KeyboardScrollView> container_;
    QList<Ref<PlaceOrderSegmentView>> segments_;
    Ref<PlaceOrderBottomBar> bottomBar_;
    Ref<PlaceOrderErrorItem> errorItem_;
    Ref<PlaceOrderAddress> shipmentAddress_;
    Ref<PlaceOrderDetail> shipmentDetail_;
    Ref<PlaceOrderPaymethod> paymethods_;
    Ref<PlaceOrderCouponPoints> couponPoints_;
    Ref<PlaceOrderTotal> orderTotal_;
    Ref<CodPayHandler> codPayHandler_;
    AutomaticReorder reorder_;

    int backgroundCalls_ = 0;
    bool haveCallsOverlapped_ = false;
    bool isPaid_ = false;
    QString lastSuccessOrderNo_;
};
