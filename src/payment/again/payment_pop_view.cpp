/*
 * Slides a panel up from the lower edge of the screen and lets the customer pay one order from it.
 * The first `show()` asks for a card token and shows a waiting row; `takeToken()` then replaces
 * that row with the buttons, or closes the panel on an error. Each tap on a button builds a new
 * `Payment` from the order as it is held at that moment. `tapMask()` is the one way out, for a tap
 * beside the panel as well as after a payment, and leaves the view in place for another `show()`.
 */
#include "payment/again/payment_pop_view.h"

#include "analytics/kq_analytics.h"
#include "analytics/parse_handler.h"
#include "analytics/purchase_action.h"
#include "app/core/app_envs.h"
#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "app/net/kq_cloud.h"
#include "checkout/methods/pay_method.h"
#include "orders/order_record.h"
#include "payment/again/client_token.h"
#include "payment/card/apple_pay_handler.h"
#include "payment/paypal/paypal_handler.h"
#include "toolkit/controls/spinner.h"
#include "toolkit/motion/animation.h"
#include "toolkit/screens/navigation_controller.h"
#include "toolkit/text/label.h"
#include "ui/base/alert_utils.h"
#include "ui/style/decoration.h"

namespace {

constexpr double titleHeight = 40;
constexpr double buttonHeight = 50;

// All three reports depend on both settings being 0: with a debug level of 1, for example, nothing
// is sent at all.
void reportPaypalPurchase(const Json& order) {
    if (IContext::debugLevel() != 0 || IContext::getCtx()->ENVS_HOST_BETA_USE != 0) return;
    const QString orderId = order.safeString("orders_id");
    KQAnalytics::repaySuccess(order, "Paypal");
    ParseHandler::saveRepayOrderInfo(orderId, order, "paypal");
    reportPurchaseAction(order["total_usd"].toFloat(), orderId);
}

}  // namespace

PaymentPopView::PaymentPopView(const Json& orderJson)
    : View(QRectF(0, 0, IContext::getCtx()->envs->screenWidth, IContext::getCtx()->envs->screenHeight)),
      orderJson_(orderJson),
      topViewController_(IContext::getCtx()->rootNavController->top()) {
    setZPosition(999999);
    mask_ = addSubview(make<View>(bounds()));
    mask_->setBackground(QColor::fromRgbF(0, 0, 0, 0.3));
    mask_->setAlpha(0);
    mask_->onTap(this, &PaymentPopView::tapMask);

    container_ = addSubview(make<View>(QRectF(0, 0, width(), 60)));
    container_->setCss("white");
    container_->addLineUp();
}

PaymentPopView::~PaymentPopView() = default;

// Callable again after closing. The panel is first put just below the lower edge, so that it
// slides in from there each time. If `token_` is set, the buttons are already drawn or the request
// still runs, and nothing is asked again.
void PaymentPopView::show() {
    if (!topViewController_) return;
    if (!superview()) topViewController_->view()->addSubview(this);
    isShown_ = true;
    container_->setY(height());
    setAlpha(1);
    animate(0.3, [this] {
        container_->setBottom(height());
        mask_->setAlpha(1);
    });
    if (token_) return;

    showChecking();
    token_ = make<ClientToken>(orderJson_.safeString("orders_id"));
    token_->fetch({this, &PaymentPopView::takeToken});
}

void PaymentPopView::showChecking() {
    checkingRow_ = container_->addSubview(make<View>(container_->bounds()));
    const auto info =
        checkingRow_->addLabel({0, 0, width(), 20}, "12,#000000,center,fit", KQLanguage::get("ESTABL.SECURE.CONN"));
    // The text sits 10 right of the middle to make room for the spinner, whose centre is 15 left
    // of the text.
    info->setCenter({width() / 2 + 10, checkingRow_->height() / 2});
    const auto spinner = checkingRow_->addSubview(make<Spinner>());
    spinner->setColor({0x0e, 0x81, 0xff});
    spinner->setCenter({info->x() - 15, info->centerY()});
    spinner->start();
}

// Needs a row to be there. The field is emptied too, since `tapMask()` reads from it whether the
// token is still awaited.
void PaymentPopView::removeChecking() {
    std::exchange(checkingRow_, nullptr)->removeFromSuperview();
}

// On an error the waiting row is left for `tapMask()`, which takes it as the sign to drop the
// token, so the next `show()` asks anew. On success the row goes first, and from then on closing
// keeps token and buttons.
void PaymentPopView::takeToken(const Json& reply) {
    if (!reply.isOK()) {
        AlertUtils::error(reply.errorMsg());
        return tapMask();
    }
    removeChecking();
    drawPayments();
}

