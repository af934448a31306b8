#pragma once

#include "platform/core/json.h"
#include "ui/view/view.h"

// The pre-orders of the home screen. It sizes itself.
class HomePreorderView : public View {
public:
    explicit HomePreorderView(const Json& products);

    void updateProds(const Json& products, bool animated);
};
