/*
 * Acts as the demo shop's customer, either through the app's screens or directly through its user
 * and network code, and reads the results from the shop's own records. The customer's mail address
 * also serves as the key to her wishes in the shop.
 */
#include "tests/support/shopper_test.h"

#include "app/core/i_context.h"
#include "app/net/kq_cloud.h"
#include "demo/records/catalog.h"
#include "demo/records/customers.h"
#include "demo/records/ledger.h"
#include "platform/store/keychain.h"
#include "user/kq_user.h"
#include "user/user_handler.h"
#include "user/user_keys.h"

void ShopperTest::storeLogin() {
    Keychain::set(KeychainItem::service, KeychainItem::mail, DemoCustomer::demoEmail);
    Keychain::set(KeychainItem::service, KeychainItem::password, DemoCustomer::demoPassword);
}

void ShopperTest::startAsCustomer(const StartOptions& options) {
    // Has to be stored before the start for the app to find it there.
    storeLogin();
    app.start(options);
}

void ShopperTest::logIn() {
    KQUser& user = *IContext::getCtx()->user;
    user.usermail = DemoCustomer::demoEmail;
    user.userPwd = DemoCustomer::demoPassword;
    // No login is passed along, so the user's fields are filled first. settle() then waits for the
    // answer before the result is checked.
    UserHandler::autoLogin(false);
    app.settle();
    ASSERT_TRUE(user.isLogined);
}

void ShopperTest::logInOnScreen() {
    app.type("LoginMail", DemoCustomer::demoEmail);
    app.type("LoginPass", DemoCustomer::demoPassword);
    app.tap("LoginSubmit");
    clock.advance(3);
}

void ShopperTest::addToCart(const QString& productId, int quantity, const QString& warehouse) {
    Json params = {{"pid", productId}, {"qty", quantity}};
    if (!warehouse.isEmpty()) params.set("warehouse", warehouse);
    // The callback adds the option to params in the terms the shop's catalogue uses; the request
    // below sends it. The product has to exist and to have at least one choice.
    shop.withState<DemoCatalog>([&](DemoCatalog& catalog) {
        const DemoProduct& product = *catalog.find(productId);
        params.set("opt_value", product.cartFormat(product.choices().first()));
    });
    // A cart_id of 0 fails the test here, rather than later at an unexpectedly empty cart.
    ASSERT_NE(KQCloud::get("/index.php?com=ajax&t=addToCart", params)["cart_id"].toInt(), 0);
}

void ShopperTest::changeWishes(const std::function<void(DemoWishes&)>& change) {
    shop.withState<DemoCustomers>([&](DemoCustomers& all) { change(all.find(DemoCustomer::demoEmail)->wishes); });
}

QStringList ShopperTest::charges() {
    QStringList lines;
    shop.withState<DemoLedger>([&](DemoLedger& ledger) {
        for (const DemoCharge& charge : ledger.charges) lines.append(charge.payCode + u' ' + charge.amount);
    });
    return lines;
}

QStringList ShopperTest::pagesAsked(const QString& path) {
    QStringList pages;
    // One entry for each request, in the order the shop returns them, so repeated pages stay
    // visible.
    for (const DemoRequest& request : shop.requests(path)) pages.append(request.param("page"));
    return pages;
}
