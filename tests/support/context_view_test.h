#pragma once

#include "tests/support/context_test.h"
#include "tests/support/test_app.h"

// For the shop's own views, which need the context but no screens: `app.show(…)` puts them into a bare window.
class ContextViewTest : public ContextTest {
protected:
    TestApp app;
};
