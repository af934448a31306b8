/*
 * Shows the wishes of all groups on a screen of their own, with a menu icon that switches between
 * cards and rows. The first page is requested when the view loads. Pulling, the scroll handling
 * and the stick bar are added only once a page has arrived without failure.
 */
#include "home/wishes/my_wishlist_view_controller.h"

#include "analytics/statbox_tracker.h"
#include "app/core/app_state.h"
#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "catalog/list/list_mode_switcher.h"
#include "home/wishes/wish_pages.h"
#include "platform/core/notifications.h"
#include "toolkit/screens/screen_registry.h"
#include "toolkit/text/label.h"
#include "ui/base/list_stick_bar.h"
#include "ui/base/paged_products.h"

SCREEN(MyWishlistViewController);

namespace {

constexpr int listIcon = 178;

}  // namespace

void MyWishlistViewController::viewDidLoad() {
    KelbViewController::viewDidLoad();
    StatboxTracker::sharedIntance()->trackCall(WishPages::path, className());
    setNaviTitle(KQLanguage::get("MY.WISHLIST"));
    lbListMode_ = addRightMenuWithIcon(listIcon, [this] { doSwitchListMode(); });
    lbListMode_->setIdentifier("MyWishlist.listMode");
    lbListMode_->setText(ListModeSwitcher::glyphOf(initListStyle));

    // The group is fixed here, so the list itself asks only for page numbers.
    const PagedRows::Request request(this, [this](int page, const Finish& finish) {
        return WishPages::ask(*this, WishPages::allGroups, page, finish);
    });
    list_ = view()->addSubview(make<PagedProducts>(containerView()->frame(), *this, initListStyle, request));
    list_->setIdentifier("MyWishlist");
    WishPages::fill(list_);
    list_->showEmpty = [] {};
    // The stick bar doubles as the mark that the extras are drawn: a failed first page leaves it
    // unset, so a later success still draws them, and further pages don't add them twice.
    list_->onPage = {this, [this](const PagedRows::Page& page) {
                         if (!listStickBar_ && !page.failed()) drawCardList();
                     }};
    list_->loadFirstPage(PagedRows::Wait::PageLoading);
}

void MyWishlistViewController::drawCardList() {
    list_->enablePull();
    list_->onOffset.add(this, &MyWishlistViewController::scrollViewDidScroll);
    const QStringList items{ListStickBar::searchItem, ListStickBar::cartItem, ListStickBar::topItem};
    listStickBar_ = make<ListStickBar>(this, items, "My_WishList");
}

void MyWishlistViewController::doSwitchListMode() {
    // The new style is the opposite of what the list shows now. It is stored as well as applied,
    // and the icon is updated to match.
    initListStyle = list_->showsRows() ? PagedProducts::cardStyle : PagedProducts::rowStyle;
    ListModeSwitcher::storeListStyle(initListStyle);
    lbListMode_->setText(ListModeSwitcher::glyphOf(initListStyle));
    list_->setListStyle(initListStyle);
}

void MyWishlistViewController::backToTop() {
    list_->scrollTo({0, 0}, true);
}

void MyWishlistViewController::scrollViewDidScroll(QPointF offset) {
    // Bouncing is off from just above 0 up to 100: an offset of 50 turns it off, while 0 and 101
    // leave it on.
    list_->setBounces(offset.y() <= 0 || offset.y() > 100);
    if (ctx->state->isUseAutoHideNav) followScrollNavi(list_, nullptr);
}
