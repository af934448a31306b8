/*
 * Turns a wheel that subclasses draw, by an endless animation on a layer of its own. Starting,
 * stopping, a new speed and a change of window all end in updateTurning(), which compares the
 * wanted state with the animation that runs. Whether it spins is not stored apart: the hidden flag
 * of the view is the state.
 */
#include "toolkit/controls/turning_view.h"

#include "toolkit/motion/animation.h"
#include "toolkit/view/layer.h"

namespace {
constexpr auto turnKey = "turn";
}

class TurningView::Wheel : public Layer {
public:
    explicit Wheel(TurningView* owner) : Layer({}, "Wheel"), owner_(owner) {}

protected:
    void draw(QPainter& painter) override {
        painter.setRenderHint(QPainter::Antialiasing);
        painter.translate(bounds().center());
        if (owner_) owner_->drawWheel(painter);
    }

private:
    Weak<TurningView> owner_;
};

TurningView::TurningView(QRectF frame, QColor color) : View(frame), color_(color) {
    setUserInteraction(false);
    setHidden(true);
    wheel_ = addLayer(make<Wheel>(this));
}

void TurningView::setColor(QColor color) {
    color_ = color;
    wheelChanged();
}

void TurningView::setSecondsPerTurn(double seconds) {
    secondsPerTurn_ = seconds;
    // updateTurning() leaves a running animation alone, so the old one has to go before the new
    // duration can take effect.
    removeAnimation(wheel_, turnKey);
    updateTurning();
}

void TurningView::start() {
    setHidden(false);
    updateTurning();
}

void TurningView::stop() {
    setHidden(true);
    updateTurning();
}

void TurningView::updateTurning() {
    if (!isSpinning() || !window())
        removeAnimation(wheel_, turnKey);
    else if (!hasAnimation(wheel_, turnKey))
        turnEndlessly(wheel_, turnKey, secondsPerTurn_);
}

void TurningView::wheelChanged() {
    wheel_->setNeedsDisplay();
    setNeedsLayout();
}

void TurningView::layoutSubviews() {
    // A radius of 10 in a view of 40 by 20 gives the square from (10, 0) to (30, 20).
    const QPointF corner(wheelRadius(), wheelRadius());
    wheel_->setFrame({bounds().center() - corner, bounds().center() + corner});
}
