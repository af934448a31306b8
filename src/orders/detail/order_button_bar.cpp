/*
 * Lays the order's buttons out from right to left on a strip that is at least as wide as the bar,
 * and puts the strip into a scroller. Each tap passes the button's action to the one callback.
 */
#include "orders/detail/order_button_bar.h"

#include "toolkit/lists/scroll_view.h"
#include "toolkit/text/label.h"

OrderButtonBar::OrderButtonBar(QRectF frame, const OrderRecord& order, const Callback<void(OrderButton::Action)>& onTap)
    : View(frame) {
    constexpr double gap = OrderButton::gap;
    const QList<OrderButton> buttons = OrderButton::allOfPage(order);
    double needed = gap;
    for (const OrderButton& button : buttons) needed += button.width() + gap;

    const auto scroller = addSubview(make<ScrollView>(bounds()));
    scroller->setIdentifier("OrderButtons");
    scroller->setIndicators(false);
    const auto strip = scroller->addSubview(make<View>(QRectF(0, 0, std::max(width(), needed), height())));
    double right = strip->width() - gap;
    for (const OrderButton& button : buttons) {
        const QRectF place(right - button.width(), gap, button.width(), OrderButton::height);
        const auto label = strip->addSubview(make<Label>(place));
        button.showOn(*label);
        label->onTap([onTap, action = button.action] { onTap(action); });
        right = place.x() - gap;
    }
    strip->rtlChilds();
    scroller->setContentSize(strip->size());
    // Starts at the right end, where the first button is. A strip of 420 in a bar of 320 starts at
    // 100; one that fits starts at 0.
    scroller->setContentOffset({isRTL() ? 0 : strip->width() - width(), 0});
    addLineUp();
}
