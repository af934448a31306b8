/*
 * Sorts the answers to changing requests into their endings, and keeps track of the changes still
 * on their way. A change is stood for by a counted object that its sender holds; the lists here
 * have weak references, so an entry goes dead when the last holder lets go. Waiters hang on those
 * objects and are released with them.
 */
#include "app/net/shop_change.h"

#include "platform/core/per_app.h"
#include "platform/core/visit.h"
#include "platform/queues/main_queue.h"
#include "user/session_renewal.h"

namespace {

// Runs its job once nothing holds it any more.
class Waiter : public Counted {
public:
    explicit Waiter(const Callback<>& job) : job_(job) {}
    // Posted rather than called, so the job does not run in the midst of a change's destruction.
    ~Waiter() override { MainQueue::post(job_); }

private:
    const Callback<> job_;
};

struct ChangeUnderWay : Counted {
    QList<Ref<Waiter>> waiting;
    const Weak<Visit> visit = Visit::now();
};
PerApp<QList<Weak<ChangeUnderWay>>> underWay;
PerApp<int> count;

struct OnceAtATime : Counted {
    explicit OnceAtATime(const QString& name) : name(name) {}

    const QString name;
    const Weak<Visit> visit = Visit::now();
};
PerApp<QList<Weak<OnceAtATime>>> onceAtATime;

bool namesCode(const Json& reply) {
    return reply["code"].isText() || reply["code"].isNumber();
}

}  // namespace

KQCloud::Finish ChangeEnds::finish() const {
    return [ends = *this](const Json& reply) {
        ends.always();
        if (reply.isOK()) return ends.done(reply);
        // The first two conditions belong together: in doubt, or a charge whose reply names no
        // code. Such a charge ends as unknown even if the reply has words of its own.
        isInDoubt(reply) || (ends.isCharge && !namesCode(reply)) ? ends.unknown() : ends.refused(reply);
    };
}

bool isUnanswered(const Json& failure) {
    const QString ownWords = failure.msg() + failure.safeString("msg") + failure.errorTips();
    // What only a customer gets may be refused by a code alone.
    return failure.isHttpError() || (ownWords.isEmpty() && !SessionRenewal::isDue(failure));
}

bool isInDoubt(const Json& failure) {
    return isUnanswered(failure) && !failure.has("unsent");
}

Ref<Counted> beginChange(const QString& path, bool isCharge) {
    // The checkout's calls for "phone" only text her a code, and check it.
    static const QRegularExpression waitedFor(
        "com=login&|com=shopcart&t=(?!phone)|t=addToCart|t=setCurrency|Address|Orders");
    if (!isCharge && !path.contains(waitedFor)) return nullptr;
    ++*count;
    const auto change = make<ChangeUnderWay>();
    // Ended changes are swept out at each addition, which keeps the list short over a long run.
    underWay->removeIf([](const Weak<ChangeUnderWay>& each) { return !each; });
    underWay->append(change);
    return change;
}

Ref<Counted> beginOnce(const QString& name) {
    // An entry whose visit is over no longer blocks its name, even while its request is still
    // held.
    onceAtATime->removeIf([](const Weak<OnceAtATime>& each) { return !each || !each->visit; });
    if (std::ranges::any_of(*onceAtATime, [&](const Weak<OnceAtATime>& each) { return each->name == name; }))
        return nullptr;
    const auto one = make<OnceAtATime>(name);
    onceAtATime->append(one);
    return one;
}

int changeCount() {
    return *count;
}

void afterChanges(const Callback<>& job) {
    // This reference holds the job back during the loop. If no change took the waiter, the job is
    // posted on return; if two did, when the later one ends.
    const auto waiter = make<Waiter>(job);
    for (const Weak<ChangeUnderWay>& each : std::as_const(*underWay))
        // Those of a customer who has logged out concern nobody.
        if (const Ref<ChangeUnderWay> change = each.ref(); change && change->visit) change->waiting.append(waiter);
}
