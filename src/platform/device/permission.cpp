/*
 * Keeps a yes or no for each kind in `UserDefaults`, under the same name that the kit is asked
 * with. `ask` puts the question only while nothing is stored.
 */
#include "platform/device/permission.h"

#include "platform/kits/kit.h"
#include "platform/queues/main_queue.h"
#include "platform/store/user_defaults.h"

namespace {

QString nameOf(Permission::Kind kind) {
    // Stands in the order of `Kind`, whose number is the index: `Album` is 2 and gives "album".
    constexpr const char* names[] = {"push", "camera", "album", "speech", "position"};
    return QString("permission.") + names[int(kind)];
}

}  // namespace

Permission::State Permission::state(Kind kind) {
    const Json allowed = UserDefaults::get(nameOf(kind));
    if (allowed.isAbsent()) return State::NotAsked;
    return allowed.toBool() ? State::Allowed : State::Refused;
}

void Permission::ask(Kind kind, const Callback<void(bool)>& completion) {
    Kit::note(nameOf(kind));
    if (state(kind) != State::NotAsked) return MainQueue::post([=] { completion(isAllowed(kind)); });

    const auto keepAnswer = [=](const KitAnswer& answer) {
        // Of two questions asked at once, the first answer counts.
        if (answer.isDone() && state(kind) == State::NotAsked) set(kind, answer.value.toBool());
        // Reports what is stored, not this answer: a question that was not done leaves `NotAsked`,
        // which counts as no.
        completion(isAllowed(kind));
    };
    Kit::answerLater(nameOf(kind), keepAnswer, KitAnswer::done(kind != Kind::Push));
}

void Permission::set(Kind kind, bool allowed) {
    UserDefaults::set(nameOf(kind), allowed);
}
