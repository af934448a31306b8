/*
 * Shows the products that BrowsingHistory supplies and keeps the list in step with it while the
 * screen is open. The trash button only asks BrowsingHistory to clear. The list follows through
 * the cleared notification, which loads the first page again, while a newly viewed product is put
 * in front without a reload.
 */
#include "account/products/history_view_controller.h"

#include "app/core/kq_language.h"
#include "app/core/notify.h"
#include "home/wishes/browsing_history.h"
#include "platform/queues/main_queue.h"
#include "toolkit/screens/screen_registry.h"
#include "toolkit/text/label.h"
#include "ui/base/list_stick_bar.h"
#include "ui/base/paged_products.h"

SCREEN(HistoryViewController);

namespace {

constexpr QChar trashGlyph{0xf014};

}  // namespace

void HistoryViewController::viewDidLoad() {
    KelbViewController::viewDidLoad();
    setNaviTitle(KQLanguage::get("MENU.HISTORY"));
    const Ref<Label> trash = addRightMenuWithIcon(0, [] { BrowsingHistory::tapTrashHistory(); });
    trash->setText(trashGlyph);
    trash->setIdentifier("HistoryScreenClear");

    list_ = containerView()->addSubview(
        make<PagedProducts>(containerView()->bounds(), *this, initListStyle, &BrowsingHistory::getHistoryDatas));
    list_->setIdentifier("HistoryProducts");
    list_->loadFirstPage(PagedRows::Wait::PageLoading);
    stickBar_ = make<ListStickBar>(
        this, QStringList{ListStickBar::searchItem, ListStickBar::cartItem, ListStickBar::topItem}, QString());

    Notifications::observe(BrowsingHistory::cleared, this, [this] { list_->loadFirstPage(); });
    // Workers post this too.
    Notifications::observe(Notify::historyProdAdded, this, [this](const Json& product) {
        // Moves the change of the list to the main queue, whichever thread has posted. The product
        // is captured by copy, as the work runs after the notification has returned.
        MainQueue::post(this, [this, product] { list_->putFirst(product); });
    });
}

void HistoryViewController::backToTop() {
    list_->scrollTo({0, 0}, true);
}
