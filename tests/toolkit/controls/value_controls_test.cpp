/*
 * Operates toggles, segments, steppers, pickers and a draggable view by touch and by code, and
 * checks which changes are reported. Handlers write plain numbers into one list, with -1 for a
 * cancelled picker or a tap that reached the row. The order and the gaps in that list show what
 * was told and what was kept silent.
 */
#include "app/core/kq_language.h"
#include "tests/support/view_test.h"
#include "toolkit/controls/animated_check_box.h"
#include "toolkit/controls/date_picker.h"
#include "toolkit/controls/draggable.h"
#include "toolkit/controls/segments.h"
#include "toolkit/controls/stepper.h"
#include "toolkit/controls/switch.h"
#include "toolkit/controls/text_picker.h"
#include "toolkit/text/text_field.h"
#include "toolkit/window/window.h"

namespace {

class ValueControls : public ViewTest {
protected:
    Ref<Stepper> showStepper(double minimum, double maximum) {
        const auto stepper = app.show(make<Stepper>());
        stepper->setMinimum(minimum);
        stepper->setMaximum(maximum);
        // Added after the limits are set, so whatever they do to the value is not noted. The notes
        // are cut to whole numbers.
        stepper->onValue.add(stepper.get(), [this](double value) { heard << int(value); });
        return stepper;
    }

    void showPicker(const QStringList& rows, int selection) {
        const auto picker = make<TextPicker>("", rows, selection);
        // -2 marks an index that does not belong to the text told with it.
        picker->onDone = [this, rows](int index, const QString& text) { heard << (rows[index] == text ? index : -2); };
        picker->onCancel = [this] { heard << -1; };
        picker->show();
    }

