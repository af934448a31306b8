#include "user/credentials/reset_password_view_controller.h"

#include "platform/core/pending.h"

ResetPasswordViewController::ResetPasswordViewController(const QString& link) : link_(link) {
    PENDING("ResetPasswordViewController::ResetPasswordViewController");
}
