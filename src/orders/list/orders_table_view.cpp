/*
 * Loads orders page by page and shows each as a cell. reloadDataByStatusId stores the filter and
 * starts the first page; ask puts the stored filter into each request, so later pages belong to
 * the same list as the first. rowsOfReply picks the rows from a reply, and didLoadPage passes
 * first pages on to the screen. reloadOrder fetches a single order and puts it in the place of its
 * old row.
 */
#include "orders/list/orders_table_view.h"

#include "app/core/i_context.h"
#include "app/core/notify.h"
#include "app/util/text_util.h"
#include "orders/list/my_order_table_view_cell.h"
#include "orders/list/order_row_layout.h"
#include "orders/order_detail_view_controller.h"
#include "platform/core/notifications.h"
#include "platform/queues/main_queue.h"
#include "toolkit/screens/navigation_controller.h"
#include "ui/base/kelb_view_controller.h"

namespace {

constexpr auto listPath = "/index.php?com=customer&t=orderListAndDetail";

}  // namespace

OrdersTableView::OrdersTableView(QRectF frame, KelbViewController& screen)
    : PagedTable(frame, screen, [this](int page, const KQCloud::Finish& finish) { return ask(page, finish); }) {
    setIdentifier("OrderList");
    setSeparator({});
    setDeceleration(Deceleration::Fast);
    useNoDatasView();
    enablePull();
    rowsOf = {this, &OrdersTableView::rowsOfReply};
    idOf = [](const Json& row) { return row.safeString("orders_id"); };
    onPage = {this, &OrdersTableView::didLoadPage};
    // Height and cell are both worked out from showsStatus_ and the same row, so they agree on the
    // number of head lines.
    heightFor = [this](const Json& row) { return OrderRowLayout(row, showsStatus_, width()).height(); };
    setCell<MyOrderTableViewCell>(
        [this](MyOrderTableViewCell& cell, const Ref<Record>& row) { cell.setItemRow(row->json, showsStatus_); });
    onSelect = [](const Ref<Record>& row) {
        IContext::getCtx()->rootNavController->push(make<OrderDetailViewController>(OrderRecord::ofRow(row->json)),
                                                    true);
    };
}

void OrdersTableView::reloadDataByStatusId(const QString& statusId, const QString& filterKey, Wait wait) {
    statusID_ = statusId;
    filterKey_ = filterKey;
    loadFirstPage(wait);
}

void OrdersTableView::tableViewDeleteOrdersID(const QString& orderId) {
    // The row is looked up by its id after the wait, as its index may have changed by then.
    if (!orderId.isEmpty()) MainQueue::after(0.3, this, [this, orderId] { removeRowWithId(orderId); });
}

void OrdersTableView::reloadOrder(const QString& orderId) {
    const Ref<KelbViewController> owner = screen();
    const Ref<Record> row = rows()->at(indexOfId(orderId));
    if (!owner || !row) return;
    const auto takeOrder = [this, orderId, row](const Json& reply) {
        // The record is kept, not its index, because rows may have moved while the request was
        // under way.
        const int index = rows()->indexOf(row);
        // All have been loaded anew meanwhile.
        if (index < 0) return;
        for (const Json& order : reply.rows()) {
            // The keyword search may return other orders too, so only the exact id is taken.
            if (idOf(order) != orderId) continue;
            row->json = order;
            return redrawRow(index);
        }
        // Without a connection all of them would go, and none come back.
        if (reply.isError()) return;
        // The row may still offer what has just been done.
        Notifications::post(Notify::orderListReload);
    };
    // No status is sent, so an order that has left the chosen status is still found and redrawn
    // where it stands.
    owner->httpGet(listPath, {{"page", 1}, {"keyword", orderId}}, {this, takeOrder});
}

Ref<CloudFuture> OrdersTableView::ask(int page, const KQCloud::Finish& finish) {
    Json params{{"page", page}};
    if (!statusID_.isEmpty()) params.set("status", statusID_);
    if (TextUtil::isNotEmpty(filterKey_)) params.set("keyword", filterKey_);
    const Ref<KelbViewController> owner = screen();
    // Once the screen is gone there is no request, and the result is null.
    return owner ? owner->httpGet(listPath, params, finish) : nullptr;
}

Json OrdersTableView::rowsOfReply(const Json& reply) {
    // Set with the reply and not with the request, since until then the rows on the screen belong
    // to the former filter, and their heights depend on this value.
    showsStatus_ = statusID_.isEmpty();
    return reply.rows();
}

void OrdersTableView::didLoadPage(const Page& page) {
    // Later pages are added below and must not move the list back to its top.
    if (!page.isFirst) return;
    scrollTo({0, 0}, true);
    onFirstPage(page);
}
