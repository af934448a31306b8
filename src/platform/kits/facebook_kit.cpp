/*
 * Passes log-in, sharing, links and app events to Kit, which notes them in the journal; log-in and
 * sharing go through StandIn and name the screen they start from. The one state is the per-app
 * token: a successful logIn() stores it, logOut() clears it and currentToken() falls back on it.
 */
#include "platform/kits/facebook_kit.h"

#include "platform/core/per_app.h"
#include "platform/kits/kit.h"
#include "platform/kits/stand_in.h"

namespace {

PerApp<QString> token;

}  // namespace

void FacebookKit::launch() {
    Kit::note("facebook.launch", {{"appId", Kit::setting("facebook.appId")}});
}

bool FacebookKit::openAddress(const QString& address, const QString& sourceApp) {
    return Kit::offerAddress("facebook.openAddress", address, sourceApp).value.toBool();
}

void FacebookKit::fetchDeferredLink(const KitCompletion& completion) {
    Kit::ask("facebook.fetchDeferredLink", {}, completion);
}

void FacebookKit::logIn(const QStringList& permissions, const Ref<Counted>& fromScreen,
                        const KitCompletion& completion) {
    const auto keepToken = [completion](const KitAnswer& answer) {
        // Stored before the completion runs, so that currentToken() can already give it there. A
        // cancelled or failed log-in leaves an earlier token in place.
        if (answer.isDone()) *token = answer.value["token"].toText();
        completion(answer);
    };
    StandIn::ask("facebook.logIn", {{"permissions", permissions}}, keepToken, {.from = fromScreen});
}

void FacebookKit::logOut() {
    Kit::note("facebook.logOut");
    token->clear();
}

QString FacebookKit::currentToken() {
    const KitAnswer answer = Kit::askNow("facebook.currentToken");
    return answer.isDone() ? answer.value.toText() : *token;
}

void FacebookKit::me(const QString& fields, const KitCompletion& completion) {
    Kit::ask("facebook.me", {{"fields", fields}}, completion);
}

QString FacebookKit::pictureAddress(const QString& userId) {
    // Only builds the text: no call is noted or answered, unlike for the profile in me().
    return "http://" + Kit::setting("facebook.graphHost") + "/" + userId + "/picture";
}

void FacebookKit::shareLink(const QString& address, ShareMode mode, const Ref<Counted>& fromScreen,
                            const KitCompletion& completion) {
    const Json given = {{"address", address}, {"mode", mode == ShareMode::Native ? "native" : "automatic"}};
    StandIn::ask("facebook.shareLink", given, completion, {.from = fromScreen});
}

void FacebookKit::activate() {
    Kit::note("facebook.activate");
}

void FacebookKit::logEvent(const QString& name, const Json& parameters, const Json& valueToSum) {
    Kit::note("facebook.logEvent", Json{{"name", name}}.set("parameters", parameters).set("value", valueToSum));
}

void FacebookKit::logPurchase(double amount, const QString& currency, const Json& parameters) {
    Kit::note("facebook.logPurchase", {{"amount", amount}, {"currency", currency}, {"parameters", parameters}});
}
