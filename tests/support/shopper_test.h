#pragma once

#include "tests/support/app_test.h"

class DemoWishes;

// The whole app as the demo shop's customer uses it, and what the shop knows of her afterwards.
class ShopperTest : public AppTest {
protected:
    // The next start logs in by itself.
    static void storeLogin();
    void startAsCustomer(const StartOptions& options = {});
    // In the running app: without any screen, or on the login screen that is open.
    void logIn();
    void logInOnScreen();

    // Its first choice of options. Without a warehouse the shop takes its usual one.
    void addToCart(const QString& productId, int quantity = 1, const QString& warehouse = {});
    void changeWishes(const std::function<void(DemoWishes&)>& change);

    // "METHOD AMOUNT" of each, in order.
    QStringList charges();
    QStringList pagesAsked(const QString& path);
};
