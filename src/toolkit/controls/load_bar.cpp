/*
 * Shows progress as a growing bar with coloured stripes running through it. The fill layer is cut
 * to the progress and clips the wider stripes layer, so growth and stripes are animated apart from
 * each other. `setProgress` starts the bar, moves it and, at 1, plans its end; `stop` fades it
 * out.
 */
#include "toolkit/controls/load_bar.h"

#include "toolkit/motion/animation.h"
#include "toolkit/view/layer.h"

namespace {

constexpr double stripeWidth = 28;
constexpr double fadeSeconds = 0.2;
constexpr double growSeconds = 0.3;

}  // namespace

class LoadBar::Stripes : public Layer {
public:
    // After this width the colours repeat.
    double period() const { return stripeWidth * double(colors.size()); }

    QList<QColor> colors = {
        {0xff, 0x66, 0x00}, {0xff, 0xa6, 0x2b}, {0x4c, 0xc3, 0x8a}, {0x4a, 0xa3, 0xf0}, {0xf0, 0x62, 0x92}};

protected:
    void draw(QPainter& painter) override {
        for (int stripe = 0; stripe * stripeWidth < width(); ++stripe)
            painter.fillRect(QRectF(stripe * stripeWidth, 0, stripeWidth, height()), colors[stripe % colors.size()]);
    }
};

LoadBar::LoadBar(QRectF frame) : View({frame.topLeft(), QSizeF(frame.width(), thickness)}) {
    setUserInteraction(false);
    fill_ = addLayer(make<Layer>(QRectF(), "Fill"));
    fill_->setClips(true);
    fill_->setAlpha(0);
    stripes_ = make<Stripes>();
    fill_->addLayer(stripes_);
}

void LoadBar::setColors(const QList<QColor>& colors) {
    // Without colours the period would be 0 and the drawing would divide by zero.
    if (colors.isEmpty()) return;
    stripes_->colors = colors;
    stripes_->setNeedsDisplay();
    moveStripes();
}

void LoadBar::setProgress(double progress, bool animated) {
    // Written this way round so that NaN stops the bar too.
    if (!(progress > 0)) return stop();
    const bool wasRunning = isRunning();
    progress_ = std::min(progress, 1.0);
    // Otherwise the end planned by an earlier full bar would stop this one in the middle.
    end_.cancel();
    if (!wasRunning) begin();
    animate(animated ? growSeconds : 0, [this] { fill_->setFrame(filledFrame(progress_)); });
    // Waits for the growth, so that the full bar is seen before it fades.
    if (progress_ == 1) end_ = MainQueue::after(growSeconds, this, &LoadBar::stop);
}

void LoadBar::begin() {
    // A fade-out from the last run may still be going. The width then returns to 0 without
    // animation, so the bar does not shrink first.
    removeAnimations(fill_);
    Animation::without([this] { fill_->setFrame(filledFrame(0)); });
    animate(fadeSeconds, [this] { fill_->setAlpha(1); });
    moveStripes();
}

void LoadBar::stop() {
    if (!isRunning()) return;
    progress_ = 0;
    end_.cancel();
    // The stripes are seen to after the fade, so they do not jump while still visible.
    animate(fadeSeconds, [this] { fill_->setAlpha(0); }, {this, &LoadBar::moveStripes});
}

QRectF LoadBar::filledFrame(double progress) const {
    const double length = width() * progress;
    return {direction() == Direction::RightToLeft ? width() - length : 0, 0, length, height()};
}

// Sets them going while the bar runs in a window, and stops them otherwise.
void LoadBar::moveStripes() {
    const double period = stripes_->period();
    removeAnimations(stripes_);
    // Starts one period to the left and slides to 0. With five colours that is 140 in 1.4 seconds,
    // and as the pattern repeats after 140, the endless loop shows no seam.
    Animation::without([&] { stripes_->setFrame({-period, 0, width() + period, height()}); });
    if (!isRunning() || !window()) return;
    animate({.seconds = period / 100, .curve = Curve::Linear, .endless = true}, [this] { stripes_->setX(0); });
}

void LoadBar::layoutSubviews() {
    // The stripes' width tells whether they were set for the current width. If so, the running
    // animations are left alone.
    if (!isRunning() || stripes_->width() == width() + stripes_->period()) return;
    fill_->setFrame(filledFrame(progress_));
    moveStripes();
}

void LoadBar::didMoveToWindow() {
    if (!window()) stop();
    moveStripes();
}
