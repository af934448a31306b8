/*
 * Shows what the order saves or could save, and sends the changes made here. drawIt lays out the
 * fixed header and an empty contents_; onNewPlaceOrderJson then refills contents_ for a record and
 * sets the block's height. Cancelling and a guest's code go through send, which hands a successful
 * reply on to the handler made for the page. A tap on the chooser row opens a screen that reports
 * to the page directly.
 */
#include "checkout/coupons/place_order_coupon_points.h"

#include "analytics/kq_analytics.h"
#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "app/util/text_util.h"
#include "checkout/coupons/coupon_look.h"
#include "checkout/coupons/place_order_use_coupon_view_controller.h"
#include "checkout/page/order_wishes.h"
#include "toolkit/controls/html_label.h"
#include "toolkit/overlays/progress_overlay.h"
#include "toolkit/screens/navigation_controller.h"
#include "toolkit/text/text_field.h"
#include "ui/base/alert_utils.h"
#include "ui/style/decoration.h"
#include "ui/style/shop_look.h"
#include "ui/style/shrunk_to_fit.h"
#include "ui/widgets/ui_util.h"
#include "user/kq_user.h"

namespace {

constexpr double rowHeight = 45;

}  // namespace

void PlaceOrderCouponPoints::drawIt() {
    setBackground(Qt::white);
    const auto header = addSubview(make<View>(QRectF(0, 0, width(), rowHeight)));
    header->addLineUpDown();
    addIconBox(*header, {0, 0, 40, rowHeight}, "ic_order_coupon.png", {22, 22});
    const auto title =
        header->addLabel({40, 0, width() - 140, rowHeight}, "b16,black", KQLanguage::get("USE.COUPON.POINTS"));
    title->setFont(shrunkToFit(title->font(), title->text(), title->width()));
    lbCancel_ = header->addLabel({width() - 100, 0, 90, rowHeight}, "12,#a4abae,right,hide", KQLanguage::get("CANCEL"));
    lbCancel_->setIdentifier("CouponCancel");
    lbCancel_->onTap(this, &PlaceOrderCouponPoints::tapCancel);
    header->rtlChilds();
    contents_ = addSubview(make<View>(QRectF(0, header->bottom(), width(), 0)));
}

void PlaceOrderCouponPoints::onNewPlaceOrderJson() {
    if (!contents_) return;
    // The first case that fits wins: used coupon, used points, something usable, guest. An order
    // with a code and 100 used points shows only the coupon, and a logged-in customer with neither
    // coupons nor points gets no row for them.
    const bool hasCoupon = TextUtil::isNotEmpty(record().couponCode());
    const bool hasApplied = hasCoupon || record().usedPoints() > 0;
    const bool canUse = record().couponCount() > 0 || record().userPoints() > 0;
    const bool asksForCode = !hasApplied && !canUse && !IContext::getCtx()->user->isLogined;

    // Letting go of the row here makes the loop below remove it too. The pointer also tells
    // applyNewCode and applyTypedCode whether the field is on show, since txtCouponNum_ is not
    // reset.
    if (!asksForCode) guestRow_ = nullptr;
    for (const Ref<View>& row : contents_->subviews())
        if (row != guestRow_) row->removeFromSuperview();
    lbCancel_->setAlpha(hasApplied ? 1 : 0);

    if (hasCoupon)
        drawUsedCouponCode();
    else if (hasApplied)
        drawUsedPoints();
    else if (canUse)
        drawCanUseCouponsPoints();
    else if (asksForCode && !guestRow_)
        drawGuestCouponInput();
    drawPromoCouponTips();
    drawGrayBand(*contents_);
    // addRow puts its rows at y 0, so their places are left to this step. The block's height is
    // read after it, because contents_ was created with height 0.
    contents_->reorderSubviews();
    setHeight(contents_->bottom());
}

Ref<View> PlaceOrderCouponPoints::addRow(double height) {
    return contents_->addSubview(make<View>(QRectF(0, 0, width(), height)));
}

void PlaceOrderCouponPoints::drawChooserRow(const QString& html) {
    const auto row = addRow(rowHeight);
    row->setIdentifier("CouponRow");
    addHtmlLabel(*row, {10, 0, width() - 50, rowHeight}, "14,#a4a4a4,lh1.2,line0", html);
    UIUtil::addArrow(row);
    row->onTap(this, &PlaceOrderCouponPoints::tapCoupon);
    row->rtlChilds();
}

void PlaceOrderCouponPoints::drawUsedCouponCode() {
    drawChooserRow(CouponLook::usedCouponHtml(record()));
}

void PlaceOrderCouponPoints::drawUsedPoints() {
    drawChooserRow(CouponLook::usedPointsHtml(record()));
}

void PlaceOrderCouponPoints::drawCanUseCouponsPoints() {
    drawChooserRow(CouponLook::usableHtml(record()));
}

