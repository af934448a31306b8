#pragma once

#include "ui/base/paged_collection.h"
#include "ui/base/paged_table.h"

// The three ways in which the forum lists posts. A tap opens the post above the screen.
class PostLists {
public:
    static constexpr auto currentPostsPath = "/index.php?com=forum&t=getCurrentPostTopic";
    static constexpr auto myPostsPath = "/index.php?com=forum&t=getMyPostTopic";

    // Pictures and films; other posts are left out.
    static Ref<PagedCollection> cards(QRectF frame, KelbViewController& screen, const PagedRows::Request& request);
    static Ref<PagedTable> topics(QRectF frame, KelbViewController& screen, const PagedRows::Request& request);
    // Posts of every kind.
    static Ref<PagedTable> rows(QRectF frame, KelbViewController& screen, const PagedRows::Request& request);

    // The sheet behind ADD. Each of its forms lies behind the login.
    static void offerNewPost(const Ref<View>& in);
};
