/*
 * Works out from an order's record which buttons it offers, and how they look. The rows of a fixed
 * table that apply become the list, so the table's order is the order on screen, and the order
 * page puts the removal in front.
 */
#include "orders/order_button.h"

#include "app/core/kq_language.h"
#include "app/util/text_util.h"
#include "toolkit/text/label.h"
#include "ui/style/shop_look.h"

namespace {

constexpr double fontSize = 12;

}  // namespace

QList<OrderButton> OrderButton::allOf(const OrderRecord& order) {
    const bool mayAskRefund = !order.refundCauses().isNothing();
    // A shipped order with a tracking address, a delivery id and no receive date gets Track and
    // then ConfirmDelivery; once the date is there, ConfirmDelivery goes.
    const bool isOnItsWay = order.isShipped() && !order.deliveryOrderId().isEmpty() && order.receiveDate().isEmpty();
    const std::pair<bool, OrderButton> table[] = {
        {order.mayRepay(), {Action::Pay, KQLanguage::get("PAY"), ShopLook::accent}},
        {mayAskRefund, {Action::Refund, KQLanguage::get("APPLY.REFUND"), ShopLook::accent}},
        {!mayAskRefund && TextUtil::isNotEmpty(order.refundState()), {Action::None, order.refundState(), 0x3bc6a5}},
        {order.isShipped() && !order.trackUrl().isEmpty(), {Action::Track, KQLanguage::get("TRACK"), 0x1d91ef}},
        {isOnItsWay, {Action::ConfirmDelivery, KQLanguage::get("CONFIRM.DELIVERY"), ShopLook::accent}}};

    QList<OrderButton> buttons;
    for (const auto& [isGiven, button] : table)
        if (isGiven) buttons.append(button);
    return buttons;
}

QList<OrderButton> OrderButton::allOfPage(const OrderRecord& order) {
    QList<OrderButton> buttons = allOf(order);
    if (!order.isRunning()) buttons.prepend({Action::Remove, KQLanguage::get("REMOVE"), ShopLook::soft});
    return buttons;
}

// A long title takes two lines.
double OrderButton::width() const {
    // Measured with the font that showOn sets; a text 64 wide makes a button of 84.
    return textSize(title, Font(fontSize), {150, height}).width() + 20;
}

void OrderButton::showOn(Label& label) const {
    label.setFont(Font(fontSize));
    label.setColor(color);
    label.setAlignment(Alignment::Center);
    label.setLines(2);
    label.border(1, color, 4);
    label.setText(title);
}
