/*
 * Checks that restarting the app puts the home screen back on top of whatever was open, while a
 * stored default keeps its value.
 */
#include "platform/store/user_defaults.h"
#include "tests/support/app_test.h"
#include "ui/view/pending_screen.h"

namespace {

using StartApp = AppTest;

TEST_F(StartApp, ARestartOpensTheHomeScreenAgainAndKeepsWhatWasStored) {
    app.start({.userDefaults = {{"visits", 3}}});
    app.open<PendingScreen>("GiftCardViewController");
    EXPECT_TRUE(app.sees("Gift Card"));
    app.restart();
    EXPECT_EQ(app.top()->className(), "HomeViewController");
    EXPECT_EQ(UserDefaults::get("visits").toInt(), 3);
}

}  // namespace
