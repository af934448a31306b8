/*
 * Fills a list cell from one order and carries out its buttons. setItemRow reads the order, lets
 * OrderRowLayout work out the positions and hands them to the methods for head, products, total
 * and buttons. Views for products and buttons are added when an order needs more than there are,
 * and hidden when it needs fewer. A tap looks up its action in actions_ at that moment, so a kept
 * button does what the present order offers.
 */
#include "orders/list/my_order_table_view_cell.h"

#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "app/core/notify.h"
#include "app/net/shop_change.h"
#include "orders/list/order_item_view.h"
#include "orders/list/order_row_layout.h"
#include "orders/order_actions.h"
#include "orders/order_detail_view_controller.h"
#include "toolkit/overlays/progress_overlay.h"
#include "toolkit/screens/navigation_controller.h"
#include "toolkit/text/label.h"
#include "toolkit/view/reading_direction.h"
#include "ui/base/alert_utils.h"
#include "ui/base/errands.h"
#include "ui/base/kelb_view_controller.h"
#include "ui/base/kq_ui_handler.h"
#include "ui/style/shop_look.h"
#include "user/session_renewal.h"

namespace {

constexpr QColor numberColor{0x3d, 0x46, 0x4a};

// The first test that holds decides: called off comes before shipped, and shipped before unpaid.
// An order that is none of these is blue.
QColor statusColor(const OrderRecord& order) {
    if (order.isCalledOff()) return Qt::red;
    return order.isShipped() ? QColor(0x6bdb33) : order.isUnpaid() ? ShopLook::accent : QColor(0x007aff);
}

// It runs to its end, whatever becomes of the row.
void applyFund(const Json& params) {
    // The handlers below hold their own copies of the id and the HUD and nothing of the cell,
    // which may show another order when the reply comes. After a success the orderChanged
    // notification makes the order table fetch this order again.
    const QString orderId = params.safeString("orders_id");
    KQCloud::changeByGet(OrderActions::refundPath, params,
                         {.done =
                              [orderId](const Json& reply) {
                                  AlertUtils::ok(reply.msg());
                                  Notifications::post(Notify::orderChanged, orderId);
                              },
                          .refused = tellRefusal,
                          .unknown = [orderId] { OrderActions::tellInDoubt(orderId); },
                          .always = [hud = KQUIHandler::showHUD()] { hud->hide(); },
                          .onceFor = orderId});
}

}  // namespace

MyOrderTableViewCell::MyOrderTableViewCell(QRectF frame) : Cell(frame) {
    setSelectionStyle(SelectionStyle::None);
    // Three is the most that showHead fills: parent number, order number and status.
    for (int line = 0; line < 3; ++line)
        head_.append({content()->addLabel({}, "12,#757575"), content()->addLabel({}, "12")});
    headRule_ = content()->addLine(0);
    totalCaption_ = content()->addLabel({}, "14,#3D464A");
    total_ = content()->addLabel({}, "12,#accent");
    total_->setIdentifier("OrderRowTotal");
    band_ = content()->addGrayBand(0);
}

MyOrderTableViewCell::~MyOrderTableViewCell() = default;

// order_ is set first because the methods below read it. showsStatus and the width must be those
// the table used for the row's height, or the content would not fit the row.
void MyOrderTableViewCell::setItemRow(const Json& row, bool showsStatus) {
    order_ = OrderRecord::ofRow(row);
    const OrderRowLayout layout(row, showsStatus, width());
    showHead(row, layout.showsParent, showsStatus);
    headRule_->setBottom(layout.itemsTop);
    showItems(layout.itemsTop);
    showTotalAndButtons(layout);
    band_->setY(layout.bandTop);
}

void MyOrderTableViewCell::showHead(const Json& row, bool showsParent, bool showsStatus) {
    int line = 0;
    if (showsParent) showHeadLine(line++, "ORDERS.PARENT.NO", row.safeString("orderParentId"), numberColor);
    showHeadLine(line++, showsParent ? "LABEL.SUB.ORDER.NO" : "ORDER.NO", row.safeString("orders_id"), numberColor);
    if (showsStatus)
        showHeadLine(line++, "LABEL.ORDERS.STATUS", row.safeString("orders_status_name"), statusColor(order_));
    // line is now the number of head lines in use. With neither parent nor status it is 1, and the
    // lines at 1 and 2, perhaps filled by an earlier order, are hidden.
    for (int index = 0; index < head_.size(); ++index) {
        head_[index].caption->setHidden(index >= line);
        head_[index].value->setHidden(index >= line);
    }
}

