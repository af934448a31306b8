/*
 * Checks who gets a touch, a drag, a pinch or a turn of the wheel, and how recognisers settle it
 * among themselves. The TouchRules tests go through the driver or call Touches directly, and read
 * from `heard` which handlers ran and in what order. The NativeInput tests send Qt events to the
 * phone's window instead, so that hosted widgets take part. Their times come from the test clock,
 * which decides whether a quick tap was meant for what has just appeared.
 */
#include "toolkit/touch/touches.h"

#include <QtGui/qtestsupport_gui.h>
#include <QCoreApplication>
#include <QMouseEvent>
#include <QWidget>
#include <QWindow>

#include "platform/queues/clock.h"
#include "tests/support/view_test.h"
#include "toolkit/lists/scroll_view.h"
#include "toolkit/overlays/alert.h"
#include "toolkit/overlays/way_back.h"
#include "toolkit/screens/navigation_controller.h"
#include "toolkit/text/label.h"
#include "toolkit/text/text_field.h"
#include "toolkit/touch/gestures.h"
#include "toolkit/touch/stray_taps.h"
#include "toolkit/view/button.h"
#include "toolkit/view/host_view.h"
#include "toolkit/window/phone_screen.h"
#include "toolkit/window/status_bar.h"
#include "toolkit/window/window.h"

namespace {

using State = Recognizer::State;

// Acts on the touches that reach it, as the row of a list does.
class Row : public View {
public:
    // Keeps a reference to the caller's list, which therefore has to outlive the row.
    Row(QRectF frame, QStringList& heard) : View(frame), heard_(heard) {}

    void touchesEnded(const Touch&) override { heard_ << "row"; }
    void touchesCancelled(const Touch&) override { ++cancels; }

    int cancels = 0;

private:
    QStringList& heard_;
};

// Answers the questions of a recogniser from four flags that a test can change between two drags.
// As they stand, the recogniser may begin, alone and without waiting.
struct Rules : Counted, RecognizerDelegate {
    bool shouldReceiveTouch(Recognizer&, const Touch&) override { return receives; }
    bool shouldBegin(Recognizer&) override { return begins; }
    bool shouldRunTogether(Recognizer&, Recognizer&) override { return runsTogether; }
    bool shouldWaitFor(Recognizer&, Recognizer&) override { return waits; }

    bool receives = true, begins = true, runsTogether = false, waits = false;
};

class TouchRules : public ViewTest {
protected:
    View::Action note(const QString& name) {
        return [this, name] { heard << name; };
    }
    View::Action noteBegin(const QString& name) {
        // A drag calls its action for later states too. Only the beginning is noted, so one drag
        // leaves one name.
        return [this, name](Recognizer& recognizer) {
            if (recognizer.state() == State::Began) heard << name;
        };
    }
    Ref<View> addTappable(const Ref<View>& parent, QRectF frame, const QString& name) {
        const auto view = parent->addSubview(make<View>(frame));
        view->onTap(note(name));
        return view;
    }
    // Empties the list while reading it, so that each check sees what happened since the one
    // before.
    QString takeHeard() { return std::exchange(heard, {}).join(" "); }
    QString tapAt(QPointF point = {50, 50}) {
        app.tapAt(point);
        return takeHeard();
    }

