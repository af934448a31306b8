#pragma once

#include "community/posts/forum_post.h"
#include "ui/base/paged_table.h"

// The replies to one post, page by page. The post itself comes beside them in the first page, and is the header.
class ReplyTable : public PagedTable {
public:
    static QString detailPath(PostKind kind);

    ReplyTable(QRectF frame, KelbViewController& screen, const PostId& post);

    // From the first page on. Until it has come, and when it fails, what is shown stays.
    void loadAnew();

private:
    void loadNewest();
};
