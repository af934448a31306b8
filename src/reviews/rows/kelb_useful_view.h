#pragma once

#include "toolkit/view/view.h"

// The votes in the top corner of a review: helpful and not helpful, for a film only the first.
class KelbUsefulView : public View {
public:
    // `cacheURL`: the request whose kept reply holds these counts, and is outdated by a vote; or "".
    KelbUsefulView(const QString& cacheURL, const Json& reviewJson);

private:
    struct Choice;

    void addButton(const Choice& choice, QRectF frame, qint64 count);
    void vote(const Choice& choice, const Callback<>& showAccepted) const;

    const QString cacheURL_;
    const QString reviewId_;
    const bool isVideo_;
    const QString videoId_;

    static const Choice good, bad;
};
