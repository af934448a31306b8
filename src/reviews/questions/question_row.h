#pragma once

#include "toolkit/view/view.h"

// A question with its first answer, read and laid out without a view: the table asks its height, the cell has it drawn.
class QuestionRow {
public:
    // The line under a question, as HTML in which nothing that customers wrote is markup; "" for no text.
    static QString getReplyContent(const Json& reply);

    QuestionRow(const Json& topic, double width);

    double height() const;
    void renderCellNew(View& content) const;

private:
    void drawReplyCount(View& content) const;

    const Json topic_;
    const double width_;
    const QString title_, text_, reply_;
    QRectF titleFrame_, textFrame_, replyFrame_;
    double bandY_ = 0;
};
