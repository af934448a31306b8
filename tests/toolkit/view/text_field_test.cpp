/*
 * Checks how single-line and multi-line inputs are edited, many times through key and input method
 * events sent to the focused Qt widget. add() puts a field on the shared form and lets its begin,
 * end and change handlers write to `heard`, so that a test can compare the exact order of what was
 * told. Tests over bothKinds() hold both inputs to the same rules. The drawing tests at the end
 * find caret and letters in a rendered picture by their colour.
 */
#include "toolkit/text/text_field.h"

#include <QApplication>
#include <QInputMethod>
#include <QKeyEvent>
#include <QWidget>

#include "platform/core/notifications.h"
#include "platform/device/device.h"
#include "platform/device/pasteboard.h"
#include "tests/support/ink.h"
#include "tests/support/view_test.h"
#include "toolkit/lists/scroll_view.h"
#include "toolkit/text/form.h"
#include "toolkit/text/keyboard.h"
#include "toolkit/text/text_view.h"
#include "toolkit/view/host_view.h"
#include "toolkit/window/phone_screen.h"
#include "toolkit/window/window.h"

namespace {

// These go the way of a real keyboard: to whichever Qt widget has the focus.
void send(QEvent&& event) {
    // The focus widget is looked up after settling, at the moment of sending. A failed assertion
    // leaves this helper only; the calling test runs on.
    settle();
    ASSERT_NE(PhoneScreen::native()->focusWidget(), nullptr);
    QApplication::sendEvent(PhoneScreen::native()->focusWidget(), &event);
}

void press(int key, Qt::KeyboardModifiers modifiers = {}) {
    send(QKeyEvent(QEvent::KeyPress, key, modifiers));
}

void typeOnKeys(const QString& text) {
    // Qt's codes for letter keys are those of the capitals, while the event's text keeps the case:
    // "a" goes out as Key_A with the text "a".
    for (const QChar key : text) send(QKeyEvent(QEvent::KeyPress, key.toUpper().unicode(), {}, key));
}

// Commits `text` and leaves `unfinished` as the part still being composed. Since an event replaces
// the former unfinished part, compose("") just removes it.
void compose(const QString& text, const QString& unfinished = {}) {
    QInputMethodEvent event(unfinished, {});
    event.setCommitString(text);
    send(std::move(event));
}

class Fields : public ViewTest {
protected:
    template <class T = TextField>
    Ref<T> add(const QString& name) {
        // The count is taken before the field is added: the first one stands at y 50, the second
        // at 100. With a height of 44 they do not overlap.
        const auto field = form->addSubview(make<T>(QRectF(10, 50 + 50 * form->subviews().size(), 200, 44)));
        field->setIdentifier(name);
        field->onBegin = [this, name] { heard << name + " began"; };
        field->onEnd = [this, name] { heard << name + " ended"; };
        field->onChange = [this](TextInput& input) { heard << input.text(); };
        return field;
    }

    // Braces evaluate from left to right, so "line" is on the form before "lines". Each call adds
    // two new fields.
    QList<Ref<TextInput>> bothKinds() { return {add("line"), add<TextView>("lines")}; }

    // Focusing one field also ends the edit of the former one, and both get written down. Clearing
    // afterwards leaves just what the test itself causes.
    void focusSilently(const Ref<TextInput>& field) {
        field->focus();
        heard.clear();
    }

