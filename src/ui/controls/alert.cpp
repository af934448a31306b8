/*
 * Names itself to PENDING and gives the caller no alert.
 */
#include "ui/controls/alert.h"

#include "platform/core/pending.h"

Ref<Alert> Alert::show(const QString&, const QString&, const QString&, const QStringList&, Callback<void(int)>) {
    return PENDING("Alert::show"), nullptr;
}
