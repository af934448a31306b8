#pragma once

#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "app/core/notify.h"
#include "demo/records/customers.h"
#include "orders/list/my_orders_view_controller.h"
#include "orders/order_detail_view_controller.h"
#include "platform/store/keychain.h"
#include "tests/support/heard.h"
#include "tests/support/shopper_test.h"
#include "tests/support/sight.h"
#include "toolkit/text/label.h"
#include "user/user_keys.h"

// The demo customer, logged in, with the orders that demo/README.md lists.
class OrdersTest : public ShopperTest {
protected:
    static constexpr auto received = "52010001";
    static constexpr auto onItsWay = "52010002";
    static constexpr auto unpaid = "52010003";
    static constexpr auto paid = "52010004";
    static constexpr auto cancelled = "52010006";
    static constexpr auto inInstalments = "52010008";

    static QString text(const QString& key) { return KQLanguage::get(key); }
    static QString customer(const QString& t) { return "/index.php?com=customer&t=" + t; }
    static int valueScore() {
        return Keychain::get(KeychainItem::service, KeychainItem::valueScore).value_or("").toInt();
    }

    void start(const StartOptions& options = {}) { startAsCustomer(options); }
    template <class F>
    void changeOrder(const QString& id, F change) {
        shop.withState<DemoCustomers>(
            [&](DemoCustomers& customers) { change(*customers.find(DemoCustomer::demoEmail)->orders.find(id)); });
    }

    // Taps, and waits for what slides or unfolds then.
    void tap(const Target& what) {
        app.tap(what);
        clock.advance(0.6);
    }
    void giveStars(int stars, const QString& identifier = "ServiceStars") {
        const Ref<View> row = app.find(identifier);
        app.waitForScreens();
        app.tapAt(row->convert(QPointF(stars * 25 - 15, 10)));
        clock.advance(0.3);
    }
    QString screenName() { return app.top()->className(); }

    // The value in the order page's row of that caption, or "-" without such a row.
    QString valueOf(const QString& key) {
        const Ref<View> value = app.find("Value-" + key);
        return value ? value->shownText() : "-";
    }
    // Every row of the totals from top to bottom, as "caption value".
    QStringList amountLines() {
        QStringList lines;
        QString before;
        for (const Ref<View>& view : app.find("Value-ORDER.GRAND.TOTAL")->superview()->subviews()) {
            if (view->identifier().startsWith("Value-")) lines.append(before + u' ' + view->shownText());
            before = view->shownText();
        }
        return lines;
    }
};
