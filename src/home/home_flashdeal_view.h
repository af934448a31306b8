#pragma once

#include "home/home_deal_strip.h"

// The flash deals of the home screen. It sizes itself, and hides while there are none.
class HomeFlashdealView : public HomeDealStrip {
public:
    explicit HomeFlashdealView(const Json& products);

    void updateProds(const Json& products, bool animated) override;
    void hideAll();
    bool isUseNewList() const { return isUseNewList_; }
    void setIsUseNewList(bool usesNewList) { isUseNewList_ = usesNewList; }

private:
    Ref<Label> drawDetails(View& cell, const Json& product) override;

    bool isUseNewList_ = false;
};
