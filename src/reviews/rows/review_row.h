#pragma once

#include "reviews/rows/review_parts.h"

// One row of a list of reviews, read and laid out without a view: the table asks its height, the cell has it drawn.
class ReviewRow {
public:
    enum class Kind {
        Review,
        ReviewWithoutPhotos,
        // A review that is listed for its photos.
        PhotoReview,
        // A post of the community that shows the product.
        PhotoPost,
        Film,
    };

    ReviewRow(Kind kind, const Json& record, double width);

    double height() const { return height_; }
    void draw(View& content) const;

private:
    void layOutReview(bool withPhotos);
    void layOutPhotoReview();
    void layOutPhotoPost();
    void layOutFilm();
    // Each of these answers the bottom of what it placed.
    double placeText(const QString& text, double y, int fontSize, QColor color);
    double placeCaption(const QString& text);
    double placePhotos(const QList<ReviewPhoto>& photos, double y);
    double placeReply(const QString& reply, double y, QColor color);
    void endWithBand(double y);
    int photosPerLine() const;

    void drawPhotos(View& content) const;
    void drawReply(View& content) const;

    const Kind kind_;
    const Json record_;
    const double width_;
    double height_ = 0;

    // Without one the row is a bare text.
    std::optional<ReviewParts::Author> author_;
    QString text_, reply_;
    int textSize_ = 0;
    QColor textColor_, replyColor_;
    QList<ReviewPhoto> photos_;
    QRectF textFrame_, photosFrame_, replyFrame_, stillFrame_;
};
