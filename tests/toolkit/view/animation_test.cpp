/*
 * Checks the difference between the value a view reports and the one its picture shows. Block
 * animations and keyframes leave the property at its goal or untouched while the picture moves,
 * whereas springs and keyed basic animations write the property as they go. Tests stop the clock
 * partway and compare the shown frame with the expected fraction of the way. Completions note
 * whether an animation ran to its end.
 */
#include "toolkit/motion/animation.h"

#include <QPainterPath>

#include "tests/support/ink.h"
#include "tests/support/platform_test.h"
#include "toolkit/text/label.h"
#include "toolkit/window/window.h"

namespace {

using testing::ElementsAre;
using testing::IsEmpty;

// Linear, so the fraction of time gone is the fraction of the way covered.
const Timing oneEvenSecond{.seconds = 1, .curve = Curve::Linear};

class Animations : public PlatformTest {
protected:
    Animations() { window->show(); }

    Animation::Completion note() {
        return [this](bool finished) { completions.append(finished); };
    }

    const Ref<Window> window = make<Window>();
    // Must follow the window, which its initialiser uses. It is not const because some tests drop
    // it to see whether the view is let go.
    Ref<View> view = window->addSubview(make<View>(QRectF(0, 0, 10, 10)));
    QList<bool> completions;
};

// Of the two positions set in the block the last one counts. At 1.5 seconds half of the way is
// done after the delay: the view covers x 50 to 60 and its red is half of 255.
TEST_F(Animations, ABlockReadsItsGoalAtOnceAndThePictureFollowsAfterTheDelay) {
    view->setBackground(Qt::black);
    animate(
        {.seconds = 1, .delay = 1, .curve = Curve::Linear},
        [&] {
            view->setX(40);
            view->setX(100);
            view->setBackground(Qt::red);
        },
        note());
    EXPECT_EQ(view->x(), 100);
    clock.advance(0.9);
    EXPECT_EQ(shownFrame(view).x(), 0);
    clock.advance(0.6);
    EXPECT_NEAR(window->picture(1).pixels().pixelColor(55, 5).red(), 128, 1);
    clock.advance(0.5);
    EXPECT_EQ(shownFrame(view).x(), 100);
    EXPECT_THAT(completions, ElementsAre(true));
}

// The second block starts at the shown 50, not at the reported 100, so after three quarters of its
// time 12.5 is left instead of 25.
TEST_F(Animations, ASecondBlockStartsFromWhatIsShown) {
    animate(oneEvenSecond, [&] { view->setX(100); });
    clock.advance(0.5);
    animate(oneEvenSecond, [&] { view->setX(0); });
    clock.advance(0.75);
    EXPECT_NEAR(shownFrame(view).x(), 12.5, 0.01);
}

// The layout has to run inside the block, or the pinned view would not move with it: the edge it
// hangs on goes from 10 to 110 and is at 60 halfway. The new view has no earlier place to come
// from and stands at 80 at once.
TEST_F(Animations, AViewMadeInTheBlockDoesNotFlyInButPinnedOnesMoveAlong) {
    const auto pinned = window->addSubview(make<View>());
    pinned->pin(Edge::Top, view, Edge::Bottom);
    Ref<View> fresh;
    animate(oneEvenSecond, [&] {
        fresh = window->addSubview(make<View>());
        fresh->setY(80);
        view->setHeight(110);
        window->layoutIfNeeded();
    });
    clock.advance(0.5);
    EXPECT_EQ(shownFrame(fresh).y(), 80);
    EXPECT_NEAR(shownFrame(pinned).y(), 60, 0.01);
}

TEST_F(Animations, TheCompletionComesOnceAndOnTimeWhateverHappens) {
    struct Case {
        const char* name;
        Callback<> meanwhile;
        bool finished;
    };
    // The flag is false when something takes the x animation away, yet the completion still waits
    // for the full second: nothing at 0.99, one entry at 1.01. The further 6 seconds outlast the
    // animations of 5 seconds, which must add none. Removing the view comes last because later
    // cases would need it in the window.
    const Case cases[] = {
        {"nothing", {}, true},
        {"another property", [&] { animate(5, [&] { view->setAlpha(0.5); }); }, true},
        {"window hidden", [&] { window->hide(); }, true},
        {"taken over", [&] { animate(5, [&] { view->setX(-7); }); }, false},
        {"set by hand", [&] { view->setX(-9); }, false},
        {"animations removed", [&] { removeAnimations(view); }, false},
        {"view removed", [&] { view->removeFromSuperview(); }, false},
    };
    for (const Case& each : cases) {
        SCOPED_TRACE(each.name);
        completions.clear();
        animate(
            1, [&] { view->setX(view->x() + 10); }, note());
        clock.advance(0.5);
        each.meanwhile();
        clock.advance(0.49);
        EXPECT_THAT(completions, IsEmpty());
        clock.advance(0.02);
        EXPECT_THAT(completions, ElementsAre(each.finished));
        clock.advance(6);
        EXPECT_EQ(completions.size(), 1);
    }
}

// Values arrive at once, even past a delay of 3 seconds, but the completions wait for a later
// turn, so a caller is not called back while still inside its own call.
TEST_F(Animations, WithoutDurationTheCompletionStillComesInALaterTurn) {
    animate(0, {}, note());
    Animation::setEnabled(false);
    animate(
        {.seconds = 3, .delay = 3}, [&] { view->setX(50); }, note());
    spring(view, "fade", Animated::Alpha, 0.5, {}, note());
    EXPECT_EQ(shownFrame(view).x(), 50);
    EXPECT_EQ(view->alpha(), 0.5);
    EXPECT_THAT(completions, IsEmpty());
    settle();
    EXPECT_THAT(completions, ElementsAre(true, true, true));
}

TEST_F(Animations, AnAnimationHoldsItsViewUntilItIsOver) {
    const Weak<View> watched = view;
    // Notes whether the view still exists when the completion runs. By then the test and the
    // window have both let go of it, so only the animation can be holding it.
    animate(
        1, [&] { view->setAlpha(0); }, [&] { completions.append(bool(watched)); });
    std::exchange(view, nullptr)->removeFromSuperview();
    clock.advance(1);
    EXPECT_THAT(completions, ElementsAre(true));
    EXPECT_FALSE(watched);
}

// After 7.25 seconds the view is a quarter into its eighth run, at 25; running back and forth
// would put it at 75. The turn does not disturb this, since a square turned by a quarter keeps its
// frame.
TEST_F(Animations, AnEndlessOneCompletesWhenItIsRemovedOrItsViewHasGone) {
    animate(
        {.seconds = 1, .curve = Curve::Linear, .endless = true}, [&] { view->setX(100); }, note());
    turnEndlessly(view, "turn", 1, note());
    clock.advance(7.25);
    EXPECT_NEAR(shownFrame(view).x(), 25, 0.01);
    EXPECT_THAT(completions, IsEmpty());
    removeAnimation(view, "turn");
    settle();
    EXPECT_THAT(completions, ElementsAre(false));
    std::exchange(view, nullptr)->removeFromSuperview();
    settle();
    EXPECT_THAT(completions, ElementsAre(false, false));
}

// The spring writes the property itself, so view->x() can be followed. It swings about 17.5 past
// 100, is still moving at 0.49 seconds and stands exactly on the goal at 0.501.
TEST_F(Animations, ASpringWritesEachStepSwingsPastItsGoalAndThenStandsOnIt) {
    spring(view, "move", Animated::Frame, QRectF(100, 0, 10, 10), {.bounciness = 15, .speed = 12}, note());
    EXPECT_EQ(view->x(), 0);
    double farthest = 0;
    for (int step = 0; step < 49; ++step) {
        clock.advance(0.01);
        farthest = std::max(farthest, view->x());
    }
    EXPECT_NEAR(farthest, 117.5, 1);
    EXPECT_THAT(completions, IsEmpty());
    clock.advance(0.011);
    EXPECT_EQ(view->x(), 100);
    EXPECT_THAT(completions, ElementsAre(true));
}

// Reusing the key "look" stops the border halfway, at 5 of 10, and completes it with false
// although the new animation drives another property. Scale under its own key ends at 1 second,
// the corner radius at 1.5.
TEST_F(Animations, TheSameKeyReplacesAndAnotherRunsBeside) {
    basic(view, "look", Animated::BorderWidth, 10, oneEvenSecond, note());
    basic(view, "size", Animated::Scale, 2, oneEvenSecond, note());
    clock.advance(0.5);
    basic(view, "look", Animated::CornerRadius, 4, oneEvenSecond, note());
    clock.advance(1);
    EXPECT_NEAR(view->borderWidth(), 5, 0.2);
    EXPECT_EQ(view->cornerRadius(), 4);
    EXPECT_EQ(view->transform(), Transform::scaled(2, 2));
    EXPECT_THAT(completions, ElementsAre(false, true, true));
}

TEST_F(Animations, ATextChangesItsColourOnTheWay) {
    const auto label = window->addSubview(make<Label>(QRectF(0, 0, 100, 60)));
    label->setFont(Font::bold(40));
    label->setText("H");
    // With a kept picture the colour can change on screen only if the picture is drawn anew on the
    // way.
    label->setKeepsPicture(true);
    const auto shows = [&](QColor color) { return !inkRect(window->picture(1), color).isEmpty(); };

    animate(oneEvenSecond, [&] { label->setColor(Qt::red); });
    EXPECT_TRUE(shows(Qt::black));
    clock.advance(0.5);
    EXPECT_TRUE(shows(QColor(128, 0, 0)));
    EXPECT_EQ(label->color(), QColor(Qt::red));

    clock.advance(0.5);
    basic(label, "colour", Animated::TextColor, QColor(Qt::blue), oneEvenSecond);
    clock.advance(0.5);
    EXPECT_TRUE(shows(QColor(128, 0, 128)));
    EXPECT_NEAR(label->color().blue(), 128, 5);
}

// The centre follows the path. Halfway along the curve both coordinates are 100, for instance y as
// 200 / 4 + 0 / 2 + 200 / 4.
TEST_F(Animations, APictureFliesAlongACurve) {
    QPainterPath arc({0, 200});
    arc.quadTo({100, 0}, {200, 200});
    keyframes(view, "fly", Keyframes::along(arc, 1));
    EXPECT_EQ(shownFrame(view).center().toPoint(), QPoint(0, 200));
    clock.advance(0.5);
    EXPECT_EQ(shownFrame(view).center().toPoint(), QPoint(100, 100));
}

// The values are centres, so 5 means y 0 for a view 10 high. At 0.6 the second leg, 0.2 to 1, is
// half done: centre 80, y 75. The picture stays at y 50 until the removal, which adds no second
// completion.
TEST_F(Animations, KeyframesMoveOnlyThePictureAndMayStayAtTheirEnd) {
    Keyframes frames = Keyframes::y({5, 105, 55}, 1);
    frames.times = {0, 0.2, 1};
    frames.stays = true;
    keyframes(view, "hop", frames, note());
    clock.advance(0.6);
    EXPECT_EQ(view->origin(), QPointF(0, 0));
    EXPECT_NEAR(shownFrame(view).y(), 75, 0.01);
    EXPECT_EQ(shownFrame(view).x(), 0);
    clock.advance(1);
    EXPECT_EQ(shownFrame(view).y(), 50);
    removeAnimation(view, "hop");
    settle();
    EXPECT_EQ(shownFrame(view).y(), 0);
    EXPECT_THAT(completions, ElementsAre(true));
}

}  // namespace
