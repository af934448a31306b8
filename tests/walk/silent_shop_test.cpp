// The shop no longer answers. She can leave every screen all the same, also while what she has tapped there waits.

#include "app/core/i_context.h"
#include "tests/walk/customer_test.h"
#include "tests/walk/every_screen.h"
#include "toolkit/screens/navigation_controller.h"
#include "ui/base/kq_ui_handler.h"

namespace {

// The one below all others, and one that is only ever presented.
const QStringList hasNoWayBack{"HomeViewController", "BrazilPayViewController"};

class SilentShop : public CustomerTest {
protected:
    Target wayBack() {
        for (const char* name : {"DetailBackPrevBtn", "TopCloseBtn"})
            if (app.find(name)) return name;
        return app.find("WebPrev") ? Target(text("CLOSE")) : Target("TopBackBtn");
    }
};

TEST_F(SilentShop, EveryScreenThatWaitsCanBeLeft) {
    startAsCustomer({.userDefaults = {{UserKey::language, "ar-AR"}}});
    clock.advance(patience);
    for (const char* path : {"/index.php*", "/cdn.html*"}) shop.hold(path);
    const Ref<NavigationController> stack = IContext::getCtx()->rootNavController;
    for (const Screen& screen : screens()) {
        if (hasNoWayBack.contains(screen.name)) continue;
        SCOPED_TRACE(qPrintable(screen.name));
        stack->push(screen.open(), false);
        clock.advance(patience);
        KQUIHandler::showHUD();
        app.tap(wayBack());
        app.waitForScreens();
        EXPECT_EQ(stack->screens().size(), 1);
        stack->popToRoot(false);
        clock.advance(patience);
    }
}

}  // namespace
