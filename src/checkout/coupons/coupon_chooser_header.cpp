/*
 * Lays out the top of the coupon chooser: points balance, points input, tips, coupon code input
 * and a title row with two links. Rows are stacked by the bottom of the one before, so their order
 * in the constructor is their order on screen. The header passes taps to its callbacks and hands
 * out the typed texts; using points or codes is up to the owner. The balance row is rebuilt
 * whenever a balance is set.
 */
#include "checkout/coupons/coupon_chooser_header.h"

#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "checkout/coupons/coupon_look.h"
#include "toolkit/text/text_field.h"
#include "ui/style/decoration.h"
#include "ui/style/shop_look.h"
#include "ui/style/shrunk_to_fit.h"
#include "user/kq_user.h"

namespace {

constexpr double grayHeight = 40;
constexpr QColor linkColor{0x0e, 0x81, 0xff};

}  // namespace

// Starts with height 0 and gets its real one at the end. With inputs 45 high, the rows begin at 0,
// 40, 85, 125 and 170, and the header is 210 high.
CouponChooserHeader::CouponChooserHeader(const PlaceOrderRecord& order)
    : View(QRectF(0, 0, Decoration::screenWidth(), 0)), usedPoints_(order.usedPoints()) {
    balanceRow_ = addGrayRow(0);
    // A dash holds the place until setBalance() brings a number.
    showBalance("–");

    const bool mayUsePoints = !IContext::getCtx()->user->isDropshipUser;
    // The callback is looked up when the customer taps, so the owner can set onUsePoints after
    // construction.
    textPoints_ = addInput("Points", balanceRow_->bottom(), KQLanguage::get("DROPSHIP.NO.POINTS"),
                           {this, [this] { onUsePoints(); }}, mayUsePoints);
    textPoints_->keyboardKind = KeyboardKind::Number;
    // For dropship users the hint stays the notice that points cannot be used; for others the
    // maximum takes its place.
    if (mayUsePoints) setMostPoints(order.usePointsMax());

    const auto tips = addGrayRow(textPoints_->bottom());
    tips->addLabel({15, 0, width() - 30, grayHeight}, "14,black", KQLanguage::get("LABEL.SHOPCART.COUPONTIPS"));
    tips->rtlChilds();
    textCoupon_ =
        addInput("Coupon", tips->bottom(), KQLanguage::get("ENTER.CODE"), {this, [this] { onUseCode(); }}, true);

    drawCouponsTitle(textCoupon_->bottom());
    setHeight(textCoupon_->bottom() + grayHeight);
    rtlChilds();
}

void CouponChooserHeader::setBalance(int balance) {
    showBalance(QString::number(balance));
}

void CouponChooserHeader::showBalance(const QString& balance) {
    // The labels are placed after one another by their fitted widths, so a new balance moves what
    // follows it and the row is built afresh.
    balanceRow_->removeAllSubviews();
    const auto title = balanceRow_->addLabel({15, 0, 0, grayHeight}, "14,black", KQLanguage::getColon("MY.POINTS"));
    title->autoMaxWidth(150);
    const auto points = balanceRow_->addLabel({title->right() + 5, 0, 0, grayHeight}, "14,#accent", balance);
    points->setIdentifier("PointsBalance");
    points->autoMaxWidth(100);
    if (usedPoints_ > 0)
        balanceRow_->addLabel({points->right() + 5, 0, width() - points->right() - 20, grayHeight}, "14,#quiet",
                              format("%@:%i", KQLanguage::get("USING"), usedPoints_));
    balanceRow_->rtlChilds();
}

void CouponChooserHeader::setMostPoints(int points) {
    // The maximum is just a hint in the empty field; points() returns the text as typed.
    textPoints_->setPlaceholder(format("%@ : %i", KQLanguage::get("MAX"), points));
}

QString CouponChooserHeader::points() const {
    return textPoints_->text();
}

QString CouponChooserHeader::code() const {
    return textCoupon_->text();
}

void CouponChooserHeader::setCode(const QString& code) {
    textCoupon_->setText(code);
}

Ref<View> CouponChooserHeader::addGrayRow(double y) {
    const auto row = addSubview(make<View>(QRectF(0, y, width(), grayHeight)));
    row->setCss("#f4f4f4");
    return row;
}

Ref<TextField> CouponChooserHeader::addInput(const QString& name, double y, const QString& hint, const Callback<>& use,
                                             bool enabled) {
    const auto field = CouponLook::addField(*this, {15, y, width() - 80, 45}, Font::bold(14), ShopLook::accent, hint);
    field->setIdentifier(name + "Field");
    field->setEnabled(enabled);
    field->onReturn = [use](TextInput& input) {
        // The field gives up the focus before the callback runs, so the callback starts with
        // editing ended.
        input.blur();
        use();
    };

    // The button begins where the field ends, at width - 65, and stops 15 before the edge. The
    // offset of 10 centres its 25 in the field's 45.
    const auto button = CouponLook::addUseButton(*this, {width() - 65, y + 10, 50, 25});
    button->setIdentifier(name + "Use");
    if (enabled) {
        button->onTap([use] { use(); });
    } else {
        // A disabled input gets a gray button without a tap handler.
        button->setColor(Decoration::hairlineColor);
        button->setBorderColor(Decoration::hairlineColor);
    }
    return field;
}

void CouponChooserHeader::drawCouponsTitle(double y) {
    constexpr double margin = 15, gap = 15;
    const QString title = KQLanguage::get("PAGE.TITLE.MYCOUPON"), hotCoupons = KQLanguage::get("HOT.COUPONS"),
                  giftCards = KQLanguage::get("MY.GIFT.CARDS");
    // Three texts share the row with two margins and two gaps: a width of 375 leaves them 315.
    // They are measured together, so they get one common size.
    const Font font = shrunkToFit(Font(14), title + hotCoupons + giftCards, width() - 2 * margin - 2 * gap);

    const auto row = addGrayRow(y);
    double x = margin;
    const auto add = [&](const QString& text, QColor color) {
        // The cast cuts off fractions, so a fitted size of 12.7 becomes 12 and the texts do not
        // outgrow the measured room.
        const auto label = row->addLabel({x, 0, 0, grayHeight}, {int(font.size()), color}, text);
        // Has to come before right() is read, as the label starts with width 0 and the next one is
        // placed by its end.
        label->fitWidth();
        x = label->right() + gap;
        return label;
    };
    add(title, Qt::black);
    add(hotCoupons, linkColor)->onTap(this, [this] { onHotCoupons(); });
    add(giftCards, linkColor)->onTap(this, [this] { onGiftCards(); });
    row->rtlChilds();
}
