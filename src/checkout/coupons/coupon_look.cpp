#include "checkout/coupons/coupon_look.h"

#include "app/core/kq_language.h"
#include "app/util/text_util.h"
#include "checkout/page/place_order_record.h"
#include "toolkit/view/text_field.h"
#include "ui/style/shrunk_to_fit.h"

Ref<View> CouponLook::addTicket(View& row, const Json& coupon) {
    const auto card = row.addSubview(make<View>(QRectF(10, 10, row.width() - 20, 130)));
    card->setCss("#ffedc5");
    const auto box = card->addSubview(make<View>(QRectF(5, 5, card->width() - 10, 90)));
    box->setCss("{#e1b667:1}");
    box->addLabel({0, 5, box->width(), 24}, "b20,#565247,center", coupon.safeString("coupon_name"));
    box->addLabel(
        {0, 30, box->width(), 20}, "b14,#565247,center",
        KQLanguage::get("LABEL.MYCOUPON.OVER") + format("$%i", coupon.intValueForKey("coupon_minimum_order")));
    box->addLabel({20, 50, box->width() - 40, 40}, "12,#5d574b,center,line2",
                  withoutLineBreaks(coupon.safeString("coupon_description")));

    const auto expiry =
        card->addLabel({5, box->bottom(), card->width() - 10, 35}, "12,#5d574b",
                       format(KQLanguage::get("LABEL.MYCOUPON.EXPIRE"), coupon.safeString("coupon_expire_date")));
    const auto code =
        card->addLabel({0, box->bottom() + 5, 0, 25}, "12,#5d574b,fitWidth", coupon.safeString("change_coupon_code"));
    code->setRight(card->width() - 5);
    expiry->setWidth(code->x() - 10);
    card->rtlChilds();
    return card;
}

Ref<TextField> CouponLook::addField(View& parent, QRectF frame, const Font& font, QColor color, const QString& hint) {
    const auto field = parent.addSubview(make<TextField>(frame));
    field->setFont(font);
    field->setColor(color);
    field->setAlignment(Alignment::Left);
    field->setPlaceholder(hint);
    field->setClearButton(TextField::ClearButton::WhileEditing);
    field->capitals = Capitals::None;
    field->returnKey = ReturnKey::Done;
    return field;
}

Ref<Label> CouponLook::addUseButton(View& parent, QRectF frame) {
    const auto button = parent.addLabel(frame, "12,#accent,center,{#accent:1}", KQLanguage::get("USE"));
    button->setFont(shrunkToFit(button->font(), button->text(), frame.width() - 4));
    return button;
}

QString CouponLook::usedCouponHtml(const PlaceOrderRecord& order) {
    return format("<font color=#ff6600>%@</font>", getUsingCouponDescription(order));
}

QString CouponLook::usedPointsHtml(const PlaceOrderRecord& order) {
    return format("%@ <font color=#FC6700 face='Tahoma'>%i</font>", KQLanguage::get("USED.POINTS"), order.usedPoints());
}

QString CouponLook::usableHtml(const PlaceOrderRecord& order) {
    const QString count = "<font color=#FC6700 face='Tahoma'><b>%i</b></font> %@";
    return format(count + " & " + count, order.userPoints(), KQLanguage::get("KQ.POINTS"), order.couponCount(),
                  KQLanguage::get("COUNT.COUPON.CAN.USE"));
}

QString CouponLook::getUsingCouponDescription(const PlaceOrderRecord& order) {
    if (TextUtil::isNotEmpty(order.couponDescription())) return withoutLineBreaks(order.couponDescription());
    return format("%@ %@", KQLanguage::get("USING"), order.couponCode());
}
