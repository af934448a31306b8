/*
 * Works out what coupons, gift cards and points take off an order. What a visitor owns and has
 * applied lies in a DemoWallet, which walletOf picks: a customer's is kept under her id, a guest's
 * in the session. applyCoupon and applyPoints only note a code or a number there; savingsOf works
 * out their worth anew from the price of the goods, for savingsFields as for spendSavings.
 * spendSavings comes last, with the order's own goods price, because it clears what was applied.
 */
#include "demo/records/coupons.h"

#include "demo/records/customers.h"
#include "demo/records/language.h"
#include "demo/records/money.h"

namespace {

using State = DemoCoupon::State;

// Points pay for no more than this part of what the coupon leaves.
constexpr double pointsShare = 0.3;

// A map does not move its entries when others are added, so the reference that walletOf returns
// stays good.
struct CustomerWallets {
    std::map<QString, DemoWallet> byCustomerId;
};

QList<DemoCoupon> demoCustomersCoupons() {
    return {{"MIA3OFF", "$3 OFF", "For all products.\r\n Not together with other coupons.", 15, 3, 0, "2037-12-31"},
            {"MIA8PCT", "8% OFF", "Our thanks for your third order.", 200, 0, 8, "2037-06-30"},
            {"HELLO2", "$2 OFF", "For your first order.", 10, 2, 0, "2017-02-28", State::Used},
            {"WINTER5", "$5 OFF", "Winter sale.", 40, 5, 0, "2017-01-31", State::Expired}};
}

QList<DemoCoupon> demoCustomersGiftCards() {
    return {
        {.code = "GC-7K2M-9QX4", .minimumOrder = 35, .dollarsOff = 20, .expires = "2037-11-30"},
        {.code = "GC-3B8T-5ZD1", .minimumOrder = 15, .dollarsOff = 10, .expires = "2017-02-28", .state = State::Used}};
}

// Points belong to the account, not to the wallet, so a guest has 0 whatever her session holds.
int balanceOf(DemoCall& request) {
    const DemoCustomer* customer = customerOf(request);
    return customer ? customer->points : 0;
}

}  // namespace

// DemoWallet::find hands out pointers into this list, so it must not change after it is built. The
// coupon of `publicCode` must stay first: savingsFields takes the first one for its tip.
const QList<DemoCoupon>& DemoCoupon::publicOnes() {
    static const QList<DemoCoupon> coupons{{publicCode, "10% OFF", "10% off your order", 5, 0, 10, "2037-12-31"},
                                           {"BASKET7", "$7 OFF", "For a well-filled cart.", 50, 7, 0, "2037-09-30"},
                                           {"BIG15", "15% OFF", "For the big wishes.", 300, 0, 15, "2037-03-31"}};
    return coupons;
}

// Each coupon sets either dollars or a percentage and leaves the other 0, so one sum serves both
// kinds. WELCOME10 takes 4.50 off 45; MIA3OFF takes nothing off 14, as its minimum is 15.
double DemoCoupon::takesOff(double goods) const {
    if (state != State::Unused || goods < minimumOrder) return 0;
    return std::min(goods, roundedToCents(dollarsOff + goods * percentOff / 100));
}

Json DemoCoupon::record(const DemoRequest& request) const {
    return {{"coupon_name", nameFor(request)},
            {"coupon_minimum_order", minimumOrder},
            {"coupon_description", descriptionFor(request)},
            {"coupon_expire_date", expires},
            {"change_coupon_code", code},
            {"is_used", state == State::Used ? "1" : "0"}};
}

// The amount is cut off so that one translation of "%1 OFF" serves them all: "$3 OFF" gives "$3".
// A name of another form is translated whole.
QString DemoCoupon::nameFor(const DemoRequest& request) const {
    const QString amount = name.section(' ', 0, 0);
    return name == amount + " OFF" ? translated("%1 OFF", request).arg(amount) : translated(name, request);
}

// Each line is looked up by itself, then joined with the separator that it was split at.
QString DemoCoupon::descriptionFor(const DemoRequest& request) const {
    QStringList lines = description.split("\r\n ");
    for (QString& line : lines) line = translated(line, request);
    return lines.join("\r\n ");
}

// Only the wanted code is put in capitals, so stored codes must be in capitals already. Public
// coupons are searched first and win over an own one with the same code.
const DemoCoupon* DemoWallet::find(const QString& code) const {
    const QString wanted = code.trimmed().toUpper();
    for (const DemoCoupon& coupon : DemoCoupon::publicOnes())
        if (coupon.code == wanted) return &coupon;
    // The loop runs over pointers because the address of the found coupon is returned; in a copy
    // of the list it would not outlive the loop.
    for (const QList<DemoCoupon>* own : {&coupons, &giftCards})
        if (const auto found = std::ranges::find(*own, wanted, &DemoCoupon::code); found != own->end()) return &*found;
    return nullptr;
}

bool DemoWallet::isGiftCard(const DemoCoupon& coupon) const {
    return std::ranges::count(giftCards, coupon.code, &DemoCoupon::code) > 0;
}

