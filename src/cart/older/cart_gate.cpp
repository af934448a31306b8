/*
 * Runs the checks that stand between a tap on a payment method and its payment view, and stops at
 * the first that fails. isPaymentViewCanShow looks at the running request and the parcels, then
 * lets isValidateSuccess check country, required fields and products, and turns last to the coupon
 * and the method itself. A no is shown as a message or handed to a callback, so a caller needs
 * only the returned bool.
 */
#include "cart/older/cart_gate.h"

#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "app/util/text_util.h"
#include "cart/older/cart_inputs.h"
#include "checkout/methods/pay_method.h"
#include "ui/base/alert_utils.h"
#include "user/kq_user.h"

namespace {

// The result is false each time, so a check can show its message and fail in one return statement.
bool refuse(const QString& messageKey, int seconds = 3) {
    AlertUtils::error(KQLanguage::get(messageKey), seconds);
    return false;
}

// "" leaves the question about the currency in the checkout's words.
QString currencyTipOf(const QString& code) {
    static const QMap<QString, QString> keys{{"ocean_boleto", "PAY.BOLETO.CURRENCY.TIPS"},
                                             {"ocean_ideal", "PAY.IDEAL.CURRENCY.TIPS"},
                                             {"adyen_ideal", "PAY.IDEAL.CURRENCY.TIPS"},
                                             {"ocean_yandex", "PAY.YANDEX.CURRENCY.TIPS"},
                                             {"webmoney", "PAY.WEBMONEY.CURRENCY.TIPS"}};
    return keys.contains(code) ? KQLanguage::get(keys[code]) : QString();
}

}  // namespace

bool CartGate::isPaymentViewCanShow(const QString& code) const {
    if (isBackgroundCalling) return refuse("WAIT.COMPLETE");
    if (group.isHasUnableReach()) return refuse("ORDER.UNREACHABLE.NEW", 10);
    if (!isValidateSuccess()) return false;
    // A code that is only typed is applied as by Return. She sees the new total, and taps again.
    if (TextField& code = *inputs.txtCouponNum;
        code.superview() && TextUtil::isNotEmpty(code.text()) && code.text() != inputs.refusedCoupon) {
        code.onReturn(code);
        return false;
    }

    const PayMethod* method = PayMethod::find(code);
    // A code that PayMethod doesn't know has no further conditions to meet and passes here.
    if (!method) return true;
    // The method puts its own question here, so the gate adds no message.
    if (method->asksForLoginOrAddress(group.record())) return false;
    // The sheet lists cards only when it has a token, so what their service once demanded at the checkout is past.
    return PayMethod::usesCardService(code) || !method->asksForOtherCurrency(onSwitchCurrency, currencyTipOf(code));
}

bool CartGate::isValidateSuccess() const {
    const PlaceOrderRecord cart = group.record();
    const Json country = cart.address()["entry_country_id"];
    if (cart.address().isDict() &&
        country.toInt() != Json(QString(IContext::getCtx()->user->shippingToCountryCode)).toInt()) {
        AlertUtils::ok(KQLanguage::get("ADDR.CHANGED"));
        // The country of the cart's address is passed on, not the one chosen by the user.
        onOtherCountry(country.toText());
        return false;
    }

    const auto isFilledIn = [this](TextInput& field, const QString& messageKey) {
        if (TextUtil::isNotEmpty(field.text())) return true;
        // The focus comes before onEmptyField, whose listener may count on the field being edited.
        field.focus();
        onEmptyField();
        return refuse(messageKey);
    };
    // With phone and CPF both empty, only the phone is reported and focused; the CPF has its turn
    // at the next try.
    if (group.isNeedShowPhone() && !isFilledIn(*inputs.txtPhoneNum, "LABEL.SHOPCART.PHONETIPS")) return false;
    if (cart.asksForCpf() && !isFilledIn(*inputs.txtCPF, "NEED.CPF")) return false;

    if (cart.productsNum() != 0) return true;
    IContext::debugLog("The cart has nothing to pay");
    onNothingToPay();
    return false;
}
