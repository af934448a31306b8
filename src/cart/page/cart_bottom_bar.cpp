/*
 * Shows a tick for all lines, the total and the checkout button, and sets all three from the
 * latest cart whenever its state is announced. A checkout is a chain of steps: wait until the
 * changes have settled, ask for the order, make sure that nothing changed meanwhile, check the
 * session where the reply gives cause to, and open the order page. When the cart or the session
 * has changed on the way, the chain starts again from the wait. The spin on the button runs
 * throughout, so each way out has to remove it.
 */
#include "cart/page/cart_bottom_bar.h"

#include "app/core/app_envs.h"
#include "app/core/crash_handler.h"
#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "app/core/notify.h"
#include "cart/cart_look.h"
#include "cart/cart_requests.h"
#include "cart/line/checkbox_view.h"
#include "checkout/page/place_order_view_controller.h"
#include "payment/payment_in_doubt.h"
#include "toolkit/screens/navigation_controller.h"
#include "toolkit/text/label.h"
#include "toolkit/view/reading_direction.h"
#include "ui/base/alert_utils.h"
#include "ui/base/closing.h"
#include "ui/style/shrunk_to_fit.h"
#include "user/kq_user.h"
#include "user/session_renewal.h"

namespace {

using Finding = SessionRenewal::Finding;

constexpr double barHeight = 55;
constexpr double tickWidth = 40;
constexpr double gap = 8;

void reportFailure(const Json& reply, const QString& domain, const QString& message) {
    CrashHandler::log(reply.serialize());
    CrashHandler::logNotFatalError(domain, message);
}

}  // namespace

CartBottomBar::CartBottomBar(const CartJson& cart) {
    const AppEnvs& envs = *IContext::getCtx()->envs;
    setFrame(QRectF(0, envs.screenHeightNoNavBar - barHeight, envs.screenWidth, barHeight));
    setIdentifier("CartBar");
    setBackground(Qt::white);
    addLineUp();

    checkAll_ = addSubview(make<CheckboxView>(QRectF(0, 1, tickWidth, barHeight)));
    checkAll_->setIdentifier("CartSelectAll");
    checkAll_->onChange = {this, &CartBottomBar::onChangeSelectedState};
    selectAll_ = addLabel({tickWidth, 0, 0, barHeight}, "14,#soft,fitWidth", KQLanguage::get("SELECT.ALL"));
    selectAll_->onTap(this, &CartBottomBar::tapSelectAllLabel);
    // Kept from the long text, because the label may later show the short one; measuring that
    // would make a tight bar look roomy.
    selectAllWidth_ = selectAll_->width();
    total_ = addLabel({}, "16,#ff7200");
    total_->setIdentifier("CartTotal");
    addCheckoutButton();
    rtlChilds();

    // This comes after the children are mirrored, since it places the label and the total in
    // reading direction by itself and they would otherwise be turned twice.
    onCartProds(cart);
    Notifications::observe(Notify::cartProdsState, this, &CartBottomBar::onNotifyCartState);
}

void CartBottomBar::addCheckoutButton() {
    constexpr double widestOnSmallPhone = 120;
    checkout_ = addLabel({0, 0, 0, barHeight}, "18,#ffffff,#ff7200,fitWidth40,center", KQLanguage::get("CHECKOUT"));
    checkout_->setIdentifier("CartCheckout");
    // On a small phone a button 150 wide is cut to 120 and its text goes on two lines. Its right
    // edge is set afterwards, once the width is final.
    if (!IContext::getCtx()->envs->isIPhoneBig && checkout_->width() > widestOnSmallPhone) {
        checkout_->setWidth(widestOnSmallPhone);
        checkout_->setLines(2);
        checkout_->fitWidth(5);
    }
    checkout_->setRight(width());
    checkout_->onTap(this, &CartBottomBar::tapCheckout);
}

void CartBottomBar::onNotifyCartState(const Json& reply) {
    // A result of another kind is logged, and the bar keeps showing the cart it had.
    if (reply["result"].isDict()) return onCartProds({reply["result"]});
    reportFailure(reply["result"], "Cart", "onNotifyCartState Not Json format");
}

void CartBottomBar::onCartProds(const CartJson& cart) {
    cart_ = cart;
    checkAll_->setOn(cart.kq_cart_items_is_all_selected());
    updateTotalPrice();
    updateCheckoutTitle();
}

// A long total first shortens the text beside the tick, and then shrinks.
void CartBottomBar::updateTotalPrice() {
    const QString total = cart_.kq_cart_total_price();
    const double right = width() - checkout_->width() - 10;
    // With a bar 375 wide and a button of 110, right is 255. A total 100 wide then starts at 155;
    // a long text of 120 needs 40 + 120 + 8 = 168, so the short one is used, while one of 80 needs
    // 128 and stays.
    const bool isTight = right - textSize(total, Font(16)).width() < tickWidth + selectAllWidth_ + gap;
    selectAll_->setText(KQLanguage::get(isTight ? "ALL" : "SELECT.ALL"));
    const double left = tickWidth + textSize(selectAll_->text(), selectAll_->font()).width();
    placeInReadingDirection(*selectAll_, {tickWidth, 0, left - tickWidth, barHeight});

    total_->setText(total);
    // The room is worked out from the text chosen above: if that ends at 65, the total gets 255 -
    // 65 - 8 = 182 before it has to shrink.
    total_->setFont(shrunkToFit(Font(16), total, right - left - gap));
    const double totalWidth = textSize(total, total_->font()).width();
    placeInReadingDirection(*total_, {right - totalWidth, 0, totalWidth, barHeight});
    total_->setAlpha(cart_.hasTotal() ? 1 : 0);
}

