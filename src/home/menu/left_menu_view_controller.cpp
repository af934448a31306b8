/*
 * Shows the header and the rows in one scroller and keeps both up to date through notifications.
 * Login, logout and changes of the user redraw the header, after which the rows are moved to its
 * lower edge; drawLeftMenus rebuilds the rows. A tap is answered with a notification, centerNavTo
 * for a key or navDeepLink for a link. The views must exist before the observers are set, because
 * the handlers use them unchecked.
 */
#include "home/menu/left_menu_view_controller.h"

#include "analytics/kq_analytics.h"
#include "app/core/app_envs.h"
#include "app/core/i_context.h"
#include "app/core/notify.h"
#include "home/menu/left_menu_header.h"
#include "home/menu/left_menu_row.h"
#include "home/menu/menu_key.h"
#include "platform/core/notifications.h"
#include "platform/device/device.h"
#include "platform/queues/main_queue.h"
#include "toolkit/lists/scroll_view.h"
#include "toolkit/touch/recognizer.h"
#include "ui/drawer/rtl_helper.h"
#include "ui/widgets/ui_util.h"
#include "user/kq_user.h"
#include "user/session_renewal.h"

namespace {

Json keyEntry(const char* menuKey, const char* langKey) {
    return {{"menuKey", menuKey}, {"langKey", langKey}};
}

QList<Json> menuEntries() {
    QList<Json> entries = {
        keyEntry(MenuKey::orders, "MENU.ORDER"),      keyEntry(MenuKey::newsletter, "MENU.HOT"),
        keyEntry(MenuKey::hotCoupons, "HOT.COUPONS"), keyEntry(MenuKey::promotions, "HOT.BANNERS"),
        keyEntry(MenuKey::blog, "MENU.BLOG"),         keyEntry(MenuKey::barcode, "MENU.BARCODE"),
        keyEntry(MenuKey::settings, "MENU.SETTING"),  keyEntry(MenuKey::contact, "LABEL.SETTING.CONTACT")};
    if (Device::current().isPad()) entries.append(keyEntry(MenuKey::tabletEdition, "TRY.IPAD.HD"));

    for (const Json& entry : IContext::getCtx()->user->leftSidebar.toList())
        entries.insert(std::clamp<qint64>(entry["position"].toInt(), 1, entries.size() + 1) - 1, entry);
    return entries;
}

}  // namespace

void LeftMenuViewController::viewDidLoad() {
    view()->setBackground({0xef, 0xf3, 0xf5});
    // Before the observers and the first update, which both need header_ and menusView_.
    initMenuView();
    initNotitys();
    // A menu that is made after the start, for another writing direction, has missed the login.
    updateUserInfoView();
}

void LeftMenuViewController::viewDidAppear(bool) {
    Notifications::post(Notify::leftMenuShowed, "1");
    // She may have spent points, or got a coupon.
    SessionRenewal::check();
    KQAnalytics::logEvent("Menu");
}

void LeftMenuViewController::viewWillDisappear(bool) {
    view()->endEditing();
}

void LeftMenuViewController::viewDidDisappear(bool) {
    Notifications::post(Notify::leftMenuShowed, "0");
}

void LeftMenuViewController::initMenuView() {
    const AppEnvs& envs = *IContext::getCtx()->envs;
    // Left to right the pane is as wide as the screen, and the drawer shows a part of it. Right to
    // left it has just the shown width, so that mirrored contents stay in sight.
    const int width = RTLHelper::isRTL() ? envs.leftMenuWidth : envs.screenWidth;
    scroller_ = view()->addSubview(
        make<ScrollView>(QRectF(0, envs.topStatusBarVersionHeight, width, envs.screenHeightNoStatusBar)));
    // The header comes first, since the rows start at its lower edge.
    drawUserInfo();
    menusView_ = scroller_->addSubview(make<View>(QRectF(0, header_->bottom(), width, 0)));
    menusView_->setIdentifier("MenuRows");
    redrawMenus();
    activeMenuByKey(MenuKey::home);
}

void LeftMenuViewController::drawUserInfo() {
    header_ = scroller_->addSubview(make<LeftMenuHeader>(scroller_->width()));
    header_->onTap(this, &LeftMenuViewController::tapLeftUserInfo);
}

