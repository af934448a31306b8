#pragma once

#include "platform/core/json.h"
#include "ui/view/view.h"

// The flash deals of the home screen. It sizes itself, and hides when there are none.
class HomeFlashdealView : public View {
public:
    explicit HomeFlashdealView(const Json& products);

    void updateProds(const Json& products, bool animated);
    bool isUseNewList() const { return isUseNewList_; }
    void setIsUseNewList(bool usesNewList) { isUseNewList_ = usesNewList; }

private:
    bool isUseNewList_ = false;
};
