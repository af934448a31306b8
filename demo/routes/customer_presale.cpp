/*
 * Handles alerts for products that are not on sale yet, and lists preordered products. Alerts are
 * kept by e-mail address in the request's state: alertMe() adds to them without a login, while
 * alerts() and removeAlert() use the address of the customer who is logged in. Preorders have no
 * store of their own and are worked out from the paid orders.
 */
#include "demo/records/cards.h"
#include "demo/records/details.h"
#include "demo/records/language.h"
#include "demo/records/login_rules.h"
#include "demo/records/money.h"
#include "demo/records/order_cards.h"
#include "demo/routes.h"
#include "platform/queues/clock.h"

namespace {

struct DemoAlert {
    QString productId;
    QDate added;
};

struct DemoAlerts {
    // The lists run from new to old, the order that alertMe() keeps up.
    std::map<QString, QList<DemoAlert>> byEmail = {
        {DemoCustomer::demoEmail, {{"1034", {2017, 3, 6}}, {"1019", {2017, 2, 11}}}}};
};

// The address is put in lower case, so an alert set as "Ann@..." is found again for "ann@...". An
// address seen for the first time gets an empty list, and callers change the stored list through
// the reference.
QList<DemoAlert>& alertsOf(DemoCall& request, const QString& email) {
    return request.state<DemoAlerts>().byEmail[email.toLower()];
}

DemoReply alertMe(DemoCall& request) {
    const DemoProduct* product = request.state<DemoCatalog>().find(request.param("pid"));
    if (!product) return noSuchProduct(request);
    // Once a product is on sale there is nothing left to wait for.
    if (!product->isPresale) return refusal(translated("This product is on sale already.", request));
    if (!request.param("email").contains('@')) return refusal(loginMessage(request, "noAddress"));
    const QString id = product->id;
    QList<DemoAlert>& alerts = alertsOf(request, request.param("email"));
    // Asking twice keeps the one entry with its first date, and the answer is the same success.
    // New entries go to the front.
    if (std::ranges::count(alerts, id, &DemoAlert::productId) == 0) alerts.prepend({id, Clock::date().date()});
    return success(translated("We will write to you when it goes on sale.", request));
}

DemoReply alerts(DemoCall& request) {
    const DemoCustomer* customer = customerOf(request);
    if (!customer) return loginFirst(request);
    Json rows = Json::list();
    for (const DemoAlert& alert : alertsOf(request, customer->email)) {
        // Relies on each stored id being in the catalog. alertMe() stores the id of a product that
        // it has found; the sample ids have to exist there too.
        const DemoProduct& product = *request.state<DemoCatalog>().find(alert.productId);
        // An alert stays in the list after its product goes on sale: canBuyStatus turns to 1 and
        // the message becomes empty.
        rows.append({{"productInfo", productCard(request, product)},
                     {"add_time", alert.added.toString(Qt::ISODate)},
                     {"canBuyStatus", int(!product.isPresale)},
                     {"stockMessage", product.isPresale ? translated("Coming soon", request) : QString()}});
    }
    return success(pageOfRows(request, rows));
}

DemoReply removeAlert(DemoCall& request) {
    const DemoCustomer* customer = customerOf(request);
    if (!customer) return loginFirst(request);
    const auto isMeant = [&](const DemoAlert& alert) { return alert.productId == request.param("pid"); };
    // The number removed serves as the condition, so 0 leads to the refusal.
    return alertsOf(request, customer->email).removeIf(isMeant) ? success() : refusal("There is no such alert.");
}

DemoReply preorders(DemoCall& request) {
    Json rows = Json::list();
    for (const DemoOrder* order : listedOrders(request)) {
        // Paid is the one state shown: an order leaves this list as soon as it is shipped.
        if (order->state != DemoOrder::State::Paid) continue;
        for (const DemoCartRow& row : order->rows) {
            const DemoProduct* product = request.state<DemoCatalog>().find(row.productId);
            if (!product || !product->isPreorder) continue;
            // The price is the one in the order row, in the currency of the order and not of the
            // request. The end date is 21 days after the order: placed on 2017-03-01, it reads
            // 2017-03-22.
            rows.append({{"productInfo", productCard(request, *product)},
                         {"date_purchased", order->placed.toString("yyyy-MM-dd hh:mm")},
                         {"order_price", DemoCurrency::find(order->currency)->format(row.price)},
                         {"book_end_time", order->placed.date().addDays(21).toString(Qt::ISODate)}});
        }
    }
    return success(pageOfRows(request, rows));
}

const ComRoutes routes(
    "customer", {{"AddPre", alertMe}, {"showAlerts", alerts}, {"delPreSell", removeAlert}, {"showBooks", preorders}});

}  // namespace
