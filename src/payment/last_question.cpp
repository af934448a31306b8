#include "payment/last_question.h"

#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "app/net/assumed.h"
#include "app/net/shop_change.h"
#include "app/util/text_util.h"
#include "cart/cart_requests.h"
#include "cart/older/cart_group.h"
#include "checkout/page/order_wishes.h"
#include "checkout/page/place_order_record.h"
#include "orders/order_record.h"
#include "platform/core/per_app.h"
#include "toolkit/overlays/progress_overlay.h"
#include "toolkit/screens/view_controller.h"
#include "ui/base/alert_utils.h"
#include "ui/base/errands.h"
#include "ui/base/kq_ui_handler.h"
#include "user/kq_user.h"
#include "user/session_renewal.h"

namespace {

PerApp<Weak<LastQuestion>> current;

}  // namespace

bool LastQuestion::isOpen() {
    return *current && (*current)->payment_.isOpenerThere();
}

LastQuestion::LastQuestion(const Payment& payment, const Callback<>& charge, const Callback<>& refuse)
    : payment_(payment),
      charge_(charge),
      refuse_(refuse),
      spinner_(KQUIHandler::showHUDFullScreen(payment.opener.ref())) {
    *current = weak(this);
}

// An order belongs to one account, and so does an address. A guest gets the account to which her order went.
void LastQuestion::ask() {
    const bool tellsAccount =
        payment_.isOrderRecord || !payment_.isOfCustomer || PlaceOrderRecord{payment_.record}.address().isDict();
    // A change or a login on its way could make another order of the one that is confirmed.
    afterChanges([question = Ref(this), tellsAccount] {
        if (!tellsAccount) return question->askForAccount();
        SessionRenewal::afterwards([question] { question->askForOrder(); });
    });
}

void LastQuestion::askForAccount() {
    // The shop may have taken a guest's login late, after it had called her one.
    if (!payment_.isOfCustomer)
        return SessionRenewal::lookForAccount([question = Ref(this)] { question->askForOrder(); });
    SessionRenewal::check([question = Ref(this)](SessionRenewal::Finding finding) {
        if (finding == SessionRenewal::Finding::Unanswered) return question->endUnanswered(KQCloud::errorHttpJson());
        if (finding == SessionRenewal::Finding::Ended) return question->endUnanswered({});
        const KQUser& user = *IContext::getCtx()->user;
        const bool isHers = user.isLogined && user.userId.get() == question->payment_.customerId;
        if (!isHers) return question->endChanged({question->payment_.record});
        question->payment_.isReserved ? question->endAsSeen() : question->askForOrder();
    });
}

void LastQuestion::askForOrder() {
    // Taken before the wait: of what she changes during that, nobody knows whether it has reached the shop.
    changesBefore_ = changeCount();
    afterChanges([question = Ref(this)] {
        const Payment& payment = question->payment_;
        const auto take = [question](const Json& reply) { question->takeOrder(reply); };
        if (payment.isOrderRecord)
            KQCloud::get(OrderRecord::loadPath, {{"orders_id", payment.orderId()}}, take);
        else
            KQCloud::get(payment.caller == Payment::Caller::Sheet ? CartGroup::loadPath : CartRequests::checkoutPath,
                         take);
    });
}

void LastQuestion::takeOrder(const Json& reply) {
    // The one-page cart may stand beside an empty result.
    const Json order = CartGroup{reply}.json();
    // From her wishes she may have put something into the cart meanwhile.
    const bool isOfNow = changesBefore_ == changeCount();
    if (reply.isOK() && isOfNow && isAsSeen(order)) return endAsSeen();
    // An answer can be lost, and the shop may have ended her session and have answered as to a guest.
    if (!std::exchange(isSecondTime_, true)) return askForAccount();
    reply.isOK() ? endChanged({order}) : endUnanswered(reply);
}

bool LastQuestion::isTotalShown(const Json& order) const {
    // A snap-up has its price on the product's page.
    if (payment_.isReserved) return true;
    return TextUtil::isNotEmpty(payment_.isOrderRecord ? OrderRecord{order}.total()
                                                       : PlaceOrderRecord{order}.cartAmount());
}

bool LastQuestion::isAsSeen(const Json& order) const {
    if (!isTotalShown(order)) return false;
    if (!payment_.isOrderRecord)
        return PlaceOrderRecord{order}.agreement() == PlaceOrderRecord{payment_.record}.agreement();
    return OrderRecord{order}.mayRepay() && OrderRecord{order}.agreement() == OrderRecord{payment_.record}.agreement();
}

void LastQuestion::end() {
    if (current->ref().get() == this) *current = nullptr;
    spinner_->hide();
}

void LastQuestion::endAsSeen() {
    end();
    if (!payment_.isOpenerThere()) return refuse_();
    payment_.onStart();
    charge_();
}

void LastQuestion::endUnanswered(const Json& failure) {
    end();
    refuse_();
    if (payment_.isOpenerThere()) tellRefusal(failure);
}

void LastQuestion::endChanged(const PlaceOrderRecord& order) {
    end();
    refuse_();
    if (!payment_.isOpenerThere()) return;
    // Of an order that has come back empty the opener says why.
    if (!order.isNothingToPay()) tellChanged(order);
    payment_.fail();
}

void LastQuestion::tellChanged(const PlaceOrderRecord& order) const {
    // Looking at it again would not help. Where its lines have gone, so has the total.
    const bool hasLines = payment_.isOrderRecord || !order.splitOrders().isEmpty();
    if (hasLines && !isTotalShown(order.json)) return AlertUtils::alert(KQLanguage::get("PAY.ORDER.UNKNOWN"));
    // Her wishes are for the place-order page.
    const bool isOfPage = payment_.isOfCart() && payment_.caller == Payment::Caller::Page;
    OrderWishes::tellChanged(isOfPage ? order : PlaceOrderRecord{});
}
