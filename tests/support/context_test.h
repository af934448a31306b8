#pragma once

#include "app/core/i_context.h"
#include "tests/support/platform_test.h"
#include "tests/support/test_shop.h"

// For tests that need the app's context and the shop, but no screens. The context stands, in English, when the test
// begins. A fixture that wants to prepare the device or the stores first overrides SetUp() and calls start() itself.
class ContextTest : public PlatformTest {
protected:
    void SetUp() override { start("en-GB"); }

    // Creates and restores the context as the start-up does. A language key ("ar-AR") counts as the customer's choice.
    void start(const QString& language = {});
    // A new run on the same folders and secrets.
    void restart(const QString& language = {});

    static IContext* ctx() { return IContext::getCtx(); }
    // The texts handed to the crash-reporting service, in order.
    static QStringList breadcrumbs();

    TestShop shop;
};
