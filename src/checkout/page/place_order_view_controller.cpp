#include "checkout/page/place_order_view_controller.h"

#include "analytics/kq_analytics.h"
#include "app/core/app_session.h"
#include "app/core/crash_handler.h"
#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "app/core/notify.h"
#include "app/util/text_util.h"
#include "cart/cart_requests.h"
#include "checkout/coupons/place_order_coupon_points.h"
#include "checkout/methods/pay_method.h"
#include "checkout/methods/place_order_paymethod.h"
#include "checkout/page/order_wishes.h"
#include "checkout/page/place_order_bottom_bar.h"
#include "checkout/page/place_order_gate.h"
#include "checkout/segments/place_order_address.h"
#include "checkout/segments/place_order_error_item.h"
#include "checkout/segments/place_order_safe_tips.h"
#include "checkout/segments/place_order_total.h"
#include "checkout/shipping/place_order_detail.h"
#include "checkout/success/place_order_success.h"
#include "payment/again/client_token.h"
#include "payment/brazil/brazil_handler.h"
#include "payment/cash/cod_pay_handler.h"
#include "payment/payment_in_doubt.h"
#include "payment/paypal/paypal_handler.h"
#include "payment/pending_charge.h"
#include "payment/web/web_pay_handler.h"
#include "routing/web/cookie_synchronous_handler.h"
#include "toolkit/controls/keyboard_scroll_view.h"
#include "toolkit/overlays/progress_overlay.h"
#include "toolkit/screens/navigation_controller.h"
#include "toolkit/text/label.h"
#include "toolkit/touch/stray_taps.h"
#include "ui/base/alert_utils.h"
#include "ui/base/closing.h"
#include "ui/base/errands.h"
#include "ui/base/kelb_navi_bar.h"
#include "user/currency/currency_change.h"
#include "user/kq_user.h"
#include "user/session_renewal.h"

namespace {

constexpr auto analyPage = "Place_OrderV5";

}  // namespace

void PlaceOrderViewController::viewDidLoad() {
    KelbViewController::viewDidLoad();
    KQAnalytics::logEvent(analyPage);
    setNaviTitle(KQLanguage::get("PLACE.ORDER.TITLE"));
    drawIt();
    installNotifys();
    topNavBar()->titleLabel()->onTap(this, &PlaceOrderViewController::placeOrderToTop);
}

void PlaceOrderViewController::viewWillAppear(bool animated) {
    KelbViewController::viewWillAppear(animated);
    if (std::exchange(hasAppeared_, true)) follow();
}

void PlaceOrderViewController::viewWillDisappear(bool animated) {
    KelbViewController::viewWillDisappear(animated);
    reorder_.end();
    if (codPayHandler_) codPayHandler_->giveUp();
}

void PlaceOrderViewController::doBackPrev() {
    KQAnalytics::logEvent(analyPage, "Navi_Back");
    KelbViewController::doBackPrev();
}

// While she looks at her wishes nothing is paid by itself, and what she adds from there shows once she is back.
void PlaceOrderViewController::onNotifyRightWishShowed(const QString& shown) {
    KelbViewController::onNotifyRightWishShowed(shown);
    if (shown == u"1") reorder_.end();
    if (shown == u"0" && isShown()) follow();
}

template <class Segment>
Ref<Segment> PlaceOrderViewController::addSegment() {
    const auto segment = container_->addSubview(make<Segment>());
    segment->setDelegate(this);
    segment->drawIt();
    segments_.append(segment);
    return segment;
}

void PlaceOrderViewController::drawIt() {
    view()->setCss("#page");
    const QRectF aboveBar = containerView()->bounds().adjusted(0, 0, 0, -PlaceOrderBottomBar::barHeight);
    container_ = containerView()->addSubview(make<KeyboardScrollView>(aboveBar));
    container_->setIdentifier("PlaceOrderSegments");
    bottomBar_ = containerView()->addSubview(make<PlaceOrderBottomBar>());
    bottomBar_->setDelegate(this);

    errorItem_ = addSegment<PlaceOrderErrorItem>();
    shipmentAddress_ = addSegment<PlaceOrderAddress>();
    shipmentDetail_ = addSegment<PlaceOrderDetail>();
    paymethods_ = addSegment<PlaceOrderPaymethod>();
    couponPoints_ = addSegment<PlaceOrderCouponPoints>();
    orderTotal_ = addSegment<PlaceOrderTotal>();
    addSegment<PlaceOrderSafeTips>();

    paymethods_->onTokenReply = {this, [this] {
                                     confirmCodChoice();
                                     continueReorder();
                                 }};
    updateUIState(record_.json);
}

