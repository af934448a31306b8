#include "orders/order_detail_view_controller.h"

#include "platform/core/pending.h"

OrderDetailViewController::OrderDetailViewController(const QString& orderId) : orderId_(orderId) {
    PENDING("OrderDetailViewController::OrderDetailViewController");
}
