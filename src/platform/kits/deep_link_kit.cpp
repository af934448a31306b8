/*
 * Passes deep links and referral credits between the app and Kit. start() keeps the opening
 * callback in the per-app client, and links taken later by continueActivity() or openAddress() go
 * to that callback, so start() has to come first. The credit count is kept there too:
 * loadRewards() sets it, redeem() lowers it and credits() reads it without asking for an answer.
 */
#include "platform/kits/deep_link_kit.h"

#include "platform/core/per_app.h"
#include "platform/device/application_delegate.h"
#include "platform/kits/kit.h"
#include "platform/queues/main_queue.h"

namespace {

struct Client {
    KitCompletion onOpening;
    // Atomic, because completions change it on the main thread while credits() can be called on
    // another.
    std::atomic<int> credits = 0;
};

PerApp<Client> client;

bool offerLink(const QString& call, const QString& address) {
    const KitAnswer answer = Kit::offerAddress(call, address);
    // The callback is looked up when the job runs, so it is the one that the latest start() left.
    if (answer.isDone()) MainQueue::post([answer] { client->onOpening(answer); });
    return answer.isDone();
}

}  // namespace

void DeepLinkKit::setDebug() {
    Kit::note("deepLink.setDebug");
}

void DeepLinkKit::start(const LaunchOptions& options, const KitCompletion& onOpening) {
    client->onOpening = onOpening;
    // Of a push only its presence is noted, and the address goes without its query and fragment.
    Kit::ask("deepLink.start", {{"address", Kit::notable(options.address)}, {"hasPush", options.push.isDict()}},
             onOpening);
}

bool DeepLinkKit::continueActivity(const QString& webAddress) {
    return offerLink("deepLink.continueActivity", webAddress);
}

bool DeepLinkKit::openAddress(const QString& address) {
    return offerLink("deepLink.openAddress", address);
}

void DeepLinkKit::shortLink(const Json& parameters, const QString& channel, const QString& feature,
                            const KitCompletion& completion) {
    Kit::ask("deepLink.shortLink", {{"parameters", parameters}, {"channel", channel}, {"feature", feature}},
             completion);
}

void DeepLinkKit::actionDone(const QString& name, const Json& data) {
    Kit::note("deepLink.actionDone", {{"name", name}, {"data", data}});
}

void DeepLinkKit::setIdentity(const QString& userId) {
    Kit::note("deepLink.setIdentity", {{"userId", userId}});
}

void DeepLinkKit::loadRewards(const KitCompletion& completion) {
    Kit::ask("deepLink.loadRewards", {}, [completion](const KitAnswer& answer) {
        // Set before the completion runs, so that credits() is already up to date inside it.
        // Without success the old count stays.
        if (answer.isDone()) client->credits = int(answer.value.toInt());
        completion(answer);
    });
}

int DeepLinkKit::credits() {
    Kit::note("deepLink.credits");
    return client->credits;
}

void DeepLinkKit::redeem(int amount, const KitCompletion& completion) {
    Kit::ask("deepLink.redeem", {{"amount", amount}}, [amount, completion](const KitAnswer& answer) {
        // With 50 loaded, redeeming 20 leaves 30; if the call fails, 50 stay.
        if (answer.isDone()) client->credits -= amount;
        completion(answer);
    });
}
