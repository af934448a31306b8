#include "payment/payment_in_doubt.h"

#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "platform/core/per_app.h"
#include "routing/route_handler.h"
#include "toolkit/overlays/alert.h"
#include "toolkit/screens/navigation_controller.h"
#include "user/session_renewal.h"

namespace {

PerApp<Weak<Alert>> told;

}  // namespace

void PaymentInDoubt::tell() {
    if (!isTold()) *told = Alert::show("", KQLanguage::get("PAY.IN.DOUBT"), KQLanguage::get("OK"));
}

bool PaymentInDoubt::isTold() {
    return *told && (*told)->isOpen();
}

void PaymentInDoubt::showOrders() {
    tell();
    // The shop may not have answered before, or not have made the account yet.
    SessionRenewal::lookForAccount();
    const Ref<NavigationController> stack = IContext::getCtx()->rootNavController;
    SessionRenewal::afterwards([stack, seen = Weak<ViewController>(stack->top())] {
        // Meanwhile she has gone on.
        if (stack->top() != seen.ref()) return;
        constexpr auto orderList = "MyOrdersViewController";
        if (!RouteHandler::backHasViewController(orderList)) RouteHandler::loginThenGo(orderList);
    });
}