void PaymentPopView::drawPayments() {
    const auto title = container_->addSubview(make<View>(QRectF(0, 0, width(), titleHeight)));
    title->addLabel({10, 0, width() - 20, titleHeight}, "b14,#000000", KQLanguage::get("SELECT.YOUR.PAYMENT.METHOD"));
    title->addLine(titleHeight - Decoration::hairline(), 10);
    title->rtlChilds();

    // False when the shop's reply was OK but carried no token; PayPal is then the only button.
    const bool hasToken = token_->exists();
    const bool canApplePay = ApplePayHandler::isCanMakeApplePay();
    // The 40 are the margins and gaps of three buttons, four times 10. At a width of 375 three
    // buttons get 335 / 3 = 111 each and start at 10, 131 and 252; PayPal alone would get 335 but
    // is held to 120.
    const int buttonWidth = std::min(120, int(width() - 40) / (1 + hasToken + canApplePay));
    double x = 10;
    const auto addButton = [&](const QString& identifier, const QString& picture, void (PaymentPopView::*action)()) {
        const auto button = container_->addSubview(make<View>(QRectF(x, titleHeight, buttonWidth, buttonHeight)));
        button->setIdentifier(identifier);
        button->addSubview(make<View>(QRectF(0, 5, buttonWidth, 40)))
            ->setContents(Image::named(picture), ContentMode::Fit);
        // While the panel is on its way out, the payment has been sent or given up.
        button->onTap(this, [this, action] {
            if (isShown_) (this->*action)();
        });
        button->rtlToParent();
        x += buttonWidth + 10;
    };
    addButton("Pay-paypal", "xpaypal", &PaymentPopView::tapPaypal);
    if (hasToken) addButton("Pay-credit", "xcredit", &PaymentPopView::tapCreditCard);
    if (hasToken && canApplePay)
        addButton("Pay-applepay", "ApplePayBTN_40pt__whiteLine_logo_", &PaymentPopView::tapApplePay);

    // 40 + 50 = 90, where the waiting row had 60. The panel grows upwards, as its lower edge stays
    // on that of the screen.
    const double panelHeight = titleHeight + buttonHeight;
    animate(0.1, [&] { container_->setFrame({0, height() - panelHeight, width(), panelHeight}); });
}

// `isShown_` drops at once, which makes the buttons deaf during the half second of sliding out.
void PaymentPopView::tapMask() {
    isShown_ = false;
    const auto slideOut = [this] {
        container_->setY(height());
        mask_->setAlpha(0);
    };
    // The end of the animation looks at `isShown_` again, because `show()` may have been called in
    // the meantime; the panel then stays visible.
    animate(0.5, slideOut, {this, [this] { setAlpha(isShown_ ? 1 : 0); }});
    if (!checkingRow_) return;
    // Still waiting for the token: letting go of it cancels the request through its destructor.
    token_ = nullptr;
    removeChecking();
}

// The part that all three ways to pay have in common. `onPayed` gets the order's id alone, not the
// result the handler delivers, and a failure reloads the order for the next attempt.
Payment PaymentPopView::payment() {
    Payment payment = Payment::ofOrder(orderJson_);
    payment.caller = Payment::Caller::PopUp;
    payment.onNonce = {this, &PaymentPopView::tapMask};
    payment.onPaid = {this, [this, orderId = payment.orderId()] { onPayed({{"orderId", orderId}}); }};
    payment.onFailed = {this, &PaymentPopView::loadOrder};
    return payment;
}

// What she pays next is the order as the shop has it now.
void PaymentPopView::loadOrder() {
    KQCloud::get(OrderRecord::loadPath, {{"orders_id", orderJson_.safeString("orders_id")}},
                 {this, [this](const Json& reply) {
                      // A failed reload keeps the order held so far. Payments already begun are
                      // not touched, as their callbacks hold copies of the order.
                      if (reply.isOK()) orderJson_ = reply.result();
                  }});
}

void PaymentPopView::tapPaypal() {
    Payment paypal = payment();
    paypal.onStart = [order = orderJson_] { KQAnalytics::repayInitiatedCheckout(order, "PayPal"); };
    // Wraps the callback set by `payment()`, which is copied into `tell` before it is replaced.
    // The purchase is reported even if the panel no longer exists, hence the weak reference and
    // the copied order.
    paypal.onPaid = [order = orderJson_, popUp = weak(this), tell = paypal.onPaid](const Json& payResult) {
        reportPaypalPurchase(order);
        if (popUp) popUp->tapMask();
        tell(payResult);
    };
    PaypalHandler::pay(paypal);
}

void PaymentPopView::tapCreditCard() {
    payByCardService(PayMethod::card, "BrainTree Repay");
}

void PaymentPopView::tapApplePay() {
    // Asked again at the tap, since the buttons may have been drawn at an earlier showing of the
    // panel.
    if (!ApplePayHandler::isCanMakeApplePay()) {
        AlertUtils::error(KQLanguage::get("CANT.APPLEPAY"));
        return;
    }
    payByCardService(PayMethod::applePay, "ApplePay");
}

void PaymentPopView::payByCardService(const QString& code, const QString& nameInStatistics) {
    Payment byCard = payment();
    byCard.onStart = [order = orderJson_, nameInStatistics] {
        KQAnalytics::shopcartInitiatedCheckout(order, nameInStatistics);
    };
    // `token_` is set here: the buttons exist only after a token reply, and `tapMask()` drops the
    // token only while the waiting row is there.
    token_->pay(code, byCard);
}
