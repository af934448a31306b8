/*
 * Keeps the accounts and knows which one a session belongs to. Each session has a Visit with a
 * pointer to the customer, null for a guest, and the guest's cart; customerOf and cartOf answer
 * from it, while a guest's wishes are kept by device. logIn sets the pointer and moves the guest's
 * cart and addresses into the account. The pointers stay good because the accounts are in a
 * std::list, which does not move its elements when it grows.
 */
#include "demo/records/customers.h"

#include "demo/pictures/addresses.h"
#include "demo/records/addresses.h"
#include "demo/records/language.h"
#include "demo/records/membership.h"
#include "demo/reply.h"

namespace {

constexpr int firstCustomerId = 7001;

struct Visit {
    DemoCustomer* customer = nullptr;
    DemoCart guestCart;
};

struct GuestWishes {
    std::map<QString, DemoWishes> byDevice;
};

// Looking begins no session: of several first requests at once, the last reply would replace the others' cookie.
Visit* visitOf(DemoCall& request) {
    // Either sign is enough: a cookie sent along, or a session id that is new with this request.
    // Callers must be ready for null.
    const bool isKnown = !request.cookie(DemoCall::sessionCookie).isEmpty() || !request.newSessionId().isEmpty();
    return isKnown ? &request.session<Visit>() : nullptr;
}

// The ids must be in the catalog, as the result of find is used without a check. Each product goes
// in once, in its first choice.
void fillCart(DemoCart& cart, DemoCatalog& catalog, const QStringList& productIds) {
    for (const QString& id : productIds) {
        const DemoProduct& product = *catalog.find(id);
        cart.add(product, product.choices().first(), DemoProduct::mainWarehouse, 1);
    }
}

// Her past orders were taken from an earlier stock than today's.
void giveHistory(DemoCustomer& customer) {
    DemoCatalog catalog;
    const Json homeAddress = DemoAddressBook::ofDemoCustomer().defaultAddress()->record();
    using enum DemoOrder::State;
    // Each order goes through the customer's own cart. The returned reference is for details that
    // only some orders have, and is used before the next order is placed.
    const auto order = [&](const QStringList& productIds, QDate day, DemoOrder::State state) -> DemoOrder& {
        fillCart(customer.cart, catalog, productIds);
        DemoOrder& placed = *customer.orders.place(customer.cart, catalog, QDateTime(day, QTime(18, 30), Qt::UTC));
        placed.state = state;
        placed.address = homeAddress;
        if (state != Unpaid && state != Cancelled) placed.payCode = "paypal";
        // Forty hours later: an order of 12 January, 18:30, is shipped on 14 January at 10:30.
        if (state == Shipped || state == Delivered) placed.shipped = placed.placed.addSecs(40 * 3600);
        return placed;
    };
    order({"1009", "1020"}, {2017, 1, 12}, Delivered).received = {2017, 1, 27};
    order({"1007"}, {2017, 3, 2}, Shipped);
    order({"1013", "1023"}, {2017, 3, 14}, Unpaid);
    order({"1008"}, {2017, 3, 12}, Paid);
    order({"1016"}, {2017, 3, 9}, Paid).refundReason = "2";
    order({"1018"}, {2017, 2, 3}, Cancelled);
    order({"1021"}, {2017, 1, 20}, Cancelled).refundReason = "1";
    // One payment in instalments for two parcels.
    for (const auto& [productId, otherPart] : {std::pair("1003", "52010009"), std::pair("1002", "52010008")}) {
        // Both parts share one parent id. The ids in `paidWith` are fixed texts, not read from the
        // orders, so they need a look when orders are added or moved above.
        DemoOrder& part = order({productId}, {2017, 2, 21}, Shipped);
        part.parentId = "52009990";
        part.payCode = "ocean_installment";
        part.instalments = 3;
        part.paidWith = {otherPart};
        part.isWithOtherCarrier = true;
    }
    // Filled only after the orders, which are placed from the same cart; earlier, these two could
    // end up in one of them.
    fillCart(customer.cart, catalog, {"1004", "1005"});

    const QString home = customer.wishes.addGroup("New flat");
    for (const char* id : {"1012", "1014"}) customer.wishes.add(id, home);
    for (const char* id : {"1002", "1010", "1015"}) customer.wishes.add(id);
}

}  // namespace

