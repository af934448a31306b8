/*
 * Holds the table of methods in row order, built at the first call and kept until the program
 * ends, so references to its entries stay valid while a payment runs.
 */
#include "payment/again/sheet_method.h"

const QList<SheetMethod>& SheetMethod::all() {
    // Entries without a fifth text have an empty `successKey`. Only "ocean_webmoney" and
    // "adyen_sofort" differ from their gate code and so count as second suppliers; the two Ideal
    // entries each have their own.
    static const QList<SheetMethod> methods{
        {"paypal", "paypal", "Pay-paypal", "Paypal"},
        {"braintree", "braintree", "Pay-credit", "CreditCard"},
        {"applepay", "applepay", "Pay-applepay", "ApplePay"},
        {"ocean_boleto", "ocean_boleto", "Pay-boleto", "Boleto", "boleto"},
        {"ocean_ideal", "ocean_ideal", "Pay-ideal", "Ideal", "ideal"},
        {"adyen_ideal", "adyen_ideal", "Pay-ideal", "AdyenIdeal", "adyenIdeal"},
        {"ocean_yandex", "ocean_yandex", "Pay-yandex", "Yandex", "yandex"},
        {"webmoney", "webmoney", "Pay-webmoney", "Webmoney", "webmoney"},
        {"ocean_webmoney", "webmoney", "Pay-webmoney", "Webmoney", "webmoney"},
        {"sofort", "sofort", "Pay-sofort", "Sofort", "sofort"},
        {"adyen_sofort", "sofort", "Pay-sofort ", "Sofort", "sofort"},
    };
    return methods;
}
