#pragma once

#include "cart/cart_json.h"
#include "platform/core/callback.h"

// One line of the cart, shared by the list and the cell that shows it just now. What the customer has asked for shows
// only while its request is under way; before and after, the line is what the shop last said.
class CartLine : public Counted {
public:
    enum class Work { Selecting, Counting, Removing, Editing, Wishing };

    explicit CartLine(const Json& row) : row_{row} {}

    const CartRow& row() const { return row_; }
    Json product() const { return row_.kq_item_product(); }
    bool isSelected() const { return isBusy(Work::Selecting) ? wantsSelected_ : row_.kq_cart_item_is_selected(); }
    int quantity() const { return isBusy(Work::Counting) ? wantedQuantity_ : row_.kq_cart_item_qty(); }

    void setRow(const Json& row) { row_ = {row}; }
    // Takes what a change of the cart can alter, and answers whether anything did.
    bool merge(const Json& row);

    void select(bool selected);
    void setQuantity(int quantity);
    void remove();

    bool isBusy(Work work) const { return underWay_.contains(work); }
    // The answer is to be called once, when the work has ended.
    Callback<> begin(Work work);

    // When work begins or ends.
    Callback<> onChange;

private:
    CartRow row_;
    QList<Work> underWay_;
    bool wantsSelected_ = false;
    int wantedQuantity_ = 0;
};
