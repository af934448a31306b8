#pragma once

#include "demo/request.h"

// All amounts here are dollars, and `goods` is what the products of the order cost.
struct DemoCoupon {
    enum class State { Unused = 1, Used, Expired };

    // A code that everybody may use, a guest too: a tenth off.
    static constexpr auto publicCode = "WELCOME10";
    // That one and the others of its kind.
    static const QList<DemoCoupon>& publicOnes();

    // 0 below the minimum; never more than the goods cost.
    double takesOff(double goods) const;
    // As the coupon lists read it.
    Json record(const DemoRequest& request = {}) const;
    // Both are kept in English; here they are in the language of the request.
    QString nameFor(const DemoRequest& request) const;
    QString descriptionFor(const DemoRequest& request) const;

    QString code;
    QString name;
    QString description;
    int minimumOrder = 0;
    double dollarsOff = 0;
    int percentOff = 0;
    QString expires;
    State state = State::Unused;
};

// What the visitor's coupon and points take off one order.
struct DemoSavings {
    double total() const { return couponOff + pointsOff; }

    // Empty when none is applied, or the order has fallen below its minimum.
    QString couponCode;
    bool isGiftCard = false;
    QString couponDescription;
    double couponOff = 0;
    int usedPoints = 0;
    double pointsOff = 0;
    // The most points that this order takes.
    int maxPoints = 0;
};

// The coupons and gift cards that a visitor owns, and what is applied to the next order.
struct DemoWallet {
    static constexpr double dollarsPerPoint = 0.01;

    // An own one or a public one, in any letter case; nothing for an unknown code.
    const DemoCoupon* find(const QString& code) const;
    bool isGiftCard(const DemoCoupon& coupon) const;

    QList<DemoCoupon> coupons;
    // Each serves one order, like a coupon.
    QList<DemoCoupon> giftCards;
    QString appliedCode;
    int appliedPoints = 0;
};

// The customer's, or that of the guest's session. A code that a guest has applied stays applied once she logs in.
DemoWallet& walletOf(DemoCall& request);

DemoSavings savingsOf(DemoCall& request, double goods);
// "coupon_code", "coupon_description", "is_giftcard", "coupon_promo_tips", "couponCount", "userpoints", "used_points"
// and "use_points_max", to be merged into the record of a cart or checkout.
Json savingsFields(DemoCall& request, double goods);

// These answer why not, or "" when it is applied.
QString applyCoupon(DemoCall& request, const QString& code, double goods);
QString applyPoints(DemoCall& request, const QString& points, double goods);
// When the order is placed: the coupon or gift card is used up and the points leave the balance.
void spendSavings(DemoCall& request, double goods);
