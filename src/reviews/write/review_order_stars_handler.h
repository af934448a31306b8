#pragma once

#include "reviews/write/review_order_section.h"

class ReviewGradesView;

// The three grades of a review, all of which must be given.
class ReviewOrderStarsHandler : public ReviewOrderSection {
public:
    ReviewOrderStarsHandler(View& container, double posY)
        : ReviewOrderSection("ReviewOrderStarsHandler", container, posY) {}

    void drawIt() override;
    bool isDataLegitimacy() const override;
    // One of them at least.
    bool isAnyGiven() const;

    // As the shop takes them: "4.0".
    QString getPointPrice() const;
    QString getPointQuality() const;
    QString getPointAppearance() const;

private:
    Ref<ReviewGradesView> grades_;
};
