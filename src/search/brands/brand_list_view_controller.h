/*
 * Declares a screen that keeps no reply: the blocks are drawn once, and their taps hold what they
 * need.
 */
#pragma once

#include "ui/base/kelb_view_controller.h"

class BrandProdBannerView;

// The brands home: banners, the logos of popular brands, and their trending products.
class BrandListViewController : public KelbViewController {
public:
    void viewDidLoad() override;
    void viewDidAppear(bool animated) override;

private:
    void drawIt(const Json& home);
    void drawBanners(View& header, const Json& banners);
    void drawPopularBrands(View& header, const Json& brands);
    void drawTrendingProducts(const Ref<View>& header, const Json& products);
    void addLinkRow(View& header, const QString& title, const QString& link, const QString& screenClass);
    void openBanner(const QString& url);
    void tapPopularBrands(const Json& brand);

    // Null until a reply brings banners. Kept so that viewDidAppear can restart them.
    Ref<BrandProdBannerView> bannerView_;
};
