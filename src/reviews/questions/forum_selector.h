#pragma once

#include "toolkit/view/view.h"

class ScrollView;

// The panel that unrolls over the questions and lists every forum of the community. It begins closed.
class ForumSelector : public View {
public:
    // `frame` is that of the open panel.
    ForumSelector(QRectF frame, const QString& tickedForumId);

    bool isOpen() const { return height() != 0; }
    void toggle();

    // It is closing by then.
    Callback<void(const QString& forumId)> onChoose;

private:
    // Each answers the bottom of what it drew.
    double drawGroupBar(const QString& groupId, double y);
    double drawForum(const QString& forumId, bool isTicked, double y);
    void tapForumRow(const QString& forumId);

    const double openHeight_;
    Ref<ScrollView> scroller_;
};
