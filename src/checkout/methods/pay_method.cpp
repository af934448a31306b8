/*
 * Holds the table of payment codes and answers what still stands in the way of paying with one.
 * The two methods that ask the customer for something open the login, form or alert themselves and
 * return true when the caller has to wait.
 */
#include "checkout/methods/pay_method.h"

#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "checkout/segments/place_order_address.h"
#include "platform/text/format.h"
#include "toolkit/overlays/alert.h"
#include "toolkit/screens/navigation_controller.h"
#include "user/currency/currency_handler.h"
#include "user/kq_user.h"
#include "user/login/login_view_controller.h"

const QList<PayMethod>& PayMethod::all() {
    // The values follow the order of the fields, so true is written out where a currency comes
    // after it. The list is built once and kept, which keeps the pointers from find valid.
    static const QList<PayMethod> known{{paypal, "PAY.PAYPAL.TIPS", false},
                                        {card, "PAY.CREDIT.TIPS"},
                                        {applePay, "PAY.APPLE.TIPS", false},
                                        {"ocean_boleto", "PAY.BOLETO.TIPS", true, "BRL", "Boleto"},
                                        {"ocean_ideal", "PAY.IDEAL.TIPS", true, "EUR", "Ideal"},
                                        {"ocean_yandex", "PAY.YANDEX.TIPS", true, "RUB", "Yandex"},
                                        {"webmoney", "PAY.WEBMONEY.TIPS", true, "USD", "Webmoney"},
                                        {"ocean_webmoney", "PAY.WEBMONEY.TIPS", true, "USD", "Webmoney"},
                                        {"sofort", "PAY.SOFORT.TIPS"},
                                        {"adyen_sofort", "PAY.SOFORT.TIPS"},
                                        {"adyen_ideal", "PAY.ADYENIDEAL.TIPS", true, "EUR", "Ideal"},
                                        {instalments, "PAY.CURRENCY.CREDIT.CARD", true, "BRL"},
                                        {cashOnDelivery, "PAY.PAYMENT.COD"}};
    return known;
}

const PayMethod* PayMethod::find(const QString& code) {
    const auto found = std::ranges::find(all(), code, &PayMethod::code);
    return found == all().end() ? nullptr : &*found;
}

// One step per call: a guest without an address gets the login first, and the form only when this
// is called again after it.
bool PayMethod::asksForLoginOrAddress(const PlaceOrderRecord& order) const {
    IContext* const ctx = IContext::getCtx();
    if (!needsLoginAndAddress) return false;
    if (!ctx->user->isLogined)
        ctx->rootNavController->push(LoginViewController::withAutoBack());
    else if (!order.address().isDict())
        PlaceOrderAddress::openEmptyForm();
    else
        return false;
    return true;
}

// Card and Apple Pay pass over the table and take the currency from the user's data.
QString PayMethod::requiredCurrency() const {
    return usesCardService(code) ? IContext::getCtx()->user->brainTreeChangeCurrency.safeString("currency") : currency;
}

// With USD in use, ocean_ideal asks for EUR under the name Ideal; instalments have no name and get
// the credit-card text. Yes is returned while the alert is still open, and onSwitch runs only for
// button 1, SWITCH.
bool PayMethod::asksForOtherCurrency(const Callback<void(const QString&)>& onSwitch, const QString& tip) const {
    const QString required = requiredCurrency();
    if (required.isEmpty() || CurrencyHandler::isUsing(required)) return false;
    const QString shownName = name.isEmpty() ? KQLanguage::get("PAY.CURRENCY.CREDIT.CARD") : name;
    const QString question = tip.isEmpty() ? format(KQLanguage::get("PAY.CURRENCY.TIPS"), required, shownName) : tip;
    Alert::show({}, question, KQLanguage::get("CANCEL"), {KQLanguage::get("SWITCH")}, [onSwitch, required](int button) {
        if (button == 1) onSwitch(required);
    });
    return true;
}
