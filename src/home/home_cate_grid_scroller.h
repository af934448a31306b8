#pragma once

#include "platform/core/json.h"
#include "ui/drawer/rtl_helper.h"
#include "ui/view/scroll_view.h"

// The strip of tiles on the home screen: all categories, the shop's promotions, then the smart categories.
class HomeCateGridScroller : public ScrollView, public RTLArrange {
public:
    explicit HomeCateGridScroller(const Json& homeData);

    // In place of the promotions shown so far.
    void appendBlocks(const Json& blocks);
    // Orders the smart categories by the customer's interest.
    void redrawCates();
    // Takes the category selector off the root view. To be called before the strip is dropped.
    void clearForRedraw();

    void rtlContents() override;
};
