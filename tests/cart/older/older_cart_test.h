/*
 * Starts the app as the demo customer or as a guest, opens the one-page cart and reads back what
 * came of it. The results come from three places: the shop's own answer for the group, the texts
 * on the screen, and the charges in the demo ledger. The page is held weakly and set by open(), so
 * a test has to open it before it asks what the page holds.
 */
#pragma once

#include "cart/older/shop_cart_new_view_controller.h"
#include "demo/records/ledger.h"
#include "tests/checkout/checkout_test.h"
#include "tests/support/view_search.h"
#include "toolkit/text/label.h"
#include "toolkit/text/text_field.h"

// The one-page cart of the demo customer or of a guest. Both have the same two things in it.
class OlderCartTest : public CheckoutTest {
protected:
    void open() {
        cart = app.open<ShopCartNewViewController>();
        clock.advance(1);
    }
    void openAsCustomer(const QString& addressId = DemoAddressBook::inUnitedStates, const QString& currency = "USD") {
        startAsCustomer({.userDefaults = {{UserKey::currency, currency}}});
        shipTo(addressId);
        open();
    }
    void openAsGuest() {
        startAsGuest();
        open();
    }
    // From now on the shop's group has these changes.
    void alterGroup(const Json& changes) {
        // Comes before group() is read, so that a second call merges its changes into the shop's
        // own answer and not into the reply left by the first.
        shop.recover(groupPath);
        shop.reply(groupPath, success(group().merge(changes)));
    }

    // Also waits for overlays and folds.
    void tap(const Target& what) {
        app.tap(what);
        clock.advance(0.5);
    }
    void pay(const QString& row) {
        tap("PaymentCheckout");
        tap("Pay-" + row);
    }

    Json group() { return KQCloud::get(groupPath).result(); }
    Json line(int index) { return group()["cart_items"].at(0)["products"].at(index); }
    QString lineId(int index) { return line(index).safeString("cart_id"); }
    QString barAmount() { return app.find("PaymentAmount")->shownText(); }
    QString typed(const QString& field) { return app.find<TextInput>(field)->text(); }
    bool holds(const QString& text) { return textsIn(cart->view()).contains(text); }
    // The second text in the total's view; with fewer than two texts, value() gives an empty
    // string.
    QString amount(const QString& nameKey) { return textsIn(app.find("Total-" + nameKey)).value(1); }
    QStringList charges() {
        QStringList amounts;
        shop.withState<DemoLedger>([&](DemoLedger& ledger) {
            for (const DemoCharge& charge : ledger.charges) amounts.append(charge.amount);
        });
        return amounts;
    }

    const QString groupPath = shopcart("getGroupResult");
    Weak<ShopCartNewViewController> cart;
};
