#pragma once

#include "app/start/connect_controls.h"
#include "tests/support/platform_test.h"
#include "tests/support/test_app.h"
#include "tests/support/test_kits.h"
#include "tests/support/test_shop.h"

// The whole app against a fresh demo shop. It starts with `app.start()` or `app.open<Screen>()`.
class AppTest : public PlatformTest {
protected:
    AppTest() { connectControls(); }

    TestShop shop;
    TestKits kits;
    TestApp app;
};