void PlaceOrderViewController::installNotifys() {
    using Page = PlaceOrderViewController;
    Notifications::observe(Notify::placeOrderSuccess, this, &Page::onNotifyPlaceOrderSuccess);
    Notifications::observe(Notify::placeOrderFail, this, &Page::onNotifyPlaceOrderFail);
    Notifications::observe(Notify::currencyChange, this, &Page::reloadPlaceOrderWithHUD);
    Notifications::observe(Notify::codChoose, this, &Page::takeRecordOf);
    Notifications::observe(Notify::cartAddressChange, this, [this](const Json& reply) {
        OrderWishes::didChange(PlaceOrderRecord::addressKey);
        takeRecordOf(reply);
    });
    // Under another screen she sees none of it, and coming back loads anyway.
    const auto followInFront = [this] {
        if (isInFront(this)) follow();
    };
    Notifications::observe(Notify::cartProdsDirty, this, followInFront);
    Notifications::observe(Notify::userLogined, this, [this, followInFront] {
        if (totalBeforeLogin_.isEmpty()) totalBeforeLogin_ = record_.cartAmount();
        followInFront();
    });
}

void PlaceOrderViewController::placeOrderToTop() {
    container_->scrollTo({0, 0}, true);
}

void PlaceOrderViewController::scrollToActiveTextField() {
    container_->showField();
}

void PlaceOrderViewController::reorderFlows() {
    if (isPaid_) return container_->fitContent();
    shipmentDetail_->resetSelfHeight();
    double y = 0;
    for (const auto& segment : segments_) {
        segment->setY(y);
        y = segment->bottom();
    }
    container_->fitContent();
}

void PlaceOrderViewController::close() {
    closeScreen(*this);
}

void PlaceOrderViewController::markBackgroundCalling() {
    if (backgroundCalls_++ > 0) haveCallsOverlapped_ = true;
}

// Of calls that overlapped, the reply that came last need not be the newest: the shop is asked once more.
void PlaceOrderViewController::unmarkBackgroundCalling() {
    if (--backgroundCalls_ == 0 && std::exchange(haveCallsOverlapped_, false)) reloadPlaceOrderWithHUD();
}

void PlaceOrderViewController::follow() {
    if (Payment::isUnderWay()) return;
    if (backgroundCalls_ > 0) return void(haveCallsOverlapped_ = true);
    reloadPlaceOrderWithHUD();
}

void PlaceOrderViewController::reloadPlaceOrderWithHUD() {
    if (!takesChanges()) return;
    if (awaitsLogin()) return void(reorder_.end());
    markBackgroundCalling();
    httpGet(CartRequests::checkoutPath, [this, hud = showHUDContainer()](const Json& reply) {
        unmarkBackgroundCalling();
        if (isPaid_) return hud->hide();
        if (!reply.isOK()) {
            hud->hide();
            reorder_.end();
            if (!PaymentInDoubt::isTold()) AlertUtils::alert(reply.errorMsg());
            return;
        }
        if (PlaceOrderRecord{reply.result()}.isNothingToPay()) {
            reorder_.end();
            return closeUnlessRenewed(hud);
        }
        PaymentInDoubt::endForCart();
        const PlaceOrderRecord seen = record_;
        updateUIState(reply.result());
        const bool isAsSeen = record_.contents() == seen.contents();
        // She may have scrolled past it as a guest, who has none.
        if (record_.address() != seen.address()) placeOrderToTop();
        // In the new currency she has not seen it yet, and would not hear that there is more to it.
        if (!isAsSeen && reorder_.end()) OrderWishes::tellChanged(record_);
        // Otherwise the shop is being asked once more.
        if (backgroundCalls_ == 0) tellWhatLoginChanged();
        // A guest's order has none. The shop may have ended her session.
        if (!record_.address().isDict()) SessionRenewal::check();
        if (!reorder_.didReload(hud)) hud->hide();
        continueReorder();
    });
}

