#pragma once

#include "toolkit/lists/table_view.h"
#include "ui/base/kelb_view_controller.h"

class CategoryChooseDelegate {
public:
    virtual ~CategoryChooseDelegate() = default;

    virtual void categoryChooseItem(const Json& record, const QString& name, const QString& cateId) {}
};

// A plain list of categories, in which the current one is ticked. It leaves after the first tap.
class CategoryChooseView : public KelbViewController, public TableViewDelegate {
public:
    // Each record has its id in "i" and its name in "n".
    CategoryChooseView(const Json& categoryInfo, const QString& defaultString, const QString& defaultID);

    Weak<CategoryChooseDelegate> delegate;
    // Free for the owner; the list does not look at it.
    const QString initCheckString;

    void viewDidLoad() override;

    int rowCount(TableView& table, int section) override { return categoryInfo_.count(); }
    double rowHeight(TableView& table, IndexPath path) override;
    Ref<Cell> rowCell(TableView& table, IndexPath path) override;
    void didSelectRow(TableView& table, IndexPath path) override;

private:
    const Json categoryInfo_;
    const QString lastDefaultID_;
};
