/*
 * Declares a screen that is the delegate of its own table: section count, rows and letters come
 * from groups_, which a reply replaces as a whole.
 */
#pragma once

#include "toolkit/lists/table_view.h"
#include "ui/base/kelb_view_controller.h"

class BrandAllListTopHandler;

// All brands under their letters, with an index beside them and a menu of categories in the title.
class BradAllListViewController : public KelbViewController, public TableViewDelegate {
public:
    void viewDidLoad() override;
    void viewWillAppear(bool animated) override;
    void viewWillDisappear(bool animated) override;

    int sectionCount(TableView& table) override { return groups_.count(); }
    int rowCount(TableView& table, int section) override { return brandsOf(section).count(); }
    Ref<View> sectionHeader(TableView& table, int section) override;
    std::optional<double> sectionHeaderHeight(TableView& table, int section) override;
    // No gap between a letter's last brand and the next header.
    std::optional<double> sectionFooterHeight(TableView& table, int section) override { return 0; }
    Ref<Cell> rowCell(TableView& table, IndexPath path) override;
    void didSelectRow(TableView& table, IndexPath path) override;

private:
    void selectOrderStatusID(qint64 cateId);
    void drawIt(const Json& reply);
    void drawIndexBar(const Ref<TableView>& table);
    // A group has its brands under "b" and its letter under "l". The section must lie within
    // groups_.
    Json brandsOf(int section) const { return groups_.at(section)["b"].toList(); }
    QString letterOf(int section) const { return groups_.at(section).safeString("l"); }

    // The category last picked, "0" until then.
    QString catID_ = "0";
    // A list from the start, so that it counts zero sections before a reply.
    Json groups_ = Json::list();
    Ref<BrandAllListTopHandler> titleMenu_;
};