// Her account's prices and coupons have joined the order.
void PlaceOrderViewController::tellWhatLoginChanged() {
    const QString before = std::exchange(totalBeforeLogin_, {});
    if (!before.isEmpty() && before != record_.cartAmount()) OrderWishes::tellChanged(record_);
}

void PlaceOrderViewController::closeUnlessRenewed(const Ref<ProgressOverlay>& hud, const Callback<>& onRenewed) {
    // It may be from before a login, as to a guest. A newer reply is on its way.
    if (backgroundCalls_ > 0) return hud->hide();
    const auto finish = [this, hud, onRenewed](SessionRenewal::Finding finding) {
        hud->hide();
        // The login has the order loaded anew, as any other login does.
        if (finding == SessionRenewal::Finding::Renewed) return onRenewed();
        if (finding == SessionRenewal::Finding::Unanswered) return tellRefusal(KQCloud::errorHttpJson());
        if (!takesChanges() || awaitsLogin()) return;
        const bool isSeen = isShown();
        close();
        if (!PaymentInDoubt::isCartInDoubt())
            AlertUtils::showMessage(KQLanguage::get("NOTHING.TO.PAY"), 3);
        else
            isSeen ? PaymentInDoubt::showOrders() : PaymentInDoubt::tell();
        // A payment whose answer was lost has made an order of the cart.
        OrderWishes::all().clear();
        Notifications::post(Notify::cartProdsReload);
        Notifications::post(Notify::orderListReload);
    };
    SessionRenewal::check({this, finish});
}

void PlaceOrderViewController::onPlaceOrderJsonUpdate(const Json& result) {
    if (!takesChanges()) return;
    if (awaitsLogin()) return SessionRenewal::offerLogin();
    // As a guest she has changed an empty order, and not her own.
    if (result.isList())
        return closeUnlessRenewed(showHUDContainer(), [] { AlertUtils::alert(KQLanguage::get("SESSION.RENEWED")); });
    updateUIState(result);
    if (result.has("shopcart_num")) CartRequests::announceCount(result.intValueForKey("shopcart_num"));
}

void PlaceOrderViewController::takeRecordOf(const Json& reply) {
    if (takesChanges() && reply.isDict()) updateUIState(reply.safeDict("result"));
}

void PlaceOrderViewController::updateUIState(const Json& record) {
    // The change was made, but its reply does not say what the order is now.
    if (PlaceOrderRecord{record}.isNothingToPay()) return reloadPlaceOrderWithHUD();
    record_ = {record};
    // PLACE ORDER lies where the cart has its button, on which she may still be tapping.
    StrayTaps::frontChanges();
    Notifications::post(Notify::placeOrderState, record_.json);
    reorderFlows();
    confirmCodChoice();
    // Otherwise a newer one is on its way.
    if (backgroundCalls_ == 0) OrderWishes::take(record_);
}

void PlaceOrderViewController::confirmCodChoice() {
    if (takesChanges() && backgroundCalls_ == 0) paymethods_->confirmCodChoice();
}

QString PlaceOrderViewController::getPaymentMethod() {
    return paymethods_->getCurrentSelectMethod();
}

Json PlaceOrderViewController::getPayInfo() const {
    Json info = {{"phone_info", shipmentAddress_->getPhoneNo()},
                 {"cpf_number", shipmentAddress_->getCpfNo()},
                 {"payComments", orderTotal_->getPaymentMemo()}};
    for (const auto& [key, value] : info.entries())
        if (TextUtil::isEmpty(value)) info.remove(key);
    return info;
}

void PlaceOrderViewController::doPlaceOrder() {
    KQAnalytics::logEvent(analyPage, "Place_Order_Button");
    const QString code = getPaymentMethod();
    if (code.isEmpty()) {
        CrashHandler::log("PayKey is Empty");
        CrashHandler::log("_paymethods is not null " + record_.paymentMethods().join(u','));
    }
    if (!isPaymentViewCanShow(code)) return;
    if (!OrderWishes::areMet(record_)) {
        placeOrderToTop();
        return OrderWishes::tellChanged(record_);
    }
    // The fee shows first, and she agrees to it with another tap.
    if (!paymethods_->isCodChoiceConfirmed()) return confirmCodChoice();

    view()->endEditing();
    dispatch(code);
}