    QList<int> heard;
};

// Switching on by code is silent, the tap turns it off and notes 0, and setOnAndTell notes 1. Once
// disabled, a tap does nothing, and the row does not hear it either.
TEST_F(ValueControls, TogglesTellTheCustomersTapsOnlyAndKeepThemFromTheRow) {
    for (const Ref<Toggle>& toggle : QList<Ref<Toggle>>{make<Switch>(), make<AnimatedCheckBox>()}) {
        const auto row = app.show(make<View>(QRectF(0, 50, 375, 60)));
        row->onTap([this] { heard << -1; });
        row->addSubview(toggle)->onChange = [this](bool on) { heard << on; };
        toggle->setOn(true, true);
        app.tap(toggle);
        toggle->setOnAndTell(true);
        toggle->setEnabled(false);
        app.tap(toggle);
        EXPECT_EQ(std::exchange(heard, {}), (QList<int>{0, 1}));
        EXPECT_TRUE(toggle->isOn());
    }
}

// From right to left the segment at the right end, x 200 to 300, is index 0. Choosing B by code is
// silent, and so is tapping it when it is already chosen.
TEST_F(ValueControls, SegmentsTellAnotherChoiceOnlyAndBeginWhereTheLanguageDoes) {
    View::setDefaultDirection(Direction::RightToLeft);
    const auto segments = app.show(make<Segments>(QStringList{"A", "B", "C"}, QRectF(0, 0, 300, 32)));
    segments->onChange = [this](int index) { heard << index; };
    segments->setSelectedIndex(1);
    app.tap("B");
    app.tapAt({290, 16});
    EXPECT_EQ(heard, QList<int>{0});
    EXPECT_EQ(segments->selectedIndex(), 0);
}

// From 3 the steps of 2 give 5, then 6 instead of 7, then nothing. Lowering the maximum leaves the
// 6 alone until the next tap: 6 - 2 = 4 is brought down to 2, then 0 is raised to 1.
TEST_F(ValueControls, AStepperTellsEveryChangeAndHoldsOnlyTheCustomerToItsLimits) {
    const Ref<Stepper> stepper = showStepper(1, 6);
    stepper->setStep(2);
    stepper->setValue(3);
    stepper->setValue(3);
    for (int taps = 0; taps < 3; ++taps) app.tap("StepperPlus");
    stepper->setMaximum(2);
    EXPECT_TRUE(app.sees("6"));
    for (int taps = 0; taps < 3; ++taps) app.tap("StepperMinus");
    EXPECT_EQ(heard, (QList<int>{3, 5, 6, 2, 1}));
}

TEST_F(ValueControls, ATypedNumberCountsAtOnceAndEndsInsideTheLimits) {
    const Ref<Stepper> stepper = showStepper(10, 500);
    stepper->setEditable(true);
    for (const auto& [keys, value] : {std::pair("25", 25), {"x-4.2", 42}, {"9999", 500}, {"", 10}, {"٣٧", 37}}) {
        // Three backspaces clear the longest number the limits allow. The value is read before
        // Return because it counts while typing: "x-4.2" keeps its digits and gives 42, 9999 is
        // held to 500 and an empty field to 10.
        app.type(stepper->field(), QString("\b\b\b") + keys);
        EXPECT_EQ(stepper->value(), value) << keys;
        app.pressReturn();
        EXPECT_TRUE(app.sees(QString::number(value)));
    }
}

TEST_F(ValueControls, APickerAnswersTheRowThatWasPresetTappedOrTurnedTo) {
    const QStringList sizes{"XS", "S", "M", "L", "XL"};
    showPicker(sizes, 99);
    app.tap("Done");
    showPicker(sizes, 0);
    app.tap("M");
    app.tap("Done");
    showPicker(sizes, 0);
    // Rows are 40 high, so 135 is a little over three of them and the wheel settles on row 3 at
    // 120.
    app.drag("PickerWheel", {0, -135});
    clock.advance(1);
    EXPECT_EQ(app.find<ScrollView>("PickerWheel")->contentOffset().y(), 120);
    app.tap("Done");
    showPicker(sizes, 1);
    app.tap("Cancel");
    // With no rows there is nothing to answer, so Done counts as a cancel.
    showPicker({}, 0);
    app.tap("Done");
    EXPECT_EQ(heard, (QList<int>{4, 2, 3, -1, -1}));
}

// Two months on from December 31 is February of a leap year: the 31 must not spill into March, and
// 29 is the last day to pick.
TEST_F(ValueControls, ADatePickerLeafsFromALongMonthToAShortOneAndClosesOnAPick) {
    const auto picker = make<DatePicker>(QRectF(0, 64, 375, 352));
    picker->onPick = [this](int year, int month, int day) { heard << year << month << day; };
    picker->setSelected({2015, 12, 31});
    picker->showOver(app.show(make<View>(QRectF(0, 0, 375, 667))));
    app.tap("NextMonth");
    app.tap("NextMonth");
    EXPECT_TRUE(app.sees("February 2016"));
    EXPECT_FALSE(app.sees("30"));
    app.tap("29");
    EXPECT_EQ(heard, (QList<int>{2016, 2, 29}));
    EXPECT_FALSE(app.find("DatePicker"));
}

TEST_F(ValueControls, ADayStandsUnderItsWeekdayWhereverTheWeekBegins) {
    for (const auto& [language, wednesday, column] : {std::tuple("en-GB", "Wed", 3), {"de-DE", "Mi", 2}}) {
        KQLanguage::setLanguage(language);
        const auto picker = app.show(make<DatePicker>(QRectF(0, 0, 370, 352)));
        ASSERT_TRUE(app.sees(wednesday));
        EXPECT_DOUBLE_EQ(app.find("15")->centerX(), app.find(wednesday)->centerX());
        // Turns the centre into a column from 0 to 6: in the fourth column it is 185 * 7 / 370 =
        // 3.5, cut to 3. German weeks begin a day later here, so the same weekday stands in column
        // 2.
        EXPECT_EQ(int(app.find("15")->centerX() * 7 / picker->width()), column);
        picker->removeFromSuperview();
    }
}

TEST_F(ValueControls, ADraggedViewFollowsTheFingerAsFarAsItMay) {
    const auto ball = app.show(make<View>(QRectF(100, 100, 50, 50)));
    ball->onTap([this] { heard << 1; });
    Draggable::attach(ball);
    app.drag(ball, {40, 200});
    EXPECT_EQ(ball->origin(), QPointF(140, 300));

    Draggable::attach(ball)->setKeptInsideParent(true);
    // From (140, 300) this would lead to (349, -20). Kept inside, a ball of 50 stops at 375 - 50 =
    // 325 and at 0.
    app.drag(ball, {209, -320});
    EXPECT_EQ(ball->origin(), QPointF(325, 0));
    Draggable::of(ball)->setEnabled(false);
    app.drag(ball, {-100, 100});
    app.tap(ball);
    EXPECT_EQ(ball->origin(), QPointF(325, 0));
    EXPECT_EQ(heard, QList<int>{1});
}

}  // namespace
