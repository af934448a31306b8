#include "user/notifications/register_notify_handler.h"

#include "platform/core/pending.h"

void RegisterNotifyHandler::showRegisterNotify() {
    PENDING("RegisterNotifyHandler::showRegisterNotify");
}
