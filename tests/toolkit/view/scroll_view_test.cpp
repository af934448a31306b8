/*
 * Drives one scroll view with simulated fingers, wheel and code, and checks its offset and the
 * events its delegate receives. The offset grows as the finger moves up or left, so a drag of -120
 * gives +120. Moving the test clock by hand lets a test look into the middle of a fling, a spring
 * or an animation. The fixture's list shows 300 by 400 of a content of 300 by 5000, so the largest
 * resting offset is 5000 - 400 = 4600.
 */
#include <numbers>

#include "tests/support/scroll_test.h"
#include "toolkit/touch/gestures.h"
#include "toolkit/view/layer.h"

using testing::ElementsAre;

namespace {

struct Listener : Counted, ScrollViewDelegate {
    // Counts before calling out, so a callback that scrolls again finds the outer call already
    // counted.
    void didScroll(ScrollView& view) override { ++scrolls, whenScrolled(view); }
    void willBeginDragging(ScrollView&) override { events.append("begin"); }
    void didEndDragging(ScrollView&, bool goesOn) override { events.append(goesOn ? "flung" : "put"); }
    void didEndScrolling(ScrollView&) override { events.append("rest"); }

    int scrolls = 0;
    QStringList events;
    Callback<void(ScrollView&)> whenScrolled;
};

class Scrolling : public ScrollTest {
protected:
    Scrolling() {
        view->setContentSize({300, 5000});
        view->setDelegate(listener);
    }

    double y() const { return view->contentOffset().y(); }

