/*
 * Puts a ListStickBar on a bare list screen and checks that its top button calls the screen's
 * backToTop, that the tap is reported, and that Arabic reverses the slots.
 */
#include "ui/base/list_stick_bar.h"

#include "tests/support/app_test.h"
#include "ui/base/kelb_view_controller.h"
#include "user/user_keys.h"

namespace {

struct LongList : KelbViewController {
    void backToTop() override { ++timesBackToTop; }

    int timesBackToTop = 0;
};

using StickBar = AppTest;

TEST_F(StickBar, TheTopButtonReachesItsScreenAndIsReported) {
    const auto screen = app.open<LongList>();
    const auto bar = make<ListStickBar>(screen, QStringList{"2", "9", "3"}, "Best_Sellers");
    EXPECT_EQ(app.find("StickBarTop")->x(), 100);

    app.tap("StickBarTop");
    EXPECT_EQ(screen->timesBackToTop, 1);
    // The bar's third argument names the list in the report, in front of the button's own event.
    EXPECT_TRUE(kits.asked("facebook.logEvent").last().serialize().contains("Best_Sellers StickBar_Top"));
    EXPECT_GT(app.find("StickBarTop")->background().alpha(), 0);
    clock.advance(1.3);
    EXPECT_EQ(app.find("StickBarTop")->background().alpha(), 0);

    bar->clearSelf();
    EXPECT_FALSE(app.find("StickBarTop"));
}

TEST_F(StickBar, ArabicHasTheSlotsInMirroredOrder) {
    app.start({.userDefaults = {{UserKey::language, "ar-AR"}}});
    const auto bar = make<ListStickBar>(app.open<LongList>(), QStringList{"2", "4", "3"}, "Home");
    app.keepPicture("stick-bar-ar");
    // Without Arabic the other test finds this button at 100, so the two ends have changed places.
    EXPECT_EQ(app.find("StickBarTop")->x(), 0);
    EXPECT_EQ(app.find("StickBarSearch")->x(), 100);
}

}  // namespace
