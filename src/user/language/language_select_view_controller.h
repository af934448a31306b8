#pragma once

#include "toolkit/lists/table_view.h"
#include "ui/base/kelb_view_controller.h"

// Lists the app's languages and, once the customer has confirmed and the shop has agreed, changes to one.
class LanguageSelectViewController : public KelbViewController, public TableViewDelegate {
public:
    void viewDidLoad() override;

    int rowCount(TableView& table, int section) override;
    Ref<Cell> rowCell(TableView& table, IndexPath path) override;
    bool willSelectRow(TableView& table, IndexPath path) override;
    void didSelectRow(TableView& table, IndexPath path) override;

private:
    void doChangeLanguage(const QString& key);

    QStringList datas_;
};
