/*
 * Makes a payment out of the cart or an existing order, decides whether it may go on, and spreads
 * its outcome. A flow asks mayStart before it opens anything and confirm just before it charges.
 * It ends in succeed, fail or doubt, which call the payment's own receivers and see to whatever
 * the opener can no longer do, judged by the account and the screen noted at the start.
 */
#include "payment/payment.h"

#include "analytics/kq_analytics.h"
#include "app/core/app_envs.h"
#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "app/core/notify.h"
#include "app/util/collection_utils.h"
#include "cart/cart_requests.h"
#include "checkout/page/order_wishes.h"
#include "checkout/page/place_order_record.h"
#include "payment/last_question.h"
#include "payment/payment_in_doubt.h"
#include "payment/pending_charge.h"
#include "payment/web/pay_page_view_controller.h"
#include "platform/core/notifications.h"
#include "platform/store/settings.h"
#include "toolkit/screens/navigation_controller.h"
#include "ui/base/alert_utils.h"
#include "ui/base/kelb_view_controller.h"
#include "ui/drawer/drawer_controller.h"
#include "user/currency/currency_change.h"
#include "user/kq_user.h"
#include "user/session_renewal.h"

Payment Payment::ofPlaceOrder(const Json& payInfo, const Json& record) {
    Payment payment = ofCart(payInfo, record);
    // The page is held weakly, so a payment that outlasts it does not keep it alive.
    payment.onPaid = [page = payment.opener](const Json& payResult) {
        // The page of the next order would take a late success for its own.
        if (page && page->navigationController()) Notifications::post(Notify::placeOrderSuccess, payResult);
    };
    payment.onFailed = [] { Notifications::post(Notify::placeOrderFail); };
    return payment;
}

// The account and the top screen are taken as they are now, and later checks compare with them. So
// it has to be called while the paying screen is still on top.
Payment Payment::ofCart(const Json& payInfo, const Json& record) {
    const IContext* ctx = IContext::getCtx();
    return {.payInfo = payInfo.toDict(),
            .record = record,
            .isOfCustomer = ctx->user->isLogined,
            .customerId = ctx->user->userId,
            .opener = ctx->rootNavController->top()};
}

Payment Payment::ofOrder(const Json& orderRecord, const Json& payInfo) {
    Payment payment = ofCart(payInfo, orderRecord);
    // This replaces a number that came with the pay info, and a number that is not empty makes
    // isOfCart false.
    payment.payInfo.set("orders_id", orderRecord.safeString("orders_id"));
    payment.isOrderRecord = true;
    return payment;
}

QString Payment::orderId() const {
    return payInfo.safeString("orders_id");
}

Json Payment::submitFields(const QString& payCode) const {
    Json fields = payInfo;
    // The phone goes out under two names, since "phone_info" stays among the copied fields.
    fields.set("payCode", payCode).set("addressPhone", payInfo.safeString("phone_info"));
    CollectionUtils::populateAttributionToMap(fields);
    return fields;
}

bool Payment::mayStart() const {
    // The older cart shows her own also to a guest.
    const bool isOfOlderCart = isOfCart() && caller == Caller::Sheet;
    if (const auto page = opener.ref().as<KelbViewController>(); page && page->awaitsLogin() && !isOfOlderCart) {
        SessionRenewal::offerLogin();
        return false;
    }
    if (isUnderWay()) {
        AlertUtils::info(KQLanguage::get("VERIFY.PAYMENT"));
        return false;
    }
    // The charge could come in another currency than the amount that the customer sees.
    if (isChangingCurrency()) {
        AlertUtils::info(KQLanguage::get("WAIT.COMPLETE"));
        return false;
    }
    // Without the order's number the shop would charge the cart.
    if (isOrderRecord && orderId().isEmpty()) {
        AlertUtils::error(KQLanguage::get("PAY.ORDER.UNKNOWN"));
        return false;
    }
    return true;
}

