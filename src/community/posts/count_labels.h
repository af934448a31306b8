#pragma once

#include "toolkit/text/label.h"

// A number that shrinks its font rather than lose a digit.
class CountLabel : public Label {
public:
    CountLabel(QRectF frame, const Style& style);

    void setCount(qint64 count);

protected:
    qint64 count() const { return count_; }

private:
    Font fullFont_;
    qint64 count_ = 0;
};

// The likes of a post. It counts up when that post is liked, and fills the heart that stands beside it.
class DigNumLabel : public CountLabel {
public:
    static constexpr int iconTag = -889;
    static Image icon(bool isLiked);

    DigNumLabel(QRectF frame, const Style& style);
    ~DigNumLabel() override;

    // Empty: it follows no post.
    void setListenId(const QString& postKey) { listenId_ = postKey; }

private:
    void onDigHappended(const QString& postKey);

    QString listenId_;
};

// The replies to a post. It counts up when that post is answered.
class ReplyNumLabel : public CountLabel {
public:
    ReplyNumLabel(QRectF frame, const Style& style);
    ~ReplyNumLabel() override;

    // Empty: it follows no post.
    void setListenId(const QString& postKey) { listenId_ = postKey; }

private:
    void onReplyHappended(const QString& postKey);

    QString listenId_;
};
