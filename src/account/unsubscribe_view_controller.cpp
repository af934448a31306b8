/*
 * Keeps the link it is built with, for urlLink() to hand back.
 */
#include "account/unsubscribe_view_controller.h"

#include "platform/core/pending.h"

UnsubscribeViewController::UnsubscribeViewController(const QString& urlLink) : urlLink_(urlLink) {
    PENDING("UnsubscribeViewController::UnsubscribeViewController");
}
