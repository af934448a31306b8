#pragma once

#include "platform/core/json.h"
#include "ui/view/view.h"

class CateNewestModel;
class KelbViewController;

// The sort and filter bar above a product list.
class CateScreeningView : public View {
public:
    static constexpr double barHeight = 45;

    CateScreeningView(KelbViewController* controller, bool isHiddenMode);

    // With the reply to a first page and the parameters of its request.
    void rebuildHeader(const Json& reply, const Json& params, const Ref<CateNewestModel>& model);

    bool getCateSelectorShowing();
    void hideCateSelector();
};
