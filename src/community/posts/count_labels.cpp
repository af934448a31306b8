/*
 * Shows counts that keep themselves up to date. CountLabel fits the number into its frame; the
 * labels for likes and replies listen for a notification, compare its key with listenId_ and add
 * one through setCount. Whoever fills a cell sets count and key together.
 */
#include "community/posts/count_labels.h"

#include "app/core/i_context.h"
#include "app/core/notify.h"
#include "platform/core/notifications.h"
#include "platform/core/saturated.h"

CountLabel::CountLabel(QRectF frame, const Style& style) : Label(frame) {
    setAlignment(Alignment::Left);
    setCss(style);
    // Taken after setCss, so that it is the style's font.
    fullFont_ = font();
}

void CountLabel::setCount(qint64 count) {
    count_ = count;
    // Starts from the full size again, or a label once shrunk for 12345 would stay small for 7.
    // The size then drops by 1 until the number fits or reaches 1.
    setFont(fullFont_);
    setText(QString::number(count));
    while (isCutOff() && font().size() > 1) setFont(font().withSize(font().size() - 1));
}

Image DigNumLabel::icon(bool isLiked) {
    return Image::named(isLiked ? "diggsChecked.png" : "diggs.png");
}

DigNumLabel::DigNumLabel(QRectF frame, const Style& style) : CountLabel(frame, style) {
    setIdentifier("LikeCount");
    Notifications::observe(Notify::digHappened, this, &DigNumLabel::onDigHappended);
}

DigNumLabel::~DigNumLabel() {
    if (IContext::debugLevel() >= 2) IContext::debugLog("/////dig label dealloc");
}

void DigNumLabel::onDigHappended(const QString& postKey) {
    // An empty listenId_ must not match an empty key.
    if (listenId_.isEmpty() || postKey != listenId_) return;
    setCount(saturatedSum(count(), 1));
    // The heart is sought by its tag in the label's parent; where there is none, just the number
    // changes.
    if (const Ref<View> heart = superview() ? superview()->viewWithTag(iconTag) : nullptr)
        heart->setContents(icon(true));
}

ReplyNumLabel::ReplyNumLabel(QRectF frame, const Style& style) : CountLabel(frame, style) {
    setIdentifier("ReplyCount");
    Notifications::observe(Notify::replyHappened, this, &ReplyNumLabel::onReplyHappended);
}

ReplyNumLabel::~ReplyNumLabel() {
    IContext::debugLog("/////reply label dealloc");
}

void ReplyNumLabel::onReplyHappended(const QString& postKey) {
    if (!listenId_.isEmpty() && postKey == listenId_) setCount(saturatedSum(count(), 1));
}
