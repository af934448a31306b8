/*
 * Lets tests of the account screens act as the demo customer, in a chosen language, and work the
 * screens by their class names. Tapping, going back and swiping a row away each move the test's
 * clock on, so the next step meets a screen that has had time to react.
 */
#pragma once

#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "demo/records/customers.h"
#include "platform/store/keychain.h"
#include "tests/support/shopper_test.h"
#include "toolkit/screens/navigation_controller.h"
#include "toolkit/screens/screen_registry.h"
#include "user/kq_user.h"
#include "user/user_keys.h"

// The app with the demo customer logged in.
class AccountTest : public ShopperTest {
protected:
    static QString text(const QString& key) { return KQLanguage::get(key); }
    static QString customer(const QString& call) { return "/index.php?com=customer&t=" + call; }
    static KQUser& user() { return *IContext::getCtx()->user; }

    void startAsMia(const QString& language = "en-GB") {
        startAsCustomer({.userDefaults = {{UserKey::language, language}}});
    }
    void open(const QString& screen) {
        IContext::getCtx()->rootNavController->push(makeScreen(screen));
        app.waitForScreens();
    }
    void tap(const Target& what) {
        app.tap(what);
        clock.advance(1);
    }
    void back() { tap("TopBackBtn"); }
    void swipeAway(const Target& row) {
        app.drag(row, {-120, 0});
        clock.advance(1);
        tap(text("DELETE"));
    }
    QString screenName() { return app.top()->className(); }
    // The texts of the row in which that one stands.
    QStringList rowOf(const QString& title) {
        QStringList texts;
        // Takes every view beside the title, in the order they were added, so a test can compare
        // the whole row or look for one text.
        for (const Ref<View>& view : app.find(title)->superview()->subviews()) texts.append(view->shownText());
        return texts;
    }
};
