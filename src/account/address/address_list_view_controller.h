#pragma once

#include "ui/base/kelb_view_controller.h"

// The address book: pick, add, edit, delete.
class AddressListViewController : public KelbViewController {
public:
    using OnDefChange = Callback<void(const QString& addressId, const QString& countryId)>;

    void viewDidLoad() override;

    // With it the book chooses the cart's address: a pick is told and closes it. Without, a pick becomes the default.
    void setOnDefChange(OnDefChange onDefChange) { onDefChange_ = onDefChange; }

private:
    OnDefChange onDefChange_;
};
