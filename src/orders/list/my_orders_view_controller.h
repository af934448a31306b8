#pragma once

#include "ui/base/kelb_view_controller.h"
#include "ui/base/paged_list.h"

class KelbTopSearchView;
class OrderStatusHandler;
class OrdersTableView;

// The customer's orders. The title is a menu of statuses and a search bar stands below it; the one undoes the other.
class MyOrdersViewController : public KelbViewController {
public:
    // Without a status it starts with all orders.
    explicit MyOrdersViewController(const QString& statusId = {});
    ~MyOrdersViewController() override;

    void viewDidLoad() override;
    void didLeave() override;
    void onSearchKey(const QString& key) override;

    QString getCurrentStatusId() const { return currentStatusId_; }

private:
    // What the awaited first page is read for, beside its rows.
    enum class Load { Opening, Reload, Filter };

    void reloadPage();
    void selectOrderStatusID(int statusId);
    void didLoadFirstPage(const PagedList::Page& page);
    void onNotifyOrderDelete(const Json& order);

    QString currentStatusId_;
    Load load_ = Load::Opening;
    Ref<OrdersTableView> table_;
    Ref<OrderStatusHandler> statusMenu_;
    Ref<KelbTopSearchView> searchBar_;
};
