#include "toolkit/controls/page_dots.h"

namespace {

constexpr double dotSide = 6;
constexpr double pitch = 14;

}  // namespace

PageDots::PageDots(QRectF frame) : View(frame) {
    setUserInteraction(false);
}

void PageDots::setCount(int count) {
    if (count == this->count()) return;
    removeAllSubviews();
    for (int page = 0; page < count; ++page)
        addSubview(make<View>(QRectF(0, 0, dotSide, dotSide)))->setCornerRadius(dotSide / 2);
    setCurrent(current_);
    setNeedsLayout();
}

void PageDots::setCurrent(int page) {
    current_ = std::clamp(page, 0, std::max(0, count() - 1));
    colorDots();
}

void PageDots::setCurrentColor(QColor color) {
    currentColor_ = color;
    colorDots();
}

void PageDots::setColor(QColor color) {
    color_ = color;
    colorDots();
}

void PageDots::colorDots() {
    const auto dots = subviews();
    for (int page = 0; page < dots.size(); ++page) updateDot(*dots[page], page == current_);
}

void PageDots::updateDot(View& dot, bool isCurrent) {
    dot.setBackground(isCurrent ? currentColor_ : color_);
}

QSizeF PageDots::sizeThatFits(QSizeF) const {
    return {count() * pitch, 20};
}

void PageDots::layoutSubviews() {
    const auto dots = subviews();
    // Many dots move closer together rather than leave the view.
    const double step = width() > 0 ? std::clamp(width() / double(dots.size()), dotSide + 1, pitch) : pitch;
    const double first = width() / 2 - step * double(dots.size() - 1) / 2;
    for (int page = 0; page < dots.size(); ++page) dots[page]->setCenter({first + page * step, height() / 2});
}
