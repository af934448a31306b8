#pragma once

#include "ui/base/kelb_view_controller.h"

class Cell;
class PagedTable;
class Record;

// Lets the customer pick one of the products they have bought.
class MyBuyedViewController : public KelbViewController {
public:
    // That product starts marked.
    explicit MyBuyedViewController(const QString& prodId = {});

    void viewDidLoad() override;

    // With "products_id", "products_name" and "products_price". The screen closes after it.
    Callback<void(const Json& product)> onProdSelected;

private:
    void drawRow(Cell& cell, const Ref<Record>& product);
    void pick(const Ref<Record>& product);

    QString prodId_;
    bool hasPicked_ = false;
    Ref<PagedTable> list_;
};
