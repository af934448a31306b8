/*
 * Runs the payment sheet in two modes. For a cart, the bar with amount and CHECKOUT is drawn once
 * the token question is settled; for an order, the sheet has no visible bar and waits below the
 * screen for `showRepay()`. Both modes meet in `tapCheckout()`, which builds the rows at the first
 * call and afterwards only toggles them through `showPaymentSelector()`. A chosen row closes the
 * sheet and hands over to `flows_`. The list of methods must be final before the rows are built,
 * as they are not built again.
 */
#include "payment/again/payment_view.h"

#include "app/core/app_envs.h"
#include "app/core/crash_handler.h"
#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "checkout/methods/pay_method.h"
#include "checkout/page/place_order_record.h"
#include "orders/order_record.h"
#include "payment/again/client_token.h"
#include "payment/again/sheet_method.h"
#include "payment/again/sheet_rows.h"
#include "payment/card/apple_pay_handler.h"
#include "toolkit/motion/animation.h"
#include "toolkit/overlays/progress_overlay.h"
#include "toolkit/text/label.h"
#include "ui/base/alert_utils.h"
#include "ui/base/kq_ui_handler.h"

namespace {

constexpr double barHeight = 60;

const AppEnvs& envs() {
    return *IContext::getCtx()->envs;
}

void slide(const Ref<View>& view, QRectF frame) {
    basic(view, "frame", Animated::Frame, frame);
}

void fade(const Ref<View>& view, bool isShown) {
    basic(view, "alpha", Animated::Alpha, isShown ? 1.0 : 0.0);
}

}  // namespace

// If the cart lists a card method and the user has no token yet, nothing is drawn until the
// request is answered, well or badly, and the bar then slides in. In all other cases it stands in
// place at once.
Ref<PaymentView> PaymentView::withCartJson(const Json& cartJson, const Weak<PaymentViewDelegate>& delegate) {
    const auto sheet = make<PaymentView>(SheetFlows{.record = cartJson, .delegate = delegate});
    if (sheet->offersCardService() && !sheet->token_->exists())
        sheet->token_->fetch({sheet, [sheet = sheet.get()] { sheet->drawShopcartUI(true); }});
    else
        sheet->drawShopcartUI(false);
    return sheet;
}

Ref<PaymentView> PaymentView::withOrderJson(const Json& orderJson, const Weak<PaymentViewDelegate>& delegate) {
    const auto sheet = make<PaymentView>(SheetFlows{.record = orderJson, .isOrderMode = true, .delegate = delegate});
    // Ready means that the first `showRepay()` needs no request. A list with only PayPal is ready;
    // an empty list, or one with a card method, is not.
    sheet->isListReady_ = !sheet->paymentMethods_.isEmpty() && !sheet->offersCardService();
    sheet->drawAmount(OrderRecord{orderJson}.total(), sheet->width());
    return sheet;
}

bool PaymentView::isCanMakeApplePay() {
    return ApplePayHandler::isCanMakeApplePay();
}

// The frame begins at the lower edge of the screen, so the sheet is out of sight at first. Without
// a delegate it gets no superview, and `tapCheckout()` then does nothing.
PaymentView::PaymentView(const SheetFlows& flows)
    : View(QRectF(0, envs().screenHeight, envs().screenWidth, flows.isOrderMode ? 0 : barHeight)),
      flows_(flows),
      token_(flows.isOrderMode ? make<ClientToken>(flows.record.safeString("orders_id")) : make<ClientToken>()) {
    paymentMethods_ = flows.record["payment_method"].toTexts();
    setBackground(Qt::white);
    setZPosition(99999999);
    addLineUp();
    if (const Ref<View> host = hostView()) host->addSubview(this);
}

PaymentView::~PaymentView() = default;

// The mask is a sibling of the sheet, not a child, and would stay over the screen if it were not
// removed here.
void PaymentView::didMoveToSuperview() {
    if (!superview() && maskView_) maskView_->removeFromSuperview();
}

Ref<View> PaymentView::hostView() const {
    return flows_.delegate ? flows_.delegate->getPaymentControllerView() : nullptr;
}

bool PaymentView::offersCardService() const {
    return std::ranges::any_of(paymentMethods_, PayMethod::usesCardService);
}

void PaymentView::initPayments() {
    CrashHandler::log("Init Payment");
    paymentMethods_.removeDuplicates();
    // Must run after the token reply, because card methods stay only with a token, and Apple Pay
    // only if the device can pay as well. Others need an entry in `SheetMethod::all()` whose code
    // is also its gate code: "webmoney" stays, while "ocean_webmoney" and codes not in the table
    // go.
    paymentMethods_.removeIf([this](const QString& code) {
        if (PayMethod::usesCardService(code))
            return !token_->exists() || (code == PayMethod::applePay && !isCanMakeApplePay());
        const auto method = std::ranges::find(SheetMethod::all(), code, &SheetMethod::code);
        return method == SheetMethod::all().end() || method->isSecondSupplier();
    });
    IContext::debugLog("Payment methods: " + paymentMethods_.join(u','));
}

