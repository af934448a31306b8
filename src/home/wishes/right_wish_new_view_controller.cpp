/*
 * Holds the wish page and the history page next to each other above a bar with two tabs, and
 * slides both sideways when a tab is tapped. The active tab and the bottom bar's position
 * determine both page frames, so these must be up to date before a frame is computed. The bars are
 * built when the view loads, the wish page when the pane first appears, and the history page on
 * the first tap of its tab or the first rotation.
 */
#include "home/wishes/right_wish_new_view_controller.h"

#include <numbers>

#include "analytics/kq_analytics.h"
#include "app/core/app_envs.h"
#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "app/core/notify.h"
#include "home/wishes/history_page.h"
#include "home/wishes/wish_drawer_look.h"
#include "home/wishes/wish_list_page.h"
#include "platform/core/journal.h"
#include "platform/core/notifications.h"
#include "toolkit/lists/list_view.h"
#include "toolkit/motion/animation.h"
#include "toolkit/text/rich_text.h"

namespace {

constexpr double bottomBarHeight = 50;
constexpr double iconSide = 30;

}  // namespace

void RightWishNewViewController::viewDidLoad() {
    KelbViewController::viewDidLoad();
    // The page that isn't active lies a full width to the side, and clipping keeps it from showing
    // there.
    view()->setClips(true);
    initBaseView();
}

void RightWishNewViewController::viewWillAppear(bool animated) {
    KelbViewController::viewWillAppear(animated);
    // Drawn on the first appearance and kept. Later ones only let the page decide whether it has
    // to load.
    if (!wishPage_) drawWishContainer();
    wishPage_->loadIfNeeded();
    // Observers get "1" when the pane is shown and "0" when it has gone.
    Notifications::post(Notify::rightWishShowed, "1");
}

void RightWishNewViewController::viewDidAppear(bool animated) {
    KelbViewController::viewDidAppear(animated);
    KQAnalytics::logEvent("My_WishList");
}

void RightWishNewViewController::viewDidDisappear(bool) {
    Notifications::post(Notify::rightWishShowed, "0");
    removePageLoading();
}

void RightWishNewViewController::willRotate(bool, double) {
    log("right menu will rotate");
}

void RightWishNewViewController::willAnimateRotation(bool, double) {
    // Called for its effect: the view must be loaded, since initBaseView makes the bar and the
    // icons used below.
    view();
    activeTab_ = Tab::Wish;
    activeTabIndicator();
    // Moved before the pages, as pageFrame measures their height down to the top of this bar.
    bottomBar_->setBottom(ctx->envs->screenHeight);
    wishPage_ ? wishPage_->rearrange(pageFrame(Tab::Wish)) : drawWishContainer();
    // A new history page loads itself in its constructor, so only one that already existed is
    // given its frame and reloaded.
    if (!historyPage_) return drawHistoryContainer();
    historyPage_->setFrame(pageFrame(Tab::History));
    historyPage_->reloadPageHistory();
}

void RightWishNewViewController::didRotate() {
    log("right did ok");
}

RichText RightWishNewViewController::emptyTitle(ListView& list) {
    // Lists outside the wish page, and any list before that page exists, keep the general text.
    if (!wishPage_ || !list.isInside(wishPage_)) return KelbViewController::emptyTitle(list);
    return emptyTitleWith(KQLanguage::get("NO.DATA.RIGHT.WISHLIST"));
}

void RightWishNewViewController::initBaseView() {
    const AppEnvs& envs = *ctx->envs;
    const double width = envs.rightWishWidth;
    view()
        ->addSubview(make<View>(QRectF(0, 0, width, envs.topStatusBarVersionHeight)))
        ->setCss(WishDrawerLook::barStyle);

    bottomBar_ = view()->addSubview(make<View>(QRectF(0, envs.screenHeight - bottomBarHeight, width, bottomBarHeight)));
    bottomBar_->setCss(WishDrawerLook::barStyle);
    bottomBar_->addLineUp();
    bottomBar_->addLine(width / 2, 10, bw, 30, "#cdcdce");
    iconWish_ = addTab(Tab::Wish, "WishTab", {this, &RightWishNewViewController::tapTabWish});
    iconHistory_ = addTab(Tab::History, "HistoryTab", {this, &RightWishNewViewController::tapTabHistory});
    // Needs both icons, so it runs after the two tabs are added.
    activeTabIndicator();
}

// Answers the tab's icon.
Ref<View> RightWishNewViewController::addTab(Tab tab, const QString& identifier, const Action& action) {
    // Each tab takes half the bar, placed by its enum value: in a bar 300 wide Wish starts at 0
    // and History at 150.
    const double width = bottomBar_->width() / 2;
    const auto place = bottomBar_->addSubview(make<View>(QRectF(int(tab) * width, 0, width, bottomBarHeight)));
    place->setIdentifier(identifier);
    place->onTap(action);
    const auto icon = place->addSubview(make<View>(QRectF(0, 0, iconSide, iconSide)));
    icon->setCenter(place->bounds().center());
    return icon;
}

// Places a page by its distance from the active tab. With a width of 300 and Wish active, the
// pages are at 0 and 300; with History active, at -300 and 0. The order of the Tab values is
// therefore the order on screen.
QRectF RightWishNewViewController::pageFrame(Tab tab) const {
    const double width = ctx->envs->rightWishWidth;
    const double top = ctx->envs->topStatusBarVersionHeight;
    return {(int(tab) - int(activeTab_)) * width, top, width, bottomBar_->y() - top};
}

void RightWishNewViewController::drawWishContainer() {
    wishPage_ = view()->addSubview(make<WishListPage>(pageFrame(Tab::Wish), *this));
    wishPage_->onMovedToHistory = {this, &RightWishNewViewController::showIconHistoryAni};
}

void RightWishNewViewController::drawHistoryContainer() {
    historyPage_ = view()->addSubview(make<HistoryPage>(pageFrame(Tab::History), *this));
}

void RightWishNewViewController::tapTabWish() {
    slideTo(Tab::Wish);
}

void RightWishNewViewController::tapTabHistory() {
    // Made while the former tab is still active, so on a first visit the page starts beside the
    // pane and slides in with the other.
    if (!historyPage_) drawHistoryContainer();
    KQAnalytics::logEvent("History");
    slideTo(Tab::History);
}

void RightWishNewViewController::slideTo(Tab tab) {
    // Must change before the animation block, because pageFrame computes the target frames from
    // it.
    activeTab_ = tab;
    animate(WishDrawerLook::slideSeconds, [this] {
        wishPage_->setFrame(pageFrame(Tab::Wish));
        if (historyPage_) historyPage_->setFrame(pageFrame(Tab::History));
    });
    activeTabIndicator();
}

void RightWishNewViewController::activeTabIndicator() {
    iconWish_->setImg(activeTab_ == Tab::Wish ? "ic_wish_on.png" : "ic_wish.png");
    iconHistory_->setImg(activeTab_ == Tab::History ? "icn_history_on.png" : "icn_history.png");
}

void RightWishNewViewController::showIconHistoryAni() {
    // A turn still running is stopped and undone first, so that several moves in quick succession
    // each start from the upright icon.
    removeAnimations(iconHistory_);
    iconHistory_->setTransform({});
    animate({.seconds = 0.5, .curve = Curve::EaseOut},
            [this] { iconHistory_->setTransform(Transform::turned(2 * std::numbers::pi)); });
}