DemoWallet& walletOf(DemoCall& request) {
    const DemoCustomer* customer = customerOf(request);
    DemoWallet& ofSession = request.session<DemoWallet>();
    if (!customer) return ofSession;
    // try_emplace leaves an existing wallet alone. Only a new one is filled below, so coupons that
    // the demo customer has used stay used.
    const auto [entry, isNew] = request.state<CustomerWallets>().byCustomerId.try_emplace(customer->id);
    DemoWallet& wallet = entry->second;
    if (isNew && customer->email == DemoCustomer::demoEmail)
        wallet = {.coupons = demoCustomersCoupons(), .giftCards = demoCustomersGiftCards()};
    // The exchange empties the guest's code, so it moves over just once and cannot later replace a
    // code that the customer applies herself.
    if (const QString code = std::exchange(ofSession.appliedCode, {}); !code.isEmpty()) wallet.appliedCode = code;
    return wallet;
}

DemoSavings savingsOf(DemoCall& request, double goods) {
    const DemoWallet& wallet = walletOf(request);
    DemoSavings savings;
    // A code whose coupon takes nothing off stays in the wallet, and counts again once the order
    // reaches the minimum.
    if (const DemoCoupon* coupon = wallet.find(wallet.appliedCode); coupon && coupon->takesOff(goods) > 0) {
        savings.couponCode = coupon->code;
        savings.isGiftCard = wallet.isGiftCard(*coupon);
        // Without a description the app names the code.
        if (!savings.isGiftCard)
            savings.couponDescription = coupon->nameFor(request) + ": " + coupon->descriptionFor(request);
        savings.couponOff = coupon->takesOff(goods);
    }
    const int orderTakes = int((goods - savings.couponOff) * pointsShare / DemoWallet::dollarsPerPoint);
    savings.maxPoints = std::min(balanceOf(request), orderTakes);
    // Limited again here, since the cart may have shrunk after the points were applied.
    savings.usedPoints = std::min(wallet.appliedPoints, savings.maxPoints);
    savings.pointsOff = roundedToCents(savings.usedPoints * DemoWallet::dollarsPerPoint);
    return savings;
}

// Gift cards are not in "couponCount". With goods of 50 and her coupons as at the start, the demo
// customer gets 3: MIA3OFF, WELCOME10 and BASKET7.
Json savingsFields(DemoCall& request, double goods) {
    const DemoSavings savings = savingsOf(request, goods);
    const auto isUsable = [goods](const DemoCoupon& coupon) { return coupon.takesOff(goods) > 0; };
    // The checkout leads a customer to her coupons only when it counts one or has points; a guest types a code instead.
    const QList<DemoCoupon> offered =
        customerOf(request) ? walletOf(request).coupons + DemoCoupon::publicOnes() : QList<DemoCoupon>();
    const QString tip = translated("Try the code <b>%1</b> for 10% off.", request).arg(DemoCoupon::publicCode);
    const bool isTipUseful = savings.couponCode.isEmpty() && isUsable(DemoCoupon::publicOnes().first());
    return {{"coupon_code", savings.couponCode},
            {"coupon_description", savings.couponDescription},
            {"is_giftcard", int(savings.isGiftCard)},
            {"coupon_promo_tips", isTipUseful ? tip : QString()},
            {"couponCount", int(std::ranges::count_if(offered, isUsable))},
            {"userpoints", balanceOf(request)},
            {"used_points", savings.usedPoints},
            {"use_points_max", savings.maxPoints}};
}

// The order of the checks matters: once the coupon is known to be unused, taking nothing off can
// only mean that the minimum is not reached. A refusal leaves the code applied before in place.
QString applyCoupon(DemoCall& request, const QString& code, double goods) {
    DemoWallet& wallet = walletOf(request);
    const DemoCoupon* coupon = wallet.find(code);
    if (!coupon) return "We do not know this coupon code.";
    if (coupon->state != State::Unused)
        return wallet.isGiftCard(*coupon) ? "This gift card has been used." : "This coupon is no longer valid.";
    if (coupon->takesOff(goods) <= 0)
        return translated("This coupon is for orders over $%1.", request).arg(coupon->minimumOrder);
    wallet.appliedCode = coupon->code;
    return {};
}

QString applyPoints(DemoCall& request, const QString& points, double goods) {
    bool isNumber = false;
    const int wanted = points.trimmed().toInt(&isNumber);
    if (!isNumber || wanted < 0) return "Please enter a whole number of points.";
    // The limit depends on the coupon applied at this moment. 0 always passes and takes the points
    // off again.
    const int most = savingsOf(request, goods).maxPoints;
    if (wanted > most) return translated("You can use up to %1 points for this order.", request).arg(most);
    walletOf(request).appliedPoints = wanted;
    return {};
}

void spendSavings(DemoCall& request, double goods) {
    // Worked out before anything changes: a coupon marked as used would take nothing off.
    const DemoSavings savings = savingsOf(request, goods);
    DemoWallet& wallet = walletOf(request);
    // Public coupons are in neither list, so they are never used up.
    for (QList<DemoCoupon>* own : {&wallet.coupons, &wallet.giftCards})
        for (DemoCoupon& coupon : *own)
            if (coupon.code == savings.couponCode) coupon.state = State::Used;
    wallet.appliedCode.clear();
    wallet.appliedPoints = 0;
    if (DemoCustomer* customer = customerOf(request)) {
        customer->points -= savings.usedPoints;
        // The profile shows this number, so it is counted anew from the wallet.
        customer->coupons = int(std::ranges::count(wallet.coupons, State::Unused, &DemoCoupon::state));
    }
}
