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

// An end that came in the background she sees as soon as she is back.
struct Return : Counted {
    Return() {
        Notifications::observe(Application::willEnterForeground, this, [this] {
            if (hasEnded) UnseenPayment::forget();
        });
    }

    bool hasEnded = false;
};
struct Run {
    const Ref<Return> back = make<Return>();
};
PerApp<Run> run;

Json kept() {
    return UserDefaults::get(UserKey::unseenPayment);
}

}  // namespace

void UnseenPayment::begin() {
    const KQUser& user = *IContext::getCtx()->user;
    run->back->hasEnded = false;
    UserDefaults::set(UserKey::unseenPayment,
                      Json{{"customer", user.isLogined ? user.userId.get() : QString()}, {"text", inDoubt}});
}

void UnseenPayment::end(const QString& textKey) {
    if (!kept().isDict()) return;
    if (Application::state() != Application::State::Background) return forget();
    // The payment's page may go on after the shop has said how.
    if (std::exchange(run->back->hasEnded, true) && textKey == inDoubt) return;
    UserDefaults::set(UserKey::unseenPayment, kept().set("text", textKey));
}

void UnseenPayment::forget() {
    run->back->hasEnded = false;
    if (kept().isDict()) UserDefaults::remove(UserKey::unseenPayment);
}

void UnseenPayment::tell() {
    if (!kept().isDict()) return;
    const QString customer = kept().safeString("customer");
    const bool isHers = customer.isEmpty() || customer == UserDefaults::get(UserKey::lastCustomer).toText();
    isHers ? PaymentInDoubt::tell(kept().safeString("text")) : forget();
}
