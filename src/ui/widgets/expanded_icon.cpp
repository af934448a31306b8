/*
 * Draws three bars and moves the outer two onto the middle one, fading them out, when the section
 * expands. The constructor places them at once; setExpandState() animates the same step.
 */
#include "ui/widgets/expanded_icon.h"

#include "toolkit/motion/animation.h"

namespace {

constexpr double middleY = 9;

}  // namespace

ExpandedIcon::ExpandedIcon(QRectF frame, bool expanded) : View(frame) {
    topBar_ = addBar();
    // The middle bar never moves or fades, so no reference is kept.
    addBar();
    bottomBar_ = addBar();
    placeBars(expanded);
}

void ExpandedIcon::setExpandState(bool expanded) {
    animate(0.3, [this, expanded] { placeBars(expanded); });
}

Ref<View> ExpandedIcon::addBar() {
    const auto bar = addSubview(make<View>(QRectF(7, middleY, 14, 2)));
    bar->setCss("#aaaaaa,1");
    return bar;
}

void ExpandedIcon::placeBars(bool expanded) {
    // Folded, the bars stand at 4, 9 and 14; expanded, all three are at 9.
    const double spread = expanded ? 0 : 5;
    topBar_->setY(middleY - spread);
    bottomBar_->setY(middleY + spread);
    for (const auto& bar : {topBar_, bottomBar_}) bar->setAlpha(expanded ? 0 : 1);
}
