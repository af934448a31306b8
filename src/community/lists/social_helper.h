#pragma once

#include "toolkit/lists/cell.h"

class CountLabel;
class PostThumbnail;
struct ForumPost;

// The parts of a row that shows a post of any kind. They are made once; SocialHelper places and fills them.
class PostRowCell : public Cell {
public:
    explicit PostRowCell(QRectF frame);

private:
    friend class SocialHelper;

    Ref<PostThumbnail> thumbnail_;
    Ref<Label> title_, time_;
    Ref<CountLabel> badge_;
    Ref<View> line_;
};

// Sizes and draws the rows of a customer's own posts and of search results.
class SocialHelper {
public:
    // 0 for a record without any id.
    static int getCommunityCellHeight(const ForumPost& post);
    static void renderCommunityCell(const ForumPost& post, PostRowCell& cell);
};
