/*
 * Carries out changes to one cart line by sending a request and marking the line busy until the
 * answer comes. The wanted value is stored before begin(), because begin() calls onChange and
 * listeners then read it.
 */
#include "cart/line/cart_line.h"

#include "cart/cart_requests.h"

bool CartLine::merge(const Json& row) {
    if (row == row_.json) return false;
    Json merged = row_.json;
    for (const char* key : {"selected", "qty", "limitQty", "limitTip", "addition_tips"}) merged.set(key, row[key]);
    // An edit can move the line to another warehouse under the same id.
    if (row.has("warehouse")) merged.set("warehouse", row["warehouse"]);
    // The product's own count follows the row: with qty 3, quantity becomes 3 too.
    if (row["product"].isDict()) merged.set("product", product().merge(row["product"]).set("quantity", row["qty"]));
    // The exchange yields the old row, so a difference in keys that are not taken answers false.
    return std::exchange(row_.json, merged) != merged;
}

void CartLine::select(bool selected) {
    wantsSelected_ = selected;
    CartRequests::select(row_.kq_cart_id(), selected, begin(Work::Selecting));
}

void CartLine::setQuantity(int quantity) {
    wantedQuantity_ = quantity;
    CartRequests::updateQty(row_, quantity, begin(Work::Counting));
}

void CartLine::remove() {
    CartRequests::remove(row_.kq_cart_id(), begin(Work::Removing));
}

Callback<> CartLine::begin(Work work) {
    // One kind of work may be listed twice; removeOne drops one entry, so the line stays busy
    // until both end.
    underWay_.append(work);
    onChange();
    return {this, [this, work] {
                underWay_.removeOne(work);
                onChange();
            }};
}
