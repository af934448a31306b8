#pragma once

#include "product/page/detail_flow.h"

class QuickOptionView;

// The options of the product page, with the size chart that unfolds under one of them. They can be chosen only in a
// snap-up; elsewhere the selector does that.
class DetailOptionsFlow : public DetailFlow {
public:
    DetailOptionsFlow(const Json& product, const QString& uuid, bool isViewOnly);

    Ref<QuickOptionView> optionView() const { return optionView_; }
    Callback<> onHeightChange;

private:
    void onNotifySizeChartClick(const Ref<View>& link);
    void fitToOptions();

    const Json product_;
    Ref<QuickOptionView> optionView_;
    Ref<View> line_;
};
