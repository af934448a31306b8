#pragma once

#include <QColor>

#include "orders/order_record.h"

class Label;

// A button of an order, in its row of the list and on its page.
struct OrderButton {
    enum class Action { Remove, Pay, Refund, None, Track, ConfirmDelivery };
    static constexpr double height = 30;
    static constexpr double gap = 10;

    // Those that the order's state gives, from the screen's edge inwards.
    static QList<OrderButton> allOf(const OrderRecord& order);
    // The order page begins with a further one, where the shop lets the order be removed.
    static QList<OrderButton> allOfPage(const OrderRecord& order);

    double width() const;
    // Gives the label its text and look, and leaves its frame.
    void showOn(Label& label) const;

    Action action;
    QString title;
    QColor color;
};
