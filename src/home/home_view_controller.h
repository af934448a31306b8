#pragma once

#include "ui/base/kelb_view_controller.h"

class HomeLoader;
class HomeModules;
class HomeRecommendations;
class HomeSession;
class ListStickBar;
class MenuNavigator;
class QuickAddCart;
struct HomeIndex;

// The first screen: the shop's modules above an endless list of recommendations. It lies at the bottom of the root
// stack for the whole run, so it also keeps the objects that follow the menu, log out and add to the cart for all
// other screens.
class HomeViewController : public KelbViewController {
public:
    HomeViewController();
    ~HomeViewController() override;

    void viewDidLoad() override;
    void viewWillAppear(bool animated) override;
    void viewDidAppear(bool animated) override;
    void viewWillDisappear(bool animated) override;
    void viewDidDisappear(bool animated) override;
    void willAnimateRotation(bool toLandscape, double seconds) override;
    void didRotate() override;

    bool isHome() const override { return true; }
    QString getAnalyPage() const override { return "Home"; }
    void doBackPrev() override;
    void onNetworkReload() override;
    void backToTop() override;

private:
    void realViewLoad(bool hasData, const Json& storedProducts);
    void initTopNaviBar();
    void initNotifys();
    void drawIt();
    void removeModules();
    void showNoNetwork();
    void showFreshDeals();
    void dynamicUpdateFlashdealPreorders();
    void finishReload(bool hasData);
    void lockMenuSide(bool locked);
    void setDrawerOpenMask(int mask);

    void onReloadIndex();
    void onRedrawHome();
    void onNotifyLeftMenuShowed(const QString& shown);
    void onNotifyMMController(const QString& word);
    void onNotifyLanguageChange();
    void onNotifyDevPropsChange();
    void onNotifyEnterBackground();
    void onNetLost();
    void onNetConnect();

    const Ref<HomeIndex> index_;
    Ref<HomeLoader> loader_;
    Ref<HomeRecommendations> recommendations_;
    // From the first drawing on.
    Ref<HomeSession> session_;
    Ref<MenuNavigator> navigator_;
    Ref<QuickAddCart> quickAddCart_;
    // Neither exists before the first data or on the no-network page.
    Ref<HomeModules> modules_;
    Ref<ListStickBar> listStickBar_;
    Ref<CloudFuture> dealsRequest_;

    bool hasAppeared_ = false;
    bool netLastLost_ = false;
};
