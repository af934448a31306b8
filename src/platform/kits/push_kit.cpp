/*
 * Passes push requests on to Kit and keeps, for each app, the last known token and the one
 * receiver of messages. The token comes in by two ways, an answer to token() or refreshToken(),
 * and the later one replaces the earlier.
 */
#include "platform/kits/push_kit.h"

#include "platform/core/notifications.h"
#include "platform/core/per_app.h"
#include "platform/core/shared.h"
#include "platform/kits/kit.h"

namespace {

struct Client {
    Shared<QString> token;
    Callback<void(const Json&)> receiver;
};

PerApp<Client> client;

}  // namespace

void PushKit::launch() {
    Kit::note("push.launch");
}

QString PushKit::token() {
    const KitAnswer answer = Kit::askNow("push.token");
    // An answer that is not done leaves the kept token in place.
    if (answer.isDone()) client->token = answer.value.toText();
    return client->token;
}

void PushKit::connect(const KitCompletion& completion) {
    Kit::ask("push.connect", {}, completion);
}

void PushKit::disconnect() {
    Kit::note("push.disconnect");
}

void PushKit::subscribe(const QString& topic) {
    Kit::note("push.subscribe", {{"topic", topic}});
}

void PushKit::unsubscribe(const QString& topic) {
    Kit::note("push.unsubscribe", {{"topic", topic}});
}

void PushKit::onMessage(const Callback<void(const Json&)>& receiver) {
    client->receiver = receiver;
}

void PushKit::refreshToken(const QString& token) {
    // Stored before the post, so that an observer can already get it from token().
    client->token = token;
    Notifications::post(tokenRefreshed);
}

void PushKit::deliverMessage(const Json& data) {
    client->receiver(data);
}
