#pragma once

#include "platform/json/json.h"

// One product of an order. Its `json` is also a product record.
struct OrderItem {
    QString name() const { return json.kq_productName(); }
    QString imageUrl() const;
    // "Colour:Red Size:M".
    QString options() const;
    // Of one piece, as the shop wrote it.
    QString price() const { return json.safeString("format_final_price"); }
    // "X 2".
    QString quantity() const { return "X " + json.safeString("products_quantity"); }
    bool mayWriteReview() const { return json.safeIntKeyPath("write_review") == 1; }
    bool mayPostVideo() const { return json.safeIntKeyPath("write_video") == 1; }

    Json json;
};

// An order as the list and the order page get it from the shop.
struct OrderRecord {
    // With "orders_id".
    static constexpr auto loadPath = "/index.php?com=customer&t=orderInfo";
    static OrderRecord ofRow(const Json& row) { return {row.safeDict("orderInfo")}; }

    QString id() const { return json.safeString("orders_id"); }
    // Above 0 for a part of an order that was split.
    qint64 parentId() const { return json["orderParentId"].toInt(); }
    QList<OrderItem> items() const;
    // In words, or "" where it cannot be shown.
    QString total() const { return json["format_total"].toText(); }
    // The receiver and, on a second line, the address. Nothing without a receiver.
    QString address() const;

    QString statusName() const { return json.safeString("orders_status_name"); }
    bool isUnpaid() const { return statusId() == 1; }
    bool isShipped() const { return statusId() == 3; }
    // Paid, and not yet with the customer: such an order cannot be removed.
    bool isRunning() const { return statusId() == 2 || (isShipped() && receiveDate().isEmpty()); }
    bool isCalledOff() const { return statusId() == 6 || statusId() == 21 || statusId() == 22; }

    bool mayRepay() const { return json.safeBool("repay"); }
    // What she agrees to when she pays it: the lines, where they are sent, and the amount.
    Json agreement() const;
    // The texts by their ids; nothing when no refund can be asked for.
    Json refundCauses() const { return json["refund"]["refund_cause"]; }
    // What has become of a refund that was asked for.
    QString refundState() const { return json["refund"].safeString("button_title"); }

    QString trackUrl() const { return json.safeStringTrim("track_url"); }
    QString trackNumber() const { return json.safeStringTrim("track_number"); }
    // Date and time; nothing until it has left.
    std::optional<QString> shippedAt() const;
    QString deliveryOrderId() const { return json.safeStringTrim("delivery_order_id"); }
    QString receiveDate() const { return json.safeStringTrim("receive_date"); }

    Json json;

private:
    qint64 statusId() const { return json["orders_status_id"].toInt(); }
    // The receiver and the address: what she sees of them, and what the order is held to.
    QStringList destination() const;
};