    const Ref<ScrollView> view = window->addSubview(make<ScrollView>(listFrame));
    const Ref<Listener> listener = make<Listener>();
};

TEST_F(Scrolling, FollowsFingerAndWheelAlongItsOwnAxisOnly) {
    drag({-30, -120});
    EXPECT_EQ(view->contentOffset(), QPointF(0, 120));
    Touches::wheel(middle, {0, -80});
    clock.advance(1);
    EXPECT_EQ(view->contentOffset(), QPointF(0, 200));
    // The wheel reports the same three events as a finger.
    EXPECT_THAT(listener->events, ElementsAre("begin", "put", "rest", "begin", "put", "rest"));

    view->setScrollEnabled(false);
    drag({0, -100});
    EXPECT_EQ(y(), 200);
}

TEST_F(Scrolling, AFlingGoesOnAndNeverRestsPastTheEnd) {
    flick({0, -80});
    clock.advance(5);
    EXPECT_GT(y(), 300);
    EXPECT_THAT(listener->events, ElementsAre("begin", "flung", "rest"));

    view->setContentOffset({0, 4400});
    flick({0, -160});
    clock.advance(5);
    // The fling would carry it further, but it settles at the end of the content.
    EXPECT_EQ(y(), 4600);
}

TEST_F(Scrolling, PassesAnEdgeOnlyWhenItBouncesAndSpringsBackToTheInset) {
    // The second margin is the top one, so the resting offset at the top becomes -20 instead of 0.
    view->setInsets({0, 20, 0, 0});
    slide({0, 150});
    EXPECT_LT(y(), -40);
    // Past the edge the content lags behind the finger: 150 points of drag move it by less than
    // 150.
    EXPECT_GT(y(), -150);
    lift();
    clock.advance(2);
    EXPECT_EQ(y(), -20);

    view->setBounces(false);
    slide({0, 150});
    EXPECT_EQ(y(), -20);
    lift();
}

TEST_F(Scrolling, ATouchThatStopsTheContentIsNoTap) {
    int taps = 0;
    view->onTap([&] { ++taps; });
    flick({0, -160});
    clock.advance(0.1);
    // This touch lands during the fling: it stops the content and is used up by that, so the tap
    // handler stays silent.
    app.tapAt(middle);
    const double stoppedAt = y();
    clock.advance(2);
    EXPECT_EQ(y(), stoppedAt);
    EXPECT_EQ(taps, 0);
    app.tapAt(middle);
    EXPECT_EQ(taps, 1);

    // The wheel has no finger that could stop what it has moved: this click is meant for what lies under it.
    view->setContentOffset({0, 4600});
    Touches::wheel(middle, {0, -80});
    clock.advance(0.2);
    const double clickedAt = y();
    // The wheel has pushed the content past its end, and it has not sprung back yet.
    EXPECT_GT(clickedAt, 4600);
    for (int click = 0; click < 2; ++click) {
        Touches::press(middle);
        clock.advance(0.1);
        // The press holds the content still, though the click still counts as a tap.
        EXPECT_EQ(y(), clickedAt);
        Touches::release(middle);
    }
    EXPECT_EQ(taps, 3);
    clock.advance(2);
    EXPECT_EQ(y(), 4600);
}

TEST_F(Scrolling, PagesTurnByHalfAPageAFlickOrTheWheel) {
    view->setContentSize({1200, 400});
    view->setPaging(true);
    // Pages are 300 wide, so the turning point is 150: 100 falls back to 0, 170 goes on to 300.
    drag({-100, 0});
    EXPECT_EQ(view->contentOffset().x(), 0);
    drag({-170, 0}, {250, 300});
    EXPECT_EQ(view->contentOffset().x(), 300);

    flick({-60, 0});
    clock.advance(0.05);
    // Stops the page while it is turning; it must still come to rest on a multiple of 300.
    app.tapAt(middle);
    clock.advance(1);
    EXPECT_EQ(std::fmod(view->contentOffset().x(), 300), 0) << "caught between two pages";

    view->setContentOffset({300, 0});
    // 60 is less than half a page, but the speed of a flick is enough to turn it.
    flick({-60, 0});
    clock.advance(1);
    EXPECT_EQ(view->contentOffset().x(), 600);
    Touches::wheel(middle, {40, 0});
    clock.advance(1);
    EXPECT_EQ(view->contentOffset().x(), 300);
}

TEST_F(Scrolling, AStripGetsSidewaysDragsTheListTheOthersAndWhatNobodyWantsGoesUp) {
    const auto strip = view->addSubview(make<ScrollView>(QRectF(0, 0, 300, 100)));
    strip->setContentSize({900, 100});
    int outerDrags = 0;
    // The handler runs for other states too; counting just Began gives one per drag.
    window->addRecognizer(make<Pan>([&](Recognizer& pan) { outerDrags += pan.state() == Recognizer::State::Began; }));

    drag({-100, 5}, {200, 150});
    EXPECT_EQ(strip->contentOffset(), QPointF(100, 0));
    drag({5, -40}, {200, 180});
    EXPECT_EQ(view->contentOffset(), QPointF(0, 40));
    EXPECT_EQ(outerDrags, 0);

    // The list's content is no wider than its frame, so it has no use for a sideways drag, and the
    // window's recognizer gets it.
    drag({100, 5});
    EXPECT_EQ(outerDrags, 1);
    EXPECT_EQ(view->contentOffset(), QPointF(0, 40));
}

TEST_F(Scrolling, TurnedOrFlippedItFollowsFingerInertiaAndWheelTheOtherWay) {
    view->setContentSize({5000, 400});
    for (const Transform transform : {Transform::turned(std::numbers::pi), Transform::flipped()}) {
        view->setTransform(transform);
        view->setContentOffset({1000, 0});
        // In both transforms the view's x axis points the other way, so a drag to the right raises
        // the offset, from 1000 to 1100, instead of lowering it.
        drag({100, 0});
        EXPECT_NEAR(view->contentOffset().x(), 1100, 0.01);
        Touches::wheel(middle, {50, 0});
        clock.advance(1);
        EXPECT_NEAR(view->contentOffset().x(), 1150, 0.01);
        flick({80, 0});
        clock.advance(5);
        EXPECT_GT(view->contentOffset().x(), 1400);
    }
}

TEST_F(Scrolling, FromCodeItHasNoLimitAndTellsEveryStep) {
    view->setContentOffset({0, 9000});
    // Shrinking the content does not pull the offset back into range either.
    view->setContentSize({300, 600});
    EXPECT_EQ(y(), 9000);

    view->scrollTo({0, 100}, true);
    clock.advance(0.15);
    EXPECT_GT(y(), 100);
    EXPECT_LT(y(), 9000);
    clock.advance(0.15);
    EXPECT_EQ(y(), 100);
    EXPECT_GT(listener->scrolls, 10);

    // Inside an animation block the new offset can be read at once, without advancing the clock.
    animate(1, [&] { view->scrollTo({0, 7}, true); });
    EXPECT_EQ(y(), 7);
    view->scrollRectToVisible({0, 450, 10, 50}, false);
    // The rectangle ends at 450 + 50 = 500, below the visible part from 7 to 407. The list moves
    // just far enough to show its lower edge: 500 - 400 = 100.
    EXPECT_EQ(y(), 100);
}

TEST_F(Scrolling, ADelegateThatMovesTheOffsetIsNotCalledWithoutEnd) {
    listener->whenScrolled = [](ScrollView& view) { view.setContentOffset(view.contentOffset() + QPointF(0, 1)); };
    view->setContentOffset({0, 10});
    // One call for the move to 10 and one for the delegate's own move to 11; the move made during
    // that second call is not reported.
    EXPECT_EQ(listener->scrolls, 2);
}

TEST_F(Scrolling, TheIndicatorShowsWhileItMovesAndIsNoSubview) {
    slide({0, -100});
    const auto indicator = view->layer("VerticalIndicator");
    ASSERT_TRUE(indicator);
    EXPECT_TRUE(view->bounds().contains(indicator->frame()));
    EXPECT_TRUE(view->subviews().isEmpty());
    lift();
    clock.advance(6);
    EXPECT_EQ(indicator->alpha(), 0);
}

TEST_F(Scrolling, TheStatusBarMovesTheFrontmostListThatIsSeen) {
    const auto faded = window->addSubview(make<ScrollView>(listFrame));
    faded->setContentSize({300, 5000});
    // It lies in front of the other list but cannot be seen, so the tap must pass it over.
    faded->setAlpha(0);
    for (const auto& list : {view, faded}) list->setContentOffset({0, 700});
    // The first call returns the handler, the second runs it.
    Touches::onStatusBarTap()();
    clock.advance(1);
    EXPECT_EQ(y(), 0);
    EXPECT_EQ(faded->contentOffset().y(), 700);
}

TEST_F(Scrolling, ItsPictureHoldsTheWholeContentAndLeavesItAsItWas) {
    view->setContentSize({300, 900});
    view->addSubview(make<View>(QRectF(0, 850, 300, 50)))->setBackground(Qt::red);
    view->setContentOffset({0, 30});
    const QImage whole = view->captureScrollView().pixels();
    ASSERT_EQ(whole.size(), QSize(300, 900));
    // Row 880 lies far below the visible part, 30 to 430, so the picture must include what is
    // scrolled out of sight.
    EXPECT_EQ(whole.pixelColor(10, 880), QColor(Qt::red));
    EXPECT_EQ(view->frame(), listFrame);
    EXPECT_EQ(y(), 30);
}

}  // namespace
