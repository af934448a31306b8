/*
 * Keeps, by call name, the answers that a script has prepared and the calls that it delays.
 * answer(), cancel() and fail() queue answers for one use, always() sets a lasting one, and take()
 * hands them out. hold() makes runUnlessHeld() keep a later job until release() runs it.
 */
#include "platform/kits/kit_script.h"

#include "platform/core/per_app.h"
#include "platform/core/shared.h"

namespace {

struct CallScript {
    QList<KitAnswer> once;
    std::optional<KitAnswer> always;
    // How many coming calls are still to be held; a job that moves into `held` uses up one.
    int holds = 0;
    QList<Callback<>> held;
};

PerApp<Shared<QHash<QString, CallScript>>> scripts;

template <class F>
auto withScript(const QString& call, F function) {
    // The entry of a name is made on first use, even by take() or covers().
    return scripts->change([&](QHash<QString, CallScript>& all) { return function(all[call]); });
}

void append(const QString& call, const KitAnswer& answer) {
    withScript(call, [&](CallScript& script) { script.once.append(answer); });
}

}  // namespace

void KitScript::answer(const QString& call, const Json& value) {
    append(call, KitAnswer::done(value));
}

void KitScript::cancel(const QString& call) {
    append(call, KitAnswer::cancelled());
}

void KitScript::fail(const QString& call, const QString& error) {
    append(call, KitAnswer::failed(error));
}

void KitScript::always(const QString& call, const Json& value) {
    always(call, KitAnswer::done(value));
}

void KitScript::always(const QString& call, const KitAnswer& answer) {
    withScript(call, [&](CallScript& script) { script.always = answer; });
}

void KitScript::hold(const QString& call) {
    withScript(call, [](CallScript& script) { ++script.holds; });
}

void KitScript::release(const QString& call) {
    const Callback<> job = withScript(call, [](CallScript& script) -> Callback<> {
        // The oldest job goes first. With none waiting, a release takes back one hold instead, so
        // a hold() released before its call lets that call run at once.
        if (!script.held.isEmpty()) return script.held.takeFirst();
        if (script.holds > 0) --script.holds;
        return {};
    });
    // Run after the change has ended, because a job from Kit comes back to the scripts through
    // take().
    job();
}

std::optional<KitAnswer> KitScript::take(const QString& call) {
    return withScript(call, [](CallScript& script) -> std::optional<KitAnswer> {
        // With A and B queued and C lasting, four takes give A, B, C and C. With neither kind the
        // result is empty, and the caller picks its own default.
        if (script.once.isEmpty()) return script.always;
        return script.once.takeFirst();
    });
}

bool KitScript::covers(const QString& call) {
    return withScript(call, [](CallScript& script) { return !script.once.isEmpty() || script.always || script.holds; });
}

void KitScript::runUnlessHeld(const QString& call, const Callback<>& job) {
    // Counting down and keeping the job are one change, so the two stay in step. After two holds
    // the first two calls wait and the third runs.
    const bool isHeld = withScript(call, [&](CallScript& script) {
        if (script.holds == 0) return false;
        --script.holds;
        script.held.append(job);
        return true;
    });
    if (!isHeld) job();
}
