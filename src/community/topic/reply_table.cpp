#include "community/topic/reply_table.h"

#include "ui/base/kelb_view_controller.h"

namespace {

PagedRows::Request detailRequest(KelbViewController& screen, const PostId& post) {
    return {&screen, [&screen, post](int page, const KQCloud::Finish& finish) {
                Json params{{post.parameter(), post.id}};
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
    asksEmptyPageAgain = true;
    tellsFailedNextPage = true;
    showEmpty = [](bool) {};
}

void ReplyTable::loadAnew() {
    refresh(Wait::PageLoading);
}
