/*
 * Draws the bar below a post in one of two forms. A text topic gets something that looks like a
 * comment field with a button, while a picture or film gets two halves, for likes and for replies.
 * Taps are passed on through onLike and onReply, which are looked up at the moment of the tap, so
 * they can be set after the bar is built. The counters listen under the post's key.
 */
#include "community/topic/topic_bottom_bar.h"

#include "analytics/product_tracker.h"
#include "app/core/kq_language.h"
#include "community/posts/count_labels.h"
#include "ui/style/decoration.h"
#include "ui/widgets/fix_ui_text_field.h"
#include "ui/widgets/ui_util.h"

namespace {

constexpr QRectF iconFrame{55, 11, 18, 18};
constexpr QRectF countFrame{80, 0, 50, TopicBottomBar::barHeight};

}  // namespace

TopicBottomBar::TopicBottomBar(QRectF frame, const PostId& post, qint64 likes, qint64 replies) : View(frame) {
    if (post.kind == PostKind::Topic) {
        drawCommentField();
    } else {
        drawLikes(post.key(), likes);
        drawReplies(post.key(), replies);
    }
    addLineUp();
}

void TopicBottomBar::drawCommentField() {
    const auto inner = addSubview(make<View>(QRectF(0, 5, width(), 30)));
    const QString submit = KQLanguage::get("SUBMIT");
    // The button grows with its translated text but is at least 60 wide: text 50 wide gives 66. In
    // a bar of 320 the box then runs from 10 to 234 and the button from 244 to 310.
    const double submitWidth = std::max(60.0, std::ceil(textSize(submit, Font(12)).width()) + 16);
    const auto box = inner->addSubview(make<View>(QRectF(10, 0, width() - submitWidth - 30, 30)));
    box->border(Decoration::hairline(), Decoration::hairlineColor, 4);
    box->addLabel(box->bounds().adjusted(8, 0, -8, 0), "12,#b4b4ba", KQLanguage::get("WRITE.COMMENT"));
    inner->addLabel({box->right() + 10, 0, submitWidth, 30}, "12,#eeeeee,#acb0ba,center,2", submit);
    inner->rtlChilds();
    setIdentifier("PostReply");
    // Field and button are only drawn. The tap belongs to the whole bar, and writing happens
    // wherever onReply leads.
    onTap(this, [this] { onReply(); });
}

void TopicBottomBar::drawLikes(const QString& postKey, qint64 likes) {
    // Read once, while the bar is built. It picks the heart and decides whether the half can be
    // tapped.
    const bool isLiked = ProductTracker::sharedInstance()->isMediaDigged(postKey);
    const auto area = addSubview(make<View>(QRectF(0, 0, int(width()) / 2, barHeight)));
    area->setIdentifier("PostLike");
    const auto heart = area->addSubview(make<View>(iconFrame));
    heart->setContents(DigNumLabel::icon(isLiked));
    heart->setTag(DigNumLabel::iconTag);
    const auto count = area->addSubview(make<DigNumLabel>(countFrame, "12,#accent"));
    count->setCount(likes);
    count->setListenId(postKey);
    area->rtlChilds();
    // A post already liked keeps its heart and count but gets no tap, so onLike is not called for
    // it again.
    if (isLiked) return;
    // The handler belongs to the area itself, so it keeps a bare pointer to it and not a reference
    // that would hold it.
    area->onTap(this, [this, area = area.get()] {
        UIUtil::aniBgColor(area);
        onLike();
    });
}

void TopicBottomBar::drawReplies(const QString& postKey, qint64 replies) {
    // Both halves are rounded down to whole units: a bar of 321 gives 160 each and leaves 1 free
    // at the far edge.
    const auto area = addSubview(make<View>(QRectF(int(width()) / 2, 0, int(width()) / 2, barHeight)));
    area->setIdentifier("PostReply");
    area->addIcon("comment.png", iconFrame);
    const auto count = area->addSubview(make<ReplyNumLabel>(countFrame, "12,#accent"));
    count->setCount(replies);
    count->setListenId(postKey);
    area->rtlChilds();
    area->onTap(this, [this, area = area.get()] {
        UIUtil::aniBgColor(area);
        onReply();
    });
}
