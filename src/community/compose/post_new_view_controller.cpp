#include "community/compose/post_new_view_controller.h"

#include "platform/core/pending.h"

PostNewViewController::PostNewViewController(const Json&) {
    PENDING("PostNewViewController::PostNewViewController");
}