// Calls during a running request are ignored. `isListReady_` is set before the answer comes, so
// after a failed request the next call opens the rows with the list there is, which is PayPal
// alone for an order without its own.
void PaymentView::showRepay() {
    if (token_->isFetching()) return;
    if (std::exchange(isListReady_, true)) return tapCheckout();

    // Noted before PayPal is filled in, or the reply could not tell a list that came with the
    // order from this default.
    const bool hasOwnList = !paymentMethods_.isEmpty();
    if (!hasOwnList) paymentMethods_ = QStringList{PayMethod::paypal};
    token_->fetch({this, [this, hasOwnList](const Json& reply) { takeOrderToken(reply, hasOwnList); }},
                  KQUIHandler::showHUDFullScreen());
}

void PaymentView::takeOrderToken(const Json& reply, bool hasOwnList) {
    if (!reply.isOK()) {
        AlertUtils::error(reply.errorMsg());
        return;
    }
    // Only the default list is extended and filtered; without a token `initPayments()` takes both
    // added methods out again. A list that came with the order is left as it is.
    if (!hasOwnList) {
        paymentMethods_ << PayMethod::card << PayMethod::applePay;
        initPayments();
    }
    tapCheckout();
}

void PaymentView::tapCheckout() {
    // There is no amount label while a cart still waits for its token, and no superview after the
    // sheet has been closed.
    if (!lbAmount_ || !superview()) return;
    if (!paymentContainer_) drawPayments();
    showPaymentSelector(!isShow_);
}

void PaymentView::drawAmount(const QString& text, double labelWidth) {
    lbAmount_ = addLabel({0, 0, labelWidth, barHeight}, "b18,#fd5200,center", text);
    lbAmount_->setIdentifier("PaymentAmount");
}

void PaymentView::drawShopcartUI(bool slidesIn) {
    initPayments();
    CrashHandler::log("Draw Shopcart UI");
    // At a width of 375 the amount takes 187 and the button runs from 187 to 364. The cancel label
    // lies over the button's side, transparent until the rows open.
    const double half = std::floor(width() / 2);
    drawAmount(PlaceOrderRecord{flows_.record}.cartAmount(), half);

    btnCheckoutView_ = addSubview(make<View>(QRectF(half, 10, half - 10, 40)));
    btnCheckoutView_->setCss("4,#feb65b");
    btnCheckoutView_->setIdentifier("PaymentCheckout");
    btnCheckoutView_->addLabel(btnCheckoutView_->bounds(), "b18,white,center", KQLanguage::get("CHECKOUT"))
        ->autoBoldFontSize();
    btnCheckoutView_->onTap(this, &PaymentView::tapCheckout);

    lbCancel_ = addLabel({width() - 100, 0, 85, barHeight}, "14,#0e81ff,right", KQLanguage::get("CANCEL"));
    lbCancel_->setAlpha(0);
    lbCancel_->onTap(this, [this] { showPaymentSelector(false); });

    const QRectF resting(0, envs().screenHeight - barHeight, width(), barHeight);
    slidesIn ? slide(this, resting) : setFrame(resting);
}

void PaymentView::drawPayments() {
    const QRectF room(0, barHeight, width(), envs().screenHeightNoNavBar - barHeight);
    paymentContainer_ = addSubview(make<SheetRows>(room, paymentMethods_, flows_.record["payment_tips"]));
    paymentContainer_->onChoose = {this, &PaymentView::choose};
    setHeight(paymentContainer_->bottom());

    // The mask goes into the host's view to cover the whole screen. Its z position is below that
    // of the sheet, so the rows stay bright and can be tapped.
    maskView_ = superview()->addSubview(make<View>(QRectF(0, 0, width(), envs().screenHeight)));
    maskView_->setBackground(QColor::fromRgbF(0, 0, 0, 0.4));
    maskView_->setAlpha(0);
    maskView_->setZPosition(9999999);
    maskView_->onTap(this, [this] { showPaymentSelector(false); });
    superview()->bringToFront(this);
}

void PaymentView::showPaymentSelector(bool isShown) {
    isShow_ = isShown;
    // How much of the sheet stands above the lower edge. With a screen height of 800 and rows that
    // end at 360, the sheet's top is at 440 when open; closed, it is at 740 for a cart, whose bar
    // remains, and at 800 for an order.
    const double inSight = isShown ? paymentContainer_->bottom() : flows_.isOrderMode ? 0 : barHeight;
    slide(this, {0, envs().screenHeight - inSight, width(), paymentContainer_->bottom()});
    fade(maskView_, isShown);
    // An order's sheet has neither cancel label nor checkout button.
    if (flows_.isOrderMode) return;

    fade(lbCancel_, isShown);
    fade(btnCheckoutView_, !isShown);
    // The amount spreads over the full width while the button fades, and returns to its half on
    // closing.
    slide(lbAmount_, {0, 0, isShown ? width() : std::floor(width() / 2), barHeight});
}

void PaymentView::choose(const SheetMethod& method) {
    // The second of two quick taps meets the rows on their way down.
    if (!isShow_) return;
    showPaymentSelector(false);
    flows_.start(method, *token_);
}
