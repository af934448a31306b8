/*
 * Notes kit calls in the journal and finds their answers: first from KitScript, then from StandIn,
 * and last from a default. askNow() returns the answer at once, while ask() delivers it through
 * answerLater() on the main queue.
 */
#include "platform/kits/kit.h"

#include "platform/core/journal.h"
#include "platform/kits/kit_script.h"
#include "platform/kits/stand_in.h"
#include "platform/queues/main_queue.h"
#include "platform/store/settings.h"

namespace {

KitAnswer unscripted(const QString& call, const KitAnswer& otherwise) {
    return StandIn::answerWithoutScreen(call).value_or(otherwise);
}

}  // namespace

void Kit::note(const QString& call, const Json& arguments) {
    // Cuts at the first dot: "card.form" is noted as "form" under "card".
    Journal::note(call.section('.', 0, 0), call.section('.', 1), arguments);
}

KitAnswer Kit::askNow(const QString& call, const Json& arguments) {
    note(call, arguments);
    // Holds are not looked at here, so they delay ask() but not askNow().
    return KitScript::take(call).value_or(unscripted(call, notConfigured()));
}

void Kit::ask(const QString& call, const Json& arguments, const KitCompletion& completion) {
    note(call, arguments);
    answerLater(call, completion);
}

bool Kit::isRefused(const QString& call, const Json& arguments) {
    note(call, arguments);
    return !KitScript::take(call).value_or(KitAnswer::done()).isDone();
}

KitAnswer Kit::offerAddress(const QString& call, const QString& address, const QString& sourceApp) {
    return askNow(call, {{"address", notable(address)}, {"sourceApp", sourceApp}});
}

QString Kit::notable(const QString& address) {
    // "shop/item?code=1#top" becomes "shop/item".
    return address.section('?', 0, 0).section('#', 0, 0);
}

void Kit::answerLater(const QString& call, const KitCompletion& completion, const KitAnswer& otherwise) {
    // The job copies what it needs, since a hold can keep it beyond this call. It takes its answer
    // when it runs, so an answer can still be scripted while the call is held.
    KitScript::runUnlessHeld(call, [=] {
        const KitAnswer answer = KitScript::take(call).value_or(unscripted(call, otherwise));
        MainQueue::post([=] { completion(answer); });
    });
}

bool Kit::isScripted(const QString& call) {
    return KitScript::covers(call);
}

KitAnswer Kit::notConfigured() {
    return KitAnswer::failed("The service is not configured.");
}

QString Kit::setting(const QString& path) {
    return Settings::text("kits." + path);
}
