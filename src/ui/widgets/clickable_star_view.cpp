/*
 * Turns a tap into a score of whole stars and a score into a coloured width. drawIt() builds the
 * row and listens for taps; tapStar() finds the star, colours the row through setStar() and
 * reports to onStarChange. setPoints() replaces the row with a fixed one.
 */
#include "ui/widgets/clickable_star_view.h"

#include "app/core/i_context.h"
#include "toolkit/motion/animation.h"
#include "toolkit/touch/recognizer.h"
#include "ui/widgets/star_row.h"

namespace {

constexpr int starSize = 20;
constexpr int gap = 5;
// No gap follows the last star: 5 * 25 - 5 = 120.
constexpr int fiveStarsWidth = StarRow::starCount * (starSize + gap) - gap;
constexpr QColor usualColor{0xfc, 0x5d, 0x35};

// A tap left of this belongs to the star, or to one before it.
int tapEdge(int star) {
    return star * (starSize + gap) + starSize + 1;
}

}  // namespace

ClickableStarView::~ClickableStarView() {
    IContext::debugLog("/////ClickableStarView dealloc");
}

void ClickableStarView::drawIt() {
    if (!starColor.isValid()) starColor = usualColor;
    stars_ = addStars(0, starColor);
    onTap(this, &ClickableStarView::tapStar);
    rtlViewShot();
}

void ClickableStarView::setStar(float stars) {
    // A share of the whole width, gaps included: 3 stars give 72, which covers the third star,
    // ending at 70, and stops short of the fourth at 75.
    setOrangeWidth(int(stars / StarRow::starCount * fiveStarsWidth));
}

void ClickableStarView::setOrangeWidth(int width) {
    if (stars_) animate(0.3, [&] { stars_->setColoredWidth(std::max(width, 0)); });
}

void ClickableStarView::setPoints(int points) {
    removeAllSubviews();
    // Without stars_, setOrangeWidth() does nothing, so the fixed row keeps its colours.
    stars_ = nullptr;
    addStars(4, usualColor)->setColoredWidth(std::clamp(points, 0, StarRow::starCount) * (starSize + gap));
}

Ref<StarRow> ClickableStarView::addStars(double top, QColor color) {
    const StarRow::Look look{{0, top, starSize, starSize}, gap, {0xca, 0xca, 0xca}, color, {}};
    return addSubview(make<StarRow>(QRectF(0, 0, int(width()), 30), look));
}

void ClickableStarView::tapStar(Recognizer& tap) {
    if (notTaped) return;
    const double x = tap.location(this).x();
    for (int star = 0; star < StarRow::starCount; ++star) {
        // The edges are 21, 46, 71, 96 and 121. A tap at 50 passes the first two and scores 3; one
        // at 121 or beyond changes nothing.
        if (x >= tapEdge(star)) continue;
        setStar(star + 1);
        return onStarChange(star + 1);
    }
}
