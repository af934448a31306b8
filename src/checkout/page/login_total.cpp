#include "checkout/page/login_total.h"

#include <utility>

#include "app/core/kq_language.h"
#include "platform/text/format.h"
#include "ui/base/alert_utils.h"

void LoginTotal::didLogIn(const QString& totalShown) {
    if (before_.isEmpty()) before_ = totalShown;
}

void LoginTotal::didLoad(const QString& total) {
    const QString before = std::exchange(before_, {});
    if (before.isEmpty() || total.isEmpty() || total == before) return;
    AlertUtils::alert(format(KQLanguage::get("TOTAL.AFTER.LOGIN"), before, total));
}
