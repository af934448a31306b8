#include "toolkit/controls/pull_to_refresh.h"

#include "toolkit/controls/progress_circle.h"

Ref<PullToRefresh> PullToRefresh::attach(const Ref<ScrollView>& list, Callback<> action) {
    return attachTo<PullToRefresh>(list, action);
}

Ref<PullToRefresh> PullToRefresh::of(const Ref<ScrollView>& list) {
    return list ? list->childOfClass<PullToRefresh>() : nullptr;
}

PullToRefresh::PullToRefresh(const Ref<ScrollView>& list) : RefreshControl(list) {
    setIdentifier("PullToRefresh");
    pulled_ = make<ProgressCircle>(QRectF(0, 0, 22, 22));
    pulled_->setAlpha(0);
    setView(Phase::Stopped, pulled_);
    setView(Phase::Triggered, pulled_);
    list->onEndDragging.add(this, [this] {
        if (phase() == Phase::Triggered) trigger();
    });
}

double PullToRefresh::top(const ScrollView& list) const {
    return -list.insets().top() - bandHeight;
}

QMarginsF PullToRefresh::room() const {
    return {0, isLoading() ? bandHeight : 0, 0, 0};
}

void PullToRefresh::didScroll(ScrollView& list) {
    if (isLoading()) return;
    const double part = std::clamp((list.minOffset().y() - list.contentOffset().y()) / bandHeight, 0.0, 1.0);
    if (part != pulled_->progress()) {
        pulled_->setProgress(part);
        pulled_->setAlpha(part);
    }
    if (list.isDragging()) setPhase(part == 1 ? Phase::Triggered : Phase::Stopped);
}

void PullToRefresh::willLoad(ScrollView& list) {
    pulled_->setProgress(0);
    pulled_->setAlpha(0);
    const QPointF withBand(list.contentOffset().x(), list.minOffset().y());
    if (list.contentOffset().y() <= withBand.y()) return;
    // From far below, a slide would only show rows flying past.
    const bool isNear = list.contentOffset().y() <= 0;
    animate(isNear ? 0.25 : 0, [&] { list.setContentOffset(withBand); });
}
