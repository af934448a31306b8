#include "payment/payment_in_doubt.h"

#include "app/core/kq_language.h"
#include "platform/core/per_app.h"
#include "routing/route_handler.h"
#include "toolkit/overlays/alert.h"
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
    SessionRenewal::afterwards([] {
        constexpr auto orderList = "MyOrdersViewController";
        if (!RouteHandler::backHasViewController(orderList)) RouteHandler::loginThenGo(orderList);
        tell();
    });
}
