#pragma once

#include "app/net/banner.h"
#include "toolkit/view/collection_view.h"
#include "ui/base/kelb_view_controller.h"
#include "ui/base/paged_list.h"

class BannerCarousel;
class HomeCateGridScroller;
class HomeFlashdealView;
class HomePreorderView;
class KelbLabel;
class ListStickBar;
class MenuKeyOrWishGroup;
class StartupScreenHandler;
class WishGroup;

// The first screen: the shop's modules above an endless list of recommendations. It lies at the bottom of the root
// stack for the whole run, so it also starts the session, follows the menu, logs out and adds to the cart for all
// other screens.
class HomeViewController : public KelbViewController, public CollectionViewDelegate {
public:
    HomeViewController();

    void viewDidLoad() override;
    void viewWillAppear(bool animated) override;
    void viewDidAppear(bool animated) override;
    void viewWillDisappear(bool animated) override;
    void viewDidDisappear(bool animated) override;
    void willAnimateRotation(bool toLandscape, double seconds) override;

    QString getAnalyPage() const override { return "Home"; }
    void doBackPrev() override;
    void onNetworkReload() override;
    void backToTop() override;

    int itemCount(CollectionView& list) override;
    QSizeF itemSize(CollectionView& list, int index) override;
    Ref<Cell> itemCell(CollectionView& list, int index) override;
    double headerHeight(CollectionView& list) override;
    void fillHeader(CollectionView& list, View& container) override;
    void didSelectItem(CollectionView& list, int index) override;
    void didScroll(ScrollView& list) override;

private:
    void initTopNaviBar();
    void initNotifys();
    void lockMenuSide(bool locked);
    void setDrawerOpenMask(int mask);
    void onNotifyLeftMenuShowed(const QString& shown);
    void onNotifyMMController(const QString& word);
    void onNotifyLanguageChange();
    void onNetworkChange();

    // home_startup.cpp. The first group runs on a worker.
    void startUp(const Json& cached, bool advertRemovesSplash);
    void initStepUserSession(const Json& fresh);
    void initStepFinal(bool isDrawnFromCache, bool hasFreshData);
    void postFirstDrawing(bool hasData, bool removesSplash);
    Json getIndexData(int load);
    void parseIndexData(const Json& data, bool isCache);

    void firstTimeLoad();
    void takeIndexData(const Json& data, bool isCache);
    void takeAppStoreVersion(const QString& version);
    void realViewLoad(bool hasData);
    void reloadHome();
    void finishReload(bool hasData);
    void onReloadIndex();
    void onRedrawHome();
    void showNoNetwork();

    // home_modules.cpp
    void drawIt();
    void removeModules();
    void drawBanners();
    void reloadBanners();
    void tapBanner(const Banner& banner, bool isFirst);
    void drawNewVersion();
    void drawNewUserTenOff();
    Ref<View> addStrip(const QString& identifier, const Style& style);
    void tapLoginTen(Recognizer& tap);
    void drawGridCatalogs();
    void drawLeftMenue();
    void drawMiddleBanner();
    void drawFlashDealAndPreorder();
    void updateFlashDealAndOrders();
    void dynamicUpdateFlashdealPreorders();
    void drawRecAndNewArrival();
    void fitRecommendTitle();
    void resetAllHeightsReload();
    void drawFloatEvent();

    // home_recommendations.cpp
    void initCollectionContainer();
    bool showsRows() const { return initListStyle == 1; }
    void onListChange(int style);
    void reloadList();
    void followScrolling();
    void stickRecommendHeader();
    void initRecommentDatas(const Json& stored);
    Ref<CloudFuture> getFlowDatas(int page, const Finish& finish);
    void getNextPageInBackground();
    void loadNextPage();
    void takeNextPage(const PagedList::Page& page);
    // No when there is none.
    bool showPrefetchedPage();
    void appendDatasToUICollection(const Json& rows);
    void tapTabRecommend();
    void takeTabPage(const PagedList::Page& page);
    void restartPagesAfter(int page);
    void stopWaitingForPage();
    void reloadFlowDatas();
    void refreshRecommends();
    void onNotifyEnterBackground();

    // home_cart.cpp
    void onNotifyQuickAddCart(const Json& item);
    void takeAddToCartReply(const Json& item, const Json& reply);
    bool flyToCart(const Json& item);
    void showAddedCartMessage();
    bool isShowingRightWish() const;

    // home_navigation.cpp
    void onNotifyCenterNavTo(const MenuKeyOrWishGroup& target);
    void openMenuEntry(const QString& key);
    void openWishGroup(const Ref<WishGroup>& group);
    void onNotifyNavDeepLink(const Json& entry);
    void push(const Ref<ViewController>& screen);
    void focusCenterArea();
    void doLogout(const Callback<>& done = {});
    void onNotifyUserLogined();
    void onNotifyUserLogouted();
    void onNotifyDevPropsChange();

    Ref<StartupScreenHandler> startupScreenHandler_;
    bool hasAppeared_ = false;
    bool netLastLost_ = false;
    // Counts the requests for the index data; only the newest one's reply is drawn.
    std::atomic<int> indexLoad_ = 0;

    // The index data, and what of them outlives a reply that lacks it.
    Json json_;
    QList<Banner> banners_;
    Json superdeals_;
    Json preorders_;
    QString appStoreVersionStr_;

    // The list with all modules in its header. None of them exists before the first data or on the no-network page.
    Ref<CollectionView> collectionContainer_;
    Ref<View> bigHeaderContainer_;
    Ref<BannerCarousel> bannerView_;
    Ref<HomeCateGridScroller> cateGridScroller_;
    Ref<HomeFlashdealView> flashdealView_;
    Ref<HomePreorderView> preorderView_;
    Ref<View> recommendHeaderContainer_;
    Ref<KelbLabel> lbRecomm_;
    Ref<ListStickBar> listStickBar_;

    const Ref<RecordList> datas_;
    const Ref<PagedList> pages_;
    const QString currentFlowId_;
    Json cacheNextPageDatas_;
    // The page that was asked for last, and the number of requests so far.
    int page_ = 0;
    int nextCount_ = 0;
    // The page under way is shown when it comes, not kept for later.
    bool isPageAwaited_ = false;
    Ref<ProgressOverlay> globalHud_;
};
