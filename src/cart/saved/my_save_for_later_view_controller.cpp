/*
 * Shows the products put aside from the cart as one list that can be pulled to reload. The first
 * answer creates the list through takeProducts and drawCardList, and later ones only replace its
 * products. Until that answer list_ is null, so whatever scrolls or reloads it depends on the list
 * being drawn.
 */
#include "cart/saved/my_save_for_later_view_controller.h"

#include "analytics/statbox_tracker.h"
#include "app/core/app_state.h"
#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "app/core/notify.h"
#include "cart/saved/saved_product_list.h"
#include "routing/route_handler.h"
#include "toolkit/controls/pull_to_refresh.h"
#include "toolkit/screens/screen_registry.h"
#include "ui/base/alert_utils.h"
#include "ui/base/list_stick_bar.h"
#include "user/session_renewal.h"

SCREEN(MySaveForLaterViewController);

void MySaveForLaterViewController::viewDidLoad() {
    KelbViewController::viewDidLoad();
    StatboxTracker::sharedIntance()->trackCall("/index.php?com=customer&t=wishlist", className());
    setNaviTitle(KQLanguage::get("MY.SAVE.FOR.LATER"));
    loadPage(SavedProductList::loadPath, {{"page", 1}}, {this, &MySaveForLaterViewController::takeProducts});
    Notifications::observe(Notify::userLogined, this, [this] {
        // Without a list there is nothing to reload, and reloadPage uses list_ in its answer
        // without a test.
        if (list_) reloadPage();
    });
}

void MySaveForLaterViewController::viewDidAppear(bool animated) {
    KelbViewController::viewDidAppear(animated);
    renewal_.replaceIfOutdated(*this, [] { return make<MySaveForLaterViewController>(); });
}

void MySaveForLaterViewController::takeProducts(const Json& reply) {
    const Json products = reply.rows();
    // Keeping the same list keeps its callbacks and the pull control, which are attached once in
    // drawCardList.
    list_ ? list_->setProducts(products) : drawCardList(products);
    // A guest's list is empty too.
    if (products.count() == 0) SessionRenewal::check();
}

void MySaveForLaterViewController::drawCardList(const Json& products) {
    list_ = make<SavedProductList>(containerView()->frame(), 10, *this, products);
    view()->addSubview(list_);
    list_->onSelect = &RouteHandler::openProdDetailFromJson;
    list_->onOffset.add(this, &MySaveForLaterViewController::scrollViewDidScroll);
    PullToRefresh::attach(list_, {this, &MySaveForLaterViewController::reloadPage});
    stickBar_ = make<ListStickBar>(
        this, QStringList{ListStickBar::searchItem, ListStickBar::cartItem, ListStickBar::topItem}, "My_WishList");
}

void MySaveForLaterViewController::reloadPage() {
    httpGet(SavedProductList::loadPath, {{"page", 1}}, [this](const Json& reply) {
        // Stopped before the reply is judged, so that a failed reload ends the pull as well. The
        // old products then stay on show.
        PullToRefresh::of(list_)->stop();
        if (!reply.isOK()) return (void)AlertUtils::error(reply.errorMsg());
        takeProducts(reply);
    });
}

void MySaveForLaterViewController::backToTop() {
    list_->scrollTo({0, 0}, true);
}

void MySaveForLaterViewController::scrollViewDidScroll() {
    const double offset = list_->contentOffset().y();
    // Off in the first 100 points below the top: at 40 the list does not bounce, at 0 and at 150
    // it does. It has to be on at the top, where the pull to reload begins.
    list_->setBounces(offset <= 0 || offset > 100);
    if (ctx->state->isUseAutoHideNav) followScrollNavi(list_, nullptr);
}
