#include "user/credentials/edit_mail_view_controller.h"

#include "platform/core/pending.h"

EditMailViewController::EditMailViewController(const QString& link) : link_(link) {
    PENDING("EditMailViewController::EditMailViewController");
}
