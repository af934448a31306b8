/*
 * Keeps three paged lists under one strip of tabs and shows one at a time. viewDidLoad builds them
 * and loads the first; the others load when they are first shown. lists_ holds each list's filter
 * value and search key, which requestOf reads for every page it asks for, so a new filter is
 * stored first and the first page loaded after it. currentTab_ says which list is on show and so
 * which one a filter applies to. Filter choices and new posts arrive as notifications.
 */
#include "community/community_view_controller.h"

#include "analytics/statbox_tracker.h"
#include "app/core/app_session.h"
#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "app/core/notify.h"
#include "community/filter/community_stick_bar.h"
#include "community/lists/post_lists.h"
#include "platform/core/notifications.h"
#include "toolkit/controls/segments.h"
#include "toolkit/screens/navigation_controller.h"
#include "toolkit/screens/screen_registry.h"
#include "ui/style/shop_look.h"
#include "user/kq_user.h"
#include "user/login/login_view_controller.h"

SCREEN(CommunityViewController);

void CommunityViewController::viewDidLoad() {
    KelbViewController::viewDidLoad();
    StatboxTracker::sharedIntance()->trackCall(PostLists::currentPostsPath, className());
    setNaviTitle(KQLanguage::get("PAGE.TITLE.COMMUNITY"));
    addRightMenu(KQLanguage::get("ADD"), {this, &CommunityViewController::doPostNew});

    using Self = CommunityViewController;
    Notifications::observe(Notify::communityTopicAdded, this, &Self::onNotifyCommuntityTopicAdded);
    Notifications::observe(Notify::communityFilterValueSelect, this, &Self::onNotifyCommuntityFilterValueSelect);
    Notifications::observe(Notify::communityFilterSearchKey, this, &Self::onNotifyCommuntityFilterSearchKey);
    drawIt();
    stickBar_ = make<CommunityStickBar>(*this);
    showSegTableView(Media);
}

void CommunityViewController::viewWillAppear(bool animated) {
    KelbViewController::viewWillAppear(animated);
    // The flag is cleared even when she comes back without a login, so a later visit does not jump
    // to her posts.
    if (std::exchange(awaitsLogin_, false) && ctx->user->isLogined) onSegChange(MyPosts);
}

void CommunityViewController::doBackPrev() {
    // With the filter open, going back only closes the filter.
    if (!stickBar_->isFilterOpen()) return KelbViewController::doBackPrev();
    ctx->session->lastPopViewControllerClass = className();
    stickBar_->hideFilter();
}

void CommunityViewController::drawIt() {
    const QRectF page = containerView()->frame();
    // With a page top of 64 the strip is 114 - 64 = 50 high: the tabs' 30, and 10 above and below.
    const auto strip = view()->addSubview(make<View>(QRectF(0, page.top(), page.width(), listsTop - page.top())));
    strip->setBackground(QColor::fromRgbF(1, 1, 1, 0.9f));
    strip->setZPosition(999);
    const QStringList titles{KQLanguage::get("LABEL.COMMUNITY.TABMEDIA"), KQLanguage::get("LABEL.COMMUNITY.TABTOPICS"),
                             KQLanguage::get("LABEL.COMMUNITY.TABMYPOSTS")};
    tabSeg_ = strip->addSubview(make<Segments>(titles, QRectF(10, 10, page.width() - 20, 30)));
    tabSeg_->setIdentifier("ForumTabs");
    tabSeg_->setTint(ShopLook::accent);
    tabSeg_->onChange = {this, &CommunityViewController::onSegChange};

    const QRectF frame = containerView()->bounds().adjusted(0, strip->height(), 0, 0);
    const QString current = PostLists::currentPostsPath;
    addList(Media, PostLists::cards(frame, *this, requestOf(Media, current, "cate_id")), "ForumMedia");
    addList(Topics, PostLists::topics(frame, *this, requestOf(Topics, current + "&type=text", "forum_id")),
            "ForumTopics");
    const auto mine = PostLists::rows(frame, *this, requestOf(MyPosts, PostLists::myPostsPath, "type"));
    mine->insertion = RowAnimation::Bottom;
    addList(MyPosts, mine, "ForumMyPosts");
}

template <class T>
void CommunityViewController::addList(Tab tab, const Ref<T>& list, const QString& identifier) {
    containerView()->addSubview(list)->setIdentifier(identifier);
    list->useNoDatasView();
    list->enablePull();
    // Both point to the same object: the Ref keeps it alive for the plain pointer, which is used
    // for loading.
    lists_[tab] = {list, list.get()};
}

PagedRows::Request CommunityViewController::requestOf(Tab tab, const QString& path, const QString& filterParameter) {
    return {
        this, [=, this](int page, const Finish& finish) {
            // Looked up on each request, as the filter may have changed since the list was made.
            const List& list = lists_[tab];
            return httpGet(path, {{"page", page}, {filterParameter, list.filterValue}, {"fk", list.searchKey}}, finish);
        }};
}

void CommunityViewController::onSegChange(int tab) {
    if (tab == MyPosts && !ctx->user->isLogined) {
        // The control has already moved to the tapped tab, so it is put back to the list still on
        // show.
        tabSeg_->setSelectedIndex(currentTab_);
        awaitsLogin_ = true;
        if (const auto stack = navigationController()) stack->push(LoginViewController::withAutoBack(), true);
        return;
    }
    showSegTableView(tab);
    // Posted after currentTab_ has changed, so that listeners who ask for the active tab get the
    // new one.
    Notifications::post(Notify::communityTabChange, Json(tab));
}

void CommunityViewController::showTab(int tab) {
    currentTab_ = tab;
    tabSeg_->setSelectedIndex(tab);
    // Lists out of sight only turn transparent; they keep their rows and stay in place.
    for (const List& list : lists_) list.view->setAlpha(&list == &lists_[tab] ? 1 : 0);
}

void CommunityViewController::showSegTableView(int tab) {
    showTab(tab);
    PagedRows& list = *lists_[tab].rows;
    // A list that has rows or is still loading is not loaded again, so changing tabs back and
    // forth costs no request.
    if (list.rows()->isEmpty() && !list.isLoading()) list.loadFirstPage(PagedRows::Wait::Footer);
}

void CommunityViewController::narrow(const QString& filterValue, const QString& searchKey) {
    // A link in a post may have opened another forum screen, whose choices are heard here too.
    if (const auto stack = navigationController(); !stack || stack->top().get() != this) return;
    loadNarrowed(filterValue, searchKey);
}

void CommunityViewController::loadNarrowed(const QString& filterValue, const QString& searchKey) {
    List& list = lists_[currentTab_];
    // Both are stored before the load, because the request reads them from here.
    list.filterValue = filterValue;
    list.searchKey = searchKey;
    list.view->setContentOffset({0, 0});
    list.rows->loadFirstPage(PagedRows::Wait::Pull);
    stickBar_->hideFilter();
    stickBar_->hideSearch();
}

// A filter could hide the new post, and she would write it again.
void CommunityViewController::onNotifyCommuntityTopicAdded() {
    // showTab alone, as loadNarrowed starts the load itself. narrow() will not do here: it ignores
    // the call while another screen is on top.
    showTab(MyPosts);
    loadNarrowed("", "");
}

void CommunityViewController::onNotifyCommuntityFilterValueSelect(const Json& value) {
    // The empty key clears an earlier search; in the same way a search clears the filter value.
    narrow(value.toText(), "");
}

void CommunityViewController::onNotifyCommuntityFilterSearchKey(const QString& key) {
    narrow("", key);
}

void CommunityViewController::doPostNew() {
    PostLists::offerNewPost(view());
}
