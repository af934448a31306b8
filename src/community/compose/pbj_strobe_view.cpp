#include "community/compose/pbj_strobe_view.h"

#include "toolkit/motion/animation.h"
#include "toolkit/text/label.h"

namespace {

constexpr double lightScale = 0.7;

void scaleTo(const Ref<View>& light, double scale, double seconds) {
    animate({.seconds = seconds, .curve = Curve::EaseOut},
            [=] { light->setTransform(Transform::scaled(scale, scale)); });
}

}  // namespace

PBJStrobeView::PBJStrobeView(QPointF origin) : View(QRectF(origin, QSizeF(100, 30))) {
    const QRectF lamp(4, 4, 22, 22);
    addIcon("capture_rec_base", lamp);
    blinkingLight_ = addIcon("capture_rec_blink", lamp);
    idleLight_ = addIcon("capture_rec_off", lamp);
    for (const Ref<View>& light : {blinkingLight_, idleLight_})
        light->setTransform(Transform::scaled(lightScale, lightScale));
    blinkingLight_->setAlpha(0);
    time_ = addLabel(QRectF(0, 28, 60, 15), "12,#ffffff");
    time_->setAlignment(Alignment::Left);
    redrawTime();
}

void PBJStrobeView::start() {
    blinkingLight_->setAlpha(1);
    scaleTo(idleLight_, 0, 0.1);
    timer_.stop();
    timer_ = MainQueue::every(1, this, [this] {
        ++seconds_;
        redrawTime();
    });
}

void PBJStrobeView::stop() {
    timer_.stop();
    blinkingLight_->setAlpha(0);
    scaleTo(idleLight_, lightScale, 0.2);
}

void PBJStrobeView::clear() {
    timer_.stop();
    seconds_ = 0;
    redrawTime();
}

void PBJStrobeView::redrawTime() {
    time_->setText(format("%02d:%02d", seconds_ / 60, seconds_ % 60));
}
