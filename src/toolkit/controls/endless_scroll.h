#pragma once

#include "toolkit/controls/refresh_control.h"

// Below the content: when the customer reaches the end, it asks for the next page.
class EndlessScroll : public RefreshControl {
public:
    // A scroll view has one at most; attaching again replaces the action.
    static Ref<EndlessScroll> attach(const Ref<ScrollView>& list, Callback<> action);
    // Nothing when the list has none.
    static Ref<EndlessScroll> of(const Ref<ScrollView>& list);

    explicit EndlessScroll(const Ref<ScrollView>& list);

protected:
    double top(const ScrollView& list) const override;
    QMarginsF room() const override;
    void didScroll(ScrollView& list) override;

private:
    double lastOffset_ = 0;
    // One pull asks once, also when the answer comes while the finger is still down.
    bool hasAsked_ = false;
};
