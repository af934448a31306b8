/*
 * Changes a customer's password and mail address, either directly after login or through links
 * with fixed codes. The reset link serves without login and works once. Changing the address by
 * link takes two calls: mailConfirmation() checks the new address and lets it wait, then
 * checkCode() with the confirming code puts it into the account. What has been used and what is
 * waiting stands in MailedLinks, which the whole shop shares.
 */
#include "demo/records/customers.h"
#include "demo/records/language.h"
#include "demo/records/login_rules.h"
#include "demo/routes.h"

namespace {

// The codes of the links that demo/README.md lists in place of mails to the demo customer.
constexpr auto resetCode = "demo-reset";
constexpr auto changeCode = "demo-change";
// Works only while an address is waiting, so mailConfirmation() must come before it.
constexpr auto confirmCode = "demo-confirm";

// Kept as shop state and not in the session, so a link also works in another browser than the one
// that asked for it.
struct MailedLinks {
    bool isResetUsed = false;
    // It waits to be confirmed.
    QString newAddress;
};

Json refuse(const DemoCall& request, const char* message) {
    return refusal(loginMessage(request, message));
}

Json confirm(const DemoCall& request, const char* message) {
    return success(loginMessage(request, message));
}

DemoReply changePassword(DemoCall& request) {
    DemoCustomer* customer = customerOf(request);
    if (!customer) return loginFirst(request);
    // The present password is checked before the new one is looked at, so a wrong one is reported
    // first.
    if (request.param("pwd") != customer->password) return refuse(request, "wrongPassword");
    if (const QString flaw = flawOfPassword(request, "new_pwd", "confirm_pwd"); !flaw.isEmpty()) return refusal(flaw);
    customer->password = request.param("new_pwd");
    return confirm(request, "passwordChanged");
}

// Nothing for a link that is used, incomplete or names another customer.
DemoCustomer* ownerOfResetLink(DemoCall& request, const char* from, const char* time, const char* code) {
    if (request.state<MailedLinks>().isResetUsed || request.param(code) != resetCode) return nullptr;
    if (request.param(from).isEmpty() || request.intParam(time) == 0) return nullptr;
    DemoCustomer& customer = request.state<DemoCustomers>().demoCustomer();
    // "encrypt" has to be the plain id of the demo customer, the only one for whom these links
    // work.
    return customer.id == request.param("encrypt") ? &customer : nullptr;
}

DemoReply nameOwnerOfLink(DemoCall& request) {
    // Shows whose link it is without using it up, so resetPassword() can still follow. Both make
    // the same checks and differ only in the parameter names.
    const DemoCustomer* customer = ownerOfResetLink(request, "f", "tm", "c");
    return customer ? success(customer->email) : refuse(request, "linkExpired");
}

DemoReply resetPassword(DemoCall& request) {
    DemoCustomer* customer = ownerOfResetLink(request, "from", "time", "code");
    if (!customer) return refuse(request, "linkExpired");
    // Refused before the link is marked as used, so the customer can try again with a better
    // password.
    if (const QString flaw = flawOfPassword(request, "pwd", "pwd2"); !flaw.isEmpty()) return refusal(flaw);
    customer->password = request.param("pwd");
    request.state<MailedLinks>().isResetUsed = true;
    return confirm(request, "passwordChanged");
}

// The name of the message, or nothing.
const char* flawOfAddress(DemoCall& request, const QString& address) {
    if (!isMailAddress(address)) return "noAddress";
    return request.state<DemoCustomers>().find(address) ? "addressTaken" : nullptr;
}

DemoReply setAddress(DemoCall& request) {
    if (!customerOf(request)) return loginFirst(request);
    const QString address = request.param("new_email").toLower();
    if (const char* flaw = flawOfAddress(request, address)) return refuse(request, flaw);
    // The customer has to name the present address too, and a wrong one changes nothing.
    if (customerOf(request)->email != request.param("email").toLower()) return refuse(request, "wrongLogin");
    customerOf(request)->email = address;
    return confirm(request, "addressChanged");
}

// The links to another address serve only the customer to whom they were mailed.
template <DemoReply (*answer)(DemoCall&, DemoCustomer&)>
DemoReply forItsOwner(DemoCall& request) {
    DemoCustomer* customer = customerOf(request);
    if (!customer) return loginFirst(request);
    // Compares the objects themselves, so it holds even after the demo customer's address has
    // changed.
    if (customer != &request.state<DemoCustomers>().demoCustomer())
        return refusal(translated("This link is not for your account.", request));
    return answer(request, *customer);
}

DemoReply mailConfirmation(DemoCall& request, DemoCustomer&) {
    const QString address = request.param("new_email").toLower();
    if (request.param("code") != changeCode) return refuse(request, "linkExpired");
    if (const char* flaw = flawOfAddress(request, address)) return refuse(request, flaw);
    // The account keeps its old address for now. A second request replaces the address that waits.
    request.state<MailedLinks>().newAddress = address;
    return confirm(request, "confirmAddress").set("step", 0);
}

DemoReply checkCode(DemoCall& request, DemoCustomer& customer) {
    // The first link only reports its step and changes nothing.
    if (request.param("code") == changeCode) return success().set("step", 1);

    QString& waiting = request.state<MailedLinks>().newAddress;
    if (request.param("code") != confirmCode || waiting.isEmpty()) return refuse(request, "linkExpired");
    // Taken out before the last check, so the confirming link works once, even when the address is
    // then refused.
    const QString address = std::exchange(waiting, {});
    // Checked again, because another customer may have taken the address while it waited.
    if (const char* flaw = flawOfAddress(request, address)) return refuse(request, flaw);
    // Set before the reply is built, so that the profile in "userInfo" is made from the changed
    // customer.
    customer.email = address;
    return confirm(request, "addressChanged").set("step", 2).set("userInfo", visitorProfile(request));
}

const ComRoutes resetRoutes("newpwd", {{"display", nameOwnerOfLink}, {"resetPwd", resetPassword}});
const ComRoutes routes("customer", {{"editPwd", changePassword},
                                    {"editEmail", setAddress},
                                    {"sendEmailChangeEmail", forItsOwner<mailConfirmation>},
                                    {"checkCodeStep", forItsOwner<checkCode>}});

}  // namespace
