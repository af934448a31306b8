/*
 * The shorter constructor passes an empty order id on to the longer one, which starts the view
 * with an empty frame.
 */
#include "account/chat_view_controller.h"

#include "platform/core/pending.h"

ChatViewController::ChatViewController(const QString& refererPage) : ChatViewController({}, refererPage) {}

ChatViewController::ChatViewController(const QString& orderId, const QString& refererPage) : View(QRectF()) {
    PENDING("ChatViewController::ChatViewController");
}

void ChatViewController::switchToMax() {
    PENDING("ChatViewController::switchToMax");
}
