/*
 * Puts popups over a plain page and checks who hears a tap, in what order, and when the popup is
 * gone. The fixture hands out handlers that append a word to one shared list, and a test taps or
 * types through app and then compares that list. Time passes as a test advances the clock, so
 * delays and animations are crossed in exact steps. A page that hears a tap proves that nothing
 * above it took the touch.
 */
#include "app/core/kq_language.h"
#include "platform/device/device.h"
#include "platform/device/pasteboard.h"
#include "platform/kits/stand_in.h"
#include "platform/queues/global_queue.h"
#include "platform/store/settings.h"
#include "tests/support/ink.h"
#include "tests/support/test_kits.h"
#include "tests/support/view_test.h"
#include "toolkit/lists/scroll_view.h"
#include "toolkit/motion/animation.h"
#include "toolkit/overlays/action_sheet.h"
#include "toolkit/overlays/alert.h"
#include "toolkit/overlays/form_sheet.h"
#include "toolkit/overlays/mail_composer.h"
#include "toolkit/overlays/message_banner.h"
#include "toolkit/overlays/popup_menu.h"
#include "toolkit/overlays/share_sheet.h"
#include "toolkit/overlays/toast.h"
#include "toolkit/text/text_field.h"
#include "toolkit/view/button.h"
#include "toolkit/window/phone_screen.h"
#include "toolkit/window/status_bar.h"

namespace {

constexpr QPointF besideEveryCard(3, 150);

// A page that notes its taps, under whatever the test brings up.
class Popups : public ViewTest {
protected:
    void SetUp() override {
        const Ref<View> page = app.show(make<ViewController>())->view();
        page->onTap(note("page"));
    }

    std::function<void()> note(const QString& what) {
        return [this, what] { heard.append(what); };
    }
    // Empties the list while reading it, so a loop compares one pass without the entries of the
    // pass before.
    QStringList takeHeard() { return std::exchange(heard, {}); }
    Ref<View> page() { return Window::app()->root()->view(); }
    static QRectF onScreen(const Ref<View>& view) { return view->convert(view->bounds()); }

