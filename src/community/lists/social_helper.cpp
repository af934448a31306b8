/*
 * Sizes and fills the rows that show posts of mixed kinds. layoutOf derives the kind and the
 * measures from the record, and both the height query and the drawing use it, so a row's height
 * always fits its parts. Drawing then places the parts, chooses the thumbnail by kind and sets
 * title, time and badge. As cells are used again, whatever depends on the post is set anew on each
 * fill.
 */
#include "community/lists/social_helper.h"

#include "app/net/kq_img_handler.h"
#include "app/util/date_utils.h"
#include "app/util/text_util.h"
#include "catalog/tree/cate_handler.h"
#include "catalog/tree/cate_node.h"
#include "community/lists/post_thumbnail.h"
#include "community/posts/count_labels.h"
#include "community/posts/forum_post.h"
#include "community/posts/forums_handler.h"
#include "toolkit/view/reading_direction.h"
#include "ui/style/decoration.h"
#include "ui/style/shop_look.h"

namespace {

// The title starts at 10 and is 30 high.
constexpr int titleBottom = 40;

// Measures are in the row's own coordinates; the thumbnail's width is not among them, as it is
// PostThumbnail::side for every kind.
struct RowLayout {
    PostKind kind;
    int thumbnailHeight;
    int timeTop;
    int height;
};

// The order decides for records with several ids: a film id wins over a picture id, and a picture
// id over a topic id. With none of them above 0 the height is 0.
RowLayout layoutOf(const ForumPost& post) {
    if (post.videoId() > 0) return {PostKind::Video, 48, 48, 68};
    if (post.imageId() <= 0) return {PostKind::Topic, PostThumbnail::side, 60, post.topicId() > 0 ? 85 : 0};
    const int picture = pictureHeightAt(PostThumbnail::side, post.json, PostThumbnail::side);
    // Beside a flat picture the time must still stand below the title.
    const int timeTop = std::max(picture, titleBottom);
    // A picture 30 high puts the time at 40 and makes the row 60 high; one 100 high puts it at 100
    // and makes the row 120.
    return {PostKind::Image, picture, timeTop, timeTop + 20};
}

// Tries the record's own forum name, then the title known for its forum id, then the name of its
// category. The result is empty when all three fail, and the thumbnail then stays bare.
QString forumNameOf(const ForumPost& post) {
    if (const QString name = post.json.safeString("forum_name"); TextUtil::isNotEmpty(name)) return name;
    if (const QString title = ForumsHandler::forumTitle(post.forumId()); !title.isEmpty()) return title;
    const QString categoryId = post.json.safeString("categories_id");
    const Ref<CateNode> category = categoryId.isEmpty() ? nullptr : CateHandler::getCate(categoryId);
    return category ? category->name : QString();
}

// A film is found by the code scanned from the content, a picture by the record's address or else
// by one scanned from the content. A topic takes its cover, then its picture, and falls back on
// the forum's name.
void fillThumbnail(PostThumbnail& thumbnail, const ForumPost& post, PostKind kind) {
    if (kind == PostKind::Video) return thumbnail.showFilm(KQImgHandler::scanVCode(post.content()));
    if (kind == PostKind::Image) {
        const QString url =
            TextUtil::isEmpty(post.imageUrl()) ? KQImgHandler::scanImg(post.content()) : post.imageUrl();
        return thumbnail.showPicture(TextUtil::fixUrlEncode4ImageUrl(url));
    }
    const QString cover = TextUtil::isEmpty(post.cover()) ? post.imageUrl() : post.cover();
    if (TextUtil::isEmpty(cover)) return thumbnail.showForumName(forumNameOf(post));
    thumbnail.showPicture(TextUtil::fixUrlEncode(cover));
}

// The bounds are exclusive: 5 replies are still quiet, 6 to 10 are blue, and 11 or more are
// orange.
QColor badgeColor(qint64 replies) {
    if (replies > 10) return {0xfd, 0x52, 0x00};
    return replies > 5 ? QColor(0x00, 0x7a, 0xff) : ShopLook::quiet;
}

}  // namespace

// Title, time and badge get empty frames here, because their places depend on the post and the
// cell's width.
PostRowCell::PostRowCell(QRectF frame) : Cell(frame) {
    setBackground(Qt::white);
    thumbnail_ = content()->addSubview(make<PostThumbnail>());
    title_ = content()->addLabel({}, "b12,#474747,line2");
    time_ = content()->addLabel({}, "12,#a4abae");
    badge_ = content()->addSubview(make<CountLabel>(QRectF(), "12,#quiet,center"));
    badge_->border(1, QColor(0xcb, 0xcf, 0xd2), 10);
    badge_->setIdentifier("ReplyBadge");
    line_ = content()->addLine(0);
}

int SocialHelper::getCommunityCellHeight(const ForumPost& post) {
    return layoutOf(post).height;
}

void SocialHelper::renderCommunityCell(const ForumPost& post, PostRowCell& cell) {
    const RowLayout layout = layoutOf(post);
    const double width = cell.width();
    placeInReadingDirection(*cell.thumbnail_, QRectF(10, 10, PostThumbnail::side, layout.thumbnailHeight));
    // In a cell 320 wide the title runs from 85 to 285 and the badge from 290 to 310, so they
    // never touch.
    placeInReadingDirection(*cell.title_, {85, 10, width - 120, titleBottom - 10});
    placeInReadingDirection(*cell.time_, QRectF(85, layout.timeTop, width - 120, 16));
    placeInReadingDirection(*cell.badge_, {width - 30, 10, 20, 20});
    cell.line_->setBottom(layout.height);

    fillThumbnail(*cell.thumbnail_, post, layout.kind);
    cell.title_->setText(post.title());
    cell.time_->setText(DateUtils::getKindlyTime(post.lastPostTime()));
    // Hidden or shown on every fill, since the cell may come from a post with another number of
    // replies.
    cell.badge_->setHidden(post.replies() < 1);
    cell.badge_->setColor(badgeColor(post.replies()));
    cell.badge_->setCount(post.replies());
}
