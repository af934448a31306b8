/*
 * Checks when the app offers an update and where the offer leads. Each test makes the shop answer
 * the store lookup with a version, runs the shared check manager and reads the screen, while the
 * app itself claims to be 5.3. Options such as the skip button are set on that shared manager
 * before the check.
 */
#include "app/net/ay_check_manager.h"
#include "platform/device/device.h"
#include "tests/support/app_test.h"

namespace {

class UpdateCheck : public AppTest {
protected:
    void SetUp() override {
        app.start({.device = [](Device& device) { device.appVersion = "5.3"; }, .settings = {{"kits.standIns", true}}});
    }

    // resultCount is separate from the record, so that a lookup can report no results while a
    // record is still in the list. The completion must have been called within half a second,
    // whatever the outcome.
    void check(const QString& storeVersion, int resultCount = 1) {
        const Json record = {{"version", storeVersion}, {"releaseNotes", "Faster lists"}, {"trackId", 77}};
        shop.reply("/lookup", {{"resultCount", resultCount}, {"results", Json::list({record})}});
        bool isCompleted = false;
        AYCheckManager::sharedCheckManager()->checkAppStoreVersionCompletion([&] { isCompleted = true; });
        clock.advance(0.5);
        EXPECT_TRUE(isCompleted);
    }
    void choose(const QString& button) {
        app.tap(button);
        clock.advance(1);
    }
};

TEST_F(UpdateCheck, OnlyAnotherVersionThatIsNotOlderIsOffered) {
    // Parts compare as numbers, so 5.10 is newer than 5.3. 5.3.0 is offered as well: it is not
    // older, and its text differs from 5.3.
    for (const QString version : {"5.3.1", "5.10", "5.3.0"}) {
        check(version);
        EXPECT_TRUE(app.sees("New version " + version));
        EXPECT_TRUE(app.sees("Faster lists"));
        app.keepPicture("update-offer");
        choose("Cancel");
    }

    // With a count of 0 the record for 6.0 must be ignored without any message, so the texts on
    // screen stay as they were.
    const QStringList before = app.texts();
    check("6.0", 0);
    EXPECT_EQ(app.texts(), before);

    for (const char* version : {"5.3", "5.2.9"}) {
        check(version);
        EXPECT_TRUE(app.sees("You have the latest version")) << version;
        EXPECT_FALSE(app.sees("Update"));
        // Gives the notice time to go before the next version is judged.
        clock.advance(3);
    }
}

TEST_F(UpdateCheck, ASkippedVersionStaysSilentUntilTheNextOne) {
    AYCheckManager::sharedCheckManager()->skipVersionTitle = "Skip";
    check("5.4");
    choose("Skip");
    // The skip belongs to the version: 5.4 stays silent when checked again, while 5.5 is offered.
    check("5.4");
    EXPECT_FALSE(app.sees("Update"));
    check("5.5");
    EXPECT_TRUE(app.sees("New version 5.5"));
}

TEST_F(UpdateCheck, UpdatingShowsTheStorePageOfTheAppUntilItIsClosed) {
    AYCheckManager::sharedCheckManager()->openAPPStoreInsideAPP = true;
    check("5.4");
    choose("Update");
    ASSERT_EQ(kits.asked("storePage.load").count(), 1);
    // 77 is the trackId of the record, which tells the store page which app to load.
    EXPECT_TRUE(kits.asked("storePage.load").first().serialize().contains("77"));
    EXPECT_TRUE(app.sees("App store"));
    choose("Close");
    EXPECT_FALSE(app.sees("App store"));
}

TEST_F(UpdateCheck, AnOldSystemOpensTheStoreItself) {
    // The page inside the app is asked for below, but on system 7.1 the store address is opened
    // outside it all the same.
    Device::current().systemVersion = "7.1";
    AYCheckManager::sharedCheckManager()->openAPPStoreInsideAPP = true;
    check("5.4");
    choose("Update");
    EXPECT_TRUE(kits.asked("otherApps.open").value(0)["address"].toText().startsWith("itms-apps://"));
}

}  // namespace
