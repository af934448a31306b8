#pragma once

#include "toolkit/screens/view_controller.h"

class WarehouseDelegate {
public:
    virtual ~WarehouseDelegate() = default;

    // An index of ListWarehouse.
    virtual void selectedWarehouse(int index) {}
};

// The warehouses that a product list can be limited to. A tap tells the delegate and goes back.
class WarehouseController : public ViewController {
public:
    WarehouseController(const QStringList& codes, int checkIdx) : allowWarehouse_(codes), checkIdx_(checkIdx) {}

    void setDelegate(const Weak<WarehouseDelegate>& delegate) { delegate_ = delegate; }
    void viewDidLoad() override;

private:
    void tapWarehouseRow(int index);
    void tapBack();

    QStringList allowWarehouse_;
    int checkIdx_;
    Weak<WarehouseDelegate> delegate_;
};
