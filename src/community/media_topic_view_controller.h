#pragma once

#include "community/posts/forum_post.h"
#include "ui/base/place_of_post.h"

class ReplyTable;

// One post of the forum with its replies, to like, to answer and to share. A topic that holds a picture or film is
// drawn as one, and still asked for, answered and shared as a topic.
class MediaTopicViewController : public PlaceOfPost {
public:
    static Ref<MediaTopicViewController> withTopicId(const QString& topicId, bool isShowProductInfo);
    static Ref<MediaTopicViewController> withImageId(const QString& imageId, bool isShowProductInfo);
    static Ref<MediaTopicViewController> withVideoId(const QString& videoId, bool isShowProductInfo);
    MediaTopicViewController(const PostId& post, bool isShowProductInfo);

    PostId post() const { return post_; }
    // Empty for a picture or film.
    QString topicId() const { return post_.kind == PostKind::Topic ? post_.id : QString(); }
    bool isShowProductInfo() const { return isShowProductInfo_; }

    void viewDidLoad() override;
    void doBackPrev() override;

private:
    void initDatas();
    void drawIt(const Json& result);
    void lookOnLastPage(const Json& result);
    // As the post's record gives it.
    PostId recordId() const;
    void tapMediaDig();
    void tapReply();
    void tapShareTopic(Recognizer& tap);

    const PostId post_;
    const bool isShowProductInfo_;
    // Absent until the post has come.
    Json topicJson_;
    PostKind shownKind_;
    Ref<ReplyTable> table_;
    Ref<View> bottomBar_;
};
