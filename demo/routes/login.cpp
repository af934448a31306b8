#include <QCryptographicHash>

#include "demo/pictures/addresses.h"
#include "demo/records/customers.h"
#include "demo/records/files.h"
#include "demo/records/language.h"
#include "demo/records/secrets.h"
#include "demo/routes.h"

namespace {

constexpr int shortestPassword = 6;
constexpr auto emailWithAvatar = "noah@shop.example";

QString say(const DemoCall& request, const char* message) {
    return inLanguage(demoJson("login_messages.json")[message], request);
}

DemoReply admit(DemoCall& request, DemoCustomer* customer, const QString& password) {
    if (!customer || customer->password != password) return refusal(say(request, "wrongLogin"));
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

bool isMailAddress(const QString& text) {
    static const QRegularExpression shape(R"(^[^@\s]+@[^@\s.]+\.[^@\s]+$)");
    return shape.match(text).hasMatch();
}

DemoReply signUp(DemoCall& request) {
    const QString password = request.param("pwd");
    if (!isMailAddress(request.param("email"))) return refusal(say(request, "noAddress"));
    if (password.size() < shortestPassword) return refusal(say(request, "shortPassword"));
    if (password != request.param("confirm_pwd")) return refusal(say(request, "passwordsDiffer"));
    DemoCustomer* customer = request.state<DemoCustomers>().signUp(request.param("email"), password);
    if (!customer) return refusal(say(request, "addressTaken"));
    logIn(request, *customer);
    return success(say(request, "welcome")).set("userid", customer->id);
}

DemoReply leave(DemoCall& request) {
    logOut(request);
    return success();
}

// The answer does not tell who has an account.
DemoReply findPassword(DemoCall& request) {
    if (!isMailAddress(request.param("email"))) return refusal(say(request, "noAddress"));
    return success(say(request, "linkSent"));
}

// The avatar service knows one address that has no account yet.
DemoReply avatarProfile(DemoCall& request) {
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
