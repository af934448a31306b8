/*
 * Remembers the form last presented, but only weakly, so that anyone can ask whether it still
 * stands, or dismiss it, without holding it.
 */
#include "payment/payment_form.h"

#include "app/core/i_context.h"
#include "platform/core/per_app.h"
#include "toolkit/screens/navigation_controller.h"

namespace {

PerApp<Weak<ViewController>> latest;

}  // namespace

void PaymentForm::present(const Ref<ViewController>& form) {
    *latest = form;
    IContext::getCtx()->rootNavController->present(form);
}

bool PaymentForm::isOpen() {
    return *latest && (*latest)->presenter();
}

void PaymentForm::close() {
    if (isOpen()) (*latest)->presenter()->dismiss(false);
}
