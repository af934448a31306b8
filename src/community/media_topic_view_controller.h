#pragma once

#include "toolkit/view/pending_screen.h"

// One post of the forum with its replies.
class MediaTopicViewController : public PendingScreen {
public:
    static Ref<MediaTopicViewController> withTopicId(const QString& topicId, bool isShowProductInfo);
    static Ref<MediaTopicViewController> withVideoId(const QString& videoId, bool isShowProductInfo);
    static Ref<MediaTopicViewController> withImageId(const QString& imageId, bool isShowProductInfo);
    MediaTopicViewController(const QString& topicId, bool isShowProductInfo);

    QString topicId() const { return topicId_; }
    bool isShowProductInfo() const { return isShowProductInfo_; }

private:
    QString topicId_;
    bool isShowProductInfo_;
};
