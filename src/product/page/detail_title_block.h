#pragma once

#include "product/page/detail_flow.h"

class DetailActionBar;
class DetailPriceRow;
class PriceAlertView;

// The block under the pictures: name, reviews and answers, prices, price alert, category path, heart and sharing.
class DetailTitleBlock : public DetailFlow {
public:
    // Drawn from a list's card it has no countdown and no price alert, and its name and buttons take no taps.
    DetailTitleBlock(const Json& product, const QString& edmMediumPackUrl, bool isPredraw);

    // The shadow that the block throws on the pictures as it slides over them.
    Ref<View> getDetailInfoStartShadow() const { return shadow_; }
    Ref<DetailPriceRow> priceRow() const { return priceRow_; }
    Ref<DetailActionBar> actionBar() const { return actionBar_; }
    void setPriceAlertViewCurrentWarehouse(const QString& warehouse);

private:
    // These answer their bottom.
    double addName(bool isPredraw);
    double addSummary(double y);
    void tapMoreReviewsTop();
    void tapAskQuestionTop();

    const Json product_;
    Ref<View> shadow_;
    Ref<DetailPriceRow> priceRow_;
    Ref<PriceAlertView> priceAlertView_;
    Ref<DetailActionBar> actionBar_;
};
