#pragma once

#include "app/core/i_context.h"
#include "demo/records/ledger.h"
#include "tests/checkout/checkout_test.h"
#include "tests/support/logged_events.h"
#include "toolkit/screens/navigation_controller.h"

// The kits show their stand-in screens, as they do in the demo.
class PaymentTest : public CheckoutTest {
public:
    using CheckoutTest::app;
    using CheckoutTest::clock;
    using CheckoutTest::kits;
    using CheckoutTest::shop;
    using CheckoutTest::text;

    // On a provider's page.
    void press(const QString& button) {
        app.waitForScreens();
        app.web().tap("#" + button);
    }
    // She is asked unless the page has told the end.
    void leaveWebPage() {
        app.tap("TopBackBtn");
        if (app.sees(text("YES"))) app.tap(text("YES"));
        app.waitForScreens();
    }

protected:
    static StartOptions paying(const QString& currency) {
        return {.userDefaults = {{UserKey::currency, currency}}, .settings = {{"kits.standIns", true}}};
    }
    static Ref<NavigationController> stack() { return IContext::getCtx()->rootNavController; }
    // As a logout does, without a question.
    static void closeAllScreens() { stack()->setScreens({stack()->screens().first()}); }
};
