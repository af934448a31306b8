/*
 * Draws a booking from scratch on each call, because a cell may still hold another row's labels.
 * The amount is fitted and placed first, and title and date share the room left of it.
 */
#include "account/points/booking_cell.h"

#include "app/net/assumed.h"
#include "toolkit/text/label.h"

void BookingCell::show(const Json& booking) {
    setSelectionStyle(SelectionStyle::None);
    content()->removeAllSubviews();
    const auto line = content()->addSubview(make<View>(QRectF(0, 0, width(), plainHeight)));
    const int amount = booking.intValueForKey(Assumed::field("bookingAmount"));
    const auto number =
        line->addLabel({0, 0, 0, plainHeight}, amount > 0 ? "b16,#accent,fitWidth" : "b16,#soft,fitWidth",
                       format(amount > 0 ? "+%i" : "%i", amount));
    number->setRight(width() - 15);
    // In a cell 375 wide, a number 50 wide starts at 310. The texts get 285, run from 15 to 300
    // and stay 10 clear of it.
    const double room = number->x() - 25;
    line->addLabel({15, 5, room, 35}, "14,#ink,line2", booking.safeString(Assumed::field("bookingTitle")));
    line->addLabel({15, 40, room, 16}, "12,#quiet", booking.safeString(Assumed::field("bookingDate")));
    line->rtlChilds();
}
