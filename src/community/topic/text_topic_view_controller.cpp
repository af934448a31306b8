#include "community/topic/text_topic_view_controller.h"

#include "platform/core/pending.h"

TextTopicViewController::TextTopicViewController(const QString&, const Json&) {
    PENDING("TextTopicViewController::TextTopicViewController");
}