DemoCustomers::DemoCustomers() {
    // The list is still empty, so signUp cannot refuse. She must be the first to sign up, because
    // demoCustomer() returns the front of the list.
    DemoCustomer& customer = *signUp(DemoCustomer::demoEmail, DemoCustomer::demoPassword);
    customer.nickname = "Mia";
    customer.phone = "07700900123";
    customer.points = 320;
    // Must agree with the two unused coupons that her wallet gets in coupons.cpp; spendSavings
    // counts them anew only after an order.
    customer.coupons = 2;
    customer.vipLevel = 2;
    giveHistory(customer);
}

// Only the argument is put in small letters, so addresses must be stored that way, as signUp does.
DemoCustomer* DemoCustomers::find(const QString& email) {
    const auto found = std::ranges::find(customers_, email.toLower(), &DemoCustomer::email);
    return found == customers_.end() ? nullptr : &*found;
}

// The id comes from the number of accounts before this one: 7001, then 7002. It stays unique as
// long as none is removed. The part of the address before the @ becomes the first nickname.
DemoCustomer* DemoCustomers::signUp(const QString& email, const QString& password) {
    if (find(email)) return nullptr;
    customers_.push_back(
        {QString::number(firstCustomerId + customers_.size()), email.toLower(), password, email.section('@', 0, 0)});
    return &customers_.back();
}

DemoCustomer* customerOf(DemoCall& request) {
    const Visit* visit = visitOf(request);
    return visit ? visit->customer : nullptr;
}

Json loginFirst(const DemoCall& request) {
    return refusal(translated("Please log in first.", request), "401");
}

int vipLevelOf(DemoCall& request) {
    const DemoCustomer* customer = customerOf(request);
    return customer ? customer->vipLevel : 0;
}

void logIn(DemoCall& request, DemoCustomer& customer) {
    Visit& visit = request.session<Visit>();
    // Set first, so that whatever asks for the visitor from here on finds the customer.
    visit.customer = &customer;
    // Read before the guest's cart is taken over below.
    const bool hasOrder = !visit.guestCart.selectedRows().isEmpty();
    addressesOf(request).takeOver(request.session<DemoAddressBook>(), hasOrder);
    customer.cart.takeOver(visit.guestCart);
    // Comes after the takeover, so that the rows from the guest's cart get the prices of her level
    // too.
    customer.cart.priceFor(customer.vipLevel, request.state<DemoCatalog>());
}

void logOut(DemoCall& request) {
    request.endSession();
}

// Unlike visitOf, this begins a session when there is none, since a cart needs a place to be kept.
DemoCart& cartOf(DemoCall& request) {
    Visit& visit = request.session<Visit>();
    return visit.customer ? visit.customer->cart : visit.guestCart;
}

DemoWishes& wishesOf(DemoCall& request) {
    DemoWishes& ofDevice = request.state<GuestWishes>().byDevice[request.param("device_id")];
    DemoCustomer* customer = customerOf(request);
    if (!customer) return ofDevice;
    // Done at each call, not in logIn, because the device is known only from a request that names
    // it.
    customer->wishes.takeOver(ofDevice);
    return customer->wishes;
}

Json visitorProfile(DemoCall& request) {
    const DemoCustomer* customer = customerOf(request);
    // visitOf is asked first because cartOf would begin a session just to count an empty cart.
    if (!customer) return {{"isLogin", 0}, {"shopcart_num", visitOf(request) ? cartOf(request).pieces() : 0}};
    Json profile{{"isLogin", 1},
                 {"shopcart_num", customer->cart.pieces()},
                 {"userid", customer->id},
                 {"email", customer->email},
                 {"nickname", customer->nickname},
                 {"useravatar", customer->photoAddress.isEmpty() ? avatarAddress(request, customer->nickname)
                                                                 : customer->photoAddress},
                 {"phone", customer->phone},
                 {"points", customer->points},
                 {"coupon", customer->coupons},
                 {"wishListNumber", int(customer->wishes.productIds().size())}};
    if (customer->vipLevel > 0) profile.set("level_info", levelInfo(request, *customer));
    return profile;
}
