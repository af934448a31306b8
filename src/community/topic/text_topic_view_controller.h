#pragma once

#include "community/posts/forum_post.h"
#include "ui/base/kelb_view_controller.h"

class Cell;
class ReplyTable;

// A question about a product with its answers, as words alone. The row of the list shows until the shop has answered.
class TextTopicViewController : public KelbViewController {
public:
    TextTopicViewController(const QString& topicId, const Json& rowData);

    void viewDidLoad() override;

private:
    // A question or an answer as it is drawn.
    struct Message {
        QString avatar, name, time, text;
    };

    void takePage(const Json& result, bool isFirst);
    void drawHeader();
    void drawReply(Cell& cell, const ForumReply& reply);
    // Answers where the band below it ends.
    double drawMessage(View& parent, const Message& message, double top, double textTop);
    void tapTextReply();

    const PostId topic_;
    const QString topicOwner_;
    Json topicJson_;
    QString firstReplier_;
    Ref<ReplyTable> table_;
};
