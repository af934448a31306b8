#pragma once

#include "orders/order_button.h"
#include "toolkit/lists/cell.h"

class OrderItemView;
struct OrderRowLayout;

// One order of the list: its numbers and status, its products, its total and its buttons. It keeps its views from one
// order to the next.
class MyOrderTableViewCell : public Cell {
public:
    explicit MyOrderTableViewCell(QRectF frame);
    ~MyOrderTableViewCell() override;

    void setItemRow(const Json& row, bool showsStatus);

private:
    struct HeadLine {
        Ref<Label> caption, value;
    };

    void showHead(const Json& row, bool showsParent, bool showsStatus);
    void showHeadLine(int index, const QString& key, const QString& value, QColor color);
    void showItems(double top);
    void showTotalAndButtons(const OrderRowLayout& layout);

    void run(OrderButton::Action action);
    void doPay();
    void doRefund();

    OrderRecord order_;
    QList<HeadLine> head_;
    Ref<View> headRule_, band_;
    QList<Ref<OrderItemView>> items_;
    Ref<Label> totalCaption_, total_;
    QList<Ref<Label>> buttons_;
    QList<OrderButton::Action> actions_;
};