    QStringList heard;
    TestKits kits;
};

// The first overlay is hidden twice on purpose: if hides were merely counted, the page would be
// free while the second overlay still has its 2 seconds to run.
TEST_F(Popups, AnOverlayLocksItsHostUntilTheLastOneIsHidden) {
    const auto first = ProgressOverlay::show(page());
    ProgressOverlay::show(page())->hideAfter(2);
    first->hide();
    first->hide(false);
    app.tapAt(besideEveryCard);
    EXPECT_EQ(takeHeard(), QStringList());

    clock.advance(2);
    app.tapAt(besideEveryCard);
    EXPECT_EQ(takeHeard(), QStringList{"page"});
    clock.advance(1);
    EXPECT_TRUE(page()->subviews().isEmpty());
}

// Unlocked, the drag would take the offset from 900 towards 1100. The text must also stand in the
// visible part of the list, not at the top of its content: the list covers y 20 to 620, so its
// middle is 320.
TEST_F(Popups, AnOverlayKeepsAScrolledListStillAndGrowsWithItsTexts) {
    const auto list = app.show(make<ScrollView>(QRectF(0, 20, 375, 600)));
    list->setContentSize({375, 3000});
    list->setContentOffset({0, 900});
    const auto overlay = ProgressOverlay::show(list);
    app.dragFrom({100, 400}, {0, -200});
    EXPECT_EQ(list->contentOffset().y(), 900);

    const QRectF bare = overlay->cardFrame();
    overlay->setText("Sending the pictures of your review");
    EXPECT_GT(overlay->cardFrame().width(), bare.width());
    EXPECT_TRUE(app.sees("Sending the pictures of your review"));
    EXPECT_NEAR(onScreen(app.find("Sending the pictures of your review")).center().y(), 320, 40);
}

// The repeated text adds no third toast. At 2.5 seconds the toast of 2 seconds has gone and that
// of 3 has not; at 3.5 both have.
TEST_F(Popups, ToastsLetTouchesThroughDoNotOverlapAndGoByThemselves) {
    Toast::show("Saved", 2);
    Toast::show("Sold out", 3);
    Toast::show("Sold out", 3);
    EXPECT_EQ(app.texts(), (QStringList{"Saved", "Sold out"}));
    EXPECT_FALSE(onScreen(app.find("Saved")).intersects(onScreen(app.find("Sold out"))));
    app.tapAt(onScreen(app.find("Sold out")).center());
    EXPECT_EQ(heard, QStringList{"page"});

    clock.advance(2.5);
    EXPECT_EQ(app.texts(), QStringList{"Sold out"});
    clock.advance(1);
    EXPECT_EQ(Window::stack().size(), 1);
}

// The age of the toast decides: after 1.2 seconds it gives way to the alert although it asked for
// 5, while one shown just before the alert stays.
TEST_F(Popups, AToastThatHasBeenReadDoesNotLieOnAQuestion) {
    Toast::show("Fill in all fields", 5);
    clock.advance(1.2);
    const auto leave = Alert::show("", "Leave?", "No", {"Yes"});
    clock.advance(0.5);
    EXPECT_FALSE(app.sees("Fill in all fields"));
    leave->close();
    // The answer to what she did, and at once what follows from it.
    Toast::show("Saved", 5);
    Alert::show("", "Rate us?", "No");
    clock.advance(0.5);
    EXPECT_TRUE(app.sees("Saved"));
}

TEST_F(Popups, NoToastForAnEmptyTextOrFromAWorker) {
    Toast::show("", 2);
    GlobalQueue::post([] { Toast::show("From a worker", 2); });
    app.settle();
    EXPECT_EQ(Window::stack().size(), 1);
}

// The cancel button is index 0 and the others count from 1. Two taps fall on the same spot: the
// first answers the alert and the second must already reach the page. The earlier tap beside the
// card leaves no entry.
TEST_F(Popups, AnAlertIsOffBeforeItsHandlerHearsTheIndexOnce) {
    for (const auto& [title, index] : {std::pair("No", "0"), {"Yes", "1"}, {"Later", "2"}}) {
        // Held weakly so that the test does not keep the alert alive. The handler reads isOpen()
        // through it, so the alert must be closed but not yet destroyed by then.
        Weak<Alert> alert;
        alert = Alert::show("", "Sure?", "No", {"Yes", "Later"}, [&](int chosen) {
            heard << QString::number(chosen) + (alert->isOpen() ? " while open" : "");
        });
        app.tapAt(besideEveryCard);
        const QPointF button = onScreen(app.find(title)).center();
        app.tapAt(button);
        app.tapAt(button);
        EXPECT_EQ(takeHeard(), (QStringList{index, "page"}));
        clock.advance(1);
        EXPECT_FALSE(alert);
    }
}

// Answers come from the newest alert to the oldest. The middle one holds 7800 characters, so its
// OK can be tapped only if the text leaves room for it.
TEST_F(Popups, OnlyTheNewestAlertIsSeenAndALongOneKeepsItsButtonOnTheScreen) {
    Alert::show("", "First", "OK", {}, note("first"));
    Alert::show("Terms", QString("A long line of the terms. ").repeated(300), "OK", {}, note("terms"));
    Alert::show("", "Last", "OK", {}, note("last"));
    EXPECT_FALSE(app.find("Terms"));
    for (int alert = 0; alert < 3; ++alert) app.tap("OK");
    EXPECT_EQ(heard, (QStringList{"last", "terms", "first"}));
}

// A keyboard of 300 on a screen of 667 leaves 367 for the buttons. The typed s extends the preset
// Gift, the line break picks Rename rather than Cancel, and afterwards not even the page's field
// has the keys.
TEST_F(Popups, AnAlertTakesTheKeysIntoItsFieldAboveTheKeyboard) {
    Device::current().screenKeyboardHeight = 300;
    page()->addSubview(make<TextField>(QRectF(0, 40, 200, 30)))->focus();
    const auto alert = make<Alert>("Name", "");
    const Ref<TextField> field = alert->addField("Gift");
    alert->addCancel("Cancel", note("cancel"));
    alert->addAction("Rename", [&] { heard << field->text(); });
    alert->show();
    EXPECT_LE(onScreen(app.find("Rename")).bottom(), 667 - 300);

    app.type(field, "s\n");
    EXPECT_EQ(heard, QStringList{"Gifts"});
    EXPECT_FALSE(TextInput::current());
}

// Thirty choices are too many for the screen, so tapping the last needs scrolling. The empty
// cancel title is replaced by the word of the current language, which is why the language is set
// first.
TEST_F(Popups, AnActionSheetScrollsToItsLastChoiceAndCancelsOnATapOutside) {
    const auto show = [this] {
        const auto sheet = make<ActionSheet>("Open");
        for (int number = 1; number <= 30; ++number)
            sheet->addAction(QString::number(number), note(QString::number(number)));
        sheet->setCancel({}, note("cancel"));
        sheet->show(page());
    };
    KQLanguage::setLanguage("de-DE");
    show();
    EXPECT_TRUE(app.sees("Abbrechen"));
    app.tap("30");
    show();
    app.tapAt(besideEveryCard);
    EXPECT_EQ(heard, (QStringList{"30", "cancel"}));
}

// The z position lifts the bar above its siblings, and the dimming must still cover it: red at a
// point inside the bar falls from 255 to below 200.
TEST_F(Popups, AnActionSheetDimsARaisedBarOfItsHostToo) {
    const auto bar = page()->addSubview(make<View>(QRectF(0, 0, 375, 64)));
    bar->setBackground(Qt::red);
    bar->setZPosition(999999);
    make<ActionSheet>("Open")->show(page());
    clock.advance(1);
    EXPECT_LT(colorAt(PhoneScreen::picture(1), {10, 40}).red(), 200);
}

TEST_F(Popups, AMenuStaysOnTheScreenBesideItsTargetInReadingOrder) {
    for (const Direction direction : {Direction::LeftToRight, Direction::RightToLeft})
        for (const QRectF target : {QRectF(0, 24, 20, 20), QRectF(355, 640, 20, 20)}) {
            View::setDefaultDirection(direction);
            const QString last = "Open all of the links in this text";
            PopupMenu::show({{"Copy", note("copy")}, {"Share with friends"}, {last}}, target);
            // The union of the first and last title spans the menu, so checking it covers the
            // title between them too.
            const QRectF first = onScreen(app.find("Copy")), end = onScreen(app.find(last));
            EXPECT_TRUE(PhoneScreen::bounds().contains(first | end));
            EXPECT_FALSE((first | end).intersects(target));
            EXPECT_EQ(first.x() < end.x(), direction == Direction::LeftToRight);
            app.tap("Copy");
            EXPECT_EQ(takeHeard(), QStringList{"copy"});
        }
}

// The tap ends the first banner, the upward drag sends off the second without running its onTap,
// and the third leaves by itself between 5 and 6 seconds after the drag.
TEST_F(Popups, BannersTakeTurnsAndLeaveThePageItsTouches) {
    MessageBanner::post({.title = "First", .onTap = note("first")});
    MessageBanner::post({.title = "Second", .onTap = note("second")});
    MessageBanner::post({.title = "Third"});
    EXPECT_EQ(app.texts(), QStringList{"First"});
    app.tapAt(besideEveryCard);
    app.tap("First");
    clock.advance(1);
    app.drag("Second", {0, -30});
    EXPECT_EQ(heard, (QStringList{"page", "first"}));

    clock.advance(5);
    EXPECT_EQ(app.texts(), QStringList{"Third"});
    clock.advance(1);
    EXPECT_EQ(Window::stack().size(), 1);
}

// Writes into the same list as the handlers of its sheet, so one comparison covers the order
// between the two. It keeps a reference, so the list must outlive it.
class Content : public ViewController {
public:
    explicit Content(QStringList& heard) : heard_(heard) {}

