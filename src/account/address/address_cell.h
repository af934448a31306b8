#pragma once

#include "account/address/address_record.h"
#include "toolkit/lists/cell.h"

// One row of the address book, with its buttons for editing and deleting.
class AddressCell : public Cell {
public:
    using Cell::Cell;

    static double heightFor(const AddressRecord& address, double width);

    void show(const AddressRecord& address, const Callback<>& onEdit, const Callback<>& onDelete);
};
