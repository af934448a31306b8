#pragma once

#include "reviews/photos/review_photo.h"
#include "toolkit/text/font.h"
#include "toolkit/view/view.h"

// What rows of reviews and questions are made of. A download ends with its view, so a long list keeps no
// pictures of the rows that it has passed.
class ReviewParts {
public:
    static constexpr double thumbnailSide = 60;
    static constexpr double thumbnailStep = 70;

    struct Author {
        QString avatar, name, date;
    };
    static void addAuthor(View& row, const Author& author, const char* nameStyle = "13,#000000",
                          const char* dateStyle = "10,#aaaaaa");
    static void addStars(View& row, float rating);
    // Of any number of lines; a long press copies it.
    static Ref<Label> addText(View& row, QRectF frame, const Font& font, QColor color, const QString& text);
    // Shows `address`. Once that has come or failed, a tap opens all `photos` at `index`.
    static void addThumbnail(View& box, QPointF place, const QString& address, const QList<ReviewPhoto>& photos,
                             int index);
    // A tap plays the film and reports the event.
    static void addStill(View& row, QRectF frame, const QString& videoCode, const QString& event);
};
