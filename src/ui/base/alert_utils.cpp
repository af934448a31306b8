#include "ui/base/alert_utils.h"

#include "platform/core/pending.h"

void AlertUtils::ok(const QString&) {
    PENDING("AlertUtils::ok");
}

void AlertUtils::error(const QString&) {
    PENDING("AlertUtils::error");
}
