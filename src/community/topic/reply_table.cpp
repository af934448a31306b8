/*
 * Lists a post's replies by setting the hooks of PagedTable: how a page is asked for, where its
 * rows are and how a row is told from another. The kind of post picks both the path and the name
 * of the id parameter.
 */
#include "community/topic/reply_table.h"

#include "app/core/notify.h"
#include "platform/text/format.h"
#include "ui/base/kelb_view_controller.h"

namespace {

// The post is copied into the request but the screen is held by reference, so the screen has to
// outlive it.
PagedRows::Request detailRequest(KelbViewController& screen, const PostId& post) {
    return {&screen, [&screen, post](int page, const KQCloud::Finish& finish) {
                Json params{{post.parameter(), post.id}};
                // The first page is asked for without a number.
                if (page > 1) params.set("page", QString::number(page));
                return screen.httpGet(ReplyTable::detailPath(post.kind), params, finish);
            }};
}

}  // namespace

QString ReplyTable::detailPath(PostKind kind) {
    if (kind == PostKind::Image) return "/index.php?com=review&t=getImageReviewDetail";
    if (kind == PostKind::Video) return "/index.php?com=review&t=getVideoReviewDetail";
    return "/index.php?com=review&t=getProductTopicDetail";
}

ReplyTable::ReplyTable(QRectF frame, KelbViewController& screen, const PostId& post)
    : PagedTable(frame, screen, detailRequest(screen, post)) {
    setIdentifier("Replies");
    setSeparator({});
    rowsOf = [](const Json& reply) { return reply["result"]["reply"].toList(); };
    idOf = [](const Json& row) {
        const ForumReply reply{row};
        // The id is put together from author, second and text, so two replies alike in all three
        // get the same one.
        return format("%@ %i %@", reply.author(), reply.addTime(), reply.content());
    };
    asksEmptyPageAgain = true;
    tellsFailedNextPage = true;
    showEmpty = [](bool) {};
    Notifications::observe(Notify::published, this, &ReplyTable::loadNewest);
}

void ReplyTable::loadAnew() {
    refresh(Wait::PageLoading);
}

// It stands at the end, where the last page may have grown. What is shown already stays as it is.
void ReplyTable::loadNewest() {
    // Before the first page has come there is no end to load on from.
    if (!hasFirstPage()) return;
    didLoseRow();
    loadNextPage();
}
