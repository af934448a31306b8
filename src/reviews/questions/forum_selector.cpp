/*
 * Lists the forums by group in a panel that opens and closes by changing its own height. The
 * constructor lays everything out at the open size and then sets the height to 0. A tap on a forum
 * closes the panel and reports the forum's id.
 */
#include "reviews/questions/forum_selector.h"

#include "community/posts/forums_handler.h"
#include "toolkit/lists/scroll_view.h"
#include "toolkit/motion/animation.h"
#include "toolkit/text/label.h"
#include "ui/style/decoration.h"

namespace {

constexpr double rowHeight = 40;

}  // namespace

ForumSelector::ForumSelector(QRectF frame, const QString& tickedForumId) : View(frame), openHeight_(frame.height()) {
    setBackground(Qt::white);
    // The rows are laid out for the open panel, so without clipping they would show below a closed
    // one.
    setClips(true);
    scroller_ = addSubview(make<ScrollView>(bounds()));
    double y = 0;
    for (const ForumsHandler::Group& group : ForumsHandler::groups()) {
        y = drawGroupBar(group.gid, y);
        for (const KelbForum& forum : group.forums) y = drawForum(forum.forumId, forum.forumId == tickedForumId, y);
        y += 5;
    }
    scroller_->setContentSize({width(), y});
    // Comes last because the scroller takes its size from the bounds of the open panel.
    setHeight(0);
}

double ForumSelector::drawGroupBar(const QString& groupId, double y) {
    const auto bar = scroller_->addSubview(make<View>(QRectF(0, y, width(), rowHeight)));
    bar->addSubview(make<View>(QRectF(20, 35, width() - 20, 5)))->setCss("#f3f3f3");
    bar->addLabel(QRectF(20, 5, width() - 20, 30), "b14,#000000", ForumsHandler::groupTitle(groupId));
    bar->rtlChilds();
    return bar->bottom() + Decoration::hairline();
}

double ForumSelector::drawForum(const QString& forumId, bool isTicked, double y) {
    const auto row =
        scroller_->addLabel(QRectF(40, y, width() - 40, rowHeight), "12,#000000", ForumsHandler::forumTitle(forumId));
    row->addLineDown();
    if (isTicked)
        Decoration::addGlyph(*row, QRectF(row->width() - 40, 4, rowHeight, rowHeight), Glyph::check, 12,
                             QColor(0x00, 0x7a, 0xff));
    row->onTap(this, [this, forumId] { tapForumRow(forumId); });
    row->rtlChildsThenSelfRtlToParent();
    return row->bottom();
}

void ForumSelector::tapForumRow(const QString& forumId) {
    toggle();
    onChoose(forumId);
}

void ForumSelector::toggle() {
    // Rewinds only on opening, so the list starts at the top and does not jump while it closes.
    if (!isOpen()) scroller_->setContentOffset({0, 0});
    // The height is the only record of being open; openHeight_ is kept because the frame loses it
    // on closing.
    animate(0.3, [this] { setHeight(isOpen() ? 0 : openHeight_); });
}
