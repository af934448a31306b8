#pragma once

#include "ui/base/kelb_view_controller.h"
#include "ui/base/renewal.h"

class BrandProdBannerView;

// A brand's own page: its figures, banners, best sellers and new arrivals. The name may be empty.
class NewBrandProdScrollView : public KelbViewController {
public:
    NewBrandProdScrollView(const QString& brandId, const QString& brandName);

    QString brandId() const { return brandId_; }
    QString brandName() const { return brandName_; }

    void viewDidLoad() override;
    void viewDidAppear(bool animated) override;

private:
    void drawIt(const Json& brand);
    void drawHeaderView(const Json& brand);
    void drawBanner(const Json& banners);
    void drawSingleBanner(const Json& banner);
    void drawProducts(const QString& title, const Json& products, const QString& sortType);
    void drawBottomView(const QString& name);
    // Below the last one.
    void addFlow(const Ref<View>& flow);
    void tapBrandProductsView(const QString& sortType);

    const Renewal renewal_;
    QString brandId_;
    QString brandName_;
    Ref<View> bigHeaderContainer_;
    QList<Ref<BrandProdBannerView>> bannerViews_;
};
