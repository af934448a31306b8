#pragma once

#include "app/net/kq_cloud.h"
#include "toolkit/controls/empty_view.h"
#include "toolkit/screens/view_controller.h"

class Alert;
class Button;
class IContext;
class KelbNaviBar;
class ProgressOverlay;
class ScrollView;
class TextField;

// The header of a product list, as far as the base screen knows it.
class CateSelectorHeader {
public:
    virtual ~CateSelectorHeader() = default;

    virtual void activeCateSelector() = 0;
};

// The base of the shop's screens: the app's own bar above a container, the pages for waiting and for failure, and
// requests that end with the screen. A screen that replaces a step of its life calls this class's first.
class KelbViewController : public ViewController, public EmptyViewSource {
public:
    using Action = View::Action;
    using Finish = KQCloud::Finish;

    KelbViewController();
    ~KelbViewController() override;
    void init() override;

    void viewDidLoad() override;
    void viewWillAppear(bool animated) override;
    void viewDidAppear(bool animated) override;
    void viewWillDisappear(bool animated) override;
    void didMoveToParent(const Ref<ViewController>& parent) override;
    void didLeave() override;
    // Yes from didLeave() until the screen is shown again.
    bool isGone() const { return isGone_; }
    // While she was logged in: it may hold what is hers, also once the shop has ended her session.
    bool wasSeenByCustomer() const { return wasSeenByCustomer_; }
    // The shop has ended her session since. To a guest it knows nothing of her order, which stays here for when she has
    // logged in again.
    bool awaitsLogin() const;
    // Nothing of what it showed before is left.
    void forgetFormerCustomer();
    // Asked by a screen that appears: whether the customer comes back from that one. Yes only once.
    bool isBackFrom(QStringView screen);
    // The same for the login screen, once she has logged in.
    bool isBackFromLogin();

    // Both exist from viewDidLoad() on.
    Ref<KelbNaviBar> topNavBar() const { return topNavBar_; }
    void setTopNavBar(const Ref<KelbNaviBar>& bar) { topNavBar_ = bar; }
    Ref<View> containerView() const { return containerView_; }
    void setContainerView(const Ref<View>& container) { containerView_ = container; }
    void removeAllSubviewsExceptNavi();
    // Shown inside another screen rather than on the stack.
    bool isEmbedVC() const { return isEmbedVC_; }
    void setIsEmbedVC(bool embedded) { isEmbedVC_ = embedded; }
    bool isInitByRestoration() const { return isInitByRestoration_; }
    void setIsInitByRestoration(bool restored) { isInitByRestoration_ = restored; }
    // Yes for a form that holds what the customer has written.
    virtual bool isHalfWritten() const { return false; }
    // What she is asked before she goes back, also by a swipe or past the screen to one further below. Without a text
    // she may. By itself a half-written form asks whether to discard that, or to leave it on its way to the shop.
    struct LeaveQuestion {
        QString text, no, yes;
    };
    virtual LeaveQuestion leaveQuestion() const;
    bool mayGoBack() override;
    // Closes the screen if she says yes, and then goes on.
    void askToLeave(const Callback<>& goOn = {});
    // No longer sound: it has been sent, for one.
    void withdrawQuestion();
    // Yes for the screen at the bottom of the root stack: there is no way back from it, and it alone may be turned.
    virtual bool isHome() const { return false; }

    // Requests. A completion needs no owner: it does nothing once the screen has gone. The first two wait for the
    // reply; the next two may go out twice, as KQCloud::load().
    Json httpGet(const QString& path);
    Json httpGet(const QString& path, const Json& params);
    Ref<CloudFuture> httpGet(const QString& path, const Finish& finish);
    Ref<CloudFuture> httpGet(const QString& path, const Json& params, const Finish& finish);
    Ref<CloudFuture> httpGet(const QString& path, const Json& params, bool sync, const Finish& finish);
    Ref<CloudFuture> httpGetProdJson(const QString& productId, const Finish& finish);
    Ref<CloudFuture> httpPost(const QString& path, const Json& params, const Finish& finish,
                              const KQCloud::Upload& upload = {});
    Ref<CloudFuture> httpPost(const QString& path, const Json& params, bool sync, const Finish& finish);
    // As KQCloud::change(), for what concerns nobody but this screen.
    Ref<CloudFuture> change(const QString& path, const Json& params, const ChangeEnds& ends,
                            const KQCloud::Upload& upload = {});
    Ref<CloudFuture> changeByGet(const QString& path, const Json& params, const ChangeEnds& ends);
    // What the screen shows: the loading box until the reply, then `draw`, or a page that says why not and offers to
    // try again. What has been drawn once stays while it is loaded anew, and when that fails. The newest call counts.
    void loadPage(const QString& path, const Json& params, const Finish& draw);
    // The same for a request that is sent otherwise than by GET, or for several that end in one reply.
    void loadPage(const Callback<void(const Finish&)>& ask, const Finish& draw);
    // Anything that KQCloud::cancelFutures() can end. It is not kept alive.
    void addFuture(const Ref<Counted>& future);
    virtual void clearAllFutures();

