#pragma once

#include "reviews/rows/review_parts.h"

// A review or a film in the block of the product page. It is as high as its contents, and has no place yet.
class ReviewBlockRow : public View {
public:
    // `cacheURL` as for KelbUsefulView.
    static Ref<ReviewBlockRow> withPhotos(const Json& review, const QString& cacheURL);
    static Ref<ReviewBlockRow> withFilm(const Json& film);
    // Its text and the shop's reply are cut to three lines each, until it is tapped.
    static Ref<ReviewBlockRow> folding(const Json& review, const QString& cacheURL, bool isLast);

    ReviewBlockRow();

    // It was folded or unfolded.
    Callback<> onHeightChange;

private:
    void addHead(const Json& review, const QString& avatar, const QString& cacheURL);
    Ref<Label> addFittedText(double y, QColor color, const QString& text, int lines = 0);
    // Answers their bottom.
    double addPhotos(const QList<ReviewPhoto>& photos, double y);
    void addReply(const QString& reply);
    void endWithLine(double y);
    void arrangeFolding();
    void tapExpandReivewRow();

    bool isExpanded_ = false;
    Ref<Label> text_, reply_;
    double fullTextHeight_ = 0, fullReplyHeight_ = 0;
    Ref<View> line_;
};
