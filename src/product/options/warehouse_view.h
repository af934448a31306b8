#pragma once

#include "toolkit/view/view.h"

// The buttons by which a customer chooses where a product ships from. The caller fits its height and mirrors it.
class WarehouseView : public View {
public:
    explicit WarehouseView(QRectF frame);

    // Records with a "warehouse". Once.
    void setWarehouses(const Json& warehouses);
    void setCurrentUse(const QString& code);

    // After every tap, also on the button that is marked already.
    Callback<void(const QString& code)> onChange;

private:
    void tapHouse(const QString& code);

    QList<std::pair<QString, Ref<Label>>> buttons_;
};
