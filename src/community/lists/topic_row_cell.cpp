/*
 * Draws a topic as a row of fixed height. The parts are placed once, in the constructor, and
 * renderCell4Topic just changes what they show. The reply label then counts by itself under the
 * key from listenIdOf, which PostLists::topics also uses to raise the number in the record.
 */
#include "community/lists/topic_row_cell.h"

#include "app/util/date_utils.h"
#include "app/util/text_util.h"
#include "community/lists/post_thumbnail.h"
#include "community/posts/count_labels.h"
#include "community/posts/forum_post.h"
#include "community/posts/forums_handler.h"
#include "platform/device/device.h"

QString TopicRowCell::listenIdOf(const ForumPost& post) {
    return post.idImageFirst().key();
}

// The places are reckoned from the width the cell has now; filling it later does not move them.
TopicRowCell::TopicRowCell(QRectF frame) : Cell(frame) {
    setBackground(Qt::white);
    const Ref<View> row = content();
    thumbnail_ = row->addSubview(make<PostThumbnail>());
    title_ = row->addLabel({85, 15, width() - 95, 40}, "13,#474747,line2");
    if (Device::current().isPad()) title_->setFont(Font(15));
    title_->setAlignment(Alignment::Left);
    time_ = row->addLabel({85, 58, 100, 14}, "10,#a4abae");
    time_->setAlignment(Alignment::Left);
    row->addIcon("view.png", {width() - 80, 60, 13, 9});
    views_ = row->addSubview(make<CountLabel>(QRectF(width() - 62, 60, 25, 9), "9,#a4abae"));
    row->addIcon("review.png", {width() - 35, 60, 12, 10});
    replies_ = row->addSubview(make<ReplyNumLabel>(QRectF(width() - 18, 60, 17, 9), "9,#a4abae"));
    row->addLine(rowHeight - 1);
    // Comes last because it works on the row's children, which must all have been added.
    row->rtlChilds();
}

void TopicRowCell::renderCell4Topic(const ForumPost& post) {
    // Without a cover the forum's title stands in; the record's picture is not tried here, unlike
    // in SocialHelper.
    if (TextUtil::isNotEmpty(post.cover()))
        thumbnail_->showPicture(TextUtil::fixUrlEncode(post.cover()));
    else
        thumbnail_->showForumName(ForumsHandler::forumTitle(post.forumId()));
    title_->setText(post.title());
    time_->setText(DateUtils::getKindlyTime(post.lastPostTime()));
    views_->setCount(post.views());
    replies_->setCount(post.replies());
    // Replaces the key of the cell's earlier post, whose new replies would otherwise be counted
    // here.
    replies_->setListenId(listenIdOf(post));
}
