#include "app/net/shop_change.h"

#include "user/session_renewal.h"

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
