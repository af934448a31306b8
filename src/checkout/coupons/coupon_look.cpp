/*
 * Builds the labels, fields and HTML sentences with which coupons and points are shown. A ticket
 * starts as an empty card with a framed box, is filled with texts whose colours follow isSpent,
 * and is mirrored for right-to-left once its children stand. The HTML helpers read a
 * PlaceOrderRecord and return text only.
 */
#include "checkout/coupons/coupon_look.h"

#include "app/core/kq_language.h"
#include "app/util/text_util.h"
#include "checkout/page/place_order_record.h"
#include "toolkit/text/text_field.h"
#include "ui/drawer/rtl_helper.h"
#include "ui/style/shop_look.h"
#include "ui/style/shrunk_to_fit.h"
#include "ui/widgets/entry_field.h"

// The code is laid out first because the expiry line gets the width it leaves. In a row 320 wide
// the card is 300; with tagRoom 0 the code ends at 295, and if its text takes 80 it starts at 215,
// so the expiry is 205 wide.
Ref<View> CouponLook::addTicket(View& row, const Json& coupon, double tagRoom) {
    const Ticket ticket = addBlankTicket(row, false);
    ticket.describe(coupon);
    const auto expiry = ticket.addExpiry(coupon);
    const auto code = ticket.addFootnote({0, ticket.box->bottom() + 5, 0, 25}, coupon.safeString("change_coupon_code"));
    code->fitWidth();
    code->setRight(ticket.card->width() - 5 - tagRoom);
    expiry->setWidth(code->x() - 10);
    // Has to come last: setRight and code->x() above count from the unmirrored left edge.
    ticket.card->rtlChilds();
    return ticket.card;
}

// The top margin of 10 and the height of 130 add up to ticketRowHeight, so none of the three can
// change alone.
CouponLook::Ticket CouponLook::addBlankTicket(View& row, bool isSpent) {
    const auto card = row.addSubview(make<View>(QRectF(10, 10, row.width() - 20, 130)));
    card->setCss(isSpent ? "#f6f6f6" : "#ffedc5");
    const auto box = card->addSubview(make<View>(QRectF(5, 5, card->width() - 10, 90)));
    box->setCss(isSpent ? "{#d8d8d8:1}" : "{#e1b667:1}");
    return {card, box, isSpent};
}

void CouponLook::Ticket::describe(const Json& coupon) const {
    addHeading(5, 24, "b20", coupon.safeString("coupon_name"));
    addHeading(30, 20, "b14",
               KQLanguage::get("LABEL.MYCOUPON.OVER") + format("$%i", coupon.intValueForKey("coupon_minimum_order")));
    addSmallPrint(coupon.safeString("coupon_description"));
}

Ref<Label> CouponLook::Ticket::addExpiry(const Json& coupon) const {
    return addFootnote({5, box->bottom(), box->width(), 35},
                       format(KQLanguage::get("LABEL.MYCOUPON.EXPIRE"),
                              RTLHelper::dateAfterCaption(coupon.safeString("coupon_expire_date"))));
}

void CouponLook::Ticket::addHeading(double y, double height, const QString& font, const QString& text) const {
    box->addLabel({0, y, box->width(), height}, font + (isSpent ? ",#c8c8c8,center" : ",#565247,center"), text);
}

// Starts where the second heading ends, at 30 + 20, and fills the box down to its bottom at 90.
void CouponLook::Ticket::addSmallPrint(const QString& text) const {
    box->addLabel({20, 50, box->width() - 40, 40}, isSpent ? "12,#c8c8c8,center,line2" : "12,#5d574b,center,line2",
                  withoutLineBreaks(text));
}

Ref<Label> CouponLook::Ticket::addFootnote(QRectF frame, const QString& text) const {
    return card->addLabel(frame, isSpent ? "12,#c8c8c8" : "12,#5d574b", text);
}

Ref<TextField> CouponLook::addField(View& parent, QRectF frame, const Font& font, QColor color, const QString& hint) {
    const auto field = parent.addSubview(make<TextField>(frame));
    setUpEntryField(*field, font, hint);
    field->setColor(color);
    field->setAlignment(Alignment::Left);
    return field;
}

Ref<Label> CouponLook::addUseButton(View& parent, QRectF frame) {
    const auto button = parent.addLabel(frame, "12,#accent,center,{#accent:1}", KQLanguage::get("USE"));
    // Keeps 2 free on either side of the centred word, so a long translation gets a smaller font
    // instead of touching the frame.
    button->setFont(shrunkToFit(button->font(), button->text(), frame.width() - 4));
    return button;
}

QString CouponLook::usedCouponHtml(const PlaceOrderRecord& order) {
    return format("<font color=%@>%@</font>", ShopLook::accent.name(), getUsingCouponDescription(order));
}

QString CouponLook::usedPointsHtml(const PlaceOrderRecord& order) {
    return format("%@ <font color=#FC6700 face='Tahoma'>%i</font>", KQLanguage::get("USED.POINTS"), order.usedPoints());
}

QString CouponLook::usableHtml(const PlaceOrderRecord& order) {
    // Stands twice in the format, so the arguments must come as number, word, number, word, with
    // the points before the coupons.
    const QString count = "<font color=#FC6700 face='Tahoma'><b>%i</b></font> %@";
    return format(count + " & " + count, order.userPoints(), KQLanguage::get("KQ.POINTS"), order.couponCount(),
                  KQLanguage::get("COUNT.COUPON.CAN.USE"));
}

QString CouponLook::getUsingCouponDescription(const PlaceOrderRecord& order) {
    if (TextUtil::isNotEmpty(order.couponDescription())) return withoutLineBreaks(order.couponDescription());
    return format("%@ %@", KQLanguage::get("USING"), order.couponCode());
}
