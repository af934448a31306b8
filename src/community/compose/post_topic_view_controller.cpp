#include "community/compose/post_topic_view_controller.h"

#include "platform/core/pending.h"

PostTopicViewController::PostTopicViewController(const QString&, const Json&) {
    PENDING("PostTopicViewController::PostTopicViewController");
}
