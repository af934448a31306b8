/*
 * Keeps a history of points and credits for each customer and works out the level record from it.
 * A history is created when it is first asked for. The balance and the coupon count live in the
 * customer, apart from the history and the wallet, so bookPoints() and giveCoupon() change both
 * sides together.
 */
#include "demo/records/membership.h"

#include "demo/records/coupons.h"
#include "demo/records/customers.h"
#include "demo/records/language.h"
#include "demo/request.h"
#include "platform/queues/clock.h"

namespace {

struct Memberships {
    std::map<QString, DemoMembership> byCustomerId;
};

constexpr struct {
    const char* name;
    int credits;
} levels[] = {{"Member", 0}, {"Bronze", 100}, {"Silver", 300}, {"Gold", 1000}, {"Platinum", 3000}, {"Diamond", 9000}};

}  // namespace

DemoMembership& membershipOf(DemoCall& request, const DemoCustomer& customer) {
    // Creates an entry only for a new id, so the sample bookings are filled in once and later ones
    // are kept.
    const auto [entry, isNew] = request.state<Memberships>().byCustomerId.try_emplace(customer.id);
    DemoMembership& membership = entry->second;
    if (isNew && customer.email == DemoCustomer::demoEmail) {
        membership.points = {{"Order %1", "2017-03-02", 145, "52010002"},
                             {"Exchanged for %1 OFF", "2017-02-11", -250, "$3", "MIA3OFF"},
                             {"Order %1", "2017-01-12", 375, "52010001"},
                             {"Welcome to Kelbrin", "2016-12-30", 50}};
        membership.credits = {{"Order %1", "2017-03-02", 180, "52010002"},
                              {"A review with photos", "2017-01-29", 40},
                              {"Order %1", "2017-01-12", 420, "52010001"}};
    }
    return membership;
}

Json levelInfo(DemoCall& request, const DemoCustomer& customer) {
    const int top = int(std::size(levels)) - 1;
    // The level comes from the customer, not from the credits. It is capped at the last entry,
    // whose next level is itself.
    const int level = std::min(customer.vipLevel, top);
    const auto& next = levels[std::min(level + 1, top)];
    int credits = 0;
    // The sample credits add up to 180 + 40 + 420 = 640. At level 2 the next one starts at 1000,
    // so the text asks for 360 more.
    for (const auto& booking : membershipOf(request, customer).credits) credits += booking.amount;
    return {{"level", level},
            {"level_name", translated(levels[level].name, request)},
            {"current_kq_credits", credits},
            {"next_level_kq_credits", next.credits},
            {"vip_chat_channel", 7},
            {"to_be_member", translated("%1 more credits make you a %2 member.", request)
                                 .arg(next.credits - credits)
                                 .arg(translated(next.name, request))}};
}

// A negative amount lowers the balance. The date passed in is replaced by today's.
void bookPoints(DemoCall& request, DemoCustomer& customer, DemoMembership::Booking booking) {
    customer.points += booking.amount;
    booking.date = Clock::date().toString("yyyy-MM-dd");
    membershipOf(request, customer).points.prepend(booking);
}

// The wallet is found through the request, so the customer must be the one who makes it.
void giveCoupon(DemoCall& request, DemoCustomer& customer, const DemoCoupon& coupon) {
    walletOf(request).coupons.prepend(coupon);
    ++customer.coupons;
}
