#pragma once

#include "app/start/connect_controls.h"
#include "tests/support/platform_test.h"
#include "tests/support/test_app.h"

// For views, controls and screens that need no shop: `app.show(…)` puts them into a bare window.
class ViewTest : public PlatformTest {
protected:
    ViewTest() { connectControls(); }

    TestApp app;
};
