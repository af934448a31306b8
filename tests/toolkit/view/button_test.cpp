/*
 * Drives a button with simulated touches and compares the order of its callbacks, its colours and
 * its title with what is expected. The fixture's handlers append a word to one shared list, so a
 * test reads a gesture back as a sequence. The row under the button has a handler of its own,
 * which would betray a tap that falls through.
 */
#include "toolkit/view/button.h"

#include "tests/support/ink.h"
#include "tests/support/view_test.h"
#include "toolkit/touch/recognizer.h"
#include "toolkit/touch/touches.h"

namespace {

class Buttons : public ViewTest {
protected:
    Buttons() {
        row->onTap([this] { heard << "row"; });
        button->onTap([this](Recognizer& tap) { heard << (tap.view() == button ? "tap" : "tap of another"); });
        button->onDown = [this] { heard << "down"; };
        button->onDragOut = [this] { heard << "out"; };
        button->onDragIn = [this] { heard << "in"; };
        button->onUpOutside = [this] { heard << "up outside"; };
        button->onCancel = [this] { heard << "cancel"; };
    }

    const Ref<View> row = app.show(make<View>(QRectF(0, 0, 375, 300)));
    const Ref<Button> button = row->addSubview(make<Button>(QRectF(0, 0, 80, 40)));
    const QPointF inside{40, 20}, outside{300, 250};
    QStringList heard;
};

TEST_F(Buttons, TheyTellTheWayOfTheFinger) {
    const std::pair<QList<QPointF>, QStringList> ways[] = {{{inside}, {"down", "tap"}},
                                                           {{outside}, {"down", "out", "up outside"}},
                                                           {{outside, inside}, {"down", "out", "in", "tap"}}};
    for (const auto& [way, events] : ways) {
        heard.clear();
        Touches::press(inside);
        for (const QPointF point : way) Touches::move(point);
        Touches::release(way.last());
        EXPECT_EQ(heard, events);
        EXPECT_FALSE(button->highlighted());
    }
}

TEST_F(Buttons, ACancelledOrDisabledOneIsNotTapped) {
    Touches::press(inside);
    Touches::cancel();
    Touches::press(inside);
    // Disabling in mid-press ends the press silently: the release adds neither a tap, a cancel nor
    // an up outside. The tap that follows adds nothing either, not even "row", so a disabled
    // button still keeps touches from the view below it.
    button->setEnabled(false);
    Touches::release(inside);
    app.tapAt(inside);
    EXPECT_EQ(heard, (QStringList{"down", "cancel", "down"}));
}

TEST_F(Buttons, AStateTakesWhatItLacksFromTheNormalOneAndDarkensWhilePressed) {
    button->setImage(Image::filled(Qt::red, {80, 40}));
    button->setImage(Image::filled(Qt::green, {80, 40}), Button::Look::Selected);
    const auto shown = [&] { return colorAt(button->picture(1), inside); };
    EXPECT_EQ(shown(), QColor(Qt::red));
    button->setSelected(true);
    EXPECT_EQ(shown(), QColor(Qt::green));
    Touches::press(inside);
    // Selected green is 255, and while pressed it must lie between 101 and 219: darker, but still
    // plainly green.
    EXPECT_THAT(shown().green(), testing::AllOf(testing::Gt(100), testing::Lt(220)));
    Touches::release(inside);

    button->setTitle("Wish");
    EXPECT_TRUE(app.sees("Wish"));
}

}  // namespace
