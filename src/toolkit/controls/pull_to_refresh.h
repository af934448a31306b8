#pragma once

#include "toolkit/controls/refresh_control.h"

class ProgressCircle;

// Above the content: pulled down and let go, it asks for the list again.
class PullToRefresh : public RefreshControl {
public:
    // A scroll view has one at most; attaching again replaces the action.
    static Ref<PullToRefresh> attach(const Ref<ScrollView>& list, Callback<> action);
    // Nothing when the list has none.
    static Ref<PullToRefresh> of(const Ref<ScrollView>& list);

    explicit PullToRefresh(const Ref<ScrollView>& list);

protected:
    double top(const ScrollView& list) const override;
    QMarginsF room() const override;
    void didScroll(ScrollView& list) override;
    void willLoad(ScrollView& list) override;

private:
    Ref<ProgressCircle> pulled_;
};
