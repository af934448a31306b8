/*
 * Sends the setting or cancelling of a price alert to the shop and turns the answer into local
 * state and notifications. Only a change that the shop has agreed to reaches ProductPriceWatcher
 * and the observers; a refusal or a lost answer is told to the customer and leaves both as they
 * were. In each of the three outcomes `done` runs last, so a caller can end its waiting there.
 */
#include "promotions/price_alerts.h"

#include "analytics/kq_analytics.h"
#include "app/core/i_context.h"
#include "app/core/notify.h"
#include "app/net/assumed.h"
#include "app/net/shop_change.h"
#include "product/product_handler.h"
#include "product/product_price_watcher.h"
#include "ui/base/errands.h"
#include "user/kq_user.h"

namespace {

void announceSet(const Json& product) {
    // Registered before the notification is posted, so that an observer who asks the watcher finds
    // the new state.
    ProductPriceWatcher::subProdId(product.kq_productId());
    ProductHandler::priceAlertSaveWishList(product.kq_productId());
    Notifications::post(Notify::wishAddPriceAlert, product);
}

void announceCancelled(const Json& product) {
    // Only the alert is withdrawn. The wish that announceSet() saved along with it stays.
    ProductPriceWatcher::unsubProdId(product.kq_productId());
    Notifications::post(Notify::wishRemovePriceAlert, product);
}

}  // namespace

void PriceAlerts::change(const Json& product, const QString& warehouse, bool sets, const Callback<>& done) {
    KQAnalytics::logEvent("My_WishList", sets ? "price_alert_set" : "price_alert_cancel");
    const Json form{{Assumed::field("priceAlertProduct"), product.kq_productId()},
                    {Assumed::field("priceAlertWarehouse"), warehouse},
                    {Assumed::field("priceAlertDevice"), IContext::getCtx()->user->deviceId}};
    KQCloud::change(sets ? "/index.php?com=customer&t=setPriceAlert" : "/index.php?com=customer&t=deletePriceAlert",
                    form,
                    {.done =
                         [=] {
                             // The lambda holds copies of the product and of `done`, so the
                             // caller's references need not outlive the call.
                             sets ? announceSet(product) : announceCancelled(product);
                             done();
                         },
                     .refused =
                         [done](const Json& refusal) {
                             tellRefusal(refusal);
                             done();
                         },
                     // The next tap asks for the same, which the shop then has once.
                     .unknown =
                         [done] {
                             tellAnswerLost();
                             done();
                         }});
}
