#include "app/net/shop_change.h"

#include "platform/core/per_app.h"
#include "platform/queues/main_queue.h"
#include "user/session_renewal.h"

namespace {

struct Changes {
    // All that are on their way hold the same one.
    Weak<Counted> mark;
    QList<Callback<>> waiting;
};
PerApp<Changes> changes;

void goOn() {
    // One of them may be a change itself.
    while (!changes->mark && !changes->waiting.isEmpty()) changes->waiting.takeFirst()();
}

// A change that is cancelled drops it too, on any thread.
class ChangeMark : public Counted {
public:
    ~ChangeMark() override { MainQueue::post(&goOn); }
};

}  // namespace

KQCloud::Finish ChangeEnds::finish() const {
    return [ends = *this](const Json& reply) {
        ends.always();
        if (reply.isOK()) return ends.done(reply);
        isInDoubt(reply) ? ends.unknown() : ends.refused(reply);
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

void afterChanges(const Callback<>& job) {
    changes->mark || !changes->waiting.isEmpty() ? changes->waiting.append(job) : job();
}

Ref<Counted> markChange() {
    Ref<Counted> mark = changes->mark.ref();
    if (!mark) changes->mark = mark = make<ChangeMark>();
    return mark;
}