void MyOrderTableViewCell::showHeadLine(int index, const QString& key, const QString& value, QColor color) {
    const HeadLine& line = head_[index];
    line.caption->setText(KQLanguage::getColon(key));
    line.value->setText(value);
    line.value->setColor(color);
    // The caption's text has to be set before this, as its width is measured here. The value
    // starts 10 after the caption and ends 10 before the edge. The line at index 2 stands at 4 + 2
    // * 22.5 = 49.
    const QRectF caption(10, 4 + index * OrderRowLayout::headLineHeight, line.caption->currentTextWidth(), 20);
    placeInReadingDirection(*line.caption, caption);
    placeInReadingDirection(*line.value, {caption.right() + 10, caption.y(), width() - caption.right() - 20, 20});
}

void MyOrderTableViewCell::showItems(double top) {
    constexpr double itemHeight = OrderRowLayout::itemHeight;
    const QList<OrderItem> items = order_.items();
    // After an order with three products, one with a single product keeps the three views and
    // hides two of them.
    while (items_.size() < items.size())
        items_.append(content()->addSubview(make<OrderItemView>(QRectF(0, 0, width(), itemHeight))));
    for (int index = 0; index < items_.size(); ++index) {
        items_[index]->setHidden(index >= items.size());
        if (index >= items.size()) continue;
        items_[index]->setY(top + index * itemHeight);
        items_[index]->show(items[index]);
    }
}

void MyOrderTableViewCell::showTotalAndButtons(const OrderRowLayout& layout) {
    totalCaption_->setText(KQLanguage::getColon("TOTAL"));
    placeInReadingDirection(*totalCaption_, layout.totalCaption);
    total_->setText(order_.total());
    placeInReadingDirection(*total_, layout.total);

    // Rebuilt for each order, with the same index as buttons_. An index beyond its end gives None
    // in the tap handler, which does nothing.
    actions_.clear();
    for (const auto& [button, frame] : layout.buttons) {
        const qsizetype index = actions_.size();
        // Holds only when this order has more buttons than the cell has had before. The tap
        // handler is thus connected once per label and captures the index, not the action, which
        // changes with the order.
        if (index == buttons_.size()) {
            buttons_.append(content()->addSubview(make<Label>()));
            buttons_.last()->onTap(this, [this, index] { run(actions_.value(index, OrderButton::Action::None)); });
        }
        actions_.append(button.action);
        button.showOn(*buttons_[index]);
        placeInReadingDirection(*buttons_[index], frame);
    }
    for (int index = 0; index < buttons_.size(); ++index) buttons_[index]->setHidden(index >= actions_.size());
}

void MyOrderTableViewCell::run(OrderButton::Action action) {
    // While the list waits for a login, a tap on whichever button offers the login in place of the
    // action.
    if (const auto list = controller().as<KelbViewController>(); list && list->awaitsLogin())
        return SessionRenewal::offerLogin();
    using enum OrderButton::Action;
    switch (action) {
        case Pay: return doPay();
        case Refund: return doRefund();
        case Track: return OrderActions::doTrack(order_);
        case ConfirmDelivery: return OrderActions::doConfirmDelivery(order_);
        case Remove:
        case None: return;
    }
}

void MyOrderTableViewCell::doPay() {
    // The payment is started by the detail page, so that is pushed first, without animation. It
    // has a navigation controller only if the push took it; otherwise no payment is started on a
    // page that nobody sees.
    const auto page = make<OrderDetailViewController>(order_);
    IContext::getCtx()->rootNavController->push(page, false);
    if (page->navigationController()) page->doPay();
}

void MyOrderTableViewCell::doRefund() {
    OrderActions::doRefund(order_, nullptr, &applyFund);
}
