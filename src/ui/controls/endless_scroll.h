#pragma once

#include "ui/controls/refresh_control.h"

// Below the content: when the customer reaches the end, it asks for the next page.
class EndlessScroll : public RefreshControl {
public:
    // A scroll view has one at most; attaching again replaces the action.
    static Ref<EndlessScroll> attach(const Ref<ScrollView>& list, Callback<> action);
    // Nothing when the list has none.
    static Ref<EndlessScroll> of(const Ref<ScrollView>& list);
};
