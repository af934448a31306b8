#pragma once

#include "ui/base/paged_table.h"

// The customer's orders, page by page: all of them, those of one status, or those that a keyword finds.
class OrdersTableView : public PagedTable {
public:
    OrdersTableView(QRectF frame, KelbViewController& screen);

    // An empty text narrows nothing.
    void reloadDataByStatusId(const QString& statusId, const QString& filterKey, Wait wait = Wait::Hud);
    // That order alone: the list stays where it is.
    void reloadOrder(const QString& orderId);
    // Its rows go a moment later, when the order's page has slid away.
    void tableViewDeleteOrdersID(const QString& orderId);

    // Also for one that failed.
    Callback<void(const Page&)> onFirstPage;

private:
    Ref<CloudFuture> ask(int page, const KQCloud::Finish& finish);
    Json rowsOfReply(const Json& reply);
    void didLoadPage(const Page& page);

    QString statusID_, filterKey_;
    // Of the rows that are listed; a new filter counts only once its rows are there.
    bool showsStatus_ = true;
};
