#pragma once

#include "toolkit/lists/table_view.h"
#include "ui/base/kelb_view_controller.h"

// What the country and the zone picker share: a table of names that answers one choice with a notification and leaves.
class PlaceSelectViewController : public KelbViewController, public TableViewDelegate {
public:
    void viewDidLoad() override;

    Ref<Cell> rowCell(TableView& table, IndexPath path) override;
    bool willSelectRow(TableView& table, IndexPath path) override;
    void didSelectRow(TableView& table, IndexPath path) override;

protected:
    explicit PlaceSelectViewController(const QString& componentId) : componentId(componentId) {}

    virtual void fillCell(Cell& cell, int row) = 0;
    virtual void announce(int row) = 0;

    const QString componentId;
    Ref<TableView> table;
};
