/*
 * Keeps the payments whose end the customer may not have seen, in memory and as a list in the user
 * defaults. `begin` enters a payment, `end` settles its text or drops it, and `forget` takes it
 * out. What the run before has left is also set aside, for `tell` to announce once.
 */
#include "payment/unseen_payment.h"

#include "app/core/i_context.h"
#include "payment/payment_in_doubt.h"
#include "platform/core/notifications.h"
#include "platform/core/per_app.h"
#include "platform/device/application.h"
#include "platform/store/user_defaults.h"
#include "user/kq_user.h"
#include "user/user_keys.h"

namespace {

using Payments = QList<Ref<UnseenPayment>>;

Payments kept() {
    const Json stored = UserDefaults::get(UserKey::unseenPayment);
    Payments payments;
    // The former version kept a single one.
    for (const Json& each : stored.isDict() ? Json::list({stored}) : stored) {
        payments.append(make<UnseenPayment>());
        payments.last()->customer = each.safeString("customer");
        payments.last()->textKey = each.safeString("text");
    }
    return payments;
}

struct Notes : Counted {
    Notes() {
        Notifications::observe(Application::willEnterForeground, this, [this] {
            // The loop runs over a copy, since `forget` removes entries from `all`.
            for (const Ref<UnseenPayment>& payment : Payments(all))
                if (payment->hasEnded) payment->forget();
        });
    }

    void keep() const {
        Json list = Json::list();
        for (const Ref<UnseenPayment>& each : all) list.append({{"customer", each->customer}, {"text", each->textKey}});
        all.isEmpty() ? UserDefaults::remove(UserKey::unseenPayment) : UserDefaults::set(UserKey::unseenPayment, list);
    }

    Payments all = kept();
    // Has to be declared after `all`, from which it is filled. Both hold the same objects, so
    // `forget` finds in `all` what `tell` takes from here.
    Payments ofLastRun = all;
};
struct Run {
    const Ref<Notes> notes = make<Notes>();
};
PerApp<Run> run;

bool isHers(const Ref<UnseenPayment>& payment) {
    return payment->customer.isEmpty() || payment->customer == UserDefaults::get(UserKey::lastCustomer).toText();
}

}  // namespace

void UnseenPayment::begin() {
    customer = IContext::getCtx()->user->ownId();
    textKey = inDoubt;
    hasEnded = false;
    // A payment may begin again after a refusal, and still has one entry.
    if (!run->notes->all.contains(Ref(this))) run->notes->all.append(this);
    run->notes->keep();
    UserDefaults::sync();
}

void UnseenPayment::end(const QString& howKey) {
    if (!run->notes->all.contains(Ref(this))) return;
    if (Application::state() != Application::State::Background) return forget();
    // The payment's page may go on after the shop has said how.
    if (std::exchange(hasEnded, true) && howKey == inDoubt) return;
    // After PAY.FAIL a plain `end()` has returned above, so that text stays. The other way round,
    // PAY.FAIL replaces the doubt.
    textKey = howKey;
    run->notes->keep();
}

void UnseenPayment::forget() {
    if (run->notes->all.removeOne(Ref(this))) run->notes->keep();
}

void UnseenPayment::tell() {
    Payments hers;
    // Hers stay on the disk until the message has been read, so an app that ends before tells them
    // again.
    for (const Ref<UnseenPayment>& payment : std::exchange(run->notes->ofLastRun, {}))
        isHers(payment) ? hers.append(payment) : payment->forget();
    if (hers.isEmpty()) return;
    // One message speaks for them all: a single doubt outweighs any known end, otherwise the last
    // one's text is taken.
    const bool isInDoubt = std::ranges::count(hers, inDoubt, &UnseenPayment::textKey) > 0;
    PaymentInDoubt::tell(hers, isInDoubt ? inDoubt : hers.last()->textKey);
}
