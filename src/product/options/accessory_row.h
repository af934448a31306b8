/*
 * A row that an owner can read, check and uncheck, and that reports only the customer's own taps
 * through onCheck.
 */
#pragma once

#include "toolkit/view/view.h"

// One accessory: check box, picture, name and prices.
class AccessoryRow : public View {
public:
    AccessoryRow(const Json& accessory, bool opensItsPage);

    const Json& accessory() const { return accessory_; }
    QString attrId() const { return accessory_["accesory_prodcuts_attr_id"].toText(); }
    bool isChecked() const { return isChecked_; }
    void setToChecked(bool checked);

    // After a tap.
    Callback<void(bool)> onCheck;

private:
    void addCheckCell();
    void tapCheckView();
    Ref<View> addInformation();

    Json accessory_;
    // Created by addCheckCell(); setToChecked() must not run before that.
    Ref<Label> box_;
    bool isChecked_ = false;
};