void LeftMenuViewController::initNotitys() {
    Notifications::observe(Notify::userLogined, this, &LeftMenuViewController::updateUserInfoView);
    for (const auto& name : {Notify::languageChange, Notify::userInfoUpdate})
        Notifications::observe(name, this, &LeftMenuViewController::updateUserInfoView);
    Notifications::observe(Notify::userLogout, this, &LeftMenuViewController::setUserInfoStateToGuest);
    // Redraws the credits alone; portrait and name stay as they are.
    Notifications::observe(Notify::userPointsUpdate, this, [this] { header_->drawUserCreditInfos(); });
    Notifications::observe(Notify::userAvatarPhotoChange, this, &LeftMenuViewController::onNotifyUserAvatarPhotoChange);
    Notifications::observe(Notify::drawLeftMenus, this, &LeftMenuViewController::redrawMenus);
    Notifications::observe(Notify::cartNumChanged, this, [] { IContext::debugLog("left menu cart num change"); });

    Notifications::observe(Notify::userAutoLogining, this, &LeftMenuViewController::onNotifyUserAutoLogining);
    Notifications::observe(Notify::userAutoLoginFinish, this, &LeftMenuViewController::onNotifyUserAutoLoginFinish);
}

void LeftMenuViewController::onNotifyUserAvatarPhotoChange(const Image& picture) {
    // An empty picture leaves the present portrait in place.
    if (!picture.isEmpty()) header_->setAvatar(picture);
}

// Any thread: the worker that starts the app posts it.
void LeftMenuViewController::onNotifyUserAutoLogining() {
    // Views belong to the main thread, so the change is handed over to it.
    MainQueue::now({this, &LeftMenuViewController::showLoginRunning});
}

// Any thread.
void LeftMenuViewController::onNotifyUserAutoLoginFinish() {
    IContext::debugLog("User Not in login state");
    // The end of the automatic login is taken to mean a guest, without a look at isLogined.
    MainQueue::post({this, &LeftMenuViewController::setUserInfoStateToGuest});
}

void LeftMenuViewController::updateUserInfoView() {
    if (!IContext::getCtx()->user->isLogined) return setUserInfoStateToGuest();
    header_->showCustomer();
    // Brings the rows back down from where showLoginRunning() put them.
    menusView_->setY(header_->bottom());
}

void LeftMenuViewController::setUserInfoStateToGuest() {
    header_->showGuest();
    menusView_->setY(header_->bottom());
}

void LeftMenuViewController::showLoginRunning() {
    IContext::debugLog("Start to checklogin state");
    header_->showLoginRunning();
    // The name and credits are empty meanwhile, so the rows move up from 137 to 80, just below the
    // portrait, which ends at 72.
    menusView_->setY(80);
}

void LeftMenuViewController::tapLeftUserInfo() {
    KQAnalytics::logEvent("Menu", "Top_User_Avatar");
    Notifications::post(Notify::centerNavTo,
                        MenuKeyOrWishGroup(IContext::getCtx()->user->isLogined ? MenuKey::account : MenuKey::login));
}

// Builds all rows anew, without a highlight. The height must be reset before the content size is
// taken from it.
void LeftMenuViewController::redrawMenus() {
    menusView_->removeAllSubviews();
    for (const Json& entry : menuEntries()) addMenu(entry);
    UIUtil::resetViewHeight(menusView_);
    scroller_->setContentSize({menusView_->width(), header_->height() + menusView_->height()});
}

void LeftMenuViewController::addMenu(const Json& entry) {
    // Each row starts where the last one ends, at 0, 46, 92 and so on, so the order of the calls
    // is the order on the screen.
    menusView_->addSubview(make<LeftMenuRow>(entry, menusView_->lastSubviewBottom(), menusView_->width()))
        ->onTap(this, &LeftMenuViewController::tapMenu);
}

void LeftMenuViewController::activate(const Ref<LeftMenuRow>& row) {
    // The old row first: when the same row is tapped twice, the other order would leave it without
    // its highlight. The reference is weak, as redrawMenus() may have removed that row.
    if (lastActiveMenu_) lastActiveMenu_->setActive(false);
    row->setActive(true);
    lastActiveMenu_ = row;
}

// Without a matching row the former highlight stays. The cast relies on addMenu() being what fills
// menusView_.
void LeftMenuViewController::activeMenuByKey(const QString& key) {
    for (const Ref<View>& child : menusView_->subviews())
        if (const auto row = child.as<LeftMenuRow>(); row->menuKey() == key) activate(row);
}

void LeftMenuViewController::tapMenu(Recognizer& tap) {
    const auto row = tap.view().as<LeftMenuRow>();
    UIUtil::aniClickDown(row);
    activate(row);
    if (!row->menuKey().isEmpty()) return Notifications::post(Notify::centerNavTo, MenuKeyOrWishGroup(row->menuKey()));
    // Reached by link rows alone. activate() has taken the dot off this row; the stored mark keeps
    // it off when the rows are rebuilt.
    row->markLinkSeen();
    Notifications::post(Notify::navDeepLink, row->entry());
}
