/*
 * Makes a screen that marks itself as pending and reads neither argument.
 */
#include "community/post_video_view_controller.h"

#include "platform/core/pending.h"

PostVideoViewController::PostVideoViewController(const Json&, const QString&) {
    PENDING("PostVideoViewController::PostVideoViewController");
}
