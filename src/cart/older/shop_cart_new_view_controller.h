/*
 * Declares a page that serves three callers: the screen stack, the blocks of the cart and the
 * payment sheet. The blocks ask it for changes, reloads and new layouts, while the sheet asks it
 * for the customer's details and reports how a payment ended. They meet in group_, the reply drawn
 * last, and in two counters that decide whether a payment may start and whether a late reply may
 * still be drawn.
 */
#pragma once

#include "cart/older/cart_group.h"
#include "cart/older/cart_page_delegate.h"
#include "payment/again/payment_view_delegate.h"
#include "ui/base/kelb_view_controller.h"

class CartFlows;
class PaymentView;

// The older cart, on which the whole order is put together and paid on one page. All of it is drawn from one reply of
// the shop, and anew from the reply to every change.
class ShopCartNewViewController : public KelbViewController, public CartPageDelegate, public PaymentViewDelegate {
public:
    using Finish = KelbViewController::Finish;

    void viewDidLoad() override;
    void viewWillAppear(bool animated) override;
    void viewWillDisappear(bool animated) override;
    void onNetworkReload() override;
    void onNotifyRightWishShowed(const QString& shown) override;
    void doBackPrev() override { close(); }

    CartVisit& visit() override { return visit_; }
    CartInputs& inputs() override;
    // Asking for the ends already counts a call as begun, so do not ask without sending one.
    ChangeEnds actionThenRedraw(const Finish& onReply = {}, Wait wait = Wait::UnderHUD) override;
    void onCartJsonUpdate(const Json& reply) override;
    void reloadShopcartWithHUD() override;
    void changeToAddress(const QString& addressId, const QString& countryId) override;
    void changeToCountryId(const QString& countryId) override;
    void reorderFlows() override;
    void resetContainer() override;
    void removeContainerFromFlows(const Ref<View>& flow) override;
    bool isKeyboardMasking() override;
    void tapProdDetail(const Json& product) override;

    QString getPaymentPhoneNum() override;
    Json getPaymentAppendInfo() override;
    bool isPaymentViewCanShow(const QString& payCode) override;
    void onPaymentSuccess(const Json& payResult) override;
    void onPaymentFail() override;
    Ref<View> getPaymentControllerView() override { return view(); }

private:
    void observeChanges();
    void onNotifyCurrencyChange();
    void onNotifyShopCartAddCartDone();
    void onNotifyAddrChange();
    // The cart may have changed elsewhere.
    void follow();
    void close();

    void initCartEnv();
    void reloadShopcart();
    // Unlike reloadShopcartWithHUD(), this leaves the page open when the reload fails.
    void reloadShopcartWithHUDAndUpdateToken() { reload({}, Wait::UnderHUD); }
    void reload(const Finish& onReply, Wait wait);
    void changeToCurrencyAndReload(const QString& currency);
    void markBackgroundCalling();
    void unmarkBackgroundCalling();

    void drawIt(const Json& reply);
    void takeOverCart();
    void clearPage();
    void drawSuccessOrder(const Json& payResult);
    void drawBottomBar();

    CartGroup group_;
    // Outlives the redraws and carries cart ids from a tap to the drawing that follows it.
    CartVisit visit_;
    // As it was when the last payment began.
    Json paidJson_;
    // Only rises. A call notes the value when it begins and compares it when the reply comes.
    int paidOrders_ = 0;
    // Above zero, the payment gate is told of it and follow() does not reload.
    int backgroundCalls_ = 0;
    bool haveCallsOverlapped_ = false;
    bool hasAppeared_ = false;

    Ref<CartInputs> inputs_;
    Ref<CartFlows> container_;
    // Null while the cart is empty and after a payment.
    Ref<PaymentView> cartPaymentView_;
    // Set from a successful payment until the page is next cleared; meanwhile it holds back the
    // reloads of follow().
    Ref<View> afterPayView_;
};
