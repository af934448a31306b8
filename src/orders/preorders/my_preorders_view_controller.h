#pragma once

#include "ui/base/kelb_view_controller.h"

class PagedTable;

// Two lists of what the customer waits for: products on which she has set an alert, and her pre-orders.
class MyPreordersViewController : public KelbViewController {
public:
    MyPreordersViewController();
    ~MyPreordersViewController() override;

    void viewDidLoad() override;

private:
    void drawIt();
    Ref<PagedTable> addTable(const QString& call);
    void showSegTableView(int segment);

    void tapQuickBuy(const QString& productId);
    void tapRemove(const QString& productId);
    void removeAlert(const QString& productId);

    Ref<PagedTable> alerts_, preorders_;
};
