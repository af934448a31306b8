/*
 * Compares each scroll offset with the last one of the same drag to tell its direction, and fades
 * the bar only when that direction changes.
 */
#include "catalog/list/bar_fader.h"

#include "toolkit/motion/animation.h"

BarFader::BarFader(const Ref<View>& bar, ScrollView& list) : bar_(bar) {
    list.onOffset.add(this, &BarFader::follow);
    list.onBeginDragging.add(this, [this, &list] { dragY_ = list.contentOffset().y(); });
    list.onEndDragging.add(this, [this] { dragY_.reset(); });
}

void BarFader::follow(QPointF contentOffset) {
    const double offset = contentOffset.y();
    Heading heading = heading_;
    if (offset <= 50)
        heading = Heading::None;
    else if (dragY_ && offset != *dragY_)
        heading = offset < *dragY_ ? Heading::Up : Heading::Down;
    // Measured from the last step, not from the drag's start: going 300, 320, 310 hides the bar
    // and then shows it.
    if (dragY_) dragY_ = offset;

    if (std::exchange(heading_, heading) == heading) return;
    animate(0.2, [&] { bar_->setAlpha(heading == Heading::Down ? 0 : 1); });
}
