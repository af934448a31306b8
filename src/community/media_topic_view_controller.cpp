#include "community/media_topic_view_controller.h"

#include "platform/core/pending.h"

MediaTopicViewController::MediaTopicViewController(const QString& topicId, bool isShowProductInfo)
    : topicId_(topicId), isShowProductInfo_(isShowProductInfo) {
    PENDING("MediaTopicViewController::MediaTopicViewController");
}

Ref<MediaTopicViewController> MediaTopicViewController::withTopicId(const QString& topicId, bool isShowProductInfo) {
    return make<MediaTopicViewController>(topicId, isShowProductInfo);
}

Ref<MediaTopicViewController> MediaTopicViewController::withVideoId(const QString& videoId, bool isShowProductInfo) {
    return make<MediaTopicViewController>(videoId, isShowProductInfo);
}

Ref<MediaTopicViewController> MediaTopicViewController::withImageId(const QString& imageId, bool isShowProductInfo) {
    return make<MediaTopicViewController>(imageId, isShowProductInfo);
}
