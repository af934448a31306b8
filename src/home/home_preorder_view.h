#pragma once

#include "home/home_deal_strip.h"

// The pre-orders of the home screen. It sizes itself; without any it shows its header alone.
class HomePreorderView : public HomeDealStrip {
public:
    explicit HomePreorderView(const Json& products);

private:
    Ref<Label> drawDetails(View& cell, const Json& product) override;
};
