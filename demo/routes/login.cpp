#include "demo/records/customers.h"
#include "demo/records/secrets.h"
#include "demo/routes.h"

namespace {

DemoReply admit(DemoCall& request, DemoCustomer* customer, const QString& password) {
    if (!customer || customer->password != password) return refusal("The e-mail address or the password is wrong.");
    logIn(request, *customer);
    return success().merge(visitorProfile(request));
}

DemoReply logInByMail(DemoCall& request) {
    const DemoCredentials credentials = DemoCredentials::of(request);
    return admit(request, request.state<DemoCustomers>().find(credentials.email), credentials.secret);
}

// The first login with a social account opens a shop account for it.
DemoReply logInBySocialAccount(DemoCall& request) {
    const auto [givenEmail, socialId] = DemoCredentials::of(request);
    if (socialId.isEmpty() || !request.has("type")) return refusal("This account could not be confirmed.");
    const QString account = request.param("type") + u'-' + socialId;
    const QString email = givenEmail.isEmpty() ? account + "@social.example" : givenEmail;

    DemoCustomers& customers = request.state<DemoCustomers>();
    customers.signUp(email, account);
    return admit(request, customers.find(email), account);
}

const ComRoutes routes("login", {{"loginV2", logInByMail}, {"thirdPartyLogin", logInBySocialAccount}});

}  // namespace
