/*
 * Gets a Brazilian card payment from the shop and hands its data to a page, either a new one or
 * the one already open. pay and renew both wait for payment.confirm and then call start, which
 * sends the checkout request. Its answer leads to fetchData, whose second request brings the
 * amount and the page's data. A PendingCharge lasts from the first request until either outcome
 * ends it.
 */
#include "payment/brazil/brazil_handler.h"

#include "app/net/shop_change.h"
#include "payment/brazil/brazil_pay_view_controller.h"
#include "payment/payment_form.h"
#include "payment/pending_charge.h"
#include "platform/core/per_app.h"
#include "toolkit/overlays/progress_overlay.h"
#include "ui/base/errands.h"
#include "ui/base/kq_navigation_controller.h"
#include "ui/base/kq_ui_handler.h"

namespace {

// Held weakly, so that remembering the page does not keep it alive.
PerApp<Weak<BrazilPayViewController>> openPage;

using TakeData = Callback<void(const QString& address, const Json& data)>;

// The address goes along with the data because the page may later need its host to send the card
// to.
void fetchData(const Json& checkout, const TakeData& take, const KQCloud::Finish& fail) {
    const QString address = checkout.safeString("post_url");
    KQCloud::post(address, {{"token", checkout.safeString("token")}}, [=](const Json& reply) {
        const Json data = reply.safeDict("data");
        // She pays nothing without an amount.
        const bool hasAmount = !data.safeDict("order_data").safeString("format_order_amount").isEmpty();
        if (reply.isOK() && hasAmount) return take(address, data);
        // A reply that is OK but has no amount carries no refusal to show, so a general HTTP error
        // stands in for it.
        fail(reply.isOK() ? KQCloud::errorHttpJson() : reply);
    });
}

void start(const Payment& payment, const Ref<ProgressOverlay>& hud, const TakeData& take, const Callback<>& giveUp) {
    const Json params = payment.submitFields("ocean_installment").set("UseHttps", "1");

    // The shop numbers an order as early as this, so no other payment may start meanwhile.
    const auto charge = make<PendingCharge>(payment);
    // Both outcomes run this first, so the charge is over and the HUD hidden before a page opens,
    // is renewed or closes.
    const auto endWait = [charge, hud] {
        charge->end();
        hud->hide();
    };
    const auto open = [take, endWait](const QString& address, const Json& data) {
        endWait();
        take(address, data);
    };
    // renew passes the closing of its page as giveUp, while pay has no page yet and passes an
    // empty callback.
    const auto fail = [payment, giveUp, endWait](const Json& refusal) {
        endWait();
        giveUp();
        if (payment.isHeard()) tellRefusal(refusal);
    };
    // An accepted request does not end the wait yet. That is left to fetchData, which calls open
    // or fail.
    KQCloud::changeByGet("/index.php?com=shopcart&t=checkoutInstallment", params,
                         {.done = [=](const Json& reply) { fetchData(reply.result(), open, fail); },
                          .refused = fail,
                          // A number without a payment costs nobody anything, and the next try gets another.
                          .unknown = [fail] { fail(KQCloud::errorHttpJson()); }});
}

}  // namespace

void BrazilHandler::pay(const Payment& payment) {
    // While a page is up, another call ends here, before any confirmation or request.
    if (*openPage && !(*openPage)->isGone()) return;
    const auto open = [payment](const QString& address, const Json& data) {
        // Asked only when the data arrive, since the customer may have gone elsewhere during the
        // two requests.
        if (!payment.isOpenerNext()) return;
        const auto page = make<BrazilPayViewController>(payment, address, data);
        *openPage = page;
        PaymentForm::present(make<KQNavigationController>(page));
    };
    payment.confirm([payment, open] { start(payment, KQUIHandler::showHUDFullScreen(), open, {}); });
}

void BrazilHandler::renew(BrazilPayViewController& page, const Payment& payment) {
    const Callback<> close(&page, [&page] { page.dismissVc(); });
    const TakeData take(&page, &BrazilPayViewController::renew);
    // close serves twice: as the second callback of confirm and as giveUp for a failed request.
    // The Ref keeps the page there until its HUD container is needed.
    payment.confirm([=, page = Ref(&page)] { start(payment, page->showHUDContainer(), take, close); }, close);
}
