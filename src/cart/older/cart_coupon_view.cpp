/*
 * Shows the discount part of the one-page cart and sends the customer's changes to it. The
 * constructor picks one of four looks from the cart record and the login, and each change goes to
 * the shop through a completion of the page that redraws the cart. The block does not alter its
 * own record; a new block shows the result. Coupons picked elsewhere arrive as notifications and
 * take the same way.
 */
#include "cart/older/cart_coupon_view.h"

#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "app/core/notify.h"
#include "app/net/kq_cloud.h"
#include "app/util/text_util.h"
#include "cart/older/cart_group.h"
#include "cart/older/cart_inputs.h"
#include "checkout/coupons/coupon_look.h"
#include "checkout/coupons/place_order_use_coupon_view_controller.h"
#include "checkout/page/place_order_segment_view.h"
#include "platform/queues/main_queue.h"
#include "toolkit/controls/html_label.h"
#include "toolkit/screens/navigation_controller.h"
#include "ui/style/decoration.h"
#include "ui/widgets/ui_util.h"
#include "user/kq_user.h"

CartCouponView::CartCouponView(const PlaceOrderRecord& cart, const Page& page) : CartBlock(page), cart_(cart) {
    addHeading(KQLanguage::get("COUPON.POINTS"));
    // The order of the tests matters: a coupon hides points in use, and both hide the general
    // offer. A guest without either gets the code field.
    if (TextUtil::isNotEmpty(cart.couponCode())) {
        drawChooserRow(CouponLook::usedCouponHtml(cart));
        drawCancel("unsetCoupon");
    } else if (cart.usedPoints() >= 1) {
        drawChooserRow(CouponLook::usedPointsHtml(cart));
        drawCancel("unsetPoints");
    } else if (IContext::getCtx()->user->isLogined) {
        drawChooserRow(CouponLook::usableHtml(cart));
    } else {
        drawCodeField();
    }
    mirror();

    // Observed in all four looks, since the picking happens on other screens and does not depend
    // on what is drawn here.
    Notifications::observe(Notify::couponSelected, this, &CartCouponView::onNotifyCouponSelected);
    Notifications::observe(Notify::couponUnselected, this, &CartCouponView::onNotifyCouponUnSelected);
}

void CartCouponView::drawChooserRow(const QString& html) {
    const auto row = addSubview(make<View>(QRectF(0, contentTop, width(), 45)));
    row->setIdentifier("CouponRow");
    const auto label = addHtmlLabel(*row, {30, 0, width() - 60, 0}, "14,#a4abae,center,lh1.5,line0,fitHeight", html);
    // The row is at least 45 high and grows with its text; the label is then stretched to the row.
    // Text 21 high gives a row of 45 and a block of 105, text 63 high gives 63 and 123.
    row->setHeight(std::max(row->height(), label->height()));
    label->setHeight(row->height());
    UIUtil::addArrow(row);
    setHeight(row->bottom() + 5);
    // The whole block takes this tap, heading included, while the cancel word has a tap of its
    // own.
    onTap(this, &CartCouponView::tapCoupon);
}

// The action is the last part of the request's path and differs for coupon and points. The word
// sits at the right end of the heading.
void CartCouponView::drawCancel(const QString& action) {
    const auto cancel = addLabel({width() - 100, 25, 90, 20}, "12,#a4abae,right", KQLanguage::get("CANCEL"));
    cancel->setIdentifier("CouponCancel");
    cancel->onTap(this,
                  [this, action] { KQCloud::change(CartGroup::path(action), Json::dict(), page->actionThenRedraw()); });
}

void CartCouponView::drawCodeField() {
    // At a width of 375 the box runs from 15 to 295 and the button from 310 to 360, which leaves
    // 15 between them and at the edge.
    couponBox_ = addSubview(make<View>(QRectF(15, 70, width() - 95, 30)));
    couponBox_->setBorder(Decoration::hairline(), Decoration::hairlineColor);
    const auto field = couponBox_->addSubview(page->inputs().txtCouponNum);
    field->setFrame({10, 2, couponBox_->width() - 10, 26});
    // The return key puts the keyboard away and does nothing more when the field is empty. The
    // button instead focuses an empty field and flags it.
    field->onReturn = {this, [this](TextInput& edited) {
                           edited.blur();
                           if (TextUtil::isNotEmpty(edited.text())) tapApplyCouponCode();
                       }};
    const auto use = CouponLook::addUseButton(*this, {width() - 65, 70, 50, 30});
    use->setIdentifier("GuestCouponUse");
    use->onTap(this, &CartCouponView::tapApplyCouponCode);
    setHeight(couponBox_->bottom() + 15);
}

// Needs the box made by drawCodeField, so it may be called in the guest's look alone.
void CartCouponView::flagCodeField(double seconds) {
    couponBox_->setBorder(2, {0xfd, 0x52, 0x00});
    MainQueue::after(seconds, this,
                     [this] { couponBox_->setBorder(Decoration::hairline(), Decoration::hairlineColor); });
}

void CartCouponView::tapCoupon() {
    if (page->isKeyboardMasking()) return;
    const auto chooser = make<PlaceOrderUseCouponViewController>(cart_.json);
    // Using a coupon answers without a cart, so the page loads it anew; using points brings a
    // reply that the page can take directly. Both hold the page weakly because the chooser covers
    // the cart meanwhile.
    chooser->setOnUsed([page = page] {
        if (page) page->reloadShopcartWithHUD();
    });
    chooser->setOnUsedPoints([page = page](const Json& reply) {
        if (page) page->onCartJsonUpdate(reply);
    });
    IContext::getCtx()->rootNavController->push(chooser);
}

void CartCouponView::tapApplyCouponCode() {
    const auto field = page->inputs().txtCouponNum;
    if (TextUtil::isEmpty(field->text())) {
        field->focus();
        return flagCodeField(0.5);
    }
    // The code is copied when it is sent, because the customer may edit the field before the
    // reply. The field is held itself and can be emptied even if this block is gone; the block is
    // held weakly.
    const auto onReply = [field, code = field->text(), block = weak(this)](const Json& reply) {
        if (reply.isOK()) return field->setText({});
        if (!block) return;
        // A code is remembered as refused when the shop really answered. After a lost connection
        // the box is flagged all the same, but the code is not held against the customer.
        if (!isUnanswered(reply)) block->page->inputs().refusedCoupon = code;
        block->flagCodeField(3);
    };
    KQCloud::change(CartGroup::path("setCoupon"), {{"coupon_code", field->text()}}, page->actionThenRedraw(onReply));
}

void CartCouponView::onNotifyCouponSelected(const Json& coupon) {
    // A notification can still reach a block that has been taken off the page; without this test
    // it would send the request as well as its successor.
    if (!page || !superview()) return;
    KQCloud::change(CartGroup::path("setCoupon"), {{"coupon_code", coupon.safeString("change_coupon_code")}},
                    page->actionThenRedraw());
}

void CartCouponView::onNotifyCouponUnSelected() {
    if (!page || !superview()) return;
    KQCloud::change(CartGroup::path("unsetCoupon"), Json::dict().set("", ""), page->actionThenRedraw());
}
