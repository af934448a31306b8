#pragma once

#include "community/posts/forum_post.h"
#include "toolkit/view/view.h"

// The bar under a post: for a topic what looks like a field for a comment, for a picture or film its likes and replies.
class TopicBottomBar : public View {
public:
    static constexpr int barHeight = 40;

    // `post` is the record's own id, which the counters follow.
    TopicBottomBar(QRectF frame, const PostId& post, qint64 likes, qint64 replies);

    // Never for a post that was liked already when the bar was made.
    Callback<> onLike;
    Callback<> onReply;

private:
    void drawCommentField();
    void drawLikes(const QString& postKey, qint64 likes);
    void drawReplies(const QString& postKey, qint64 replies);
};