    void viewDidAppear(bool) override { heard_ << "appeared"; }
    void didLeave() override { heard_ << "left"; }

private:
    QStringList& heard_;
};

class Sheets : public Popups {
protected:
    Ref<FormSheet> makeSheet() {
        const auto sheet = make<FormSheet>(make<Content>(heard), QSizeF(300, 200));
        sheet->onWillDismiss = note("will dismiss");
        sheet->onDismissed = note("dismissed");
        return sheet;
    }
};

TEST_F(Sheets, EveryEntranceTellsItsStepsInOrderAndLetsTheSheetGo) {
    using enum FormSheet::Entrance;
    for (const auto entrance : {FromBottom, FromTop, Drop, Bounce, None}) {
        Ref<FormSheet> made = makeSheet();
        made->setEntrance(entrance);
        made->open(true, note("presented"));
        // The test gives up its own Ref here. The open sheet must stay alive without it, and the
        // weak one shows at the end whether it was let go.
        const Weak<FormSheet> sheet = std::exchange(made, nullptr);
        clock.advance(1);
        // Centred below the status bar of 20: x is (375 - 300) / 2 = 37.5 and y is 20 + (647 -
        // 200) / 2 = 243.5.
        EXPECT_EQ(onScreen(app.top<Content>()->view()), QRectF(37.5, 243.5, 300, 200));
        app.tapAt(besideEveryCard);
        EXPECT_EQ(takeHeard(), (QStringList{"appeared", "presented"}));

        sheet->setClosesOnBackgroundTap(true);
        app.tapAt(besideEveryCard);
        clock.advance(1);
        EXPECT_EQ(takeHeard(), (QStringList{"will dismiss", "left", "dismissed"}));
        EXPECT_FALSE(sheet);
    }
}

// The calls all come before the clock moves, so the entrance is cut short and two closings
// overlap. Completions are counted, not compared as a list, because their order is left open.
TEST_F(Sheets, ClosedOnItsWayInItStillCompletesEveryCall) {
    const Ref<FormSheet> sheet = makeSheet();
    sheet->open(true, note("presented"));
    FormSheet::closeSheetOf(sheet->content(), true, note("closed"));
    sheet->close(true, note("closed again"));
    FormSheet::closeSheetOf(make<ViewController>(), true, note("had none"));
    clock.advance(1);
    for (const char* step : {"presented", "will dismiss", "dismissed", "closed", "closed again", "had none"})
        EXPECT_EQ(heard.count(step), 1) << step;
    EXPECT_EQ(Window::stack().size(), 1);
}

// The first sheet is still closing when the overlay and the second sheet arrive. The overlay must
// land in the app's window, because the window of the closing sheet is about to go.
TEST_F(Sheets, WhatIsShownWhileASheetClosesOutlivesIt) {
    const Ref<FormSheet> first = makeSheet(), second = makeSheet();
    first->open(false);
    Toast::show("Added", 2);
    first->close();
    const auto overlay = ProgressOverlay::show();
    second->open();
    clock.advance(1);
    EXPECT_TRUE(app.sees("Added"));
    EXPECT_EQ(overlay->window(), Window::app());
    EXPECT_EQ(app.top(), second->content());
}

// The inset counts from the lower edge of the status bar, or from the top of the screen when the
// bar is hidden: 400 gives 420 or 400. The second size just fits with the bar shown, 20 + 347 +
// 300 = 667.
TEST_F(Sheets, MeasuresFromTheStatusBarAndKeepsClearOfTheKeyboard) {
    for (const bool isBarHidden : {true, false}) {
        StatusBar::setHidden(isBarHidden);
        const Ref<FormSheet> sheet = makeSheet();
        sheet->setTopInset(400);
        sheet->open(false);
        EXPECT_EQ(onScreen(sheet->content()->view()).top(), isBarHidden ? 400 : 420);
        sheet->setTopInset(347);
        sheet->setSize({375, 300});
        EXPECT_EQ(onScreen(sheet->content()->view()), QRectF(0, isBarHidden ? 347 : 367, 375, 300));
        sheet->close(false);
        app.settle();
    }

    // The last pass left the bar shown, and the result relies on it: a keyboard of 247 ends the
    // free space at 420, and the middle of 20 and 420 is 220.
    Device::current().screenKeyboardHeight = 247;
    const Ref<FormSheet> centred = makeSheet();
    centred->open(false);
    centred->content()->view()->addSubview(make<TextField>(QRectF(0, 0, 100, 30)))->focus();
    EXPECT_EQ(onScreen(centred->content()->view()).center().y(), 220);
}

TEST_F(Popups, SharingTellsWhetherItWasDone) {
    const auto shareBy = [this](const QString& button) {
        ShareSheet::show({.text = "Lamp <2 W> & shade", .address = "https://shop.example/p?a=1"}, nullptr,
                         [this](bool done) { heard << (done ? "done" : "cancelled"); });
        app.tap(button);
    };
    shareBy("Cancel");
    shareBy("Copy");
    shareBy("Send by e-mail");
    kits.cancel("mail.compose");
    shareBy("Send by e-mail");
    EXPECT_EQ(heard, (QStringList{"cancelled", "done", "done", "cancelled"}));
    EXPECT_EQ(Pasteboard::text(), "Lamp <2 W> & shade\nhttps://shop.example/p?a=1");
    // Decoded before the comparison to keep it readable. The mail parts text and link with CR and
    // LF, the pasteboard with a single line feed.
    EXPECT_EQ(QUrl::fromPercentEncoding(kits.asked("otherApps.open").value(0)["address"].toText().toUtf8()),
              "mailto:?subject=&body=Lamp <2 W> & shade\r\nhttps://shop.example/p?a=1");
}

// Characters that would begin another field are escaped: ? becomes %3F, = becomes %3D and &
// becomes %26. The line break in the subject turns into a space, so Bcc stays subject text. The
// link keeps its target on a line below its title.
TEST_F(Popups, NoTextOfAMailBecomesAFieldOfItsAddressAndLinksAreKept) {
    std::optional<MailComposer::Result> result;
    MailComposer::compose({"a@shop.example?bcc=x", "Hi&cc=y\r\nBcc: z", "<a href='https://s.example'>See</a>"},
                          [&](MailComposer::Result told) { result = told; });
    app.settle();
    EXPECT_EQ(kits.asked("otherApps.open").value(0)["address"].toText(),
              "mailto:a@shop.example%3Fbcc%3Dx?subject=Hi%26cc%3Dy%20Bcc%3A%20z&body=See%0D%0Ahttps%3A%2F%2Fs.example");
    EXPECT_EQ(result, MailComposer::Result::HandedOver);
}

TEST_F(Popups, AStandInShowsWhatItWasGivenAnswersTheChoiceAndLeaves) {
    Settings::set("kits.standIns", true);
    for (const char* button : {"Log in", "Fail", "LeftBarButton"}) {
        StandIn::ask("facebook.logIn", {{"permissions", Json::list({"email"})}}, [this](const KitAnswer& answer) {
            // Token and error are joined because one of them is empty in either outcome, so the
            // entry shows which was filled.
            heard << (answer.isCancelled() ? "cancelled" : answer.value["token"].toText() + answer.error);
        });
        app.waitForScreens();
        EXPECT_TRUE(app.sees("email"));
        app.tap(button);
        app.waitForScreens();
        EXPECT_EQ(app.top(), Window::app()->root());
    }
    EXPECT_EQ(heard, (QStringList{"demo-facebook-token", "The log-in failed.", "cancelled"}));
}

}  // namespace
