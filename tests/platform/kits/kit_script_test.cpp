#include "platform/core/per_app.h"
#include "platform/kits/kit.h"
#include "platform/kits/stand_in.h"
#include "platform/store/settings.h"
#include "tests/support/platform_test.h"
#include "tests/support/test_kits.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

class KitScripts : public PlatformTest {
protected:
    // Values are noted as JSON, so the number 1 reads 1 while a text keeps its quotes.
    KitCompletion listener() {
        return [this](const KitAnswer& answer) {
            heard.append(answer.isDone()        ? answer.value.serialize()
                         : answer.isCancelled() ? "cancelled"
                                                : answer.error);
        };
    }

    void ask(const QString& call, int times = 1) {
        for (int i = 0; i < times; ++i) Kit::ask(call, {}, listener());
        settle();
    }

    TestKits kits;
    QStringList heard;
};

class StandIns : public KitScripts {
protected:
    struct Page : Counted {
        explicit Page(const Ref<StandIn>& standIn) : standIn(standIn) {}
        Ref<StandIn> standIn;
    };

    StandIns() {
        // Presenting and dismissing just set and clear a reference, so a test sees from it whether
        // a screen is up.
        StandIn::setScreens({
            .make = [](const Ref<StandIn>& standIn) -> Ref<Counted> { return make<Page>(standIn); },
            .present = [this](const Ref<Counted>& screen, const Ref<Counted>&) { shown = screen.as<Page>(); },
            .dismiss = [this] { shown = nullptr; },
        });
    }

    Ref<Page> shown;
};

}  // namespace

TEST_F(KitScripts, AnswersAreUsedOnceInOrderAndOnlyByTheirCall) {
    // The lasting answer is a fallback: although set first, it comes after the three single ones
    // are used up, for the fourth and fifth call.
    kits.always("a.call", 9);
    kits.answer("a.call", 1);
    kits.cancel("a.call");
    kits.fail("a.call", "broken");
    ask("a.other");
    ask("a.call", 5);
    EXPECT_THAT(heard, ElementsAre(Kit::notConfigured().error, "1", "cancelled", "broken", "9", "9"));
}

TEST_F(KitScripts, AnAnswerAtHandStillComesInALaterTurn) {
    kits.answer("a.call", 1);
    Kit::ask("a.call", {{"page", 2}}, listener());
    EXPECT_THAT(heard, IsEmpty());
    // The call is recorded at once, with what it was given, before its answer arrives.
    EXPECT_THAT(kits.asked("a.call"), ElementsAre(Json{{"page", 2}}));
    settle();
    EXPECT_THAT(heard, ElementsAre("1"));
}

TEST_F(KitScripts, AHeldCallIsOvertakenAndTakesItsAnswerAtTheRelease) {
    // The first call is held and takes no answer, so the second gets the 1. The held one takes the
    // 2 that is there at its release, and the second release finds nothing to do.
    kits.hold("a.call");
    kits.answer("a.call", 1);
    ask("a.call", 2);
    EXPECT_THAT(heard, ElementsAre("1"));

    kits.answer("a.call", 2);
    kits.release("a.call");
    kits.release("a.call");
    settle();
    EXPECT_THAT(heard, ElementsAre("1", "2"));
}

TEST_F(KitScripts, ScriptsAndHeldCallsEndWithTheRun) {
    kits.always("a.call", 1);
    kits.hold("a.call");
    ask("a.call");
    closeApp();
    // The held call ended with the run, so nothing is heard from it; the one entry below comes
    // from the new call.
    kits.release("a.call");
    ask("a.call");
    EXPECT_THAT(heard, ElementsAre(Kit::notConfigured().error));
}

TEST_F(StandIns, NothingStandsInUntilTheSettingIsOn) {
    StandIn::ask("facebook.logIn", {}, listener());
    ask("card.deviceData");
    EXPECT_FALSE(shown);
    EXPECT_THAT(heard, ElementsAre(Kit::notConfigured().error, Kit::notConfigured().error));
}

TEST_F(StandIns, TheFirstChoiceCountsAndTakesTheScreenAway) {
    Settings::set("kits.standIns", true);
    StandIn::ask("vk.authorize", {{"scope", "email"}}, listener());
    settle();
    ASSERT_TRUE(shown);
    const Ref<StandIn> standIn = shown->standIn;
    EXPECT_EQ(standIn->given["scope"], "email");

    standIn->didAppear();
    // The first choice settles the answer; the second choice and the leaving must add nothing.
    standIn->choose(1);
    standIn->choose(0);
    standIn->didLeave();
    settle();
    EXPECT_FALSE(shown);
    EXPECT_THAT(heard, ElementsAre(R"({"captcha":true})"));
}

TEST_F(StandIns, AScreenThatWasLeftCancelsAndIsNotDismissedAgain) {
    Settings::set("kits.standIns", true);
    StandIn::ask("facebook.logIn", {}, listener());
    shown->standIn->didLeave();
    settle();
    // Still set because dismiss was not called: a screen that left by itself must not be taken
    // away again.
    EXPECT_TRUE(shown);
    EXPECT_THAT(heard, ElementsAre("cancelled"));
}

TEST_F(StandIns, AScriptGoesBeforeTheStandIn) {
    Settings::set("kits.standIns", true);
    kits.fail("facebook.logIn", "broken");
    kits.answer("card.deviceData", 1);
    StandIn::ask("facebook.logIn", {}, listener());
    ask("card.deviceData", 2);
    EXPECT_FALSE(shown);
    EXPECT_THAT(heard, ElementsAre("broken", "1", R"("demo-device-data")"));
}
