/*
 * A constant table of the methods paid in a web page, searched by pay code, with one entry kept
 * apart from it. Callers get pointers and references to these static entries, so they may keep
 * them for the whole run and must not free them.
 */
#include "payment/web/web_pay_method.h"

#include "app/core/kq_language.h"

namespace {

using enum WebPayMethod::Trait;

constexpr auto globebill = "checkoutGlobebillSubmit";
constexpr auto ocean = "checkoutOceanSubmit";
constexpr auto adyen = "checkoutAdyenSubmit";

// Rows may share a screen and a success key and differ in the submit action, as "sofort" and
// "adyen_sofort" do. A row without a trait is Plain.
constexpr WebPayMethod methods[] = {
    {"sofort", globebill, "SofortViewController", "Sofort", "sofort", "Sofort", ScalesToFit},
    {"adyen_sofort", adyen, "SofortViewController", "Sofort", "sofort", "Sofort", ScalesToFit},
    {"webmoney", globebill, "WebMoneyViewController", "WebMoney", "webmoney", "webmoney", ScalesToFit},
    {"ocean_webmoney", ocean, "WebMoneyViewController", "WebMoney", "webmoney", "webmoney", ScalesToFit},
    {"ocean_yandex", ocean, "YandexViewController", "Yandex", "ocean_yandex", "yandex"},
    {"ocean_ideal", ocean, "IdealViewController", "Ideal", "ocean_ideal", "ideal", NeedsEuro},
    {"adyen_ideal", adyen, "AdyenViewController", "", "adyen_ideal", "adyenIdeal", NeedsEuro},
    {"ocean_boleto", globebill, "BoletoViewController", "Boleto", "ocean_boleto", "boleto"},
};

constexpr WebPayMethod paypal = {"", "paypalCheckout", "DirectPaypalECViewController", "Paypal", "", "paypal"};

}  // namespace

const WebPayMethod* WebPayMethod::find(const QString& payCode) {
    // The match is exact, case included, and the first one wins, so a code must not appear twice.
    for (const WebPayMethod& method : methods)
        if (payCode == QLatin1String(method.payCode)) return &method;
    return nullptr;
}

const WebPayMethod& WebPayMethod::directPaypal() {
    return paypal;
}

QString WebPayMethod::title() const {
    // This tests the first character, not the pointer, so `brand` must not be null.
    return *brand ? QString(brand) : KQLanguage::get("PAY.ADYENIDEAL.TIPS");
}