    QStringList heard;
    const Ref<View> page = app.show(make<View>(QRectF(0, 0, 375, 667)));
    const QRectF square{0, 0, 100, 100};
};

TEST_F(TouchRules, AnOverlayTakesTheTouchOnlyWhileItIsThere) {
    addTappable(page, square, "below");
    const struct {
        const char* overlay;
        void (*prepare)(View&);
        const char* reached;
    } cases[] = {
        {"clear", [](View&) {}, ""},
        {"faint", [](View& view) { view.setAlpha(0.02); }, ""},
        {"drawn lowest", [](View& view) { view.setZPosition(-5); }, ""},
        {"alpha 0", [](View& view) { view.setAlpha(0); }, "below"},
        {"hidden", [](View& view) { view.setHidden(true); }, "below"},
        {"without interaction", [](View& view) { view.setUserInteraction(false); }, "below"},
        {"shifted away", [](View& view) { view.setTransform(Transform::shifted(100, 0)); }, "below"},
    };
    for (const auto& each : cases) {
        const auto overlay = page->addSubview(make<View>(square));
        // A child of the same size shows that the overlay's state holds for what is inside it as
        // well.
        overlay->addSubview(make<View>(square));
        each.prepare(*overlay);
        EXPECT_EQ(tapAt(), each.reached) << each.overlay;
        overlay->removeFromSuperview();
    }
}

TEST_F(TouchRules, AChildOutsideItsParentIsNotReached) {
    page->onTap(note("page"));
    // The child reaches from x 50 to 150, its parent only to 100. The tap at 75 hits both; the one
    // at 125 lies on the part that sticks out and goes to the page.
    addTappable(page->addSubview(make<View>(square)), {50, 0, 100, 100}, "child");
    EXPECT_EQ(tapAt({75, 50}), "child");
    EXPECT_EQ(tapAt({125, 50}), "page");
}

TEST_F(TouchRules, AViewScaledToNothingTakesNoTouch) {
    page->onTap(note("page"));
    // A scale of zero has no inverse, so a point on the screen cannot be turned into one of the
    // view. Neither the corner of the page nor the middle of the badge may count as a hit.
    addTappable(page, {200, 200, 100, 100}, "badge")->setTransform(Transform::scaled(0, 0));
    EXPECT_EQ(tapAt({50, 50}), "page");
    EXPECT_EQ(tapAt({250, 250}), "page");
}

TEST_F(TouchRules, AWindowSwallowsTouchesInsideItsFrameOnly) {
    page->onTap(note("page"));
    const auto panel = make<Window>(QRectF(200, 300, 150, 150));
    panel->addSubview(make<View>(QRectF(10, 20, 50, 50)))->onTap(View::Action([this](Recognizer& tap) {
        // The view begins at (200 + 10, 300 + 20) on the screen, so a tap at (215, 325) is (5, 5)
        // in it.
        EXPECT_EQ(tap.location(tap.view()), QPointF(5, 5));
        heard << "panel";
    }));
    panel->show();
    EXPECT_EQ(tapAt({215, 325}), "panel");
    // Inside the window but beside its only view: the window keeps the tap, and the page below
    // hears nothing.
    EXPECT_EQ(tapAt({340, 440}), "");
    EXPECT_EQ(tapAt({50, 50}), "page");
    panel->setUserInteraction(false);
    EXPECT_EQ(tapAt({215, 325}), "page");
}

TEST_F(TouchRules, OnlyTheDeepestViewThatWantsATapGetsIt) {
    const auto row = page->addSubview(make<Row>(QRectF(0, 0, 375, 100), heard));
    row->addSubview(make<View>(square));
    // The handler set in the next line replaces this one, so "earlier" must not turn up anywhere.
    const auto card = addTappable(row, {100, 0, 275, 100}, "earlier");
    card->onTap(note("card"));
    card->addSubview(make<Button>(square))->onTap(note("button"));
    addTappable(card, {100, 0, 100, 100}, "icon");

    // The plain child wants nothing, so the touch climbs to the row. In the other cases the row
    // stays silent, as something deeper has taken the tap.
    EXPECT_EQ(tapAt({50, 50}), "row");
    EXPECT_EQ(tapAt({150, 50}), "button");
    EXPECT_EQ(tapAt({250, 50}), "icon");
    EXPECT_EQ(tapAt({350, 50}), "card");
}

TEST_F(TouchRules, ARecogniserThatDoesNotCancelLeavesTheTouchToTheView) {
    const auto row = page->addSubview(make<Row>(square, heard));
    const auto tap = page->addRecognizer(make<Tap>(note("tap")));
    // The recogniser sits on the page, above the row. Its success takes the touch away from the
    // row, which hears a cancel instead of an end.
    EXPECT_EQ(tapAt(), "tap");
    EXPECT_EQ(row->cancels, 1);
    tap->setCancelsTouches(false);
    EXPECT_EQ(tapAt(), "tap row");
}

TEST_F(TouchRules, ATapSurvivesATremorButNotADragOrTheLossOfItsView) {
    const auto view = addTappable(page, square, "tap");
    // A shift of 9 points still is a tap, one of 11 is not.
    app.drag(view, {9, 0});
    EXPECT_EQ(takeHeard(), "tap");
    app.drag(view, {11, 0});
    Touches::press({50, 50});
    // The view goes while the finger is down. The release must not call the handler of a view that
    // is no longer on the page.
    view->removeFromSuperview();
    Touches::release({50, 50});
    EXPECT_EQ(takeHeard(), "");
}

TEST_F(TouchRules, ALongPressTakesThePlaceOfTheTap) {
    const auto view = addTappable(page, square, "tap");
    view->onTapLong(0.5, noteBegin("long"));
    app.longPress(view, 0.4);
    // After the finger has lifted at 0.4 seconds the wait for the long press must be over as well.
    // Otherwise "long" would follow here.
    clock.advance(1);
    EXPECT_EQ(takeHeard(), "tap");
    app.longPress(view, 0.6);
    EXPECT_EQ(takeHeard(), "long");
}

TEST_F(TouchRules, TheDeepestPanThatMayBeginWinsTheDrag) {
    page->addRecognizer(make<Pan>(noteBegin("outer")));
    const auto view = page->addSubview(make<View>(square));
    const auto inner = view->addRecognizer(make<Pan>(noteBegin("inner")));
    const auto rules = make<Rules>();
    inner->setDelegate(rules);
    const struct {
        bool receives, begins, runsTogether, waits;
        // The flags belong to the inner pan. If it gets no touch, may not begin, or waits for the
        // outer one, the outer pan wins. If both may run together, the inner one begins first.
        const char* begun;
    } cases[] = {
        {true, true, false, false, "inner"},  {false, true, false, false, "outer"},
        {true, false, false, false, "outer"}, {true, true, true, false, "inner outer"},
        {true, true, false, true, "outer"},
    };
    for (const auto& each : cases) {
        std::tie(rules->receives, rules->begins, rules->runsTogether, rules->waits) =
            std::tie(each.receives, each.begins, each.runsTogether, each.waits);
        app.drag(view, {100, 0});
        EXPECT_EQ(takeHeard(), each.begun) << "case " << &each - cases;
    }
}

TEST_F(TouchRules, ARecogniserThatWaitsGoesOnWhenTheOtherFails) {
    page->addRecognizer(make<EdgePan>(Edge::Left, noteBegin("edge")));
    const auto rules = make<Rules>();
    // The pan waits for the edge pan. The drag from the edge goes to "edge"; the one downwards
    // makes the edge pan fail, and the one from x 60 does not start at the edge, so "pan" follows
    // twice.
    rules->waits = true;
    page->addSubview(make<View>(square))->addRecognizer(make<Pan>(noteBegin("pan")))->setDelegate(rules);
    app.dragFrom({5, 50}, {100, 0});
    app.dragFrom({5, 50}, {0, 100});
    app.dragFrom({60, 50}, {100, 0});
    EXPECT_EQ(takeHeard(), "edge pan pan");
}

TEST_F(TouchRules, APanMeasuresAlongTheAxesOfATurnedView) {
    const auto view = page->addSubview(make<View>(square));
    view->setTransform(Transform::flipped());
    QPointF way, speed;
    view->addRecognizer(make<Pan>([&](Recognizer& recognizer) {
        way = static_cast<Pan&>(recognizer).translation(view);
        speed = static_cast<Pan&>(recognizer).velocity(view);
    }));
    // 100 points in 0.25 seconds are 400 a second. Along the turned view both the way and the
    // speed count backwards.
    app.drag(view, {100, 0}, 0.25);
    EXPECT_EQ(way, QPointF(-100, 0));
    EXPECT_NEAR(speed.x(), -400, 1);

    Touches::press({50, 50});
    clock.advance(0.02);
    Touches::move({90, 50});
    // The finger moved 40 points in 0.02 seconds but then rested for half a second. The speed at
    // the lift has to be that of the rest.
    clock.advance(0.5);
    Touches::release({90, 50});
    EXPECT_EQ(speed, QPointF()) << "the finger rested before it lifted";
}

TEST_F(TouchRules, APanSwitchedOffAndOnEndsAsCancelledAndWorksAgain) {
    QList<State> states;
    bool refuses = true;
    page->addRecognizer(make<Pan>([&](Recognizer& pan) {
        // In the first drag a Changed would be noted as well, so its absence proves that nothing
        // follows the cancel. In the second it is left out, since a drag may bring any number of
        // them.
        if (pan.state() != State::Changed || refuses) states << pan.state();
        if (pan.state() != State::Began || !refuses) return;
        // Switching off ends the running drag as cancelled, and switching on at once must not
        // revive it under the same finger.
        pan.setEnabled(false);
        pan.setEnabled(true);
    }));
    app.drag(page, {100, 0});
    refuses = false;
    app.drag(page, {100, 0});
    EXPECT_EQ(states, QList({State::Began, State::Cancelled, State::Began, State::Ended}));
}

TEST_F(TouchRules, ATouchThatStopsAMotionIsNoTapButIsWatched) {
    int watched = 0;
    Window::app()->addRecognizer(
        make<TouchWatcher>([&](const Touch& touch) { watched += touch.phase == Touch::Phase::Ended; }));
    bool isMoving = true;
    // Answers true once and false from then on: the first touch stops the motion and is no tap,
    // the second is an ordinary one. The watcher sees both end.
    page->addRecognizer(make<Pan>())->catchesMotion = [&] { return std::exchange(isMoving, false); };
    addTappable(page, square, "tap");
    EXPECT_EQ(tapAt(), "");
    EXPECT_EQ(tapAt(), "tap");
    EXPECT_EQ(watched, 2);
}

TEST_F(TouchRules, TheWheelIsAFingerForWhatScrollsAndLiftsWhenItRests) {
    page->addSubview(make<View>(square))->addRecognizer(make<Pan>(note("drawer")));
    // The pan below has not been told to take the wheel, so nobody does, and wheel() says so.
    EXPECT_FALSE(Touches::wheel({50, 50}, {0, -5}));
    const auto pan = page->addRecognizer(make<Pan>());
    pan->setTakesWheel(true);
    for (int notch = 0; notch < 3; ++notch) EXPECT_TRUE(Touches::wheel({50, 50}, {0, -3}));
    EXPECT_TRUE(pan->isRunning());
    EXPECT_EQ(pan->translation(), QPointF(0, -9));
    // A wheel has no finger that lifts. After 0.3 seconds without a notch the drag counts as
    // ended.
    clock.advance(0.3);
    EXPECT_FALSE(pan->isRunning());
    EXPECT_EQ(takeHeard(), "");
}

TEST_F(TouchRules, APinchTakesTheFingerAndStartsAtOneEachTime) {
    page->onTap(note("tap"));
    const auto pinch = page->addRecognizer(make<Pinch>());
    Touches::press({50, 50});
    Touches::pinch({60, 60}, 2);
    Touches::pinch({60, 60}, 1.5);
    // The factors multiply within one pinch: 2 * 1.5 = 3.
    EXPECT_EQ(pinch->scale(), 3);
    Touches::endPinch();
    // The pinch took over the finger that was already down, so its release is no tap.
    Touches::release({50, 50});
    EXPECT_EQ(takeHeard(), "");
    // The wheel starts a new pinch at 1, so shrinking brings it below 1 and does not go on from 3.
    Touches::wheel({50, 50}, {0, -60});
    EXPECT_LT(pinch->scale(), 1);
}

TEST_F(TouchRules, TheStatusBarKeepsItsTaps) {
    page->onTap(note("page"));
    Touches::onStatusBarTap().add(page.get(), [this] { heard << "bar"; });
    EXPECT_EQ(tapAt({50, 10}), "page");
    StatusBar::setHidden(false);
    EXPECT_EQ(tapAt({50, 10}), "bar");
}

// Feeds Qt mouse and touch events to the phone's window, with a real widget hosted in the upper
// left 300 by 300 points of the page. The widget writes into the same list as the handlers, so the
// order between the two can be checked.
class NativeInput : public TouchRules {
protected:
    // Tells a click from a press that was taken away: a release inside the widget is "up", one
    // outside is "lost".
    struct Page : QWidget {
        void mousePressEvent(QMouseEvent*) override { *heard << "down"; }
        void mouseReleaseEvent(QMouseEvent* event) override {
            *heard << (rect().contains(event->pos()) ? "up" : "lost");
        }