bool PlaceOrderViewController::isPaymentViewCanShow(const QString& code) {
    const PlaceOrderGate gate{.record = record_,
                              .errorItem = *errorItem_,
                              .address = *shipmentAddress_,
                              .couponPoints = *couponPoints_,
                              .isBackgroundCalling = backgroundCalls_ > 0,
                              .onInvalidRecord = {this, &PlaceOrderViewController::close},
                              .onSwitchCurrency = {this, &PlaceOrderViewController::changeToCurrencyAndReload}};
    return gate.isPaymentViewCanShow(code);
}

void PlaceOrderViewController::saveToAnalyticsInitiatedCheckout(const QString& code) {
    KQAnalytics::logEvent(analyPage, Json{{"paymethod", code}});
    KQAnalytics::shopcartInitiatedCheckout(record_.json, code);
    ctx->session->lastUsePayment = code;
}

void PlaceOrderViewController::dispatch(const QString& code) {
    Payment payment = Payment::ofPlaceOrder(getPayInfo(), record_.json);
    payment.onStart = {this, [this, code] { saveToAnalyticsInitiatedCheckout(code); }};
    if (code == PayMethod::paypal) return PaypalHandler::pay(payment);
    if (PayMethod::usesCardService(code)) return paymethods_->cardToken()->pay(code, payment);
    if (code == PayMethod::instalments) return BrazilHandler::pay(payment);
    if (WebPayHandler::handles(code)) return WebPayHandler::pay(code, payment);
    if (code != PayMethod::cashOnDelivery) return;
    if (!codPayHandler_) codPayHandler_ = make<CodPayHandler>();
    codPayHandler_->requestPay(payment);
}

void PlaceOrderViewController::changeToCurrencyAndReload(const QString& currency) {
    if (!takesChanges()) return;
    // Under a screen or the wishes, opened by a link meanwhile, she would pay a total that she has not seen.
    if (isInFront(this)) reorder_.begin(getPaymentMethod());
    const auto finish = [this](bool isChanged) {
        if (!isChanged) return void(reorder_.end());
        reorder_.didSwitchCurrency();
        Notifications::post(Notify::currencyChange);
    };
    changeCurrency(*this, currency, {this, finish});
}

// A card method is listed again, and so can be the chosen one, only with its token.
void PlaceOrderViewController::continueReorder() {
    if (reorder_.hasReloaded() && !paymethods_->cardToken()->isFetching() && reorder_.finish(getPaymentMethod()))
        doPlaceOrder();
}

// The provider's page may have changed the currency, and the new record has to be in that one.
void PlaceOrderViewController::onNotifyPlaceOrderFail() {
    if (!takesChanges()) return;
    // She has been told why.
    totalBeforeLogin_.clear();
    CookieSynchronousHandler::SetCookieLocalCurrency();
    reloadPlaceOrderWithHUD();
}

void PlaceOrderViewController::onNotifyPlaceOrderSuccess(const Json& payResult) {
    if (!takesChanges()) return;
    isPaid_ = true;
    reorder_.end();
    lastSuccessOrderNo_ = orderNumbersOf(payResult);
    drawSuccessOrder(payResult);
}

void PlaceOrderViewController::drawSuccessOrder(const Json& payResult) {
    for (const auto& segment : segments_) segment->removeFromSuperview();
    bottomBar_->removeFromSuperview();
    container_->setHeight(containerView()->height());
    // The payment may make a customer of a guest, who has to see it.
    forgetFormerCustomer();

    const auto success = container_->addSubview(make<PlaceOrderSuccess>(payResult));
    success->setDelegate(this);
    success->drawIt();
    container_->fitContent();
    container_->setContentOffset({0, 0});
    CookieSynchronousHandler::SetCookieLocalCurrency();
    view()->setBackground(Qt::white);
}

void PlaceOrderViewController::sendStaticsDataToCloud() {
    KQAnalytics::shopcartPurchase(record_.json, ctx->session->lastUsePayment, lastSuccessOrderNo_);
}
