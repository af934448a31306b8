/*
 * Tests speaking a search: holding the button records, letting go has the recording recognised,
 * and the recognised text is searched after a short delay. Answers of the recogniser are queued
 * through kits before the finger lifts, and sound is fed in as samples. app.longPress() covers a
 * whole press, while finger() sends single touch steps for tests that act or wait in between.
 */
#include <QFile>

#include "demo/reply.h"
#include "platform/device/sound_recorder.h"
#include "platform/store/settings.h"
#include "search/voice/mp3_recorder.h"
#include "tests/search/search_test.h"
#include "toolkit/touch/touch.h"

namespace {

constexpr auto button = "Search.speak";

class VoiceSearch : public SearchTest {
protected:
    void open(const QString& language = "en-GB") {
        // The words are set before the app starts, so that they are ready when the overlay asks
        // for them.
        shop.reply("/index.php?com=search&t=getHotkeywords", success(Json::list({"w1", "w2", "w3", "mug", "w5"})));
        start(language);
        openOverlay();
    }

    // The driver's gestures end by themselves; this finger stays down between the steps.
    void finger(void (View::*step)(const Touch&), double above = 0) {
        const Ref<View> target = app.find(button);
        Touch touch;
        // Screen y grows downwards, so subtracting moves the finger up from the middle of the
        // button.
        touch.point = toScreen(target->bounds().center(), target) - QPointF(0, above);
        (target.get()->*step)(touch);
        app.settle();
    }
};

TEST_F(VoiceSearch, ARecognisedTextShowsAndIsThenSearchedAsAPlainKeyword) {
    open("jp-JP");
    kits.answer("speech.recognizer", true);
    // The second text is shown and searched. Typed, "id1001" could open a product; spoken, it must
    // stay a plain keyword.
    kits.answer("speech.recognize", Json::list({"id10", "id1001"}));
    app.longPress(button, 1.5);
    EXPECT_EQ(kits.asked("speech.recognizer").value(0)["locale"], "ja-JP");
    EXPECT_FALSE(app.find("SpeakHUD.level"));
    // The overlay is still open after 1.9 seconds and has searched after 2.1, leaving about two
    // seconds to stop a misheard text.
    clock.advance(1.9);
    EXPECT_TRUE(app.sees("id1001"));
    EXPECT_TRUE(overlay()->isSearchActive());
    clock.advance(0.2);
    EXPECT_EQ(listedKeyword(), "id1001");
}

TEST_F(VoiceSearch, CancellingTheOverlayStopsAMisheardSearch) {
    open();
    kits.answer("speech.recognizer", true);
    kits.answer("speech.recognize", Json::list({"mud"}));
    app.longPress(button, 1.5);
    EXPECT_TRUE(app.sees("mud"));
    app.tap("Search.cancel");
    overlay()->show();
    EXPECT_FALSE(app.sees("mud"));
    // Three seconds exceed that delay, so a search that was not called off would have opened a
    // second screen.
    clock.advance(3);
    EXPECT_EQ(stack()->screens().size(), 1);
}

TEST_F(VoiceSearch, SpeakingAgainStopsAMisheardSearch) {
    open();
    kits.always("speech.recognizer", KitAnswer::done());
    kits.answer("speech.recognize", Json::list({"mud"}));
    app.longPress(button, 1.5);
    app.tap("mud");
    finger(&View::touchesBegan);
    // The finger is down for longer than the delay of the first result, which must therefore have
    // been cancelled by the new touch.
    clock.advance(2.5);
    EXPECT_TRUE(overlay()->isSearchActive());
    kits.answer("speech.recognize", Json::list({"mug"}));
    finger(&View::touchesEnded);
    clock.advance(2.1);
    EXPECT_EQ(listedKeyword(), "mug");
}

TEST_F(VoiceSearch, FailuresShowForThreeSecondsAndProposeFourHotWords) {
    open();
    // 0.9 seconds is too short to count as speech, and the recording must be deleted. The 1.5
    // seconds below are long enough, but no recogniser answer is prepared, so the other message
    // appears.
    app.longPress(button, 0.9);
    EXPECT_TRUE(app.sees("That was too short"));
    EXPECT_FALSE(QFile::exists(Mp3Recorder::cafPath()));
    clock.advance(3);
    EXPECT_FALSE(app.find("Search.speakState"));

    app.longPress(button, 1.5);
    EXPECT_TRUE(app.sees("Sorry, we didn't catch that"));
    // "mug" is the fourth of five hot words; being last here shows that "w5" was left out.
    const Ref<View> last = app.find("Search.speakState")->subviews().last();
    EXPECT_EQ(last->shownText(), "mug");
    app.tap(last);
    EXPECT_EQ(listedKeyword(), "mug");
}

TEST_F(VoiceSearch, LettingGoOutsideThrowsTheRecordingAway) {
    open();
    finger(&View::touchesBegan);
    EXPECT_EQ(app.find("SpeakHUD.level")->subviews().size(), 3);
    // 32767 is the largest 16-bit sample, so the level rises from 3 bars to 10.
    SoundRecorder::feed({32767});
    clock.advance(2);
    EXPECT_EQ(app.find("SpeakHUD.level")->subviews().size(), 10);
    finger(&View::touchesMoved, 200);
    EXPECT_TRUE(app.sees("Release to cancel"));
    // Sliding back undoes the cancelling; what counts is where the finger lifts.
    finger(&View::touchesMoved);
    EXPECT_TRUE(app.sees("Slide up to cancel"));
    finger(&View::touchesMoved, 200);
    finger(&View::touchesEnded, 200);
    EXPECT_FALSE(app.sees("Release to cancel"));
    EXPECT_FALSE(app.find("Search.speakState"));
    EXPECT_FALSE(QFile::exists(Mp3Recorder::cafPath()));
}

TEST_F(VoiceSearch, ARecordingEndsAfterAMinute) {
    open();
    finger(&View::touchesBegan);
    // 59.85 seconds is just under the limit, and 0.2 more passes it. Lifting the finger afterwards
    // must not start a second recognition.
    clock.advance(59.85);
    EXPECT_EQ(kits.asked("speech.recognizer").size(), 0);
    clock.advance(0.2);
    EXPECT_TRUE(app.find("Search.speakState"));
    finger(&View::touchesEnded);
    EXPECT_EQ(kits.asked("speech.recognizer").size(), 1);
}

TEST_F(VoiceSearch, TheDemoOffersTextsEvenWithoutAMicrophone) {
    open();
    Device::current().hasFedMicrophone = false;
    // With this setting the press offers ready texts to tap, even though the device has no
    // microphone.
    Settings::set("kits.standIns", true);
    app.longPress(button, 1.5);
    app.tap("Hear “desk lamp”");
    clock.advance(2.1);
    EXPECT_EQ(listedKeyword(), "desk lamp");
}

TEST_F(VoiceSearch, TheBarRidesOnTheKeyboardAndAPadHasNone) {
    app.start({.device = [](Device& device) { device.screenKeyboardHeight = 216; }});
    openOverlay();
    clock.advance(1);
    // The bar's lower edge sits on the keyboard, 667 - 216 = 451, and drops to 667 when editing
    // ends.
    EXPECT_EQ(app.find(button)->superview()->bottom(), 667 - 216);
    app.find("Search.field")->endEditing();
    EXPECT_EQ(app.find(button)->superview()->bottom(), 667);

    app.restart({.device = [](Device& device) { device.kind = Device::Kind::Pad; }});
    openOverlay();
    EXPECT_FALSE(app.find(button));
    EXPECT_EQ(app.find("Search.panel")->bottom(), 667);
}

TEST_F(VoiceSearch, TextsFitInEveryDirection) {
    for (const QString language : {"en-GB", "de-DE", "ar-AR"}) {
        open(language);
        const auto look = [&](const QString& name) {
            app.keepPicture(name + language);
            EXPECT_EQ(cutOffTexts(), QStringList()) << language.toStdString();
        };
        finger(&View::touchesBegan);
        SoundRecorder::feed({12000});
        clock.advance(2);
        look("speaking-");
        finger(&View::touchesMoved, 200);
        look("cancel-");
        finger(&View::touchesMoved);
        // No recogniser answer is prepared, so letting go leads to the failure message for the
        // last picture.
        finger(&View::touchesEnded);
        look("unheard-");
    }
}

}  // namespace
