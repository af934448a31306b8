/*
 * Gives the tests of reviews a common base that looks up texts, opens screens on the root
 * navigation and taps, and that moves the test clock on by 1 afterwards so that what was started
 * can finish.
 */
#pragma once

#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "demo/records/customers.h"
#include "platform/store/keychain.h"
#include "tests/support/shopper_test.h"
#include "toolkit/lists/scroll_view.h"
#include "toolkit/screens/navigation_controller.h"
#include "toolkit/text/label.h"
#include "user/user_keys.h"

class ReviewsTest : public ShopperTest {
protected:
    static QString text(const QString& key) { return KQLanguage::get(key); }

    template <class Screen>
    Ref<Screen> open(const Ref<Screen>& screen) {
        IContext::getCtx()->rootNavController->push(screen, false);
        clock.advance(1);
        return screen;
    }

    void tapAndWait(const Target& what) {
        app.tap(what);
        clock.advance(1);
    }
};
