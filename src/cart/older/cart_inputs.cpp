/*
 * Creates the cart's entry fields once and carries their text, focus and selection across redraws.
 * takeOut saves and detaches the fields, the new blocks give them a place again, and resumeEditing
 * then returns the caret. Whether a field has a superview decides if its text counts: one without
 * a place is left out of both the session and the payment info. prefill fills in known values as
 * long as the customer's own typing doesn't take precedence.
 */
#include "cart/older/cart_inputs.h"

#include "app/core/app_session.h"
#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "app/util/text_util.h"
#include "checkout/segments/place_order_address.h"
#include "ui/style/decoration.h"
#include "ui/style/shop_look.h"
#include "ui/widgets/entry_field.h"
#include "user/kq_user.h"

namespace {

Ref<TextField> makeField(const QString& identifier, int fontSize, const QString& placeholder) {
    const auto field = make<TextField>(QRectF());
    field->setIdentifier(identifier);
    setUpEntryField(*field, Font(fontSize), placeholder);
    field->setColor(ShopLook::ink);
    field->onReturn = [](TextInput& edited) { edited.blur(); };
    return field;
}

// Text left in a field that the current cart doesn't show must not be sent, so such a field counts
// as empty.
QString textIfShown(const TextInput& input) {
    return input.superview() && TextUtil::isNotEmpty(input.text()) ? input.text() : QString();
}

}  // namespace

CartInputs::CartInputs()
    : txtPhoneNum(makeField("OrderPhone", 14, KQLanguage::get("LABEL.SHOPCART.PHONETIPS"))),
      txtCPF(makeField("OrderCpf", 14, "CPF, eg XXX.XXX.XXX.XX")),
      txtCouponNum(makeField("GuestCouponCode", 12, KQLanguage::get("ENTER.COUPON.CODE"))),
      txtCartMemo(make<TextView>()) {
    txtPhoneNum->onChange = {this, [this] { isPhoneTyped_ = true; }};
    txtCPF->onChange = {this, [this] { isCpfTyped_ = true; }};

    txtCartMemo->setIdentifier("OrderMemo");
    txtCartMemo->border(Decoration::hairline(), Decoration::hairlineColor, 8);
    txtCartMemo->setFont(Font(14));
    txtCartMemo->setColor({0xaa, 0xaa, 0xaa});
    txtCartMemo->setPlaceholder(KQLanguage::get("CART.LEAVE.MSG"));
    txtCartMemo->setText(IContext::getCtx()->session->payComments);
    txtCartMemo->capitals = Capitals::None;
}

void CartInputs::takeOut() {
    // Else what is being composed becomes text only as the field goes, behind the caret that is noted here.
    for (const Ref<TextInput>& input : all()) input->takeComposed();
    // This must come before the fields are removed, because saveToSession skips those without a
    // superview.
    saveToSession();
    for (const Ref<TextInput>& input : all()) {
        if (input->isEditing()) {
            // Field and selection are noted while the field is still in place, before its removal
            // can end the editing.
            edited_ = input;
            selection_ = input->selection();
        }
        input->removeFromSuperview();
    }
}

void CartInputs::resumeEditing() {
    // The note is cleared as it is read, so a second call without a new takeOut does nothing.
    const Ref<TextInput> input = std::exchange(edited_, nullptr);
    if (!input || !input->window()) return;
    input->focus();
    input->setSelection(selection_);
}

void CartInputs::prefill(const CartGroup& group) {
    const Json address = group.record().address();
    // The exchange stores the new address and compares the one before it in the same step.
    const bool isOtherAddress = std::exchange(defAddr_, address) != address;
    // After typing a phone for one address, a change to another with a telephone replaces it; an
    // address without a telephone leaves the typed one alone.
    if (isOtherAddress && TextUtil::isNotEmpty(address.safeString("address_telephone"))) isPhoneTyped_ = false;
    if (!isPhoneTyped_) txtPhoneNum->setText(PlaceOrderAddress::knownPhone(address));
    if (!isCpfTyped_) txtCPF->setText(group.record().cpfNumber());
}

void CartInputs::saveToSession() const {
    IContext* const ctx = IContext::getCtx();
    // A field that isn't shown leaves the session's earlier value as it was.
    if (txtPhoneNum->superview()) ctx->session->payPhone = txtPhoneNum->text();
    if (txtCartMemo->superview()) ctx->session->payComments = txtCartMemo->text();
}

QString CartInputs::phone() const {
    return textIfShown(*txtPhoneNum);
}

Json CartInputs::payInfo() const {
    Json info = Json::dict();
    for (const auto& [key, text] : {std::pair{"phone_info", phone()},
                                    {"cpf_number", textIfShown(*txtCPF)},
                                    {"payComments", textIfShown(*txtCartMemo)}})
        if (!text.isEmpty()) info.set(key, text);
    return info;
}
