/*
 * Shows the viewed products under a title bar with a button that clears them. The list takes its
 * pages from the local history and is loaded once on construction, then again whenever the history
 * is cleared or the index reloads. A newly viewed product is put at the top without a reload.
 */
#include "home/wishes/history_page.h"

#include "app/core/notify.h"
#include "home/wishes/browsing_history.h"
#include "home/wishes/drawer_product_list.h"
#include "home/wishes/wish_drawer_look.h"
#include "platform/core/notifications.h"
#include "platform/queues/main_queue.h"
#include "toolkit/controls/empty_view.h"
#include "ui/labels/kelb_label.h"

HistoryPage::HistoryPage(QRectF frame, KelbViewController& screen) : View(frame) {
    setCss("#ffffff");
    drawTitleBar();
    const QRectF belowTitle = bounds().adjusted(0, WishDrawerLook::titleViewHeight(), 0, 0);
    list_ = addSubview(make<DrawerProductList>(belowTitle, screen, DrawerProductList::Look::HistoryRow,
                                               &BrowsingHistory::getHistoryDatas));
    list_->setIdentifier("HistoryList");
    // Needs list_, so it comes after the list is made. The observers below call into the list too.
    reloadPageHistory();
    Notifications::observe(BrowsingHistory::cleared, this, &HistoryPage::reloadPageHistory);
    Notifications::observe(Notify::historyProdAdded, this, &HistoryPage::onNotifyHistoryProdAdded);
    Notifications::observe(Notify::languageChange, this, &HistoryPage::onNotifyLanguageChange);
    Notifications::observe(Notify::reloadIndex, this, &HistoryPage::reloadPageHistory);
}

void HistoryPage::drawTitleBar() {
    const auto bar = addSubview(make<View>(QRectF(0, 0, width(), WishDrawerLook::titleViewHeight())));
    bar->setCss(WishDrawerLook::barStyle);
    bar->addLineDown();
    // The title stops one bar height short of the right edge, which leaves a square for the trash
    // box.
    const auto title = bar->addSubview(make<KelbLabel>(QRectF(10, 0, width() - 10 - bar->height(), bar->height())));
    title->setCss("b14,black");
    title->setLangableText("MENU.HISTORY");
    const auto trash = WishDrawerLook::addTrashBox(*bar);
    trash->setIdentifier("HistoryClear");
    // Nothing is reloaded here, as the user may still decline. The list follows when the cleared
    // notification comes.
    trash->onTap([] { BrowsingHistory::tapTrashHistory(); });
    bar->rtlChilds();
}

void HistoryPage::reloadPageHistory() {
    list_->loadFirstPage();
}

// Workers post this too.
void HistoryPage::onNotifyHistoryProdAdded(const Json& product) {
    // Views are changed on the main queue only, so the product is copied into the task and added
    // there.
    MainQueue::post(this, [this, product] { list_->putFirst(product); });
}

void HistoryPage::onNotifyLanguageChange() {
    EmptyView::of(list_)->check();
}
