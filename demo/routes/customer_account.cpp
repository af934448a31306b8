/*
 * Answers the calls about a customer's own account: messages, gift, profile, purchases, gift
 * cards, points and credits. The table at the end binds the method names to handlers wrapped in
 * forCustomer, which turns away a caller without a login before the handler runs. Handlers read
 * their parameters from the call, change the customer or the records in the request's state, and
 * answer with success or a refusal. Points move through bookPoints, and the two history calls show
 * the bookings of the membership.
 */
#include "demo/records/cards.h"
#include "demo/records/catalog.h"
#include "demo/records/coupons.h"
#include "demo/records/customers.h"
#include "demo/records/language.h"
#include "demo/records/membership.h"
#include "demo/records/money.h"
#include "demo/records/order_cards.h"
#include "demo/records/secrets.h"
#include "demo/routes.h"

namespace {

// The handler is a template argument, so each use becomes a plain function of one DemoCall, which
// is what the route table takes. Handlers get the customer by reference and need no null check of
// their own.
template <DemoReply (*answer)(DemoCall&, DemoCustomer&)>
DemoReply forCustomer(DemoCall& request) {
    DemoCustomer* customer = customerOf(request);
    return customer ? answer(request, *customer) : loginFirst(request);
}

// ---- Messages

// The app reads from the English title what kind it is.
struct Notice {
    // The time is a day in ISO form, because messages() sorts and groups by it as text.
    QString id, time, title, content, productId;
};

// Only the demo customer gets any.
struct Inbox {
    // The first two share a day, so messages() shows them in one group.
    QList<Notice> notices = {
        {"31", "2017-03-14", "Price drop", "Good news: something on your wish list costs less today.", "1002"},
        {"32", "2017-03-14", "Back in stock", "You asked us to tell you: it can be ordered again.", "1010"},
        {"33", "2017-03-09", "Price drop",
         "The price has fallen below the one that you were waiting for. It holds for as long as our stock lasts, and "
         "your coupons and points can be used on top of it.",
         "1014"},
        {"34", "2017-02-27", "Back in stock", "A new delivery has reached our warehouse.", "1012"}};
    // Covers the inbox as a whole, not single notices: the first messages() call sets it and
    // nothing here resets it.
    bool isSeen = false;
};

// A std::map keeps its entries in place when others are added, so a reference from inboxOf() stays
// good.
struct Inboxes {
    std::map<QString, Inbox> byCustomerId;
};

// Makes the inbox on first use, whichever call comes first. try_emplace leaves an existing entry
// alone, so notices that were deleted do not come back.
Inbox& inboxOf(DemoCall& request, const DemoCustomer& customer) {
    const auto [entry, isNew] = request.state<Inboxes>().byCustomerId.try_emplace(customer.id);
    // A new Inbox starts out with the sample notices, so they are taken away again at once for
    // other customers. Without isNew this would run on every visit.
    if (isNew && customer.email != DemoCustomer::demoEmail) entry->second.notices.clear();
    return entry->second;
}

// Answers with a list of days, newest first, each holding the list of its notices. Opening the
// list counts as reading all of it, whatever page is asked for.
DemoReply messages(DemoCall& request, DemoCustomer& customer) {
    Inbox& inbox = inboxOf(request, customer);
    inbox.isSeen = true;
    // QMap sorts by key, and ISO days sort as text in the order of the calendar.
    QMap<QString, Json> byDay;
    for (const Notice& notice : inbox.notices) {
        // The content is translated, but the title goes out in English because the app goes by it.
        Json row{{"id", notice.id},
                 {"time", notice.time},
                 {"title", notice.title},
                 {"content", translated(notice.content, request)}};
        // A notice whose product is not in the catalog is still shown, just without a "product"
        // field.
        if (const DemoProduct* product = request.state<DemoCatalog>().find(notice.productId))
            row.set("product", productCard(request, *product));
        // Reads the day's list, adds the row and stores the result back; the first notice of a day
        // starts from an empty entry.
        byDay[notice.time] = byDay[notice.time].toList().append(row);
    }
    Json groups = Json::list();
    // The map runs from old to new, and inserting at the front turns that round: 02-27, 03-09,
    // 03-14 becomes 03-14, 03-09, 02-27.
    for (const Json& group : byDay) groups.insert(0, group);
    // The rows being paged are days, so the notices of one day stay together.
    return success(pageOfRows(request, groups));
}

// removeIf gives the number of notices removed. An id that is unknown or already deleted gives 0
// and is refused.
DemoReply deleteMessage(DemoCall& request, DemoCustomer& customer) {
    const auto isMeant = [&](const Notice& notice) { return notice.id == request.param("id"); };
    return inboxOf(request, customer).notices.removeIf(isMeant) > 0 ? success() : refusal("There is no such message.");
}

// Empties the inbox but keeps its entry in the map; erasing the entry would make inboxOf() fill it
// afresh. An inbox that is empty already is a success too.
DemoReply deleteAllMessages(DemoCall& request, DemoCustomer& customer) {
    inboxOf(request, customer).notices.clear();
    return success();
}

// ---- Hub and profile

DemoReply summary(DemoCall& request, DemoCustomer& customer) {
    // The count is all or nothing: the demo customer sees 4 before opening the messages and 0
    // afterwards, even if some were never deleted.
    const Inbox& inbox = inboxOf(request, customer);
    return success(visitorProfile(request)
                       .set("message_count", inbox.isSeen ? 0 : int(inbox.notices.size()))
                       .set("has_gift", int(membershipOf(request, customer).hasGift)));
}

// The gift flag in the membership is what limits this to one coupon; summary() shows the same flag
// as has_gift.
DemoReply claimGift(DemoCall& request, DemoCustomer& customer) {
    // Reads the flag and clears it in one step, so a second call finds false and is refused before
    // a coupon is given.
    if (!std::exchange(membershipOf(request, customer).hasGift, false))
        return refusal(translated("You have had your gift.", request));
    // The fields stand in the same order as in Offer::coupon: a minimum order of 25, then 4
    // dollars off.
    giveCoupon(request, customer, {"GIFT4YOU", "$4 OFF", "A gift for shopping with our app.", 25, 4, 0, "2037-09-30"});
    return success();
}

// The link has to carry the id of the customer who is logged in, so one opened under another
// account is refused. The call answers and changes no record.
DemoReply confirmMail(DemoCall& request, DemoCustomer& customer) {
    return request.param("encrypt") == customer.id ? success()
                                                   : refusal(translated("This link is not for your account.", request));
}

// The nickname is kept with the customer, the country with the membership; saveProfile() writes to
// the same two places.
DemoReply profile(DemoCall& request, DemoCustomer& customer) {
    return success(Json{{"nickname", customer.nickname}, {"country_id", membershipOf(request, customer).countryId}});
}

// The length is checked before either value is written, so a refusal leaves the whole profile as
// it was. 30 passes, 31 does not.
DemoReply saveProfile(DemoCall& request, DemoCustomer& customer) {
    if (request.param("nickname").size() > 30)
        return refusal(translated("A nickname has at most 30 letters.", request));
    customer.nickname = request.param("nickname");
    membershipOf(request, customer).countryId = request.param("country_id");
    return success();
}

// Lists each product once, however often it was bought, with the price from the first order in
// which it turns up.
DemoReply purchases(DemoCall& request, DemoCustomer&) {
    Json rows = Json::list();
    QSet<QString> listed;
    for (const DemoOrder* order : listedOrders(request)) {
        // An order without a pay code does not count as a purchase.
        if (order->payCode.isEmpty()) continue;
        for (const DemoCartRow& row : order->rows) {
            const DemoProduct* product = request.state<DemoCatalog>().find(row.productId);
            // Skips products that have left the catalog, since there is no card to build, and
            // those already listed from an earlier row.
            if (!product || listed.contains(row.productId)) continue;
            listed.insert(row.productId);
            // Replaces the card's current price with the one in the order row, formatted in the
            // currency of the request.
            rows.append(
                productCard(request, *product).set("products_price", DemoCurrency::of(request).format(row.price)));
        }
    }
    return success(pageOfRows(request, rows));
}

// ---- Gift cards, points and credits

DemoReply giftCards(DemoCall& request, DemoCustomer&) {
    Json rows = Json::list();
    // Two decimals are printed for the value, while the minimum is a whole number and gets ".00"
    // as text: 5 and 20 become "$5.00" and "$20.00". A card counts as used in the state Used
    // alone.
    for (const DemoCoupon& card : walletOf(request).giftCards)
        rows.append({{"card_code", card.code},
                     {"gift_amount", QString("$%1").arg(card.dollarsOff, 0, 'f', 2)},
                     {"min_order_amount", QString("$%1.00").arg(card.minimumOrder)},
                     {"expired", card.expires},
                     {"is_use", int(card.state == DemoCoupon::State::Used)}});
    return success(pageOfRows(request, rows));
}

// What points can buy. The last entry reads: 600 points give 8 dollars off an order of at least
// 60.
constexpr struct Offer {
    int id, points, dollarsOff, minimumOrder;

    // The caller supplies the code, because an offer on display has none yet and an exchange makes
    // a new one.
    DemoCoupon coupon(const QString& code) const {
        return {
            code,        QString("$%1 OFF").arg(dollarsOff), "For all products.", minimumOrder, double(dollarsOff), 0,
            "2037-12-31"};
    }
} offers[] = {{1, 90, 1, 12}, {2, 250, 3, 15}, {3, 600, 8, 60}};

// Sends the balance along with the offers, so that the app can set it against need_points.
DemoReply pointsOffers(DemoCall& request, DemoCustomer& customer) {
    Json rows = Json::list();
    for (const Offer& offer : offers)
        rows.append(offer.coupon({}).record(request).set("offer_id", offer.id).set("need_points", offer.points));
    return success(rows).set("points", customer.points);
}

DemoReply exchangePoints(DemoCall& request, DemoCustomer& customer) {
    // Searches by the id field through a projection; an id that is not in the table gives the end
    // of the array, which must not be read.
    const Offer* offer = std::ranges::find(offers, request.intParam("offer_id"), &Offer::id);
    if (offer == std::end(offers)) return refusal(translated("This offer has ended.", request));
    // A balance equal to the price is enough: 90 points buy offer 1, 89 do not.
    if (customer.points < offer->points) return refusal(translated("You do not have enough points.", request));
    // Numbered by the coupons in the wallet before this one is added: with 2 there, the code is
    // POINTS102.
    const DemoCoupon coupon = offer->coupon(QString("POINTS%1").arg(100 + walletOf(request).coupons.size()));
    giveCoupon(request, customer, coupon);
    // The amount is negative because points are spent. The title stays a template and the subject
    // is kept apart, so bookingRows() can translate the one and put in the other: "Exchanged for
    // $1 OFF".
    bookPoints(request, customer,
               {.title = "Exchanged for %1 OFF",
                .amount = -offer->points,
                .subject = QString("$%1").arg(offer->dollarsOff),
                .couponCode = coupon.code});
    // Read after the booking, so the app gets the balance that is left.
    return success(coupon.record(request).set("points", customer.points));
}

// Serves both histories, as points and credits are booked in the same form.
Json bookingRows(DemoCall& request, const QList<DemoMembership::Booking>& bookings) {
    Json rows = Json::list();
    for (const auto& booking : bookings) {
        // Translated before the subject is filled in, so that the lookup sees the fixed template
        // and not a text that differs by amount.
        const QString title = translated(booking.title, request);
        Json row{{"title", booking.subject.isEmpty() ? title : title.arg(booking.subject)},
                 {"date", booking.date},
                 {"amount", booking.amount}};
        // Bookings that gave no coupon lack both fields. is_applied compares with the code applied
        // in the wallet now, so it can change between two calls.
        if (!booking.couponCode.isEmpty())
            row.set("change_coupon_code", booking.couponCode)
                .set("is_applied", int(walletOf(request).appliedCode == booking.couponCode));
        rows.append(row);
    }
    return pageOfRows(request, rows);
}

DemoReply pointsHistory(DemoCall& request, DemoCustomer& customer) {
    return success(bookingRows(request, membershipOf(request, customer).points));
}

DemoReply creditHistory(DemoCall& request, DemoCustomer& customer) {
    return success(bookingRows(request, membershipOf(request, customer).credits));
}

// Holds the full decrypted texts. The set is not divided by customer, so a claim granted to one
// does not count for another.
struct GrantedClaims {
    QSet<QString> texts;
};

// A claim that comes again is accepted, and counts once.
DemoReply gainPoints(DemoCall& request, DemoCustomer& customer) {
    const QString claim = decrypted(request.param("key"));
    // A claim is six fields joined by "|||", of which the last two are used. One ending in
    // "3|||50" books 50 points as "Invited friends"; another kind than 3 is booked as "Rated the
    // app".
    const QStringList fields = claim.split("|||");
    // Keeps the reads of fields 4 and 5 within the list. An empty text splits into one field and
    // ends here too.
    if (fields.size() != 6) return refusal("This claim cannot be read.");
    QSet<QString>& granted = request.state<GrantedClaims>().texts;
    if (!granted.contains(claim))
        bookPoints(request, customer,
                   {.title = fields[4] == u"3" ? "Invited friends" : "Rated the app", .amount = fields[5].toInt()});
    granted.insert(claim);
    return success();
}

const ComRoutes routes("customer", {{"getMessageList", forCustomer<messages>},
                                    {"deleteMessage", forCustomer<deleteMessage>},
                                    {"deleteAllMessage", forCustomer<deleteAllMessages>},
                                    {"getAccountSummary", forCustomer<summary>},
                                    {"claimGift", forCustomer<claimGift>},
                                    {"confirmEmail", forCustomer<confirmMail>},
                                    {"getProfile", forCustomer<profile>},
                                    {"saveProfile", forCustomer<saveProfile>},
                                    {"purchaseHistory", forCustomer<purchases>},
                                    {"getGiftcards", forCustomer<giftCards>},
                                    {"getPointsOffers", forCustomer<pointsOffers>},
                                    {"exchangePoints", forCustomer<exchangePoints>},
                                    {"getPointsHistory", forCustomer<pointsHistory>},
                                    {"getCreditHistory", forCustomer<creditHistory>},
                                    {"gainPoints", forCustomer<gainPoints>}});

}  // namespace