        QStringList* heard = nullptr;
    };

    NativeInput() {
        auto* widget = new Page;
        widget->heard = &heard;
        page->addSubview(make<HostView>(QRectF(0, 0, 300, 300)))->setWidget(widget);
    }

    QString mouse(QPointF from, QPointF to) {
        app.settle();
        PhoneScreen::update();
        send(QEvent::MouseButtonPress, from, Qt::LeftButton, Qt::LeftButton);
        // The move names no button of its own but lists the left one as held, which makes it a
        // drag.
        send(QEvent::MouseMove, to, Qt::NoButton, Qt::LeftButton);
        send(QEvent::MouseButtonRelease, to, Qt::LeftButton, Qt::NoButton);
        return takeHeard();
    }

    static void send(QEvent::Type type, QPointF point, Qt::MouseButton button, Qt::MouseButtons down) {
        QMouseEvent event(type, point, PhoneScreen::open().mapToGlobal(point), button, down, Qt::NoModifier);
        // Qt wants milliseconds, the clock counts seconds. With the time of the test clock,
        // advancing it is what sets two clicks apart.
        event.setTimestamp(quint64(Clock::monotonic() * 1000));
        // The event goes to the window and not to a widget, so finding the target is part of what
        // is tested.
        QCoreApplication::sendEvent(PhoneScreen::open().windowHandle(), &event);
    }

