#include "app/net/shop_change.h"

KQCloud::Finish ChangeEnds::finish() const {
    return [ends = *this](const Json& reply) {
        ends.always();
        if (reply.isOK()) return ends.done(reply);
        isInDoubt(reply) ? ends.unknown() : ends.refused(reply);
    };
}

bool isUnanswered(const Json& failure) {
    const QString ownWords = failure.msg() + failure.safeString("msg") + failure.errorTips();
    return failure.isHttpError() || ownWords.isEmpty();
}

bool isInDoubt(const Json& failure) {
    return isUnanswered(failure) && !failure.has("unsent");
}
