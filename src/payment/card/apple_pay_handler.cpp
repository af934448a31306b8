/*
 * Takes a payment through the device's payment sheet. pay builds the request, opens the sheet and
 * keeps the client and the payment. When the customer authorises, didAuthorizePayment has the
 * client turn the result into a nonce and posts it with NoncePost, whose answer goes back to the
 * sheet through report. paymentSheetFinished empties the handler and closes the sheet. sheet_
 * tells whether a try is running: pay does nothing while it is set, and instance makes a new
 * handler once it is gone.
 */
#include "payment/card/apple_pay_handler.h"

#include <QRegularExpression>

#include "analytics/kq_analytics.h"
#include "app/core/crash_handler.h"
#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "payment/card/device_pay_contact.h"
#include "payment/card/nonce_post.h"
#include "payment/payment_form.h"
#include "platform/core/per_app.h"
#include "platform/device/device.h"
#include "platform/json/amount.h"
#include "platform/kits/card_kit.h"
#include "toolkit/screens/view_controller.h"
#include "ui/base/alert_utils.h"
#include "ui/base/closing.h"
#include "user/currency/currency_handler.h"
#include "user/kq_user.h"

namespace {

PerApp<Ref<ApplePayHandler>> shared;

QStringList networks() {
    return {"AmEx", "Visa", "MasterCard"};
}

// The ship-to country may hold the shop's number of a country.
QString countryOfOrder(const QString& deliveryCountry) {
    static const QRegularExpression twoLetters("^[A-Za-z]{2}$");
    if (!deliveryCountry.isEmpty()) return deliveryCountry;
    const QString shipTo = IContext::getCtx()->user->shippingToCountryCode;
    // A value such as "38" is no two-letter code and gives "US".
    return shipTo.contains(twoLetters) ? shipTo : "US";
}

// "" for what is no amount: nothing is authorised then.
QString amountText(const Json& value) {
    const std::optional<double> amount = amountOf(value);
    // 12.5 becomes "12.50". An empty text makes pay show its alert instead of a sheet.
    return amount ? format("%.02f", *amount) : QString();
}

DevicePayKit::Request requestFor(const Payment& payment, const QString& deliveryCountry) {
    const Json& record = payment.record;
    DevicePayKit::Request request{.networks = networks(), .capabilities = {"3DS"}, .label = "Kelbrin"};
    // An order is paid in USD at its own total and asks for no contact. A cart is paid in the
    // currency in use and asks for address, phone, email and name.
    if (payment.isOrderRecord) {
        request.countryCode = countryOfOrder(deliveryCountry);
        request.currencyCode = "USD";
        request.amount = amountText(record["total_usd"]);
        return request;
    }
    request.countryCode = record.safeString("default_shipping_country_code");
    request.currencyCode = CurrencyHandler::usingCurrencyName();
    request.amount = amountText(record["unsigned_cart_amount"]);
    request.requiredContactFields = QStringList{"postalAddress", "phone", "email", "name"};
    request.contact = payment.caller == Payment::Caller::Sheet
                          ? DevicePayContact::withTypedPhone(record, payment.typedPhone)
                          : DevicePayContact::prefilled(record, payment.payInfo.safeString("phone_info"));
    return request;
}

}  // namespace

Ref<ApplePayHandler> ApplePayHandler::instance() {
    // The device may tell the end of a sheet long after a logout has closed it. The next one must not hear that.
    if (!*shared || !(*shared)->sheet_) *shared = make<ApplePayHandler>();
    return *shared;
}

bool ApplePayHandler::isCanMakeApplePay() {
    const bool canPay =
        Device::current().isSystemAtLeast("9.0") && DevicePayKit::canPay() && DevicePayKit::canPayWith(networks());
    CrashHandler::log(canPay ? "Device Support Apple Pay" : "Device Not Support Apple Pay");
    return canPay;
}

void ApplePayHandler::pay(const Ref<CardKit>& client, const Payment& payment, const QString& deliveryCountry) {
    if (sheet_ || !payment.mayStart()) return;

    const DevicePayKit::Request request = requestFor(payment, deliveryCountry);
    Ref<ViewController> sheet;
    if (!request.amount.isEmpty()) sheet = DevicePayKit::sheet(request, this).as<ViewController>();
    if (!sheet) {
        AlertUtils::error(KQLanguage::get("APPLEPAY.INIT.FAIL"));
        return KQAnalytics::logEvent("Payment", "ApplePay_Authorization_Nil");
    }
    // Stored only once there is a sheet, so a failed start leaves the handler as it was.
    client_ = client;
    payment_ = payment;
    currencyCode_ = request.currencyCode;
    sheet_ = sheet;
    // onStart is taken out of payment_ before the call, so the copies that later go into a
    // NoncePost no longer carry it.
    std::exchange(payment_.onStart, {})();
    PaymentForm::present(sheet);
}

void ApplePayHandler::didAuthorizePayment(const Json& authorized, const Callback<void(bool)>& report) {
    // After paymentSheetFinished there is no client, but the report must still be made, as the
    // sheet waits for it.
    if (!client_) return report(false);

    // AMT goes without its commas: "1,234.50" is sent as "1234.50".
    const Json fields = DevicePayContact::fields(authorized["contact"])
                            .set("CURRENCYCODE", currencyCode_)
                            // The shop's own digits.
                            .set("AMT", payment_.record.safeString("unsigned_cart_amount").remove(u','));
    NoncePost post{.kind = NoncePost::Kind::Device, .payment = payment_, .onAnswer = report};
    if (payment_.caller != Payment::Caller::PopUp) post.appendData = fields;
    // The closure holds its own client and payment, since the sheet may finish and empty the
    // handler before the nonce arrives.
    client_->nonceOfDevicePayment(authorized, [post, client = client_](const QString& nonce) mutable {
        if (nonce.isEmpty()) return post.onAnswer(false);
        post.nonce = nonce;
        post.postNonceToServer(*client);
    });
}

// The record holds the customer's address, and this object outlives her login.
void ApplePayHandler::paymentSheetFinished() {
    payment_ = {};
    client_ = nullptr;
    // sheet_ is emptied before the screen closes, so a call that comes back during the closing
    // finds no sheet.
    if (const Ref<ViewController> sheet = std::exchange(sheet_, nullptr).ref()) closeScreen(*sheet);
}
