/*
 * Lists a customer's coupons and puts coupons and points on an order or takes them off. What is
 * applied stands in the visitor's wallet, so each handler changes the wallet first and then builds
 * its reply. The checkout and the one-page cart share these handlers and differ in the OrderReply
 * given as template argument.
 */
#include "demo/records/coupons.h"
#include "demo/records/language.h"

#include "demo/records/cart_group.h"
#include "demo/records/checkout.h"
#include "demo/records/customers.h"
#include "demo/routes.h"

namespace {

constexpr int couponsPerPage = 10;

DemoReply list(DemoCall& request) {
    const DemoCustomer* customer = customerOf(request);
    if (!customer) return loginFirst(request);
    // A copy, so filtering it leaves the wallet whole.
    QList<DemoCoupon> coupons = walletOf(request).coupons;
    coupons.removeIf([&](const DemoCoupon& coupon) { return int(coupon.state) != request.intParam("filter", 1); });
    // Pages count from 1 within the filtered list: page 3 starts at (3 - 1) * 10 = 20. A page of 0
    // or less counts as the first.
    const int first = (std::max(1, request.intParam("page", 1)) - 1) * couponsPerPage;
    Json rows = Json::list();
    for (const DemoCoupon& coupon : coupons.mid(first, couponsPerPage)) rows.append(coupon.record(request));
    return success(rows).set("total_point", customer->points);
}

template <OrderReply reply>
DemoReply setCoupon(DemoCall& request) {
    // An empty text means that the coupon was applied; otherwise it is the reason, still to be
    // translated.
    const QString refused = applyCoupon(request, request.param("coupon_code"), totalsOf(request).subtotal);
    return refused.isEmpty() ? reply(request) : refusal(translated(refused, request));
}

DemoReply setPoints(DemoCall& request) {
    const QString refused = applyPoints(request, request.param("points"), totalsOf(request).subtotal);
    return refused.isEmpty() ? placeOrderReply(request) : refusal(translated(refused, request));
}

template <OrderReply reply>
DemoReply unsetCoupon(DemoCall& request) {
    walletOf(request).appliedCode.clear();
    return reply(request);
}

template <OrderReply reply>
DemoReply unsetPoints(DemoCall& request) {
    walletOf(request).appliedPoints = 0;
    return reply(request);
}

const ComRoutes routes("customer", {{"coupon", list}});
const ComRoutes cartRoutes("shopcart", {{"setCartCoupon", setCoupon<placeOrderReply>},
                                        {"setCartPoints", setPoints},
                                        {"unsetCartCoupon", unsetCoupon<placeOrderReply>},
                                        {"unsetCartPoints", unsetPoints<placeOrderReply>}});
// The same "com" as above is allowed, since no "t" occurs twice.
const ComRoutes onePageRoutes("shopcart", {{"setCoupon", setCoupon<groupReply>},
                                           {"unsetCoupon", unsetCoupon<groupReply>},
                                           {"unsetPoints", unsetPoints<groupReply>}});

}  // namespace
