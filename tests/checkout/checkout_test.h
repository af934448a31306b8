#pragma once

#include "app/core/kq_language.h"
#include "app/net/kq_cloud.h"
#include "checkout/page/place_order_view_controller.h"
#include "demo/records/addresses.h"
#include "demo/records/customers.h"
#include "platform/store/keychain.h"
#include "tests/support/shopper_test.h"
#include "user/user_keys.h"

// Brings the demo customer or a guest with a filled cart to the place-order page. Both have the same two things in it.
class CheckoutTest : public ShopperTest {
protected:
    static QString text(const QString& key) { return KQLanguage::get(key); }
    static QString shopcart(const QString& t) { return "/index.php?com=shopcart&t=" + t; }

    void startAsGuest(const StartOptions& options = {}) {
        app.start(options);
        for (const char* productId : {"1004", "1005"}) addToCart(productId);
    }
    // One of DemoAddressBook's ids.
    void shipTo(const QString& addressId) {
        ASSERT_TRUE(KQCloud::get(shopcart("selectCartAddress"), Json{{"addr_id", addressId}}).isOK());
    }
    // As the cart's CHECKOUT does; `changes` are laid over the shop's first record.
    void openPage(const Json& changes = Json::dict()) {
        page = app.open<PlaceOrderViewController>(KQCloud::get(shopcart("getCartResult")).result().merge(changes));
    }

    void checkOutAsCustomer(const QString& addressId = DemoAddressBook::inUnitedStates,
                            const QString& currency = "USD") {
        startAsCustomer({.userDefaults = {{UserKey::currency, currency}}});
        shipTo(addressId);
        openPage();
    }
    void checkOutAsGuest(const QString& currency = "USD") {
        startAsGuest({.userDefaults = {{UserKey::currency, currency}}});
        openPage();
    }

    void choose(const QString& method) { app.tap("Pay-" + method); }
    void placeOrder() { app.tap("PlaceOrder"); }
    // What the bottom bar says.
    QString shownTotal() { return app.find("PlaceOrderTotal")->shownText(); }

    Weak<PlaceOrderViewController> page;
};