// At a width of 320 the box spans 15 to 240 and USE 255 to 305, which leaves 15 at both sides.
void PlaceOrderCouponPoints::drawGuestCouponInput() {
    guestRow_ = addRow(60);
    const auto box = guestRow_->addSubview(make<View>(QRectF(15, 15, width() - 95, 30)));
    box->setBorder(Decoration::hairline(), Decoration::hairlineColor);
    txtCouponNum_ = CouponLook::addField(*box, {10, 2, box->width() - 10, 26}, Font(12), ShopLook::ink,
                                         KQLanguage::get("ENTER.COUPON.CODE"));
    txtCouponNum_->setIdentifier("GuestCouponCode");
    // The result is ignored, so return on an empty field just closes the keyboard, whereas USE
    // puts the cursor back into it.
    txtCouponNum_->onReturn = {this, [this](TextInput& field) {
                                   field.blur();
                                   applyTypedCode();
                               }};
    box->rtlChilds();
    const auto use = CouponLook::addUseButton(*guestRow_, {width() - 65, 15, 50, 30});
    use->setIdentifier("GuestCouponUse");
    use->onTap(this, &PlaceOrderCouponPoints::tapApplyCouponCode);
    guestRow_->rtlChilds();
}

void PlaceOrderCouponPoints::drawPromoCouponTips() {
    if (TextUtil::isEmpty(record().couponPromoTips())) return;
    const auto row = addRow(rowHeight);
    row->addLineUp();
    addHtmlLabel(*row, {10, 0, width() - 20, rowHeight}, "12,#a4abae,lh1.2,line0,center", record().couponPromoTips());
}

void PlaceOrderCouponPoints::tapCoupon() {
    KQAnalytics::logEvent("Place_OrderV5", "Coupon");
    // The callbacks hold the page weakly and nothing of this view, so they do nothing if the page
    // is gone when the chooser reports. A used coupon makes the page load the order again; the
    // reply to used points already carries the new record.
    const Weak<PlaceOrderDelegate> page = delegate();
    if (page && page->isKeyboardMasking()) return;

    const auto chooser = make<PlaceOrderUseCouponViewController>(placeOrderJson());
    chooser->setOnUsed([page] {
        if (page) page->reloadPlaceOrderWithHUD();
    });
    chooser->setOnUsedPoints([page](const Json& reply) {
        if (page) page->onPlaceOrderJsonUpdate(reply.result());
    });
    IContext::getCtx()->rootNavController->push(chooser);
}

void PlaceOrderCouponPoints::tapCancel() {
    if (TextUtil::isNotEmpty(record().couponCode()))
        send("unsetCartCoupon", Json::dict());
    else if (record().usedPoints() > 0)
        send("unsetCartPoints", Json::dict());
}

void PlaceOrderCouponPoints::tapApplyCouponCode() {
    if (!applyTypedCode()) txtCouponNum_->focus();
}

// Yes means that a request is on its way, not that the shop accepts the code.
bool PlaceOrderCouponPoints::applyTypedCode() {
    if (!guestRow_ || TextUtil::isEmpty(txtCouponNum_->text())) return false;
    // A copy, as the guest may go on typing before the answer comes: refusedCode_ must be what was
    // sent.
    const QString code = txtCouponNum_->text();
    // The shop may agree and still take nothing off. The order must not wait for that code again.
    send("setCartCoupon", {{"coupon_code", code}}, {this, [this] { txtCouponNum_->setText({}); }},
         {this, [this, code] { refusedCode_ = code; }});
    return true;
}

// After a refusal of SAVE5 this answers no as long as SAVE5 stands in the field, while SAVE10 is
// sent. USE skips the comparison, so a refused code can be tried again by hand. guestRow_ is
// tested first because txtCouponNum_ is null until the row has been drawn.
bool PlaceOrderCouponPoints::applyNewCode() {
    return guestRow_ && txtCouponNum_->text() != refusedCode_ && applyTypedCode();
}

void PlaceOrderCouponPoints::send(const QString& action, const Json& fields, const Callback<>& done,
                                  const Callback<>& refused) {
    // When no answer came, the alert shows but the caller's refused is not run, so a lost
    // connection does not mark a code as refused.
    const OrderChange change{.always = [hud = showPageHUD(delegate())] { hud->hide(); },
                             .refused =
                                 [refused](const Json& refusal) {
                                     if (!isUnanswered(refusal)) refused();
                                     AlertUtils::alert(refusal.errorMsg());
                                 },
                             .changed = [] { OrderWishes::didChange(PlaceOrderRecord::savingsKey); }};
    ChangeEnds ends = change.of(delegate());
    // takeRecord copies the old handler before the new one replaces it; reading ends.done inside
    // would make it call itself. done comes first, so the field is emptied before the new record
    // is taken.
    ends.done = [done, takeRecord = ends.done](const Json& reply) {
        done();
        takeRecord(reply);
    };
    KQCloud::change("/index.php?com=shopcart&t=" + action, fields, ends);
}
