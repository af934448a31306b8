#include "analytics/kq_analytics.h"

#include "platform/core/pending.h"

void KQAnalytics::logEvent(const QString&) {
    PENDING("KQAnalytics::logEvent");
}
