#include "community/compose/post_image_view_controller.h"

#include "platform/core/pending.h"

PostImageViewController::PostImageViewController(const QString&, const Json&, const QString&) {
    PENDING("PostImageViewController::PostImageViewController");
}
