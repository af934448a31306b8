/*
 * Shows countdown views under a clock that the tests move by hand, and compares what can be read
 * on them. The fixture starts a count and joins the visible texts of its subviews into one string,
 * which lets looks with one label and looks with several boxes share the same checks. Further
 * tests cover restarts, jumps of the date, removal from the screen and the fit of the texts in
 * four languages.
 */
#include "platform/queues/clock.h"
#include "tests/support/context_view_test.h"
#include "toolkit/text/label.h"
#include "ui/countdown/time_count_down_view.h"
#include "ui/countdown/time_count_view.h"

namespace {

using Look = TimeCountView::Look;

class Countdowns : public ContextViewTest {
protected:
    Ref<TimeCountView> startCount(Look look, int seconds, QRectF frame = {0, 0, 375, 40}) {
        const auto count = app.show(make<TimeCountView>(frame, look));
        count->setSeconds(seconds);
        // A tenth of a second is shorter than one step, so the first reading still stands when the
        // count is returned.
        clock.advance(0.1);
        return count;
    }

    static QString reading(const Ref<View>& count) {
        QStringList texts;
        // Transparent children and bare colons are left out. A visible child with an empty text
        // still adds an entry, hence the leading bar in the deal header's reading. A count that
        // has run out gives an empty string in the looks that hide or clear their text.
        for (const auto& child : count->subviews())
            if (child->alpha() > 0 && child->shownText() != u":") texts.append(child->shownText());
        return texts.join('|');
    }
};

TEST_F(Countdowns, EachLookBeginsOneSecondBelowItsCount) {
    struct Case {
        Look look;
        int seconds;
        QString reading;
    };
    // The reading is one second below the count: 93790 becomes 93789, which is 26 hours, 3 minutes
    // and 9 seconds, so hours run past 24. The small boxes do not pad their numbers and stay at
    // zero for a count of 0.
    const Case cases[] = {
        {Look::ProductPage, 3600, "00 : 59 : 59"},
        {Look::Plain, 93790, "26 : 03 : 09"},
        {Look::DealHeader, 62, "|Deals end in:|00 : 01 : 01"},
        {Look::SnapUp, 100000, "27|46|39"},
        {Look::SmallBoxes, 3606, "1|0|5"},
        {Look::SmallBoxes, 0, "0|0|0"},
        {Look::ProductPage, 1, ""},
    };
    for (const auto& [look, seconds, text] : cases) EXPECT_EQ(reading(startCount(look, seconds)), text);
}

TEST_F(Countdowns, TheSmallBoxesTurnRedInTheLastHour) {
    const auto box = startCount(Look::SmallBoxes, 3601)->subviews().first();
    EXPECT_EQ(box->background(), QColor("#65696c"));
    // The box starts at 3600 seconds, still a full hour, and this step takes it to 3599.
    clock.advance(1);
    EXPECT_EQ(box->background(), QColor("#c70303"));
}

TEST_F(Countdowns, ANewCountRunsAtOneSpeedWhateverCameBefore) {
    const auto count = startCount(Look::Plain, 0);
    count->setSeconds(3);
    clock.advance(1);
    EXPECT_EQ(reading(count), "00 : 00 : 02");
    clock.advance(2);
    EXPECT_EQ(reading(count), "");

    count->setSeconds(30);
    EXPECT_EQ(reading(count), "00 : 00 : 29");
    // The second count replaces one that is still running. If the old timer went on beside the new
    // one, five seconds would take more than five off the 20.
    count->setSeconds(20);
    clock.advance(5);
    EXPECT_EQ(reading(count), "00 : 00 : 15");
}

TEST_F(Countdowns, AnOfferGoesOnRunningOutWhileTheDeviceSleeps) {
    const auto sleepFor = [this](int seconds) {
        // The date jumps in one go, as after a sleep, and the following second gives the count a
        // chance to notice. From 3600, a sleep of 600 leaves 3000, read as 49:59.
        clock.set(Clock::date().addSecs(seconds));
        clock.advance(1);
    };
    const auto count = startCount(Look::Plain, 3600);
    sleepFor(600);
    EXPECT_EQ(reading(count), "00 : 49 : 59");
    clock.advance(1);
    EXPECT_EQ(reading(count), "00 : 49 : 58");
    // The jump is far longer than the time left, so the count has to end instead of going below
    // zero.
    sleepFor(90000);
    EXPECT_EQ(reading(count), "");
}

TEST_F(Countdowns, CleaningIsNeverUndone) {
    // One count is at its end and the other is still running; in both, neither the new count nor
    // the passing time may change the reading.
    for (const int seconds : {1, 50}) {
        const auto count = startCount(Look::SnapUp, seconds);
        const QString before = reading(count);
        count->setToCleaning();
        count->setSeconds(30);
        clock.advance(3);
        EXPECT_EQ(reading(count), before);
    }
}

TEST_F(Countdowns, TheLineOfACellCountsDaysUntilItIsRemoved) {
    // 90061 seconds are one day, one hour, one minute and one second, and the first reading is
    // again one second lower.
    const auto line = app.show(make<TimeCountDownView>(QRectF(0, 0, 200, 20), 90061));
    EXPECT_EQ(reading(line), "01d:01h:01m:00s");
    clock.advance(1);
    EXPECT_EQ(reading(line), "01d:01h:00m:59s");
    line->removeFromSuperview();
    // The reference keeps the removed line alive, so it can be seen that its reading stands still.
    clock.advance(3);
    EXPECT_EQ(reading(line), "01d:01h:00m:59s");
    EXPECT_EQ(reading(make<TimeCountDownView>(QRectF(), 0)), "");
}

TEST_F(Countdowns, NoLookCutsItsTextOff) {
    for (const QString language : {"en-GB", "de-DE", "jp-JP", "ar-AR"}) {
        restartIn(language);
        double y = 0;
        // Hours of none, two digits and three digits are combined with each look, since the
        // longest number is the likeliest to be cut off.
        for (const int seconds : {2929, 88 * 3600 + 2929, 408 * 3600 + 2929})
            for (const Look look : {Look::SmallBoxes, Look::DealHeader, Look::ProductPage, Look::SnapUp, Look::Plain}) {
                // The exchange hands over the old y and moves y down by 40, so the counts stand
                // below one another in the picture.
                const auto count = startCount(look, seconds, {0, std::exchange(y, y + 40), 375, 40});
                if (look == Look::DealHeader) count->setBackground(Qt::darkRed);
                for (const auto& child : count->subviews())
                    if (const auto label = child.as<Label>())
                        EXPECT_FALSE(label->isCutOff()) << qPrintable(label->text());
            }
        app.show(make<TimeCountDownView>(QRectF(10, y, 200, 20), 90061));
        app.keepPicture("countdowns-" + language);
    }
}

}  // namespace