    // For the second half of a double click Qt sends both kinds of press.
    QString click(QPointF point, double after, bool isSecondHalf = false) {
        // The clock moves on before the press, so `after` is the pause since the click before.
        clock.advance(after);
        app.settle();
        PhoneScreen::update();
        send(QEvent::MouseButtonPress, point, Qt::LeftButton, Qt::LeftButton);
        if (isSecondHalf) send(QEvent::MouseButtonDblClick, point, Qt::LeftButton, Qt::LeftButton);
        send(QEvent::MouseButtonRelease, point, Qt::LeftButton, Qt::NoButton);
        return takeHeard();
    }
};

TEST_F(NativeInput, OnlyWhatHitsAHostedWidgetReachesIt) {
    page->onTap(note("page"));
    addTappable(page, square, "overlay");
    page->addSubview(make<Label>(QRectF(150, 150, 100, 100)))->setBackground(Qt::black);
    EXPECT_EQ(mouse({50, 50}, {50, 50}), "overlay");
    // The label lies over the widget but has no handler, and the widget gets both halves of the
    // click.
    EXPECT_EQ(mouse({200, 200}, {200, 200}), "down up") << "a toast lets touches through";
    EXPECT_EQ(mouse({350, 50}, {350, 50}), "page");
}

TEST_F(NativeInput, ADragThatARecogniserWinsIsNoClickOnThePage) {
    page->addRecognizer(make<Pan>(noteBegin("pan")));
    // The widget has seen the press before the pan wins. It is then sent a release outside itself,
    // since a release inside would be a click.
    EXPECT_EQ(mouse({50, 50}, {200, 50}), "down pan lost");
}

TEST_F(NativeInput, ASecondTapIsNotMeantForWhatHasOnlyJustCome) {
    const auto sheet = make<Window>();
    addTappable(sheet, sheet->bounds(), "choice");
    page->onTap([&] { sheet->show(); });
    click({350, 400}, 1);
    ASSERT_TRUE(sheet->isShown());
    // Nor is a third one, but whoever goes on is heard in the end.
    for (const double after : {0.35, 0.35}) EXPECT_EQ(click({350, 400}, after), "") << after;
    // This tap comes 1.05 seconds after the sheet. The refused ones at 0.35 and 0.7 did not start
    // the wait anew, or this one would be lost too.
    EXPECT_EQ(click({350, 400}, 0.35), "choice");
}

TEST_F(NativeInput, ATapOnAScreenThatLoadsIsNotMeantForWhatComesThere) {
    struct Loading : ViewController {
        bool isWaiting() override { return isLoading; }
        bool isLoading = true;
    };
    const auto screen = make<Loading>();
    screen->view()->onTap(note("screen"));
    page->removeFromSuperview();
    app.show(make<NavigationController>(screen));
    // What can be tapped meanwhile, such as its tabs, takes quick taps.
    for (const double after : {1.0, 0.2}) EXPECT_EQ(click({350, 400}, after), "screen") << after;
    // The screen stops answering that it waits before waitEnds() tells of it. From that moment its
    // content counts as new.
    screen->isLoading = false;
    StrayTaps::waitEnds(*screen);
    EXPECT_EQ(click({350, 400}, 0.3), "");
    // The first tap comes a full second after the loading ended. Once it has been heard, a quick
    // one is taken again.
    for (const double after : {0.7, 0.2}) EXPECT_EQ(click({350, 400}, after), "screen") << after;
}

TEST_F(NativeInput, ASecondTapIsNotMeantForWhatLayBelowASheetThatHasGone) {
    // Runs with a window that has no root and with one that has a controller, as both have to
    // protect what lies below.
    for (const Ref<ViewController>& root : {Ref<ViewController>(), make<ViewController>()}) {
        const auto sheet = make<Window>();
        sheet->setRoot(root);
        sheet->show();
        sheet->onTap([&] { sheet->hide(); });
        click({50, 50}, 1);
        ASSERT_FALSE(sheet->isShown());
        // The second half of a double click falls on the widget that the sheet has just uncovered
        // and must not press it. 0.7 seconds later a click does.
        EXPECT_EQ(click({50, 50}, 0.2, true), "");
        EXPECT_EQ(click({50, 50}, 0.7), "down up");
    }
}

TEST_F(NativeInput, OfSeveralQuestionsEachIsSeenBeforeItIsAnswered) {
    page->onTap(note("page"));
    const auto ask = [&](const char* name) { Alert::show("", "Sure?", "OK", {}, [=, this] { heard << name; }); };
    ask("older");
    const Ref<View> button = app.find("OK");
    // Taken while a single question is open. The newer one has its button in the same place, so
    // each click can hit whichever question is on top.
    const QPointF place = toScreen(button->bounds().center(), button);
    ask("newer");
    EXPECT_EQ(click(place, 1), "newer");
    EXPECT_EQ(click(place, 0.3), "");
    // The older question was covered until the newer one was answered. It counts as new from then
    // on, and is answered a full second later.
    EXPECT_EQ(click(place, 0.7), "older");
    EXPECT_EQ(click(place, 0.3), "");
    EXPECT_EQ(click(place, 0.7), "page");
    // The shop may be slow to ask.
    clock.advance(2);
    ask("late");
    // The last tap is long past, but a question that has just come still waits. Half a second is
    // too soon, 1.2 seconds are enough.
    EXPECT_EQ(click(place, 0.5), "");
    EXPECT_EQ(click(place, 0.7), "late");
}

// She knows what lies there, and taps again where that was too early.
TEST_F(NativeInput, ATapOnAScreenThatStillSlidesKeepsNoOtherOut) {
    const auto next = make<ViewController>();
    next->view()->onTap(note("next"));
    const auto stack = make<NavigationController>(make<ViewController>());
    page->removeFromSuperview();
    app.show(stack);
    stack->push(next);
    EXPECT_EQ(click({350, 400}, 0.1), "");
    // This is 0.45 seconds after the push. A sheet that has just come still refuses a tap at 0.7,
    // but a screen that slid in does not hold one off for so long.
    EXPECT_EQ(click({350, 400}, 0.35), "next");
}

TEST_F(NativeInput, QuickTapsLeadBackThroughSeveralScreens) {
    const auto stack = make<NavigationController>(make<ViewController>());
    page->removeFromSuperview();
    app.show(stack);
    for (int each = 0; each < 3; ++each) {
        const auto screen = make<ViewController>();
        screen->view()->addSubview(make<WayBack>(page->bounds()))->onTap([&] { stack->pop(); });
        stack->push(screen, false);
    }
    const auto photo = make<ViewController>();
    photo->view()->onTap([&] { photo->dismiss(); });
    stack->present(photo, false);
    clock.advance(1);
    // Four taps, 0.4 seconds apart: the first closes the photo, the other three take away the
    // pushed screens. If one were refused as too early, more than the first screen would be left.
    for (int each = 0; each < 4; ++each) click({350, 400}, 0.4);
    EXPECT_EQ(stack->screens().size(), 1);
}

TEST_F(NativeInput, ADragThatBeginsWithAStrayTapStillScrolls) {
    const auto list = make<ScrollView>(page->bounds());
    list->setContentSize({375, 2000});
    const auto sheet = make<Window>();
    addTappable(sheet->addSubview(list), {0, 0, 375, 2000}, "row");
    page->onTap([&] { sheet->show(); });
    click({350, 400}, 1);
    // The clock has not moved since the sheet came, so the press falls in the time when taps are
    // refused. No row may hear it, yet the drag of 200 points has to move the list.
    EXPECT_EQ(mouse({350, 400}, {350, 200}), "");
    EXPECT_GT(list->contentOffset().y(), 100);
}

TEST_F(NativeInput, ADoubleClickSelectsAWordAlsoWhereItsFirstHalfBeginsTheEdit) {
    const auto addField = [](View& parent, double y) {
        const auto field = parent.addSubview(make<TextField>(QRectF(0, y, 300, 40)));
        field->setText("Maple Avenue");
        return field;
    };
    const auto field = addField(*page, 400);
    // Below the hosted widget, which ends at y 300, on the first word of the field. This click
    // begins the edit, and the second half selects "Maple", five letters.
    click({20, 420}, 1);
    click({20, 420}, 0.2, true);
    EXPECT_EQ(field->selection().length, 5);

    // The search has it on a panel, which the first half opens.
    const auto panel = make<Window>();
    const auto search = addField(*panel, 500);
    page->onTap([&] {
        // The first half lands on the page, the second on the field that has appeared under the
        // pointer. Together they still have to count as one double click there.
        panel->show();
        search->focus();
    });
    click({20, 520}, 1);
    click({20, 520}, 0.2, true);
    EXPECT_EQ(search->selection().length, 5);

    // A form that has only just come lets her write.
    const auto form = make<Window>();
    const auto name = addField(*form, 600);
    panel->onTap([&] { form->show(); });
    click({20, 620}, 1);
    // Half a second after the form came, a tap on a button-like view would be refused. A text
    // field takes it, since beginning to write does no harm.
    click({20, 620}, 0.5);
    EXPECT_TRUE(name->isEditing());
}

TEST_F(NativeInput, TheWheelScrollsDownAndWithShiftSideways) {
    const auto list = page->addSubview(make<ScrollView>(square));
    list->setContentSize({1000, 1000});
    // Each notch of -120 moves the list by 60 points: two go down to 120, and the one with Shift
    // goes sideways to 60.
    for (const Qt::KeyboardModifier key : {Qt::NoModifier, Qt::NoModifier, Qt::ShiftModifier}) {
        QWheelEvent notch({50, 50}, {}, {}, {0, -120}, Qt::NoButton, key, Qt::NoScrollPhase, false);
        QCoreApplication::sendEvent(PhoneScreen::open().windowHandle(), &notch);
    }
    EXPECT_EQ(list->contentOffset(), QPointF(60, 120));
}

TEST_F(NativeInput, OneFingerTapsOnceAndTwoPinch) {
    using enum QEventPoint::State;
    const std::unique_ptr<QPointingDevice> screen(QTest::createTouchDevice());
    const auto touch = [&](const QList<std::pair<QEventPoint::State, double>>& fingers) {
        QList<QEventPoint> points;
        // A finger's number is its place in the list. It has to keep that place from one call to
        // the next to be known as the same finger.
        for (const auto& [state, x] : fingers)
            points.emplaceBack(int(points.size()), state, QPointF(), PhoneScreen::open().mapToGlobal(QPointF(x, 50)));
        qt_handleTouchEvent(PhoneScreen::open().windowHandle(), screen.get(), points);
        app.settle();
    };
    const auto pinch = addTappable(page, square, "photo")->addRecognizer(make<Pinch>(noteBegin("pinch")));
    touch({{Pressed, 20}});
    touch({{Released, 20}});
    // One tap must be heard once, and not a second time through a mouse click made from the touch.
    EXPECT_EQ(takeHeard(), "photo");

    touch({{Pressed, 20}});
    // An event carries every finger on the glass, so the one that rests is listed too.
    touch({{Stationary, 20}, {Pressed, 50}});
    touch({{Stationary, 20}, {Updated, 80}});
    touch({{Released, 20}, {Released, 80}});
    EXPECT_EQ(takeHeard(), "pinch");
    // The fingers were 50 - 20 = 30 points apart and are then 80 - 20 = 60, which makes a scale of
    // 2. The tap on the photo is given up for the pinch.
    EXPECT_DOUBLE_EQ(pinch->scale(), 2);
}

}  // namespace
