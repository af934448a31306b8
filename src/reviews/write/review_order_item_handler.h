#pragma once

#include "reviews/write/review_order_section.h"

// The product that is being reviewed: picture, name, options, grade and price.
class ReviewOrderItemHandler : public ReviewOrderSection {
public:
    ReviewOrderItemHandler(View& container, const Json& orderItem, double posY)
        : ReviewOrderSection("ReviewOrderItemHandler", container, posY), orderItem_(orderItem) {}

    void drawIt() override;

private:
    void drawInfo(View& column) const;
    // Answers the width that stars and count take; 0 for a product without a grade.
    double drawGrade(View& column, double y) const;

    const Json orderItem_;
};
