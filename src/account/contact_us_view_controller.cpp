/*
 * One constructor, which leaves its Json parameter unnamed and so unread.
 */
#include "account/contact_us_view_controller.h"

#include "platform/core/pending.h"

ContactUsViewController::ContactUsViewController(const Json&) {
    PENDING("ContactUsViewController::ContactUsViewController");
}
