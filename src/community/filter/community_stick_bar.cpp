/*
 * Puts a small bar with two buttons at the bottom of the forum screen, one for a filter panel and
 * one for a search box. Both are built when first opened, wait above the screen while closed, and
 * slide down to the top of the lists as the shared mask fades in. Two flags tell what is open, and
 * the buttons, the mask and the public hide methods go by them. The filter panel asks the
 * controller for the current tab and its filter value when it opens, and follows the tab while it
 * stays open.
 */
#include "community/filter/community_stick_bar.h"

#include "app/core/app_envs.h"
#include "app/core/i_context.h"
#include "app/core/notify.h"
#include "community/community_view_controller.h"
#include "community/filter/communtity_search_view.h"
#include "community/filter/filter_views.h"
#include "platform/core/notifications.h"
#include "platform/queues/main_queue.h"
#include "toolkit/motion/animation.h"
#include "ui/base/kelb_navi_bar.h"

namespace {

constexpr double top = CommunityViewController::listsTop;
constexpr double slideSeconds = 0.3;

QSizeF screenSize() {
    const Ref<AppEnvs> envs = IContext::getCtx()->envs;
    return QSizeF(envs->screenWidth, envs->screenHeight);
}

}  // namespace

CommunityStickBar::CommunityStickBar(CommunityViewController& controller) : controller_(&controller) {
    drawIt();
    Notifications::observe(Notify::communityTabChange, this, &CommunityStickBar::onNotifyCommuntityTabChange);
}

void CommunityStickBar::onNotifyCommuntityTabChange(const Json& tab) {
    // A closed panel needs no update, because active() asks for the current tab when it opens.
    if (isQuickFilterOpen_) activeFilterByTab(int(tab.toInt()));
}

void CommunityStickBar::drawIt() {
    const Ref<View> page = controller_->view();
    // The bar is 40 high and ends 10 above the bottom: on a screen 800 high it reaches from 750 to
    // 790.
    const auto bar = page->addSubview(make<View>(QRectF(10, screenSize().height() - 50, 100, 40)));
    bar->setBackground(QColor::fromRgbF(0, 0, 0, 0.8f));
    bar->setCornerRadius(4);
    bar->addSubview(make<View>(QRectF(50, 5, 1, 30)))->setBackground(QColor::fromRgbF(1, 1, 1, 0.3f));

    const auto filter = bar->addSubview(make<View>(QRectF(0, 0, 50, 40)));
    filter->setIdentifier("ForumFilter");
    filterIcon_ = filter->addIcon("filter", {15, 10, 19, 20});
    filter->onTap(this, &CommunityStickBar::tapQuickFilter);
    const auto search = bar->addSubview(make<View>(QRectF(50, 0, 50, 40)));
    search->setIdentifier("ForumSearch");
    search->addSubview(make<View>(QRectF(15, 10, 20, 21)))->setContents(Image::named("sea").tinted(Qt::white));
    search->onTap(this, &CommunityStickBar::tapQuickSearch);

    mask_ = page->addSubview(make<View>(QRectF(0, top, screenSize().width(), screenSize().height() - top)));
    mask_->setIdentifier("ForumMask");
    mask_->setBackground(QColor::fromRgbF(0, 0, 0, 0.3f));
    mask_->setAlpha(0);
    mask_->onTap(this, &CommunityStickBar::tapMask);
}

void CommunityStickBar::tapQuickFilter() {
    filterIcon_->setContents(Image::named("filter-hl"));
    // The highlight is a short flash at each tap, on closing as well as on opening, and does not
    // show whether the panel is open.
    MainQueue::after(0.3, this, [this] { filterIcon_->setContents(Image::named("filter")); });
    isQuickFilterOpen_ ? hideFilter() : active();
}

void CommunityStickBar::tapQuickSearch() {
    isSearchOpen_ ? hideSearch() : activeSearch();
}

void CommunityStickBar::tapMask() {
    // When neither is open this ends in hideSearch(), which then does nothing.
    isQuickFilterOpen_ ? hideFilter() : hideSearch();
}

void CommunityStickBar::initFilterView() {
    // Once open, the panel ends 60 above the bottom, as its own y of top cancels out. On a screen
    // 800 high that is 740; the pointer below it is 10 high and so reaches 750, where the bar
    // begins.
    const QRectF panel(0, 0, screenSize().width(), screenSize().height() - top - 60);
    filterView_ = make<View>(panel);
    filterView_->setBackground(Qt::white);
    filterView_->setShadow({.offset = {0, 3}, .radius = 3, .opacity = 0.5});
    filterView_->addIcon("triBottom", {33, panel.height(), 13, 10});
    // The order is that of the tabs, since activeFilterByTab() uses the tab's number as the index.
    filters_ = {make<MultimediaFilterView>(panel), make<TextTopicFilterView>(panel), make<MyPostFilterView>(panel)};
    for (const auto& filter : std::as_const(filters_)) filterView_->addSubview(filter);
    addBelowBar(filterView_);
}

void CommunityStickBar::active() {
    if (!filterView_) initFilterView();
    isQuickFilterOpen_ = true;
    activeFilterByTab(controller_->getActiveTabIdx());
    slideIn(filterView_);
}

void CommunityStickBar::hideFilter() {
    // The flag makes a second call harmless. It also guards the view, which is null until active()
    // has built it before setting the flag.
    if (std::exchange(isQuickFilterOpen_, false)) slideOut(filterView_);
}

void CommunityStickBar::activeFilterByTab(int tab) {
    // For a tab without a filter the panel stays as it was. With three filters, 0 to 2 pass.
    if (tab < 0 || tab >= filters_.size()) return;
    // The filters lie on top of one another in the same frame, so all but one must be transparent.
    for (int index = 0; index < filters_.size(); ++index) filters_[index]->setAlpha(index == tab ? 1 : 0);
    filters_[tab]->mark(controller_->activeFilterValue());
}

void CommunityStickBar::activeSearch() {
    // Made once and kept, so words typed earlier are still in the field at the next opening.
    if (!searchView_) addBelowBar(searchView_ = make<CommuntitySearchView>(QRectF(0, top, screenSize().width(), 40)));
    isSearchOpen_ = true;
    slideIn(searchView_);
    searchView_->active();
}

void CommunityStickBar::hideSearch() {
    // Without this, a call before the first search would reach a null searchView_.
    if (!std::exchange(isSearchOpen_, false)) return;
    searchView_->deActive();
    slideOut(searchView_);
}

// Closed, it waits above the screen, from where the panel's pointer and shadow would reach into the bar.
void CommunityStickBar::addBelowBar(const Ref<View>& view) {
    controller_->view()->addSubview(view);
    controller_->view()->bringToFront(controller_->topNavBar());
}

void CommunityStickBar::slideIn(const Ref<View>& view) {
    // Set outside the animation, so the slide starts with the view's lower edge at the top of the
    // screen, wherever it stood before.
    view->setBottom(0);
    animate(slideSeconds, [&] {
        view->setY(top);
        mask_->setAlpha(1);
    });
}

void CommunityStickBar::slideOut(const Ref<View>& view) {
    animate(slideSeconds, [&] {
        view->setBottom(0);
        mask_->setAlpha(0);
    });
}
