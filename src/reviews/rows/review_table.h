#pragma once

#include "reviews/rows/review_row.h"
#include "ui/base/paged_table.h"

// One kind of a product's reviews, ten to a page.
class ReviewTable : public PagedTable {
public:
    static constexpr auto filmsPath = "/index.php?com=review&t=getVideoReview";
    static Json pageParams(const QString& productId, int page);

    ReviewTable(QRectF frame, KelbViewController& screen, ReviewRow::Kind kind, Request request);
};