    // The bar. Before it is drawn these do nothing and answer nothing. An action needs no owner either.
    virtual void drawTopNaviBar();
    void kelb_hideTopNavigationBar();
    void setNaviTitle(const QString& title);
    void replaceNavigationTitle(const QString& title);
    void showNavTopRightLoading(bool shown);
    void addLogo();
    void addLogoAndWish();
    void addBetaIfNeeded();
    void addLeftMenu();
    void addRightWish();
    Ref<TextField> addSearchBar();
    void addCloseWithAction(const Action& action);
    Ref<Label> addRightMenu(const QString& text, const Action& action);
    void addRightMenuWithImage(const Image& image, const Action& action);
    Ref<Label> addRightMenuWithIcon(int icon, const Action& action);
    Ref<Label> addRightMenuWithIcon(int icon, const Action& action, QColor color, int fontSize);
    void addRightWithImage(const QString& imageName, const Action& action);
    void removeRightMenu();
    // Slides the bar away as the list scrolls, and gives the room to `parent` or, without one, to the list.
    void followScrollNavi(const Ref<ScrollView>& list, const Ref<View>& parent, double offset = 0);

    // What the bar's buttons do.
    virtual void doBackPrev();
    virtual void tapTopWish(Button& button);
    virtual void tapOptions(Button& button);
    virtual void tapQuickSearch();
    virtual void onSearchKey(const QString& key);
    virtual void onNotifyRightWishShowed(const QString& shown);
    void updateTopShopcartNum();
    // The page's name in statistics, or "".
    virtual QString getAnalyPage() const { return {}; }

    // Waiting and failure.
    void showPageLoading() { showPageLoading(0); }
    void showPageLoadingNoNav() { showPageLoading(); }
    virtual void showPageLoading(double offset);
    void showPageLoading(double offset, QColor color);
    virtual void removePageLoading();
    bool isWaiting() override;
    // Each call adds a page; each removal takes one. It shows the shop's own words, where the failure has any.
    void drawNoNetwork(const Json& failure = {});
    void removeNoNetwork();
    // What its button does; without a replacement loadPage() asks again.
    virtual void onNetworkReload();
    // Over the screen, its container, the whole navigation controller, or a view. The caller hides them.
    Ref<ProgressOverlay> showHUD();
    Ref<ProgressOverlay> showHUDContainer();
    Ref<ProgressOverlay> showHUDFullScreen();
    Ref<ProgressOverlay> showHUD(const Ref<View>& host);
    // Over the screen or a view, while what she has written is on its way: that can no longer be discarded.
    Ref<ProgressOverlay> showSending(const Ref<View>& host = nullptr);
    RichText emptyTitle(ListView& list) override;
    Image emptyImage(ListView& list) override;

    // What the stick bar of a list asks of its screen.
    virtual Weak<CateSelectorHeader> getCateHeaderView() { return nullptr; }
    void activeCateSelectorByListMode();
    virtual void backToTop();
    virtual void lockContainer();
    virtual void unlockContainer();

protected:
    // She has said yes, and the screen is about to close.
    virtual void willLeaveAsAsked() {}
    // The text in the look of emptyTitle().
    static RichText emptyTitleWith(const QString& text);
    // Takes away what said that the screen could not load.
    void removeFailure(const Ref<View>& page);

    IContext* const ctx;
    // The width of a hairline.
    const double bw;
    // The style of product lists when the screen was made.
    int initListStyle;
    // Lists count their appearances here.
    int atomTouch = 0;
    // Nothing unless the page is loading.
    Ref<View> loadingContainer;

private:
    Finish whileHere(const Finish& finish);
    Ref<CloudFuture> track(const Ref<CloudFuture>& future);
    void toggleDrawer(Button& button, bool opensLeft, const QString& event);

    Shared<QList<Weak<Counted>>> netFutures_;
    // The one that askToLeave() has asked.
    Weak<Alert> question_;
    Weak<ProgressOverlay> sending_;
    Callback<> loadPageAgain_;
    int pageLoads_ = 0;
    bool hasPage_ = false;
    // Whatever it loads, there is something to see, such as the bar of a list. Until it says that it could not.
    bool isFilled_ = false;
    // className() no longer knows it in the destructor.
    QString ownClassName_;
    Ref<KelbNaviBar> topNavBar_;
    Ref<View> containerView_;
    std::atomic<bool> isGone_ = false;
    bool wasSeenByCustomer_ = false;
    bool isEmbedVC_ = false;
    bool isInitByRestoration_ = false;
};
