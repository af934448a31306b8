/*
 * Keeps the status menu, the search bar and the order table in step. A chosen status or a search
 * key goes to the table as its filter and clears the other. The table's first page comes back to
 * didLoadFirstPage, where load_ tells why it was asked for and so whether menu and search bar are
 * drawn anew. Notifications about orders go to the table directly or through this controller.
 */
#include "orders/list/my_orders_view_controller.h"

#include "analytics/kq_analytics.h"
#include "analytics/statbox_tracker.h"
#include "app/core/kq_language.h"
#include "app/core/notify.h"
#include "app/util/text_util.h"
#include "orders/list/order_status_handler.h"
#include "orders/list/orders_table_view.h"
#include "orders/order_record.h"
#include "routing/push/one_signal_handler.h"
#include "toolkit/screens/screen_registry.h"
#include "ui/widgets/kelb_top_search_view.h"

SCREEN(MyOrdersViewController);

MyOrdersViewController::MyOrdersViewController(const QString& statusId) : currentStatusId_(statusId) {}

MyOrdersViewController::~MyOrdersViewController() = default;

void MyOrdersViewController::viewDidLoad() {
    KelbViewController::viewDidLoad();
    KQAnalytics::logEvent("My_OrderList");
    StatboxTracker::sharedIntance()->trackCall("", className());
    setNaviTitle(KQLanguage::get("PAGE.TITLE.MYORDERS"));

    const QRectF belowSearchBar = containerView()->bounds().adjusted(0, 50, 0, 0);
    table_ = containerView()->addSubview(make<OrdersTableView>(belowSearchBar, *this));
    table_->onFirstPage = {this, &MyOrdersViewController::didLoadFirstPage};
    statusMenu_ = make<OrderStatusHandler>(*this);
    statusMenu_->onSelect = {this, &MyOrdersViewController::selectOrderStatusID};
    searchBar_ = make<KelbTopSearchView>(this);
    searchBar_->setSearchTipsWords(KQLanguage::get("SKU.ORDER.TRACK.PID"));

    Notifications::observe(Notify::orderChanged, table_.get(), &OrdersTableView::reloadOrder);
    Notifications::observe(Notify::orderDelete, this, &MyOrdersViewController::onNotifyOrderDelete);
    Notifications::observe(Notify::orderListReload, this, &MyOrdersViewController::reloadPage);
    // This comes last because didLoadFirstPage uses the menu and the search bar. After a
    // restoration no page is asked for here.
    if (!isInitByRestoration()) table_->reloadDataByStatusId(currentStatusId_, {}, PagedRows::Wait::PageLoading);
}

void MyOrdersViewController::didLeave() {
    KelbViewController::didLeave();
    Notifications::remove(this, Notify::orderDelete.name);
    Notifications::remove(this, Notify::orderListReload.name);
}

// The rows go at once: one of them may still offer what has just been done.
void MyOrdersViewController::reloadPage() {
    // Set before the load, so that its first page draws the menu again; drawing it with no counts
    // takes it away until then.
    load_ = Load::Reload;
    currentStatusId_.clear();
    statusMenu_->drawIt({});
    searchBar_->clearSearchKey();
    table_->clearRows();
    table_->reloadDataByStatusId({}, {});
}

// A search covers all statuses, so the status is dropped and the title goes back to the plain one.
void MyOrdersViewController::onSearchKey(const QString& key) {
    load_ = Load::Filter;
    currentStatusId_.clear();
    statusMenu_->setDefaultNavTitle();
    table_->reloadDataByStatusId({}, key);
}

void MyOrdersViewController::selectOrderStatusID(int statusId) {
    load_ = Load::Filter;
    // The table sends no status when the text is empty, which yields all orders.
    currentStatusId_ = statusId == 0 ? QString() : QString::number(statusId);
    table_->reloadDataByStatusId(currentStatusId_, {});
    searchBar_->clearSearchKey();
}

void MyOrdersViewController::didLoadFirstPage(const PagedList::Page& page) {
    // A failed pull keeps the rows, and their menu.
    if (page.failed() && table_->hasFirstPage()) return;
    // Read before the reset, since the tests below need the reason for this page. A success makes
    // Reload the reason for the next one, such as a pull; after a failure the reason stays, so a
    // repeated opening still counts as Opening. The call of reloadPage cannot go round in circles,
    // because it clears the status that its condition requires.
    const Load load = load_;
    if (!page.failed()) load_ = Load::Reload;
    if (load == Load::Filter) return;
    // The last order of her status has moved on, and its name is no longer in the menu.
    if (load == Load::Reload && !currentStatusId_.isEmpty() && table_->rows()->isEmpty()) return reloadPage();
    searchBar_->drawIt();
    statusMenu_->drawIt(page.failed() ? Json() : page.reply["countInfo"], currentStatusId_);
    // The number is saved only for the opening page, not for reloads or filtered lists.
    const int count = page.reply.intValueForKey("count");
    if (load == Load::Opening && count > 0) OneSignalHandler::saveOrders(count);
}

// The menu counts down at once, while the table takes the row out a moment later. A notification
// without an order dictionary is ignored.
void MyOrdersViewController::onNotifyOrderDelete(const Json& order) {
    if (!TextUtil::isDictionaryNoNULL(order)) return;
    table_->tableViewDeleteOrdersID(OrderRecord{order}.id());
    statusMenu_->deleteOrderStatusCount(order);
}
