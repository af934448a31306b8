/*
 * Keeps the query of the link in the screen and marks the construction as pending.
 */
#include "promotions/new_flash_deal_view_controller.h"

#include "platform/core/pending.h"

NewFlashDealViewController::NewFlashDealViewController(const Json& deepLinkQuestions)
    : deepLinkQuestions_(deepLinkQuestions) {
    PENDING("NewFlashDealViewController::NewFlashDealViewController");
}