    const Ref<View> form = app.show(make<View>(QRectF(0, 0, 375, 400)));
    QStringList heard;
};

TEST_F(Fields, TextFromCodeAsksNobodyAndTellsNobody) {
    for (const Ref<TextInput>& field : bothKinds()) {
        // The comma writes the note first and then returns true, so the change is allowed.
        field->shouldChange = [this] { return heard << "asked", true; };
        heard.clear();
        field->setText("before");
        EXPECT_TRUE(heard.isEmpty());
        focusSilently(field);
        // Neither a new text nor a new font may ask the filter or tell onChange, even in the
        // middle of an edit. The "!" typed next lands after "during", so setText() has left the
        // caret at the end.
        field->setText("during");
        field->setFont(Font(12));
        EXPECT_TRUE(heard.isEmpty());
        typeOnKeys("!");
        EXPECT_EQ(heard, (QStringList{"asked", "during!"}));
    }
}

TEST_F(Fields, NoWayToEditGetsAroundTheFilter) {
    Pasteboard::setText("x");
    for (const Ref<TextInput>& field : bothKinds()) {
        field->setText("1234");
        field->shouldChange = [] { return false; };
        focusSilently(field);
        // Selects "23", so that cutting, deleting and replacing all have something to work on.
        field->setSelection({1, 2});

        typeOnKeys("x");
        compose("日");
        press(Qt::Key_Backspace);
        press(Qt::Key_V, Qt::ControlModifier);
        press(Qt::Key_X, Qt::ControlModifier);
        press(Qt::Key_Z, Qt::ControlModifier);
        // paste() and deleteBackward() called from code pass the filter too, unlike setText().
        field->paste("x");
        field->deleteBackward();
        EXPECT_TRUE(heard.isEmpty());

        field->shouldChange = nullptr;
        // The "-" replaces "23" and gives "1-4", which shows that the refused edits left the
        // selection alone as well as the text.
        typeOnKeys("-");
        EXPECT_EQ(field->text(), "1-4");
    }
}

TEST_F(Fields, TheFilterLearnsWhereTheChangeIsAlsoAmongEqualCharacters) {
    for (const Ref<TextInput>& field : bothKinds()) {
        QStringList asked;
        // The range is what will be replaced, the text what will stand there instead. In "1111"
        // the places cannot be told by comparing the text before and after, so the range has to
        // come from the caret.
        field->shouldChange = [&](TextRange range, const QString& text) {
            asked << QString("%1+%2:%3").arg(range.start).arg(range.length).arg(text);
            return true;
        };
        field->setText("1111");
        field->focus();
        field->setSelection({1, 0});
        typeOnKeys("1");
        press(Qt::Key_Backspace);
        press(Qt::Key_Delete);
        field->setSelection({0, 2});
        typeOnKeys("1");
        // Typing at 1 inserts there and moves the caret to 2; Backspace then removes the character
        // at 1, and Delete the one that follows the caret, again at 1. The last entry replaces the
        // two selected characters.
        EXPECT_EQ(asked, (QStringList{"1+0:1", "1+1:", "1+1:", "0+2:1"}));
        // The filter refers to `asked`, which ends with this round, while the field stays on the
        // form.
        field->shouldChange = nullptr;
    }
}

TEST_F(Fields, HandlersMayRewriteTheTextAndMoveTheCaret) {
    for (const Ref<TextInput>& field : bothKinds()) {
        // After "1" the text becomes "(1)" with the caret at 2, before the bracket. "2" therefore
        // goes inside, the brackets are stripped and set anew, and the caret ends at 3. Setting
        // the text here does not call the handler again, as text from code tells nobody.
        field->onChange = [](TextInput& input) {
            input.setText('(' + input.text().remove('(').remove(')') + ')');
            input.setSelection({int(input.text().size()) - 1, 0});
        };
        field->focus();
        typeOnKeys("12");
        EXPECT_EQ(field->text(), "(12)");
        EXPECT_EQ(field->selection(), (TextRange{3, 0}));

        // The filter refuses the key but has already set a text of its own. The caret must stand
        // at its end, 8, and not where the refused "3" would have put it.
        field->shouldChange = [input = field.get()] { return input->setText("own text"), false; };
        typeOnKeys("3");
        EXPECT_EQ(field->selection(), (TextRange{8, 0}));
    }
}

TEST_F(Fields, OneIsEditedAtATimeAndATapElsewhereChangesNothing) {
    const auto first = add("first"), second = add("second");
    app.tap("first");
    // This point lies on the form but on no field. The first field goes on being edited until the
    // second is tapped.
    app.tapAt({300, 300});
    app.tap("second");
    // The first field is no longer edited, so ending it must not touch the second. Asked of the
    // form, endEditing() reaches whichever field inside is being edited.
    first->endEditing();
    EXPECT_TRUE(second->isEditing());
    form->endEditing();
    first->focus();
    // Taking an ancestor off the screen ends the edit too, which gives the last "first ended".
    form->removeFromSuperview();
    EXPECT_EQ(heard, (QStringList{"first began", "first ended", "second began", "second ended", "first began",
                                  "first ended"}));
}

TEST_F(Fields, TabGoesThroughTheReachableOnesInReadingOrderAndThenEndsEditing) {
    // Added first but placed below the other two: the order of Tab follows the places on the
    // screen, not the order of adding.
    const auto last = add<TextView>("last");
    const auto first = add("first"), beside = add("beside");
    first->setFrame({10, 0, 100, 44});
    beside->setFrame({120, 0, 100, 44});
    add("hidden")->setHidden(true);
    add("off")->setEnabled(false);
    // The form is 375 wide, so a field at x 400 lies outside and is passed over, like the hidden
    // and the disabled one.
    add("slid away")->setX(400);
    const auto list = form->addSubview(make<ScrollView>(QRectF(0, 300, 375, 50)));
    list->setContentSize({375, 900});
    // Out of sight at y 800 in a list 50 high, but scrolling can bring it in, so Tab has to stop
    // here and show it.
    const auto below = list->addSubview(make<TextField>(QRectF(10, 800, 200, 44)));

    first->focus();
    for (const char* text : {"20", "60", "note"}) {
        // Tab also leaves the multi-line field, whose text stays "note" without a tab character.
        typeOnKeys(text);
        press(Qt::Key_Tab);
    }
    EXPECT_EQ(QStringList({first->text(), beside->text(), last->text()}), QStringList({"20", "60", "note"}));
    EXPECT_TRUE(below->isEditing());
    EXPECT_TRUE(list->bounds().contains(below->frame()));
    press(Qt::Key_Backtab, Qt::ShiftModifier);
    EXPECT_TRUE(last->isEditing());
    // The first Tab goes from `last` to the field in the list, the second finds no further one and
    // ends editing.
    press(Qt::Key_Tab);
    press(Qt::Key_Tab);
    EXPECT_FALSE(TextInput::current());
}

TEST_F(Fields, ReturnGoesOnToTheNextAndAfterTheLastTapsTheButtonThatCanBeReached) {
    const auto first = add("first"), last = add("last");
    const auto button = form->addSubview(make<View>(QRectF(10, 300, 200, 44)));
    button->onTap([this] { heard << "sent"; });
    Form::setButton(*button);
    first->focus();
    press(Qt::Key_Return);
    EXPECT_TRUE(last->isEditing());
    heard.clear();
    // The button is tapped while the field stays in editing: "sent" is heard, but no "last ended".
    press(Qt::Key_Return);
    EXPECT_EQ(heard, QStringList{"sent"});

    // A view of the same size now covers the button. Return must not press what a finger could not
    // reach, so it ends editing instead.
    form->addSubview(make<View>(button->frame()));
    press(Qt::Key_Return);
    EXPECT_EQ(heard, (QStringList{"sent", "last ended"}));
}

TEST_F(Fields, AButtonSendsAlsoWhatIsStillBeingComposed) {
    const auto button = form->addSubview(make<View>(QRectF(10, 300, 200, 44)));
    button->onTap([this] { heard << "sent " + TextInput::current()->text(); });
    for (const Ref<TextInput>& field : bothKinds()) {
        focusSilently(field);
        compose("日", "本");
        // The first tap takes "本" into the text before the button acts, hence "日本" ahead of "sent
        // 日本". The second finds nothing left to take and just sends. The field is still current
        // both times, as the button's handler needs.
        app.tapAt(button->convert(button->bounds().center()));
        app.tapAt(button->convert(button->bounds().center()));
        EXPECT_EQ(heard, (QStringList{"日", "日本", "sent 日本", "sent 日本"}));
    }
}

TEST_F(Fields, ATapIntoTheTextKeepsWhatIsStillBeingComposed) {
    for (const Ref<TextInput>& field : bothKinds()) {
        field->focus();
        compose("日", "本");
        app.tapAt(field->convert(field->bounds().center()));
        EXPECT_EQ(field->text(), "日本");
    }
}

TEST_F(Fields, WhatAnInputMethodHandsOverAgainIsNotTakenTwice) {
    const auto next = add("next");
    for (const Ref<TextInput>& field : bothKinds()) {
        // The input method may deliver again to the same field or, after a change of focus, to the
        // next one. The texts of both are added up, so it does not matter which would have taken
        // the copy.
        for (const Ref<TextInput>& later : {field, Ref<TextInput>(next)}) {
            field->setText({});
            next->setText({});
            field->focus();
            compose("서", "울");
            // Moves "울" into the text, although the input method has not committed it yet.
            field->takeComposed();
            later->focus();
            compose("");
            // The late commit of what takeComposed() has already taken is swallowed. The same
            // commit once more is new writing and gives "서울울".
            compose("울");
            EXPECT_EQ(field->text() + next->text(), "서울");
            compose("울");
            EXPECT_EQ(field->text() + next->text(), "서울울");
        }
    }
}

TEST_F(Fields, WhatSheWritesAgainIsTakenAgain) {
    const auto field = add("name");
    field->focus();
    compose("", "하");
    field->takeComposed();
    // A new composition in between means that she writes the syllable again, so the commit after
    // it counts and makes two.
    compose("", "하");
    compose("하");
    compose("", "하");
    field->takeComposed();
    // Without a new composition, it is the time gone by that makes the commit count. The third "하"
    // came from takeComposed(), this one is the fourth.
    clock.advance(10);
    compose("하");
    EXPECT_EQ(field->text(), "하하하하");
}

TEST_F(Fields, AnInputMethodKnowsWhereTheFieldStands) {
    const auto field = add("name");
    const auto isKnown = [&] {
        settle();
        // Qt places things such as a list of candidates by this transform, so the origin it maps
        // must be the corner of the text on the screen.
        const QPointF place = QGuiApplication::inputMethod()->inputItemTransform().map(QPointF());
        return place == field->convert(field->textRect().topLeft());
    };
    field->focus();
    EXPECT_TRUE(isKnown());
    // The form moves, not the field. The place has to be told anew all the same.
    form->setY(-30);
    EXPECT_TRUE(isKnown());
}

TEST_F(Fields, APasteFollowsWhatIsStillBeingComposed) {
    Pasteboard::setText("x");
    for (const Ref<TextInput>& field : bothKinds()) {
        field->focus();
        compose("日", "本");
        // The unfinished "本" is taken first and the paste goes behind it. The other way round
        // would give "日x本".
        press(Qt::Key_V, Qt::ControlModifier);
        EXPECT_EQ(field->text(), "日本x");
    }
}

TEST_F(Fields, UndoLeavesNothingUnseenOfWhatIsStillBeingComposed) {
    const auto field = add<TextView>("lines");
    field->focus();
    typeOnKeys("a");
    press(Qt::Key_Return);
    compose("", "本");
    // Undo drops the unfinished "本" and nothing else; the line break stays. blur() then must not
    // bring the dropped part back.
    press(Qt::Key_Z, Qt::ControlModifier);
    EXPECT_EQ(field->text(), "a\n");
    field->blur();
    EXPECT_EQ(field->text(), "a\n");
}

TEST_F(Fields, AHandlerMayRemoveTheFieldInTheMiddleOfAKey) {
    // The handler runs while the key is still being handled, and the test keeps no Ref to the
    // field.
    add("gone")->onChange = [](TextInput& input) { input.removeFromSuperview(); };
    app.tap("gone");
    typeOnKeys("a");
    settle();
    EXPECT_FALSE(TextInput::current());
}

TEST_F(Fields, ReturnBreaksTheLineOnlyWhereThereAreSeveral) {
    for (const Ref<TextInput>& field : bothKinds()) {
        field->onReturn = [this] { heard << "return"; };
        focusSilently(field);
        press(Qt::Key_Return);
        field->paste("a\nb");
        // The multi-line input adds the break first and then calls onReturn. The single line calls
        // onReturn without a change, stays in editing, and turns the pasted break into a space.
        EXPECT_EQ(heard,
                  field.as<TextView>() ? (QStringList{"\n", "return", "\na\nb"}) : (QStringList{"return", "a b"}));
    }
}

TEST_F(Fields, UndoTakesBackAPasteAndReturnOneByOne) {
    for (const Ref<TextInput>& field : bothKinds()) {
        const auto lines = field.as<TextView>();
        field->setText("Dear shop, ");
        field->focus();
        typeOnKeys("my lamp");
        Pasteboard::setText("\r\nis broken");
        press(Qt::Key_V, Qt::ControlModifier);
        // The two kinds differ in what becomes of the pasted line break, so the text is read back
        // instead of being spelled out.
        const QString message = field->text();
        press(Qt::Key_A, Qt::ControlModifier);
        press(lines ? Qt::Key_Return : Qt::Key_V, lines ? Qt::NoModifier : Qt::ControlModifier);
        EXPECT_EQ(field->text(), lines ? "\n" : "is broken");
        // Three steps lead back: the replacement of everything, the paste, and the typing, which
        // counts as one. The text set from code is where undo arrives.
        for (const QString& former : {message, QString("Dear shop, my lamp"), QString("Dear shop, ")}) {
            press(Qt::Key_Z, Qt::ControlModifier);
            EXPECT_EQ(field->text(), former);
        }
    }
}

TEST_F(Fields, ASecureTextIsNeverShownAndSurvivesTheSwitch) {
    const auto field = add("password");
    field->setSecure(true);
    // The emoji takes two UTF-16 units. One backspace has to remove both, which leaves "pwd".
    app.type("password", "pw😀\bd");
    EXPECT_FALSE(app.seesPart("pw"));
    // The caret at 1 must survive the switch, so that "-" gives "p-wd". After the switch back,
    // undo leads to an empty text and not to "pwd".
    field->setSelection({1, 0});
    field->setSecure(false);
    typeOnKeys("-");
    EXPECT_TRUE(app.sees("p-wd"));
    field->setSecure(true);
    press(Qt::Key_Z, Qt::ControlModifier);
    EXPECT_EQ(field->text(), "");
}

TEST_F(Fields, ASecureTextTakesAccentsWithoutAnInputMethod) {
    constexpr quint32 acute = 0xfe51, circumflex = 0xfe52, backspace = 0xff08;
    const auto field = add("password");
    field->setSecure(true);
    // An accent waits for the next key. With "e" it becomes "é", with a space it stands alone,
    // before an "x" or another accent it is written out by itself, and Backspace drops it while it
    // waits.
    for (const auto& [keys, text] : {std::pair<QList<quint32>, QString>{{acute, 'e', 'e'}, "ée"},
                                     {{acute, 'x', circumflex, ' '}, "´x^"},
                                     {{'a', acute, backspace, 'b'}, "ab"},
                                     {{acute, circumflex}, "´^"},
                                     {{circumflex}, "^"},
                                     {{acute, 'x', acute, 'x'}, "´x´x"}}) {
        field->setText({});
        field->focus();
        for (const quint32 key : keys) {
            const QString letter = key < 0x80 ? QString(QChar(key)) : QString();
            // The value goes in as the native virtual key. Accent keys bring neither a Qt key nor
            // a text, so the field can tell them by that value alone.
            send(QKeyEvent(QEvent::KeyPress, key == backspace ? Qt::Key_Backspace : 0, {}, 0, key, 0, letter));
        }
        // Ending the edit writes out an accent that still waits, as in the case of a lone
        // circumflex, so the text is read after it.
        field->blur();
        EXPECT_EQ(field->text(), text);
    }
}

TEST_F(Fields, ATapWhereTheClearButtonOnlyAppearsClearsNothing) {
    const auto field = add("search");
    field->setClearButton(TextField::ClearButton::WhileEditing);
    field->focus();
    compose("", "서");
    // The text is still empty, so there is no clear button yet. The tap first takes "서", which
    // makes the button appear right under the finger, and must not count as a tap on it.
    app.tapAt(field->convert(QPointF(field->width() - 5, field->height() / 2)));
    EXPECT_FALSE(field->clearButtonRect().isEmpty());
    EXPECT_EQ(field->text(), "서");
}

TEST_F(Fields, BulletsThatAnInputMethodShowsAreNoPartOfASecureText) {
    const auto field = add("password");
    field->setSecure(true);
    field->focus();
    // Elsewhere blur() keeps the unfinished part. Here that is a mere bullet, so just the
    // committed "é" may stay.
    compose("é", "•");
    field->blur();
    EXPECT_EQ(field->text(), "é");
}

TEST_F(Fields, TheClearButtonIsAnEditOfTheCustomer) {
    const auto field = add("search");
    field->setClearButton(TextField::ClearButton::WhileEditing);
    app.type("search", "a");
    app.tapAt(field->convert(field->clearButtonRect().center()));
    // Clearing tells onChange with an empty text and leaves the field in editing.
    EXPECT_EQ(heard, (QStringList{"search began", "a", ""}));

    compose("日", "本");
    // Clearing also drops the unfinished "本"; otherwise blur() would put it back into the text.
    app.tapAt(field->convert(field->clearButtonRect().center()));
    field->blur();
    EXPECT_EQ(field->text(), "");
}

TEST_F(Fields, TheKeyboardShowsOnlyWhereThereIsOneAndStaysBetweenFields) {
    const auto first = add("first"), second = add("second");
    QStringList news;
    for (const char* name : {Keyboard::willShow, Keyboard::didShow, Keyboard::willHide, Keyboard::didHide})
        Notifications::observe(name, form.get(), [&news, name] { news << name; });
    Keyboard::onChange().add(form.get(), [&](const Keyboard::Change& change) {
        news << QString("%1 to %2").arg(change.before.top()).arg(change.after.top());
    });

    first->focus();
    EXPECT_FALSE(Keyboard::isShowing());
    // Without a screen keyboard the frame is an empty strip at the lower edge, and neither this
    // focus nor the blur makes news.
    EXPECT_EQ(Keyboard::frame(), QRectF(0, 667, 375, 0));
    first->blur();

    Device::current().screenKeyboardHeight = 200;
    first->focus();
    // A move of focus while the keyboard slides in adds no news. Only one show is told, from 667
    // to 467 for a height of 200.
    second->focus();
    clock.advance(1);
    second->blur();
    // The focus comes back before the keyboard is gone, so a new willShow follows willHide without
    // a didHide between them.
    first->focus();
    clock.advance(1);
    EXPECT_TRUE(app.find("Keyboard"));
    first->blur();
    clock.advance(1);
    EXPECT_FALSE(app.find("Keyboard"));
    EXPECT_EQ(news, (QStringList{Keyboard::willShow, "667 to 467", Keyboard::didShow, Keyboard::willHide, "467 to 667",
                                 Keyboard::willShow, "667 to 467", Keyboard::didShow, Keyboard::willHide, "467 to 667",
                                 Keyboard::didHide}));
}

TEST_F(Fields, OneThatFadesInBesideAPageKeepsTheKeys) {
    auto* page = new QWidget;
    page->setFocusPolicy(Qt::StrongFocus);
    app.show(make<HostView>(QRectF(0, 400, 375, 200)))->setWidget(page);
    const auto field = add("code");
    // The field takes the focus while it cannot be seen, beside a hosted widget that accepts focus
    // as well. Once the form shows, the keys must reach the field and not the page.
    form->setAlpha(0);
    field->focus();
    settle();
    form->setAlpha(1);
    typeOnKeys("12");
    EXPECT_EQ(field->text(), "12");
}

TEST_F(Fields, EditingEndsWithTheWindow) {
    focusSilently(add("code"));
    form->window()->hide();
    EXPECT_EQ(heard, QStringList{"code ended"});
}

TEST_F(Fields, TheTextAndItsCaretBeginAfterTheLeftViewInEitherDirection) {
    const auto field = add("search");
    field->setColor(Qt::red);
    field->setLeftView(make<View>(QRectF(0, 0, 30, 20)));
    // The field is 200 wide and the icon 30, so from right to left the icon begins at 200 - 30 =
    // 170, and the text starts there too. Upright the icon stands at (44 - 20) / 2 = 12.
    for (const auto& [direction, iconX, caretX] :
         {std::tuple{Direction::LeftToRight, 0, 30}, {Direction::RightToLeft, 170, 170}}) {
        field->setDirection(direction);
        field->focus();
        // The field has no text, so the caret is the only thing drawn in red.
        const QRectF caret = inkRect(field->picture(2), Qt::red);
        EXPECT_EQ(field->leftView()->frame(), QRectF(iconX, 12, 30, 20));
        EXPECT_NEAR(caret.center().x(), caretX, 2);
        EXPECT_NEAR(caret.center().y(), 22, 2);
        field->blur();
    }
}

TEST_F(Fields, TheCaretStandsBesideTheHint) {
    const auto field = add("search");
    field->setColor(Qt::red);
    for (const auto& [direction, hint] :
         {std::pair{Direction::LeftToRight, "Search"}, {Direction::RightToLeft, "بحث"}}) {
        field->setDirection(direction);
        field->setPlaceholder(hint);
        field->focus();
        const Image drawn = field->picture(4);
        const QRectF caret = inkRect(drawn, Qt::red), letters = inkRect(drawn, field->placeholderColor());
        // One of the two distances is positive when caret and letters lie side by side, whichever
        // comes first. If they overlap, both are negative.
        EXPECT_GT(std::max(letters.left() - caret.right(), caret.left() - letters.right()), 0.5) << hint;
        field->blur();
    }
}

TEST_F(Fields, ATapPutsTheCaretWhereItHitsInEitherDirection) {
    const auto field = add("mail");
    field->setColor(Qt::red);
    field->setText("mia@shop.example");
    for (const Direction direction : {Direction::LeftToRight, Direction::RightToLeft}) {
        field->setDirection(direction);
        const QRectF text = inkRect(field->picture(2), Qt::red);
        // The address has 16 characters and reads from left to right in both directions, so its
        // left edge is place 0 and its right edge 16.
        for (const auto& [x, place] : {std::pair{text.left(), 0}, {text.right(), 16}}) {
            app.tapAt(field->convert(QPointF(x, 22)));
            EXPECT_EQ(field->selection().start, place) << int(direction);
            // Ends the edit, so that the next tap begins one again and the next picture has no red
            // caret in it.
            field->blur();
        }
    }

    // Longer than the field, so that only its beginning shows.
    const QString words[] = {"street ", "شارع "};
    for (const Direction direction : {Direction::LeftToRight, Direction::RightToLeft}) {
        const bool isArabic = direction == Direction::RightToLeft;
        field->setDirection(direction);
        field->setText(words[isArabic].repeated(20));
        // 8 points in from the side where the script begins. The place must be near the start of
        // the text, so beginning the edit may not scroll to its end.
        app.tapAt(field->convert(QPointF(isArabic ? field->width() - 8 : 8, 22)));
        EXPECT_LT(field->selection().start, 3) << int(direction);
        field->blur();
    }
}

TEST_F(Fields, TextOfAnyScriptStaysInPlaceWhenEditingBegins) {
    const auto edited = app.show(make<TextField>(QRectF(0, 100, 200, 40)));
    edited->setColor(Qt::red);
    // From the middle of the text, where the caret is not.
    const auto inkTop = [] { return inkRect(PhoneScreen::picture(2).cropped({10, 0, 30, 200}), Qt::red).top(); };
    const struct {
        const char* text;
        double fontSize, leeway;
    } cases[] = {{"HELLO HELLO", 14, 0.5},
                 {"HELLO HELLO", 15, 0.5},
                 {"HELLO HELLO", 17, 0.5},
                 {"日本語の名前", 17, 1.5},
                 {"الاسم الأول الكامل", 17, 1.5}};
    for (const auto& [text, fontSize, leeway] : cases) {
        edited->setFont(Font(fontSize));
        edited->setText(text);
        const double atRest = inkTop();
        // The field begins at y 100. Ink below that proves that letters were found, without which
        // the comparison would mean nothing.
        ASSERT_GT(atRest, 100) << text;
        edited->focus();
        app.settle();
        EXPECT_NEAR(inkTop(), atRest, leeway) << text << " " << fontSize;
        edited->blur();
    }
}

}  // namespace
