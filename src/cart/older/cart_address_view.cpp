/*
 * Draws the address part of the one-page cart from top to bottom: a heading, the address box and
 * up to two input fields. Each piece is placed at the height reached so far, so the order of the
 * calls in the constructor is the order on the screen. The fields belong to the page's inputs,
 * which keeps the typed text when the block is redrawn. A tap leads to the address list or the
 * address form, depending on login and on whether there is an address.
 */
#include "cart/older/cart_address_view.h"

#include "account/address/address_list_view_controller.h"
#include "account/address/address_modify_view_controller.h"
#include "account/address/address_record.h"
#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "app/net/address.h"
#include "app/net/kq_cloud.h"
#include "app/store/cache_handler.h"
#include "cart/older/cart_inputs.h"
#include "checkout/page/place_order_segment_view.h"
#include "checkout/segments/place_order_address.h"
#include "payment/again/payment_view.h"
#include "platform/text/html.h"
#include "toolkit/controls/html_label.h"
#include "toolkit/screens/navigation_controller.h"
#include "toolkit/text/text_field.h"
#include "ui/style/decoration.h"
#include "ui/style/shop_look.h"
#include "user/kq_user.h"

namespace {

// Of the icon font, since the fonts of the app have no emoji.
constexpr QChar truck{0xf0d1}, receiver{0xf095}, parcel{0xf1b2};

}  // namespace

CartAddressView::CartAddressView(const CartGroup& group, const Page& page)
    : CartBlock(page), defAddr_(group.record().address()) {
    // The title is left empty because the caption with its icon is drawn in the same place, at 25.
    addHeading({});
    drawCaption(25, truck, KQLanguage::get("SHIPPING.ADDRESS"));
    const auto box = addSubview(make<View>(QRectF(10, contentTop, width() - 20, 45)));
    box->setIdentifier("OrderAddress");
    box->onTap(this, &CartAddressView::tapShippingAddress);
    defAddr_.isDict() ? drawShippingAddress(*box) : drawNoAddress(*box);
    // The box has grown to fit its content by now. drawInput starts from this height, so it must
    // be set before the fields are added.
    setHeight(box->bottom());

    CartInputs& inputs = page->inputs();
    // Fills the fields from the group before they are placed.
    inputs.prefill(group);
    if (group.isNeedShowPhone()) drawInput(receiver, KQLanguage::getColon("LABEL.SHOPCART.PHONE"), inputs.txtPhoneNum);
    if (group.record().asksForCpf()) drawInput(parcel, "CPF:", inputs.txtCPF);
    // Comes last, since it flips the children that exist at that moment.
    mirror();
}

void CartAddressView::saveLocalAddress(const Callback<>& then) {
    IContext* const ctx = IContext::getCtx();
    const Json kept = ctx->cacheHandler->get(AddressModifyViewController::localAddressKey);
    // With a signed-in customer or no kept address there is nothing to send, and the caller goes
    // on at once.
    if (ctx->user->isLogined || !kept.isDict()) return then();

    // Whatever comes of it, the cart that is loaded next shows the address that the shop has.
    KQCloud::change(CartGroup::path("saveAddress"), Address::fromJson(kept).fields(),
                    {.done = then, .refused = then, .unknown = then});
}

void CartAddressView::drawShippingAddress(View& box) {
    const AddressRecord address{defAddr_};
    box.addLabel({10, 5, box.width() - 40, 30}, "18,black", address.fullName());
    // The label reads its text as HTML, so the address parts are escaped after joining. The
    // starting height of 1 gives way to that of the text.
    addHtmlLabel(box, {10, 30, box.width() - 40, 1}, "14,black,line0,lh1.5,fitHeight",
                 Html::escape(address.parts().join(u',')));
    box.resizeHightToFitSubviews(10);
    box.addArrow10();
}

void CartAddressView::drawNoAddress(View& box) {
    box.addLabel({10, 12.5, box.width() - 30, 20}, "14,#c0c0c0", KQLanguage::get("LABEL.SHOPCART.ADD.ADDRESS"));
    box.addArrow10();
    // The text has a place for one more payment name, which is filled with "/ApplePay" where the
    // device can use it and with nothing elsewhere.
    addHtmlLabel(box, {10, 45, box.width() - 20, 0}, "12,#soft,lh1.3,line0,fitHeight",
                 format(KQLanguage::get("PAYPAL.AUTO.ADDR"), PaymentView::isCanMakeApplePay() ? "/ApplePay" : ""));
    box.resizeHightToFitSubviews(10);
}

void CartAddressView::drawCaption(double y, QChar glyph, const QString& caption) {
    Decoration::addGlyph(*this, {10, y, 20, 20}, glyph, 14, ShopLook::soft);
    addLabel({30, y, width() - 40, 20}, "14,black", caption);
}

// Adds 90 to the height: from 200, the line is at 200, the caption at 210 and the box from 240 to
// 280, and the block then ends at 290.
void CartAddressView::drawInput(QChar glyph, const QString& caption, const Ref<TextField>& field) {
    addLine(height(), 10);
    drawCaption(height() + 10, glyph, caption);
    const auto box = addSubview(make<View>(QRectF(10, height() + 40, width() - 20, 40)));
    box->setCss("#page");
    box->border(Decoration::hairline(), Decoration::hairlineColor, 2);
    // Places the page's own field in this block's box; the next drawing takes the same field
    // again.
    box->addSubview(field)->setFrame({10, 2, box->width() - 10, 36});
    setHeight(box->bottom() + 10);
}

void CartAddressView::tapShippingAddress() {
    if (page->isKeyboardMasking()) return;
    // The list needs both a login and an address. A guest edits the address in the form, and a
    // customer without one starts there too.
    if (IContext::getCtx()->user->isLogined && defAddr_.isDict()) return goSelectShippingAddress();
    PlaceOrderAddress::openForm(defAddr_);
}

void CartAddressView::goSelectShippingAddress() {
    const auto list = make<AddressListViewController>();
    // Captures the weak page instead of this block, since the cart may have been redrawn by the
    // time an address is picked.
    list->setOnDefChange([page = page](const QString& addressId, const QString& countryId) {
        if (page) page->changeToAddress(addressId, countryId);
    });
    IContext::getCtx()->rootNavController->push(list);
}
