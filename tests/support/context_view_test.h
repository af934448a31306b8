#pragma once

#include "tests/support/context_test.h"
#include "tests/support/test_app.h"
#include "ui/drawer/rtl_helper.h"

// For the shop's own views, which need the context but no screens: `app.show(…)` puts them into a bare window.
class ContextViewTest : public ContextTest {
protected:
    // A new run whose views also take the writing direction of that language.
    void restartIn(const QString& language) {
        restart(language);
        RTLHelper::initRTL();
    }

    TestApp app;
};
