#include "ui/base/alert_utils.h"

#include "platform/core/pending.h"

Ref<ProgressOverlay> AlertUtils::ok(const QString&, int) {
    return PENDING("AlertUtils::ok"), nullptr;
}

Ref<ProgressOverlay> AlertUtils::error(const QString&, int) {
    return PENDING("AlertUtils::error"), nullptr;
}
