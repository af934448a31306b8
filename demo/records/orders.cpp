/*
 * Keeps one customer's orders, newest first, and moves the catalog's stock along with them.
 * place() and add() put an order in front and book its pieces out; cancel() books them back.
 * States advance by the order of the enum, either one step at a time or, for packing, when
 * shipWhatIsDue() is called with the current time.
 */
#include "demo/records/orders.h"

#include "demo/records/money.h"

namespace {

// Numbers follow from the size of the list, so orders must not be erased from it; hiding one is
// done with `isRemoved`.
constexpr int firstOrderNumber = 52010001;
constexpr int packingSeconds = 120;

// `direction` is 1 for a sale and -1 for its undoing.
void book(const DemoOrder& order, DemoCatalog& catalog, int direction) {
    for (const DemoCartRow& row : order.rows) {
        DemoProduct* product = catalog.find(row.productId);
        if (!product) continue;
        // A sale of 3 takes a stock of 10 to 7 and raises `sold` by 3; a direction of -1 reverses
        // both.
        product->stock[row.warehouse] -= direction * row.quantity;
        product->sold += direction * row.quantity;
    }
}

}  // namespace

double DemoOrder::shownTotal() const {
    const DemoCurrency& shown = *DemoCurrency::find(currency);
    const auto rounding = [&](double dollars) { return shown.rounded(dollars) - dollars; };
    // Discounts lower the total, so their rounding is subtracted. At 0.9 per dollar, two pieces of
    // $1.04 show as 0.94 each; the $2.08 becomes about $2.0889, which shows as 1.88.
    double sum = total + rounding(cashOnDeliveryFee) - rounding(couponDiscount) - rounding(pointsDiscount);
    for (const DemoCartRow& row : rows) sum += rounding(row.price) * row.quantity;
    for (const Shipment& shipment : shipments)
        sum += rounding(shipment.cost) + rounding(shipment.insurance) + rounding(shipment.tariffInsurance);
    return sum;
}

DemoOrder* DemoOrders::find(const QString& id) {
    const auto found = std::ranges::find(orders_, id, &DemoOrder::id);
    return found == orders_.end() ? nullptr : &*found;
}

DemoOrder* DemoOrders::place(DemoCart& cart, DemoCatalog& catalog, const QDateTime& when) {
    // Both checks come before any change, so a refusal leaves cart and stock as they were.
    if (cart.selectedRows().isEmpty() || !cart.isInStock(catalog)) return nullptr;
    orders_.prepend({QString::number(firstOrderNumber + orders_.size()), when, DemoOrder::State::Unpaid,
                     cart.selectedRows(), cart.selectedTotal()});
    cart.removeSelected();
    book(orders_.first(), catalog, 1);
    return &orders_.first();
}

DemoOrder& DemoOrders::add(const DemoOrder& order, DemoCatalog& catalog) {
    orders_.prepend(order);
    book(order, catalog, 1);
    return orders_.first();
}

bool DemoOrders::advance(const QString& id) {
    DemoOrder* order = find(id);
    // Delivered and Cancelled stand last in the enum, so neither can advance.
    if (!order || order->state >= DemoOrder::State::Delivered) return false;
    order->state = DemoOrder::State(int(order->state) + 1);
    return true;
}

void DemoOrders::shipWhatIsDue(const QDateTime& now) {
    for (DemoOrder& order : orders_) {
        // Without a valid `paid` time there is no due time, and the order waits.
        const QDateTime due = order.paid.addSecs(packingSeconds);
        if (order.state != DemoOrder::State::Paid || !order.refundReason.isEmpty() || !due.isValid() || now < due)
            continue;
        order.state = DemoOrder::State::Shipped;
        // The due time is recorded, not `now`, so the date does not depend on when somebody looks.
        order.shipped = due;
    }
}

bool DemoOrders::cancel(const QString& id, DemoCatalog& catalog) {
    DemoOrder* order = find(id);
    // Cancelled ranks above Shipped, so a second cancel fails and cannot return the pieces twice.
    if (!order || order->state >= DemoOrder::State::Shipped) return false;
    order->state = DemoOrder::State::Cancelled;
    book(*order, catalog, -1);
    return true;
}
