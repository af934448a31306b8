#pragma once

#include "platform/json/json.h"
#include "toolkit/lists/table_view.h"

class XSmartCate;

// The wide column of the category selector: what lies below one root entry.
class CateRootTable : public View, public TableViewDelegate {
public:
    // How the row of the current category is ticked.
    enum class CheckMark { Label, Accessory };

    CateRootTable(QRectF frame, CheckMark checkMark);

    Callback<void(const XSmartCate&)> onCategory;
    // With an index of ListWarehouse.
    Callback<void(int)> onWarehouse;

    // Nothing before the first show().
    Ref<XSmartCate> root() const { return root_; }
    void show(const Ref<XSmartCate>& root, const QString& currentCateId);
    // The stored banners at once, then the shop's, unless this run has some.
    void initDirectBanners();

    int sectionCount(TableView& table) override;
    int rowCount(TableView& table, int section) override;
    double rowHeight(TableView& table, IndexPath path) override;
    Ref<Cell> rowCell(TableView& table, IndexPath path) override;
    Ref<View> sectionHeader(TableView& table, int section) override;
    std::optional<double> sectionHeaderHeight(TableView& table, int section) override;
    void didSelectRow(TableView& table, IndexPath path) override;

private:
    enum class Content { Categories, Warehouses, Brands };

    bool isDirectSection() const { return content_ == Content::Warehouses; }
    bool isBrandSection() const { return content_ == Content::Brands; }
    void refreshBrands();
    std::optional<IndexPath> getCurrentPath() const;

    // cate_root_table_rows.cpp
    double warehouseRowHeight() const;
    void fillWarehouseRow(View& row, int index);
    void fillBrandRow(View& row, int index);
    void fillCategoryRow(Cell& cell, const XSmartCate& entry);
    Ref<View> makeSectionHeader(const Ref<XSmartCate>& entry);

    static constexpr double headerHeight = 50;

    const CheckMark checkMark_;
    Ref<TableView> table_;
    Ref<XSmartCate> root_;
    Content content_ = Content::Categories;
    QList<Ref<XSmartCate>> sections_;
    QString currentCateId_;
    bool isInitedBrands_ = false;
};
