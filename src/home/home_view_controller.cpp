#include "home/home_view_controller.h"

#include "analytics/kq_analytics.h"
#include "app/core/app_envs.h"
#include "app/core/app_session.h"
#include "app/core/app_state.h"
#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "app/core/notify.h"
#include "app/start/startup_screen_handler.h"
#include "app/util/app_utils.h"
#include "app/util/ex_util.h"
#include "app/util/text_util.h"
#include "home/home_cate_grid_scroller.h"
#include "platform/core/notifications.h"
#include "platform/core/record.h"
#include "platform/device/application.h"
#include "platform/net/network.h"
#include "routing/one_signal_handler.h"
#include "routing/route_handler.h"
#include "toolkit/view/button.h"
#include "toolkit/view/screen_registry.h"
#include "ui/base/alert_utils.h"
#include "ui/base/kelb_navi_bar.h"
#include "ui/drawer/drawer_controller.h"
#include "ui/drawer/rtl_helper.h"
#include "ui/widgets/banner_carousel.h"

SCREEN(HomeViewController);

namespace {

constexpr int connectionToastSeconds = 5;

void reportPushPermission() {
    const bool isAllowed = AppUtils::isEnablePush();
    if (EXUtil::isTwoTimeUse(isAllowed ? "PushOpenLog" : "PushCloseLog"))
        KQAnalytics::logEvent(isAllowed ? "Global_Notification_Set" : "Global_Notification_Unset");
}

}  // namespace

HomeViewController::HomeViewController()
    : datas_(make<RecordList>()),
      pages_(make<PagedList>(PagedList::Request(this, &HomeViewController::getFlowDatas))),
      currentFlowId_(TextUtil::generateRandomStr()) {}

void HomeViewController::viewDidLoad() {
    KelbViewController::viewDidLoad();
    setDrawerOpenMask(DrawerController::OpenNever);
    startupScreenHandler_ = make<StartupScreenHandler>(this);
}

void HomeViewController::viewWillAppear(bool animated) {
    KelbViewController::viewWillAppear(animated);
    // The cart leaves this word when its currency was changed.
    if (ctx->session->lastPopViewControllerClass.get() == u"ReopenShopcart") {
        ctx->session->lastPopViewControllerClass = QString();
        onReloadIndex();
        RouteHandler::goShopcart();
    }
    if (!std::exchange(hasAppeared_, true)) firstTimeLoad();
}

void HomeViewController::viewDidAppear(bool animated) {
    KelbViewController::viewDidAppear(animated);
    KQAnalytics::logEvent(getAnalyPage());
    reportPushPermission();
    lockMenuSide(false);
    if (bannerView_) bannerView_->setPaused(false);

    if (++atomTouch == 1) return;
    if (bannerView_) bannerView_->nudge();
    if (cateGridScroller_) cateGridScroller_->redrawCates();
}

void HomeViewController::viewWillDisappear(bool animated) {
    KelbViewController::viewWillDisappear(animated);
    if (bannerView_) bannerView_->setPaused(true);
}

void HomeViewController::viewDidDisappear(bool animated) {
    KelbViewController::viewDidDisappear(animated);
    lockMenuSide(true);
}

void HomeViewController::willAnimateRotation(bool toLandscape, double seconds) {
    KelbViewController::willAnimateRotation(toLandscape, seconds);
    // Before the first drawing there is nothing to turn.
    if (!topNavBar()->leftMenuBtn()) return;
    const QPointF offset = collectionContainer_ ? collectionContainer_->contentOffset() : QPointF();
    onRedrawHome();
    if (collectionContainer_ && offset.y() > 0)
        collectionContainer_->scrollTo({0, std::min(offset.y(), collectionContainer_->maxOffset().y())}, false);
}

void HomeViewController::initTopNaviBar() {
    addLogoAndWish();
    addLeftMenu();
    updateTopShopcartNum();
}

void HomeViewController::initNotifys() {
    using Home = HomeViewController;
    Notifications::observe(Notify::reloadIndex, this, &Home::onReloadIndex);
    Notifications::observe(Notify::redrawIndex, this, &Home::onRedrawHome);
    Notifications::observe(Notify::leftMenuShowed, this, &Home::onNotifyLeftMenuShowed);
    Notifications::observe(Notify::centerNavTo, this, &Home::onNotifyCenterNavTo);
    Notifications::observe(Notify::navDeepLink, this, &Home::onNotifyNavDeepLink);
    Notifications::observe(Notify::userLogined, this, &Home::onNotifyUserLogined);
    Notifications::observe(Notify::userLogout, this, &Home::onNotifyUserLogouted);
    Notifications::observe(Notify::quickAddCart, this, &Home::onNotifyQuickAddCart);
    Notifications::observe(Notify::mmController, this, &Home::onNotifyMMController);
    Notifications::observe(Application::didEnterBackground, this, &Home::onNotifyEnterBackground);
    Notifications::observe(Notify::forceLogout, this, [this] { doLogout(); });
    Notifications::observe(Notify::devPropsChange, this, &Home::onNotifyDevPropsChange);
    Notifications::observe(Notify::languageChange, this, &Home::onNotifyLanguageChange);
    Network::onChange().add(this, &Home::onNetworkChange);
}

// The menu opens over this screen only.
void HomeViewController::lockMenuSide(bool locked) {
    (RTLHelper::isRTL() ? ctx->state->isDisableRightMenu : ctx->state->isDisableLeftMenu) = locked;
}

void HomeViewController::setDrawerOpenMask(int mask) {
    if (const Ref<DrawerController> drawer = drawerController()) drawer->setOpenDrawerGestureModeMask(mask);
}

void HomeViewController::onNotifyLeftMenuShowed(const QString& shown) {
    topNavBar()->leftMenuBtn()->setSelected(shown == u"1");
}

void HomeViewController::onNotifyMMController(const QString& word) {
    const Ref<DrawerController> drawer = drawerController();
    if (!drawer) return;
    if (word == u"LeftMax") drawer->setMaximumLeftDrawerWidth(ctx->envs->screenWidth, true);
    if (word == u"LeftDefault") drawer->setMaximumLeftDrawerWidth(ctx->envs->leftMenuWidth, true);
}

void HomeViewController::onNotifyLanguageChange() {
    if (lbRecomm_) fitRecommendTitle();
    initTopNaviBar();
    OneSignalHandler::sendUserInfos();
}

void HomeViewController::onNetworkChange() {
    const bool isLost = !Network::isReachable();
    if (std::exchange(netLastLost_, isLost) == isLost) return;
    if (isLost)
        AlertUtils::error(KQLanguage::get("NET.LOST"), connectionToastSeconds);
    else
        AlertUtils::ok(KQLanguage::get("NET.RECONNECT"), connectionToastSeconds);
}
