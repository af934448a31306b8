#pragma once

#include "account/address/address_record.h"
#include "toolkit/lists/table_view.h"
#include "ui/base/kelb_view_controller.h"

// The address book: pick, add, edit, delete. It is fetched anew whenever it appears.
class AddressListViewController : public KelbViewController, public TableViewDelegate {
public:
    using OnDefChange = Callback<void(const QString& addressId, const QString& countryId)>;

    void viewDidLoad() override;
    void viewWillAppear(bool animated) override;

    // With it the book chooses the cart's address: a pick is told and closes it. Without, a pick becomes the default.
    void setOnDefChange(OnDefChange onDefChange) { onDefChange_ = onDefChange; }

private:
    int rowCount(TableView& table, int section) override { return addresses_.count(); }
    double rowHeight(TableView& table, IndexPath path) override;
    Ref<Cell> rowCell(TableView& table, IndexPath path) override;
    void didSelectRow(TableView& table, IndexPath path) override;

    void load();
    void take(const Json& reply);
    void loadAfterLoss();
    void openForm(const Json& address);
    void remove(const AddressRecord& address);
    void changeBook(const QString& path, const Json& fields);
    void announceChange();

    OnDefChange onDefChange_;
    // Absent until the first list has come.
    Json addresses_;
    Ref<TableView> table_;
    Ref<Label> emptyNote_;
};
