#pragma once

#include "toolkit/lists/cell.h"

class CountLabel;
class PostThumbnail;
class ReplyNumLabel;
struct ForumPost;

// A topic in the list of all topics, with its views and replies.
class TopicRowCell : public Cell {
public:
    static constexpr int rowHeight = 85;
    static QString listenIdOf(const ForumPost& post);

    explicit TopicRowCell(QRectF frame);

    void renderCell4Topic(const ForumPost& post);

private:
    Ref<PostThumbnail> thumbnail_;
    Ref<Label> title_, time_;
    Ref<CountLabel> views_;
    Ref<ReplyNumLabel> replies_;
};
