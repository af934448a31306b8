#include "payment/payment_in_doubt.h"

#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "app/core/notify.h"
#include "cart/cart_requests.h"
#include "payment/pending_charge.h"
#include "platform/core/per_app.h"
#include "platform/core/visit.h"
#include "platform/queues/main_queue.h"
#include "routing/route_handler.h"
#include "toolkit/overlays/alert.h"
#include "toolkit/screens/navigation_controller.h"
#include "user/kq_user.h"
#include "user/session_renewal.h"

namespace {

struct Doubt {
    Weak<Alert> told;
    QList<Ref<UnseenPayment>> toldOf;
    // Of her cart.
    Weak<Visit> ofCart;
};
PerApp<Doubt> doubt;

}  // namespace

void PaymentInDoubt::tell(const QList<Ref<UnseenPayment>>& payments, const QString& textKey) {
    // The shop may not have answered before, or not have made the account yet.
    SessionRenewal::lookForAccount();
    // While she reads it, the payment may arrive.
    const auto lookAgain = [] {
        for (const Ref<UnseenPayment>& payment : std::exchange(doubt->toldOf, {})) payment->forget();
        Notifications::post(Notify::orderListReload);
        CartRequests::askForCount();
    };
    doubt->toldOf.append(payments);
    if (!isTold()) doubt->told = Alert::show("", KQLanguage::get(textKey), KQLanguage::get("OK"), {}, lookAgain);
    Notifications::post(Notify::orderListReload);
}

bool PaymentInDoubt::isTold() {
    return doubt->told && doubt->told->isOpen();
}

void PaymentInDoubt::withdraw() {
    if (isTold()) doubt->told->close();
}

bool PaymentInDoubt::isCartInDoubt() {
    return isTold() || doubt->ofCart || PendingCharge::exists();
}

void PaymentInDoubt::beginForCart() {
    doubt->ofCart = Visit::now();
}

void PaymentInDoubt::endForCart() {
    if (!isTold()) doubt->ofCart = nullptr;
}

void PaymentInDoubt::showOrders(const QList<Ref<UnseenPayment>>& payments) {
    tell(payments);
    // The screen of the payment may be about to close.
    MainQueue::post([stack = IContext::getCtx()->rootNavController] {
        SessionRenewal::afterwards([stack, seen = Weak<ViewController>(stack->top())] {
            // Meanwhile she has gone on, or the shop has made a guest no account.
            if (stack->top() != seen.ref() || !IContext::getCtx()->user->isLogined) return;
            // There she sees for herself, so the checkout below need not lead her here again.
            doubt->ofCart = nullptr;
            RouteHandler::goOrders();
        });
    });
}
