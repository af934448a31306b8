#pragma once

#include "home/home_index.h"
#include "toolkit/view/view.h"

class BannerCarousel;
class HomeCateGridScroller;
class HomeFlashdealView;
class HomePreorderView;
class IContext;
class KelbLabel;
class KelbViewController;

// What stands above the home screen's recommendations: banners, categories, deals, and the recommendations' title.
class HomeModules : public View {
public:
    HomeModules(KelbViewController& home, const Ref<HomeIndex>& index, int listStyle);
    ~HomeModules() override;

    // These follow the index data as they are now.
    void reloadBanners();
    void updateFlashDealAndOrders();
    void appendBlocks(const Json& blocks);

    void setBannersPaused(bool paused);
    void nudgeBanners();
    void redrawCates();
    void fitRecommendTitle();
    // Keeps the title in sight once the list has scrolled past it.
    void stickRecommendHeader(double offset);
    void clearForRedraw();

    Callback<> onHeightChange;
    Callback<> onTapTitle;
    Callback<void(int style)> onListChange;

private:
    void drawBanners();
    void tapBanner(const Banner& banner, bool isFirst);
    void drawNewVersion();
    void drawNewUserTenOff();
    Ref<View> addStrip(const QString& identifier, const Style& style);
    void tapLoginTen(Recognizer& tap);
    void drawGridCatalogs();
    void drawLeftMenue();
    void drawMiddleBanner();
    void drawFlashDealAndPreorder();
    void drawRecAndNewArrival(int listStyle);
    void resetAllHeightsReload();

    IContext* const ctx;
    const Weak<KelbViewController> home_;
    const Ref<HomeIndex> index_;
    // Nothing without banners.
    Ref<BannerCarousel> bannerView_;
    Ref<HomeCateGridScroller> cateGridScroller_;
    Ref<HomeFlashdealView> flashdealView_;
    Ref<HomePreorderView> preorderView_;
    Ref<View> recommendHeaderContainer_;
    Ref<KelbLabel> lbRecomm_;
};
