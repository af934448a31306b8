/*
 * Shows a score as partly coloured stars with a review count beside them. The children are made
 * lazily: setPoints() rebuilds them when the size, the direction or a setter has outdated them,
 * and otherwise changes only the coloured width and the number.
 */
#include "ui/widgets/star_view.h"

#include "toolkit/text/label.h"
#include "ui/widgets/star_row.h"

namespace {

constexpr int gap = 2;
constexpr QColor grey{0xb4, 0xb8, 0xbb};

}  // namespace

void StarView::setPadLeft(int padLeft) {
    padLeft_ = padLeft;
    // A default QSizeF is -1 by -1, which differs from any real size and so forces a rebuild.
    drawnFor_ = {};
}

void StarView::setStarSize(int starSize) {
    starSize_ = starSize;
    drawnFor_ = {};
}

void StarView::setPoints(float score, int reviewAmount) {
    if (drawnFor_ != size() || isMirrored_ != isRTL()) drawIt();
    stars_->setColoredWidth(filledEdge(score));
    showAmount(reviewAmount);
}

void StarView::drawIt() {
    drawnFor_ = size();
    isMirrored_ = isRTL();
    removeAllSubviews();

    const StarRow::Look look{
        QRectF(padLeft_, 7, starSize_, starSize_), gap, grey, {0xff, 0x98, 0x04}, {0xf5, 0x91, 0x02}};
    stars_ = addSubview(make<StarRow>(QRectF(0, 0, starX(StarRow::starCount) - gap, height() + 6), look));
    stars_->rtlToParent();
    stars_->rtlViewShot();

    amount_ = addSubview(make<Label>(QRectF(0, 6, 40, 12)));
    amount_->setCss({11, grey, "center"});
}

int StarView::starX(int star) const {
    return padLeft_ + star * (starSize_ + gap);
}

double StarView::filledEdge(float score) const {
    // Catches NaN as well, and keeps 0 from making `last` -1.
    if (!(score > 0)) return 0;
    const float stars = std::min<float>(score, StarRow::starCount);
    const int last = int(std::ceil(stars)) - 1;
    return starX(last) + (stars - last) * starSize_;
}

void StarView::showAmount(int amount) {
    amount_->setHidden(amount < 0);
    amount_->setText(format("(%i)", amount));
    // Counts of five digits and more outgrow the label.
    amount_->setWidth(std::max(40.0, textSize(amount_->text(), amount_->font()).width()));
    amount_->setX(padLeft_ + (amount >= 1000 ? 66 : amount >= 100 ? 62 : 60));
    amount_->rtlToParent();
}