void CartBottomBar::updateCheckoutTitle() {
    const int selected = int(cart_.kq_all_cart_ids_selected().size());
    const QString count = selected > 0 ? format("(%i)", selected) : "";
    const QString word = KQLanguage::get("CHECKOUT");
    checkout_->setText(isRTL() ? count + word : word + count);
    // A button on two lines keeps its font, as this measures the title as a single line.
    if (checkout_->lines() == 1) checkout_->setFont(shrunkToFit(Font(18), checkout_->text(), checkout_->width() - 8));
}

void CartBottomBar::tapSelectAllLabel() {
    // While a request is running the label does nothing, so a second one cannot start from here.
    if (!checkAll_->isHasRunningSpin()) checkAll_->setOnThenFireCallback();
}

void CartBottomBar::onChangeSelectedState(bool on) {
    CartLook::log(on ? "Select_All" : "Select_All_Clear");
    const QStringList ids = cart_.kq_all_cart_ids();
    // With no lines there is nothing to ask the shop: a tick just set is taken back, and a cleared
    // one can stay.
    if (ids.isEmpty()) {
        if (on) checkAll_->resetToPreviouse();
        return;
    }
    checkAll_->addSpinWithMaskWhite();
    CartRequests::selectAll(ids, on, {this, [this] {
                                          checkAll_->removeSpin();
                                          // The tick is set from the cart and not from what was
                                          // tapped, so it falls back when the selection did not
                                          // come about.
                                          checkAll_->setOn(cart_.kq_cart_items_is_all_selected());
                                      }});
}

void CartBottomBar::tapCheckout() {
    CartLook::log("Checkout_Taped");
    checkout_->addWhiteSpinWithMask(CartLook::orange);
    CartRequests::whenSettled({this, &CartBottomBar::doCheckout});
}

// An order that was worked out before a further change would show another amount than the cart.
void CartBottomBar::doCheckout() {
    // Tested only after the wait, because the changes waited for may have altered the selection.
    if (cart_.kq_all_cart_ids_selected().isEmpty()) return failCheckout(KQLanguage::get("CART.NEED.SELECT.PRODS"));
    KQCloud::load(CartRequests::checkoutPath, Json::dict(),
                  {this, [this, changes = CartRequests::changesSeen()](const Json& reply) {
                       // The count was noted when the request went out. If it differs now, the
                       // reply is dropped unread, even a refusal, and the checkout begins anew.
                       if (changes == CartRequests::changesSeen()) return takeCheckoutReply(reply);
                       CartRequests::whenSettled({this, &CartBottomBar::doCheckout});
                   }});
}

void CartBottomBar::takeCheckoutReply(const Json& reply) {
    if (!reply.isOK()) {
        reportFailure(reply, "Checkout", "Cart checkout fail");
        return failCheckout(reply.errorMsg());
    }
    if (!reply.result().isDict()) return takeEmptyOrder(reply);
    PaymentInDoubt::endForCart();
    const bool isGuest = !IContext::getCtx()->user->isLogined;
    // A guest's order, or one with an address, is opened at once. An order without an address for
    // a signed-in customer is the doubtful case that needs the session check.
    if (isGuest || PlaceOrderRecord{reply.result()}.address().isDict()) return openOrder(reply.result());
    // The shop may have ended her session: this would be a guest's order, and become that of whoever pays.
    const auto take = [this, order = reply.result(), changes = CartRequests::changesSeen()](Finding finding) {
        if (finding == Finding::Unanswered) return failCheckout(KQCloud::errorHttpJson().errorMsg());
        if (finding == Finding::Renewed || changes != CartRequests::changesSeen())
            return CartRequests::whenSettled({this, &CartBottomBar::doCheckout});
        finding == Finding::Ended ? checkout_->removeSpin() : openOrder(order);
    };
    SessionRenewal::check({this, take});
}

void CartBottomBar::openOrder(const Json& order) {
    // The spin goes even when the order is not opened, so the button can be used on return.
    checkout_->removeSpin();
    // She has gone on, and this order would lack what she changes there.
    if (!isBare(controller())) return;
    CartLook::log("Checkout_Success");
    IContext::getCtx()->rootNavController->push(make<PlaceOrderViewController>(order));
}

void CartBottomBar::takeEmptyOrder(const Json& reply) {
    const auto take = [this, reply](Finding finding) {
        if (finding == Finding::Unanswered) return failCheckout(KQCloud::errorHttpJson().errorMsg());
        // With a renewed session the shop may well know the cart again, so the checkout is tried
        // once more before anything is reported.
        if (finding == Finding::Renewed) return CartRequests::whenSettled({this, &CartBottomBar::doCheckout});
        reportFailure(reply, "Checkout", "Cart data is empty");
        // The ticked lines that are shown are not those of the shop: they may have been paid.
        Notifications::post(Notify::cartProdsReload);
        if (finding == Finding::Ended) return checkout_->removeSpin();
        // With no payment in doubt, an empty order just means that nothing is selected. Otherwise
        // the customer is led to the orders, or only told if another screen lies over this one.
        if (!PaymentInDoubt::isCartInDoubt()) return failCheckout(KQLanguage::get("CART.NEED.SELECT.PRODS"));
        checkout_->removeSpin();
        isBare(controller()) ? PaymentInDoubt::showOrders() : PaymentInDoubt::tell();
    };
    SessionRenewal::check({this, take});
}

void CartBottomBar::failCheckout(const QString& message) {
    checkout_->removeSpin();
    CartLook::log("Checkout_Fail");
    AlertUtils::alert(message);
}
