/*
 * Gives a customer a welcome coupon and points for shared products, and answers the questions of a
 * share campaign. Both rewards follow one pattern: find the customer, look the gift up in
 * GivenRewards, and note it there before handing it out, so that a repeated call gives nothing
 * more. The campaign handlers look up no customer and change nothing.
 */
#include "demo/records/coupons.h"
#include "demo/records/customers.h"
#include "demo/records/language.h"
#include "demo/routes.h"

namespace {

// What the product page promises.
constexpr int pointsForSharing = 20;
constexpr auto campaignKey = "spring";

struct GivenRewards {
    // Kept by device rather than by customer, so a second account on the same device gets no
    // second coupon.
    QSet<QString> welcomedDevices;
    // Customer id and product id.
    QSet<QPair<QString, QString>> shares;
};

DemoReply giveWelcomeCoupon(DemoCall& request) {
    DemoCustomer* customer = customerOf(request);
    if (!customer) return loginFirst(request);
    QSet<QString>& devices = request.state<GivenRewards>().welcomedDevices;
    // Either condition ends in a plain success without coupon_name, not in a refusal.
    if (!customer->orders.all().isEmpty() || devices.contains(request.param("device_id"))) return success();

    // What the home screen promises.
    const DemoCoupon coupon{.code = "FIRSTAPP10",
                            .name = "App welcome",
                            .description = "10% off your first app order",
                            .minimumOrder = 5,
                            .percentOff = 10,
                            .expires = "2030-12-31"};
    devices.insert(request.param("device_id"));
    walletOf(request).coupons.append(coupon);
    // The customer carries a count beside the wallet's list, so both have to grow together.
    ++customer->coupons;
    return success().set("coupon_name", coupon.nameFor(request));
}

DemoReply rewardShare(DemoCall& request) {
    DemoCustomer* customer = customerOf(request);
    if (!customer) return loginFirst(request);
    auto& shares = request.state<GivenRewards>().shares;
    // Two customers who share the same product get 20 points each; one customer who shares it
    // twice gets them once.
    const QPair<QString, QString> share(customer->id, request.param("product_id"));
    if (shares.contains(share))
        return refusal(translated("You have had the points for this product already.", request));
    shares.insert(share);
    customer->points += pointsForSharing;
    return success().set("current_points", customer->points);
}

DemoReply describeCampaign(DemoCall& request) {
    if (request.param("keyword") != campaignKey) return refusal(translated("This campaign is over.", request));
    const QString page = request.address("web", "/help/index.html");
    // The callback has to keep naming the "share" and "fbShared" of campaignRoutes below, or it
    // would miss thankForCampaign.
    return success({{"link", page},
                    {"callback", request.address("api", "/index.php?com=share&t=fbShared")},
                    {"redirect_uri", page + "?shared=1"}});
}

DemoReply thankForCampaign(DemoCall& request) {
    return success(translated("You are taking part in the spring draw.", request));
}

const ComRoutes routes("customer", {{"giveCoupon", giveWelcomeCoupon}, {"shareGainPoints", rewardShare}});
const ComRoutes campaignRoutes("share", {{"getFbShareInfo", describeCampaign}, {"fbShared", thankForCampaign}});

}  // namespace
