#pragma once

#include "community/posts/forum_post.h"
#include "toolkit/lists/cell.h"

// The post at the top of its page; it is as high as what it shows. A picture or film has no title and no text.
class TopicPostView : public View {
public:
    // `product` is shown when it is a record.
    TopicPostView(double width, const ForumPost& post, PostKind kind, const Json& product);

private:
    // Each draws from `top` on and answers where it ends.
    int drawTopic(const ForumPost& post, const Json& product);
    int drawProduct(const Json& product, int top);
    int drawMedia(const ForumPost& post, PostKind kind, const Json& product);
    void drawProductStrip(const Json& product, int top);
    void tapTalkingProduct();

    const QString productId_;
};

// One reply on the page of a post: words, a picture or a film.
class TopicReplyCell : public Cell {
public:
    static int heightFor(const ForumReply& reply, int width);

    using Cell::Cell;

    void show(const ForumReply& reply, PostKind kindOfPost);
};
