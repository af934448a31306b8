/*
 * Declares the filter screen, which is the delegate of its own table, of the table's rows and of
 * the two choosers it pushes. Their callbacks all end here and write into the one shared model, so
 * the rows and choosers need not know of each other.
 */
#pragma once

#include "catalog/filter/attribute_view_controller.h"
#include "catalog/filter/cate_filter_table_view_cell.h"
#include "catalog/filter/warehouse_controller.h"
#include "toolkit/text/keyboard.h"

class CateFilterFooter;
class CateNewestModel;

// Narrows the product list behind it by warehouse, attributes, price and switches. Every choice is written into the
// filter state and applied at once.
class CateFilterViewController : public ViewController,
                                 public TableViewDelegate,
                                 public CateFilterTableViewCellDelegate,
                                 public AttributeViewChooseDelegate,
                                 public WarehouseDelegate {
public:
    explicit CateFilterViewController(const Ref<CateNewestModel>& model);

    void viewDidLoad() override;
    // The list has reloaded: its count and its attributes are new.
    void reloadSourceModel(const Ref<CateNewestModel>& model);

    int rowCount(TableView& table, int section) override;
    Ref<Cell> rowCell(TableView& table, IndexPath path) override;
    void didSelectRow(TableView& table, IndexPath path) override;

    void expansionTableView(bool expansion) override;
    void clearFilterAttribute(const Json& attributeNames, const QStringList& removedIds) override;
    void attributeViewChooseItemNames(const Json& chosenInOrder) override;
    void attributeViewChooseItems(const Json& chosenById) override;
    void selectedWarehouse(int index) override;

private:
    void drawIt();
    void drawFooterView();
    void drawTitleView();
    void drawHeaderView();
    void refreshDataSource();
    // Without the fold row, which rowCount adds.
    int shownGroupCount() const;
    void makeRoomForKeypad(const Keyboard::Change& change);

    void tapWarehouse();
    void resetTap();
    void generateFilterJson();
    void reloadCategoryProds();

    Ref<CateNewestModel> sourceModel_;
    Ref<TableView> tableView_;
    // Made for one model and replaced when reloadSourceModel brings another.
    Ref<CateFilterFooter> footerView_;
    // The "attr" of the model's last reply, as refreshDataSource last took it. Row indexes point
    // into it, so the table must be reloaded when it is replaced.
    Json groups_;
    // True from reloadCategoryProds until the next reloadSourceModel.
    bool isLoadingData_ = false;
};
