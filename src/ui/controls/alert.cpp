#include "ui/controls/alert.h"

#include "platform/core/pending.h"

void Alert::show(const QString& title, const QString& message, const QString& cancelTitle) {
    PENDING("Alert::show");
}
