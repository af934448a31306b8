/*
 * Shows the payment sheet and carries its outcome to the delegate. sheet() checks the request and
 * makes a StandIn, whose answer goes to follow(). That hands an authorised payment to the delegate
 * and waits for its report. Report, timeout, cancel and failure all end in finish(), which calls
 * paymentSheetFinished() if the delegate still lives.
 */
#include "platform/kits/device_pay_kit.h"

#include "platform/kits/kit.h"
#include "platform/kits/stand_in.h"
#include "platform/queues/main_queue.h"

namespace {

// Then the device closes its sheet by itself.
constexpr double longestWait = 30;

Json describe(const DevicePayKit::Request& request) {
    return Json{{"merchantId", Kit::setting("devicePay.merchantId")},
                {"networks", request.networks},
                {"capabilities", request.capabilities},
                {"countryCode", request.countryCode},
                {"currencyCode", request.currencyCode},
                {"label", request.label},
                {"amount", request.amount},
                {"requiredContactFields", request.requiredContactFields}}
        .set("contact", request.contact);
}

bool isComplete(const DevicePayKit::Request& request) {
    // Label, capabilities and contact can be missing.
    return !request.networks.isEmpty() && !request.countryCode.isEmpty() && !request.currencyCode.isEmpty() &&
           !request.amount.isEmpty();
}

// In the demo the customer confirms what the sheet shows her; her device's own contact fills the gaps. An address is
// taken as a whole.
Json confirmed(const Json& given, const Json& ofDevice) {
    // The street decides for the whole contact: given a phone but no street, the name and address
    // come from the device, while the loop below keeps the given phone.
    Json contact = given.safeString("street").isEmpty() ? ofDevice : given;
    for (const char* field : {"email", "phone"})
        contact.set(field, (given.safeString(field).isEmpty() ? ofDevice : given)[field]);
    return contact;
}

void finish(const Weak<DevicePayDelegate>& delegate) {
    if (delegate) delegate->paymentSheetFinished();
}

void follow(const KitAnswer& answer, const Weak<DevicePayDelegate>& delegate) {
    if (!delegate || !answer.isDone()) return finish(delegate);
    // The timer and the delegate hold copies of this callback. They share one flag on the heap, so
    // the first report wins and a later one neither notes nor finishes anything.
    const Callback<void(bool)> report = [delegate, isOver = std::make_shared<bool>(false)](bool succeeded) {
        if (std::exchange(*isOver, true)) return;
        Kit::note("devicePay.report", {{"succeeded", succeeded}});
        // Posted, so that a delegate which reports from within didAuthorizePayment, as the default
        // one does, can return from there before the sheet finishes.
        MainQueue::post([delegate] { finish(delegate); });
    };
    // Started before the delegate is asked, so that a delegate which stays silent still gets its
    // sheet finished.
    MainQueue::after(longestWait, [report] { report(false); });
    delegate->didAuthorizePayment(answer.value, report);
}

}  // namespace

bool DevicePayKit::canPay() {
    return Kit::askNow("devicePay.canPay").value.toBool();
}

bool DevicePayKit::canPayWith(const QStringList& networks) {
    return Kit::askNow("devicePay.canPayWith", {{"networks", networks}}).value.toBool();
}

Ref<Counted> DevicePayKit::sheet(const Request& request, const Weak<DevicePayDelegate>& delegate) {
    if (Kit::isRefused("devicePay.request") || !isComplete(request)) return nullptr;
    const bool isStandIn = StandIn::isWanted("devicePay.sheet");
    // The contact is copied into the callback, because the request is a reference and need not
    // last until the answer.
    const auto onAnswer = [delegate, isStandIn, given = request.contact](KitAnswer answer) {
        if (isStandIn && answer.isDone()) answer.value.set("contact", confirmed(given, answer.value["contact"]));
        follow(answer, delegate);
    };
    return make<StandIn>("devicePay.sheet", describe(request), onAnswer)->screen();
}
