/*
 * Watches the scrolling of a list and triggers loading once the customer drags or flings it past
 * its end. The band for the indicator lies below the content.
 */
#include "toolkit/controls/endless_scroll.h"

Ref<EndlessScroll> EndlessScroll::attach(const Ref<ScrollView>& list, Callback<> action) {
    return attachTo<EndlessScroll>(list, action);
}

Ref<EndlessScroll> EndlessScroll::of(const Ref<ScrollView>& list) {
    return list ? list->childOfClass<EndlessScroll>() : nullptr;
}

EndlessScroll::EndlessScroll(const Ref<ScrollView>& list) : RefreshControl(list) {
    setIdentifier("EndlessScroll");
    list->onBeginDragging.add(this, [this] { hasAsked_ = false; });
}

double EndlessScroll::top(const ScrollView& list) const {
    return list.contentSize().height();
}

QMarginsF EndlessScroll::room() const {
    return {0, 0, 0, bandHeight};
}

void EndlessScroll::didScroll(ScrollView& list) {
    const double offset = list.contentOffset().y();
    const bool towardEnd = std::exchange(lastOffset_, offset) < offset;
    // Content 1000 high with a bottom inset of 50 in a list 600 high ends at 450. Content shorter
    // than the list ends at its resting place at the top.
    const double end =
        std::max(-list.insets().top(), list.contentSize().height() + list.insets().bottom() - list.height());
    if (offset <= end) hasAsked_ = false;

    const bool byCustomer = list.isDragging() || list.isDecelerating();
    // The order counts: `hasAsked_` is set only when the earlier tests let the pull through, and a
    // pull during loading is used up as well.
    if (offset <= end || !towardEnd || !byCustomer || std::exchange(hasAsked_, true) || isLoading()) return;
    setPhase(Phase::Triggered);
    trigger();
}
