#include "toolkit/controls/refresh_control.h"

#include "toolkit/controls/ring_spinner.h"

RefreshControl::RefreshControl(const Ref<ScrollView>& list) : list_(list) {
    setUserInteraction(false);
    setAutoresizing(FlexibleWidth);
    const auto spinner = make<RingSpinner>(QRectF(0, 0, 22, 22));
    spinner->start();
    views_[Phase::Loading] = spinner;
}

void RefreshControl::init() {
    View::init();
    const auto list = list_.ref();
    list->addSubview(this);
    list->setAlwaysBounces(true);
    list->onContentSize.add(this, &RefreshControl::follow);
    list->onOffset.add(this, [this] {
        follow();
        if (const auto list = this->list(); list && enabled_) didScroll(*list);
    });
    refresh();
}

void RefreshControl::didMoveToSuperview() {
    if (!superview() && list_) list_->reserve(this, room_ = {});
}

Ref<ScrollView> RefreshControl::list() const {
    return superview() ? list_.ref() : nullptr;
}

void RefreshControl::setView(Phase phase, const Ref<View>& view) {
    views_[phase] = view;
    refresh();
}

void RefreshControl::setEnabled(bool enabled) {
    enabled_ = enabled;
    phase_ = enabled ? phase_ : Phase::Stopped;
    refresh();
}

void RefreshControl::trigger() {
    const Ref<RefreshControl> held = this;
    if (!list() || !enabled_) return;
    spin();
    action_();
}

void RefreshControl::spin() {
    const auto list = this->list();
    if (!list || !enabled_) return;
    setPhase(Phase::Loading);
    willLoad(*list);
}

void RefreshControl::stop() {
    if (isLoading()) setPhase(Phase::Stopped);
}

void RefreshControl::setPhase(Phase phase) {
    if (std::exchange(phase_, phase) != phase) refresh();
}

void RefreshControl::refresh() {
    const auto list = this->list();
    if (!list) return;
    setHidden(!enabled_);
    if (const auto view = views_.value(phase_); view != shownView_) {
        removeAllSubviews();
        shownView_ = addSubview(view);
        setNeedsLayout();
    }
    follow();

    const QMarginsF before = std::exchange(room_, enabled_ ? room() : QMarginsF());
    list->reserve(this, room_);
    if (room_.top() < before.top() || room_.bottom() < before.bottom()) list->returnToEdges(true);
}

void RefreshControl::follow() {
    if (const auto list = this->list()) setFrame({0, top(*list), list->width(), bandHeight});
}

void RefreshControl::layoutSubviews() {
    if (shownView_) shownView_->setCenter(bounds().center());
}
