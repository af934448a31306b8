/*
 * Wraps one grades view as a section of the form. drawIt() creates that view and the other methods
 * read it, so drawIt() has to run first.
 */
#include "reviews/write/review_order_stars_handler.h"

#include "platform/text/format.h"
#include "reviews/write/review_grades_view.h"

void ReviewOrderStarsHandler::drawIt() {
    grades_ = box_->addSubview(make<ReviewGradesView>(QRectF(0, 0, box_->width(), 160), QPointF(10, 12)));
    // The band lies under the grades, and its bottom becomes the section's height, which
    // getBottomY() builds on.
    box_->setHeight(box_->addGrayBand(grades_->bottom())->bottom());
}

bool ReviewOrderStarsHandler::isDataLegitimacy() const {
    return grades_->checkAllGiven();
}

bool ReviewOrderStarsHandler::isAnyGiven() const {
    return grades_->points() > 0;
}

QString ReviewOrderStarsHandler::getPointPrice() const {
    return format("%.1f", grades_->pointPrice());
}

QString ReviewOrderStarsHandler::getPointQuality() const {
    return format("%.1f", grades_->pointQuality());
}

QString ReviewOrderStarsHandler::getPointAppearance() const {
    return format("%.1f", grades_->pointAppearance());
}
