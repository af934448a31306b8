/*
 * Stands for one charge from before its request until the shop answers. `current` names the newest
 * charge weakly, and whatever is not `current` counts as given up. `send` notes the unseen payment
 * first, then has the shop charge. If the customer leaves in between, she may be led to her orders
 * with a message of doubt, which a later answer withdraws.
 */
#include "payment/pending_charge.h"

#include "checkout/page/order_wishes.h"
#include "checkout/page/place_order_record.h"
#include "payment/payment_in_doubt.h"
#include "platform/core/per_app.h"
#include "toolkit/overlays/progress_overlay.h"
#include "ui/base/kelb_navi_bar.h"
#include "ui/base/kq_ui_handler.h"

namespace {

// Above the sheet from which an order is paid.
constexpr double frontmost = 999999999;

PerApp<Weak<PendingCharge>> current;

}  // namespace

// A payment that is no longer heard does not count, even while its request is still out.
bool PendingCharge::exists() {
    const Ref<PendingCharge> charge = current->ref();
    return charge && charge->payment_.isHeard();
}

Ref<PendingCharge> PendingCharge::over(const Ref<ViewController>& screen, const Payment& payment,
                                       const QString& words) {
    const auto charge = make<PendingCharge>(payment);
    if (!screen) return charge;
    screen->addChild(charge, screen->view());
    charge->view()->setFrame(screen->view()->bounds().adjusted(0, KelbNaviBar::barHeight, 0, 0));
    charge->view()->setZPosition(frontmost);
    KQUIHandler::showHUD(charge->view())->setText(words);
    return charge;
}

PendingCharge::PendingCharge(const Payment& payment) : payment_(payment) {
    *current = weak(this);
}

void PendingCharge::send(const QString& path, const Json& fields, ChangeEnds ends) {
    // This keeps the charge alive until the answer: `current` is weak, and the screen may go
    // before.
    ends.always = [charge = Ref(this)] { charge->end(); };
    ends.isCharge = true;
    // `begin` has noted a doubt. A refusal settles it: in the background `end` stores PAY.FAIL,
    // otherwise it drops the note.
    ends.refused = [payment = payment_, refused = ends.refused](const Json& refusal) {
        if (payment.isHeard()) payment.unseen->end("PAY.FAIL");
        refused(refusal);
    };
    isSent_ = true;
    payment_.unseen->begin();
    KQCloud::change(path, fields, ends);
}

void PendingCharge::send(const QString& path, const Json& fields, const QString& method,
                         const Callback<void(bool)>& onAnswer, const KQCloud::Finish& tell) {
    // The caller hears false for a refusal and for a doubt alike, and before the payment itself is
    // told its end.
    const auto answered = [=, payment = payment_](bool isPaid) {
        payment.logEvent(method, isPaid ? "Success" : "Fail");
        onAnswer(isPaid);
        return payment;
    };
    const auto refuse = [=](const Json& refusal) {
        const Payment payment = answered(false);
        if (payment.isHeard()) tell(refusal);
        payment.fail();
    };
    send(path, fields,
         {.done = [answered](const Json& reply) { answered(true).succeed(reply); },
          .refused = refuse,
          .unknown = [answered] { answered(false).doubt(); }});
}

void PendingCharge::end() {
    // A newer charge may have taken the place since, and must keep it.
    if (current->ref().get() == this) *current = nullptr;
    removeFromParent();
    // Now there is an answer.
    if (wasLeft_) PaymentInDoubt::withdraw();
}

bool PendingCharge::isGivenUp() const {
    return current->ref().get() != this;
}

void PendingCharge::didLeave() {
    if (current->ref().get() != this) return;
    // Clearing `current` makes `isGivenUp` true, by which whoever still prepares the request can
    // tell that it must not go out.
    if (!isSent_) return void(*current = nullptr);
    if (!payment_.isHeard()) return;
    wasLeft_ = true;
    if (payment_.isOfCart()) OrderWishes::endFor({payment_.record});
    PaymentInDoubt::showOrders({payment_.unseen});
}
