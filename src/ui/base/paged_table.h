#pragma once

#include "toolkit/lists/table_view.h"
#include "ui/base/paged_rows.h"

// A table whose rows come in pages; `paged_rows.h` has the rules and an example. It is its own delegate: scrolling is
// heard through `onOffset`, and a subclass may answer what the fields here do not.
class PagedTable : public TableView, public TableViewDelegate, public PagedRows {
public:
    PagedTable(QRectF frame, KelbViewController& screen, Request request = {}, Kind kind = Kind::Plain);

    // Without it rowHeight().
    Callback<double(const Json& row)> heightFor;
    RowAnimation insertion = RowAnimation::None;
    RowAnimation removal = RowAnimation::Automatic;

    // Yes: each of rows() is a list, which makes one section; cells and taps get a copy of one of its elements.
    bool hasSections = false;
    // Each keeps its own height.
    Callback<Ref<View>(const Json& group, int section)> headerFor, footerFor;

    // Nothing for a path outside the list.
    Ref<Record> rowAt(IndexPath path) const;
    // The last row of a section takes the section with it.
    void removeRowAt(IndexPath path);

    using TableView::rowHeight;
    using TableView::sectionCount;

protected:
    int sectionCount(TableView& table) override;
    int rowCount(TableView& table, int section) override;
    double rowHeight(TableView& table, IndexPath path) override;
    Ref<Cell> rowCell(TableView& table, IndexPath path) override;
    Ref<View> sectionHeader(TableView& table, int section) override;
    Ref<View> sectionFooter(TableView& table, int section) override;
    void didSelectRow(TableView& table, IndexPath path) override;

private:
    Json groupAt(int section) const;
    bool isRow(const Json& candidate) const override;
    void showInserted(int index) override;
    void showRemoved(int index) override;
    void showChanged(int index) override;
    void showMovedFirst(int index) override;
};
