/*
 * Serves timed deals: a list with countdowns, some remarks, the question whether a choice can be
 * bought, and the purchase itself. The countdowns come from secondsToWait, which measures from the
 * SnapUpWait kept in the request's state. info and buy both pass through obstacle before they look
 * at stock, and buy ends in an opened payment without using the customer's own cart.
 */
#include "demo/records/cards.h"
#include "demo/records/details.h"
#include "demo/records/language.h"
#include "demo/records/product_shipping.h"
#include "demo/records/provider_payments.h"
#include "demo/routes.h"
#include "platform/queues/clock.h"

namespace {

// The wait for a snap-up counts from the first question about one.
struct SnapUpWait {
    double since = Clock::now();
};

// With secondsToSnapUp at 90 and 30.6 seconds gone, the cast gives 30 and the wait is 60. Dropping
// the fraction rounds the wait up, so a deal does not open early. Once 90 seconds have passed the
// result stays at 0.
int secondsToWait(DemoCall& request, const DemoProduct& product) {
    return std::max(0, product.secondsToSnapUp - int(Clock::now() - request.state<SnapUpWait>().since));
}

// Absent while it can be bought.
Json obstacle(DemoCall& request, const DemoProduct& product) {
    if (!product.isSnapUp) return refusal("This product is in no snap-up.");
    const int left = secondsToWait(request, product);
    return left > 0 ? refusal(translated("This deal has not started yet", request)).set("left_time", left) : Json();
}

DemoReply info(DemoCall& request) {
    const DemoProduct* product = request.state<DemoCatalog>().find(request.param("pid"));
    if (!product) return noSuchProduct(request);
    if (const Json why = obstacle(request, *product); why.isDict()) return why;
    const auto choice = product->choiceOfCode(request.param("poa"));
    // The choice has to be tested first, because the stock question dereferences it.
    if (!choice || product->stockOf(*choice, product->warehouseFor(request.param("warehouse"))) < 1)
        return refusal(translated("Sold out", request));
    return success();
}

DemoReply buy(DemoCall& request) {
    if (!customerOf(request)) return loginFirst(request);
    const DemoProduct* product = request.state<DemoCatalog>().find(request.param("products_id"));
    if (!product) return noSuchProduct(request);
    // Asked again here, because a purchase does not depend on an earlier call of info.
    if (const Json why = obstacle(request, *product); why.isDict()) return why;
    if (request.intParam("rudiroSerialId") != snapUpSerial(*product))
        return refusal(translated("This offer has ended.", request));

    const QString warehouse = product->warehouseFor(request.param("warehouse"));
    const QList<DemoShipment> offered = shipmentsOf(request, *product, warehouse);
    // The iterator points into offered, which therefore has to be a named list that lives until
    // the bill is made.
    const auto shipment = std::ranges::find(offered, request.param("shipping"), &DemoShipment::code);
    if (shipment == offered.end()) return refusal(translated("Please choose a shipping method.", request));

    // A cart of its own turns one piece into a row for the bill while the customer's cart stays as
    // it is. An empty result of add counts as sold out.
    DemoCart onePiece;
    const auto choice = product->choice(request.param("opt_value"));
    if (!choice || onePiece.add(*product, *choice, warehouse, 1).isEmpty())
        return refusal(translated("Sold out", request));
    const DemoBill bill = DemoBill::ofSingle(request, onePiece.rows().first(), shipment->dollars);
    return success(DemoProviderPayment::open(request, bill, "paypal"));
}

DemoReply list(DemoCall& request) {
    DemoProducts deals = request.state<DemoCatalog>().search();
    // Filtered before paging, so that the pages are cut from deals alone.
    deals.removeIf([](const DemoProduct* product) { return !product->isSnapUp; });
    Json cards = Json::list();
    for (const DemoProduct* deal : DemoCatalog::page(deals, request.intParam("page", 1)))
        cards.append(productCard(request, *deal).set("left_time", secondsToWait(request, *deal)));
    return success(cards);
}

DemoReply talk(DemoCall& request) {
    // There is a single page of remarks; later ones are empty lists.
    if (request.intParam("page", 1) > 1) return success(Json::list());
    const auto remark = [](const char* nickname, const char* text) {
        return Json{{"nickname", nickname}, {"content", text}};
    };
    return success(Json::list({remark("Noah", "Got one at last! [em_1]"),
                               remark("Aiko",
                                      "Log in &amp; choose your address before it starts.<br>Then it takes just two "
                                      "taps, and you are ahead of everybody else. [em_3]"),
                               remark("Omar", "Three seconds too late [em_5]")}));
}

const ComRoutes question("detail", {{"getPoaInfoRudiro", info}});
const ComRoutes routes("rudiro", {{"getList", list}, {"getTalk", talk}, {"buyProduct", buy}});

}  // namespace
