#include "demo/records/coupons.h"

#include "demo/records/checkout.h"
#include "demo/records/customers.h"
#include "demo/routes.h"

namespace {

constexpr int couponsPerPage = 10;

DemoReply list(DemoCall& request) {
    const DemoCustomer* customer = customerOf(request);
    if (!customer) return refusal("Please log in.");
    QList<DemoCoupon> coupons = walletOf(request).coupons;
    coupons.removeIf([&](const DemoCoupon& coupon) { return int(coupon.state) != request.intParam("filter", 1); });
    const int first = (std::max(1, request.intParam("page", 1)) - 1) * couponsPerPage;
    Json rows = Json::list();
    for (const DemoCoupon& coupon : coupons.mid(first, couponsPerPage)) rows.append(coupon.record());
    return success(rows).set("total_point", customer->points);
}

DemoReply recordUnless(const QString& refused, DemoCall& request) {
    return refused.isEmpty() ? success(placeOrderRecord(request)) : refusal(refused);
}

DemoReply setCoupon(DemoCall& request) {
    return recordUnless(applyCoupon(request, request.param("coupon_code"), totalsOf(request).subtotal), request);
}

DemoReply setPoints(DemoCall& request) {
    return recordUnless(applyPoints(request, request.param("points"), totalsOf(request).subtotal), request);
}

DemoReply unsetCoupon(DemoCall& request) {
    walletOf(request).appliedCode.clear();
    return success(placeOrderRecord(request));
}

DemoReply unsetPoints(DemoCall& request) {
    walletOf(request).appliedPoints = 0;
    return success(placeOrderRecord(request));
}

const ComRoutes routes("customer", {{"coupon", list}});
const ComRoutes cartRoutes("shopcart", {{"setCartCoupon", setCoupon},
                                        {"setCartPoints", setPoints},
                                        {"unsetCartCoupon", unsetCoupon},
                                        {"unsetCartPoints", unsetPoints}});

}  // namespace
