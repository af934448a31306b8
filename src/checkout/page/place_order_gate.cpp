#include "checkout/page/place_order_gate.h"

#include "analytics/secrets.h"
#include "app/core/crash_handler.h"
#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "checkout/coupons/place_order_coupon_points.h"
#include "checkout/methods/pay_method.h"
#include "checkout/segments/place_order_address.h"
#include "checkout/segments/place_order_error_item.h"
#include "ui/base/alert_utils.h"

namespace {

bool refuse(const QString& message, int seconds = 3) {
    AlertUtils::error(message, seconds);
    return false;
}

void report(const PlaceOrderRecord& record, const QString& domain, const QString& message) {
    CrashHandler::log(QString::fromUtf8(withoutSecrets(record.json).serialize()));
    CrashHandler::logNotFatalError(domain, message);
}

bool isValidateSuccess(const PlaceOrderRecord& record) {
    if (record.isNothingToPay())
        report(record, "PlaceOrder", "Place Order is an array");
    else if (record.productsNum() == 0)
        report(record, "Checkout", "cart json is invalidate");
    else
        return true;
    return false;
}

}  // namespace

bool PlaceOrderGate::isPaymentViewCanShow(const QString& code) const {
    if (code.isEmpty()) {
        AlertUtils::alert(KQLanguage::get("CHECKOUT.NO.PAYMENT"));
        report(record, "Payment", "No Payment Type");
        return false;
    }
    if (isBackgroundCalling) return refuse(KQLanguage::get("WAIT.COMPLETE"));
    if (IContext::debugLevel() > 10 && !errorItem.isValidate())
        return refuse(KQLanguage::get("ORDER.UNREACHABLE.NEW"), 10);
    if (!isValidateSuccess(record)) {
        onInvalidRecord();
        return false;
    }
    if (record.isHasPoBox()) return refuse(KQLanguage::get("CHECKOUT.HAS.POBOX.ERROR"), 5);
    // She sees the new total first, and agrees to it with another tap. After a login the field would be gone.
    if (couponPoints.applyNewCode()) return false;

    const PayMethod* method = PayMethod::find(code);
    if (!method) return true;
    const bool isCash = code == PayMethod::cashOnDelivery;
    if (method->asksForLoginOrAddress(record)) return false;
    if (isCash && !address.isLegalAddressMiddleEast()) return false;
    if (method->asksForOtherCurrency(onSwitchCurrency)) return false;
    if (const QString tip = record.paymentTip(code); isCash && !tip.trimmed().isEmpty()) return refuse(tip);
    return true;
}
