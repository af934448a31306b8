#include "toolkit/lists/scroll_indicator.h"

#include "toolkit/lists/scroll_view.h"
#include "toolkit/motion/animation.h"

namespace {
constexpr double thickness = 3;
constexpr double margin = 3;
constexpr double shortest = 32;
}  // namespace

ScrollIndicator::ScrollIndicator(Qt::Orientation axis)
    : Layer({}, axis == Qt::Vertical ? "VerticalIndicator" : "HorizontalIndicator"), axis_(axis) {
    setBackground(QColor(0, 0, 0, 80));
    setCornerRadius(thickness / 2);
    setZPosition(std::numeric_limits<double>::max());
}

void ScrollIndicator::flash() {
    removeAnimations(this);
    Animation::without([this] { setAlpha(1); });
    fade_.cancel();
    fade_ = MainQueue::after(0.5, this, [this] { animate(0.25, [this] { setAlpha(0); }); });
}

void ScrollIndicator::follow(const ScrollView& view) {
    const bool vertical = axis_ == Qt::Vertical;
    const auto along = [vertical](QPointF point) { return vertical ? point.y() : point.x(); };
    const QRectF seen = view.bounds();
    const double viewLength = vertical ? seen.height() : seen.width();
    const double range = along(view.maxOffset() - view.minOffset());
    setHidden(range <= 0);
    if (range <= 0) return;

    const double track = viewLength - 2 * margin;
    const double length = std::min(track, std::max(shortest, track * viewLength / (viewLength + range)));
    const double part = std::clamp(along(seen.topLeft() - view.minOffset()) / range, 0.0, 1.0);
    const double start = along(seen.topLeft()) + margin + part * (track - length);
    setFrame(vertical ? QRectF(seen.right() - margin - thickness, start, thickness, length)
                      : QRectF(start, seen.bottom() - margin - thickness, length, thickness));
}
