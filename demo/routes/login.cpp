/*
 * Logs customers in by mail or social account, signs them up and logs them out. Both logins end in
 * admit, which compares the password and answers with the visitor's profile. A social account is
 * an ordinary customer in DemoCustomers whose password is made from the account's type and id. The
 * request for a new password only checks the form of the address, and the avatar service stands
 * apart from the rest.
 */
#include <QCryptographicHash>

#include "demo/pictures/addresses.h"
#include "demo/records/customers.h"
#include "demo/records/language.h"
#include "demo/records/login_rules.h"
#include "demo/records/secrets.h"
#include "demo/routes.h"

namespace {

constexpr auto emailWithAvatar = "noah@shop.example";

DemoReply admit(DemoCall& request, DemoCustomer* customer, const QString& password) {
    // An unknown address and a wrong password get the same answer. The null test must come first.
    if (!customer || customer->password != password) return refusal(loginMessage(request, "wrongLogin"));
    // Comes before the profile is built, so that the profile is that of a logged-in customer.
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
    if (socialId.isEmpty() || !request.has("type"))
        return refusal(translated("This account could not be confirmed.", request));
    // Type "x" with id "42" gives "x-42". It serves as the password and, when no address was
    // given, also as the first part of one.
    const QString account = request.param("type") + u'-' + socialId;
    const QString email = givenEmail.isEmpty() ? account + "@auto.shop.example" : givenEmail;

    DemoCustomers& customers = request.state<DemoCustomers>();
    // The result is ignored, because signUp returns null for an address that is taken, as on each
    // later login. The lookup below then finds the existing customer, and admit refuses if that
    // account has another password.
    customers.signUp(email, account);
    return admit(request, customers.find(email), account);
}

DemoReply signUp(DemoCall& request) {
    const QString password = request.param("pwd");
    if (!isMailAddress(request.param("email"))) return refusal(loginMessage(request, "noAddress"));
    // An empty text means that the password will do; otherwise it is the message to show.
    if (const QString flaw = flawOfPassword(request, "pwd", "confirm_pwd"); !flaw.isEmpty()) return refusal(flaw);
    DemoCustomer* customer = request.state<DemoCustomers>().signUp(request.param("email"), password);
    if (!customer) return refusal(loginMessage(request, "addressTaken"));
    logIn(request, *customer);
    return success(loginMessage(request, "welcome")).set("userid", customer->id);
}

DemoReply leave(DemoCall& request) {
    logOut(request);
    return success();
}

// The answer does not tell who has an account.
DemoReply findPassword(DemoCall& request) {
    if (!isMailAddress(request.param("email"))) return refusal(loginMessage(request, "noAddress"));
    return success(loginMessage(request, "linkSent"));
}

// The avatar service knows one address that has no account yet.
DemoReply avatarProfile(DemoCall& request) {
    // The service is asked by the MD5 digest of an address in hexadecimal, so the one known
    // address is hashed and compared with the path.
    const QByteArray digest = QCryptographicHash::hash(emailWithAvatar, QCryptographicHash::Md5).toHex();
    if (request.path() != "/" + digest + ".json") return refusal("Unknown address.");
    return Json{{"entry", Json::list({Json{{"thumbnailUrl", avatarAddress(request, emailWithAvatar)}}})}};
}

const ComRoutes routes("login", {{"loginV2", logInByMail},
                                 {"thirdPartyLogin", logInBySocialAccount},
                                 {"register", signUp},
                                 {"logout", leave}});
const ComRoutes customerRoutes("customer", {{"findPassword", findPassword}});
const PathRoute avatars("avatars", "/*", avatarProfile);

}  // namespace
