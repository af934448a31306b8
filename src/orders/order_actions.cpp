/*
 * Carries out what a customer can start from an order and keeps no state. Tracking and delivery
 * forms are pushed on the app's root navigation stack, while a refund only collects the chosen
 * reason and hands the parameters back, so the caller sends the request. Changes are announced by
 * notification with the order's id.
 */
#include "orders/order_actions.h"

#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "app/core/notify.h"
#include "app/util/text_util.h"
#include "orders/delivery/confirm_order_view_controller.h"
#include "orders/delivery/track_info_view_controller.h"
#include "platform/net/web_address.h"
#include "routing/route_handler.h"
#include "routing/web/web_pages.h"
#include "routing/web/web_view_controller.h"
#include "toolkit/overlays/action_sheet.h"
#include "toolkit/screens/navigation_controller.h"
#include "ui/base/closing.h"
#include "ui/base/errands.h"

namespace {

void push(const Ref<ViewController>& screen) {
    IContext::getCtx()->rootNavController->push(screen, true);
}

}  // namespace

void OrderActions::doTrack(const OrderRecord& order) {
    const QString address = order.trackUrl();
    if (WebPages::isShopPage(urlAsWritten(address))) return push(make<TrackInfoViewController>(address));
    push(make<WebViewController>(Link::ofShop(address)));
}

void OrderActions::doConfirmDelivery(const OrderRecord& order, const Callback<>& onOrderChange) {
    const auto form = make<ConfirmOrderViewController>(order.deliveryOrderId());
    // The id is copied because `order` is only a reference and the form calls back later. The
    // notification goes out before the caller's own callback.
    form->onOrderChange = [onOrderChange, orderId = order.id()] {
        Notifications::post(Notify::orderChanged, orderId);
        onOrderChange();
    };
    push(form);
}

void OrderActions::doRefund(const OrderRecord& order, const Ref<View>& host, const Callback<void(const Json&)>& apply) {
    const Json causes = order.refundCauses().toDict();
    // Without causes no sheet opens, as it would offer nothing but Cancel.
    if (causes.count() == 0) return;
    const auto sheet = make<ActionSheet>(KQLanguage::get("REFUND.TITLE"));
    for (const QString& id : causes.keys()) {
        const Json params{{"orders_id", order.id()}, {"refund_id", id}};
        // A cause without a text gets no line. For order 812 and causes {"3": "Too late", "5": ""}
        // there is one action, which passes orders_id 812 and refund_id 3.
        if (const QString text = causes.safeString(id); TextUtil::isNotEmpty(text))
            sheet->addAction(text, [apply, params] { apply(params); });
    }
    sheet->setCancel(KQLanguage::get("CANCEL"));
    sheet->show(host);
}

void OrderActions::tellInDoubt(const QString& orderId) {
    // The change may have gone through, so the order is announced as changed, just as after a
    // success.
    tellAnswerLost();
    Notifications::post(Notify::orderChanged, orderId);
}

void OrderActions::openProduct(const OrderItem& item) {
    if (TextUtil::isDictionaryNoNULL(item.json)) RouteHandler::openProdDetailFromJson(item.json);
}

void OrderActions::close(const Ref<ViewController>& screen) {
    if (screen) closeScreen(*screen);
}