void Payment::confirm(const Callback<>& charge, const Callback<>& refuse) const {
    // mayStart is asked again because things may have changed since the form opened. Nobody here
    // holds the question: the callbacks it hands out keep it alive until it ends.
    mayStart() ? make<LastQuestion>(*this, charge, refuse)->ask() : refuse();
}

bool Payment::isUnderWay() {
    return LastQuestion::isOpen() || PendingCharge::exists();
}

bool Payment::isOpenerThere() const {
    // A screen that still exists but has left its stack counts as gone.
    return opener && opener->navigationController();
}

bool Payment::isOpenerNext() const {
    const Ref<NavigationController> stack = IContext::getCtx()->rootNavController;
    const Ref<DrawerController> drawer = stack->drawerController();
    // A drawer that is open or still moving counts as having gone on, even with the opener on top
    // of the stack.
    if (drawer && (drawer->openSide() != DrawerSide::None || drawer->isAnimatingDrawer())) return false;
    return isOpenerThere() && (stack->top() == opener.ref() || stack->top().as<PayPageViewController>());
}

bool Payment::isHeard() const {
    // For a guest there is no account to compare, so the outcome is heard whoever has logged in
    // since.
    return !isOfCustomer || !IContext::getCtx()->user->hasReplaced(customerId);
}

void Payment::logEvent(const QString& method, const QString& outcome) const {
    KQAnalytics::logEvent("Payment", method + (caller == Caller::PopUp ? "_Repay_" : "_") + outcome);
}

void Payment::succeed(const Json& payResult) const {
    // Asked before onPaid runs, as that may change which screen is on top. Without a receiver
    // nobody has shown the success, so the alert below does.
    const bool isShown = isOpenerNext() && onPaid;
    onPaid(payResult);
    // If another account has taken over, the receiver has been called, but nothing is reloaded,
    // cleared or said.
    if (!isHeard()) return;
    unseen->end("PAY.ARRIVED");
    // The shop may have taken a guest for a customer, without a word in its reply.
    if (!isOfCustomer) SessionRenewal::lookForAccount();
    Notifications::post(Notify::orderListReload);
    Notifications::post(Notify::cartProdsReload);
    if (isOfCart()) {
        PaymentInDoubt::endForCart();
        CartRequests::askForCount();
        // Otherwise she may have begun the next one.
        if (isOpenerThere()) OrderWishes::all().clear();
    }
    if (isShown) return;

    AlertUtils::alert(KQLanguage::get("PAY.ARRIVED"));
    Notifications::post(Notify::cartProdsDirty, Json());
}

void Payment::fail() const {
    onFailed();
    // An opener that is still there has heard onFailed and does its own reloading.
    if (isOpenerThere()) return;
    Notifications::post(Notify::cartProdsReload);
    Notifications::post(Notify::orderListReload);
}

// Each way ends in fail, so the receiver hears of a lost answer as of a failure. Where she is gets
// asked before that, because the receiver may change the screens.
void Payment::doubt() const {
    if (!isHeard()) return fail();
    isOpenerNext() ? PaymentInDoubt::showOrders({unseen}) : PaymentInDoubt::tell({unseen});
    if (isOfCart()) {
        PaymentInDoubt::beginForCart();
        OrderWishes::endFor({record});
    }
    fail();
}

QString orderNumbersOf(const Json& payResult) {
    // The first key with a plain, non-empty value wins, and a dictionary is passed over: an empty
    // "orderIds" beside an "orderId" of 7 gives 7.
    for (const char* key : {"orderIds", "orderId", "result"})
        if (!payResult[key].isDict() && !payResult.safeString(key).isEmpty()) return payResult.safeString(key);
    return {};
}

bool isApiHostBeta() {
    // Only the host is compared, so scheme, port and path of the server's address make no
    // difference.
    const QString api = QUrl(IContext::getCtx()->envs->hostServer.get()).host();
    return api == Settings::text("hosts.apiBeta") || Settings::get("hosts.apiOtherBetas").contains(api);
}
