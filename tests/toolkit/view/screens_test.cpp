/*
 * Checks the order in which screens appear, disappear and leave as they are pushed, popped, swiped
 * back, presented, dismissed or moved between parents. Each Page appends its steps to a diary
 * shared with the fixture, the navigation controller and the callbacks, and a test compares the
 * joined text with an exact string. Reading the diary empties it, so an expectation covers just
 * what happened since the last reading. stepsSoFar() shows what was done at once, while steps()
 * first advances the test clock by a second, which lets animations and later turns finish.
 */
#include "platform/core/journal.h"
#include "platform/device/device.h"
#include "platform/queues/global_queue.h"
#include "platform/queues/main_queue.h"
#include "tests/support/view_test.h"
#include "toolkit/lists/scroll_view.h"
#include "toolkit/screens/navigation_bar.h"
#include "toolkit/screens/navigation_controller.h"
#include "toolkit/screens/rotation.h"
#include "toolkit/screens/screen_registry.h"
#include "toolkit/touch/touches.h"
#include "toolkit/window/status_bar.h"
#include "toolkit/window/window.h"

namespace {

// "a+" will appear, "a++" did appear, "a-" will disappear, "a--" did disappear, "a." left, "a!" was shown.
using Diary = std::shared_ptr<QStringList>;

// Most tests set neither callback, so the class relies on an empty Callback being callable.
class Page : public ViewController {
public:
    Page(const QString& name, const Diary& diary) : diary_(diary) { setTitle(name); }
    ~Page() override { onDestroyed(); }

    void viewDidLoad() override {
        view()->setIdentifier(title() + "Page");
        view()->setBackground(Qt::white);
    }
    void viewWillAppear(bool) override {
        note("+");
        // The callback is taken out before it runs, so it fires on the first appearance and not
        // when the page comes back.
        std::exchange(onWillAppear, {})();
    }
    void viewDidAppear(bool) override { note("++"); }
    void viewWillDisappear(bool) override { note("-"); }
    void viewDidDisappear(bool) override {
        note("--");
        // Read at this very moment because the answer differs: a page covered by a push still has
        // its controller, a popped one has already lost it.
        hadNavigationWhenGone = bool(navigationController());
    }
    void didLeave() override { note("."); }
    // The width is read at the time of the call, so the diary proves that this comes before the
    // new layout and didRotate() after it.
    void willRotate(bool, double) override { note(QString(" turns at %1").arg(view()->width())); }
    void didRotate() override { note(QString(" turned at %1").arg(view()->width())); }
    bool hidesStatusBar() const override { return wantsWholeScreen; }

    Callback<> onWillAppear, onDestroyed;
    bool hadNavigationWhenGone = false;
    bool wantsWholeScreen = false;

private:
    void note(const QString& step) { diary_->append(title() + step); }

    Diary diary_;
};

// Drops every push until the last one has been shown, as the shop's controller does.
class CarefulNavigation : public NavigationController {
public:
    CarefulNavigation(const Ref<ViewController>& root, const Diary& diary)
        : NavigationController(root), diary_(diary) {}

    void push(const Ref<ViewController>& screen, bool animated = true) override {
        if (!isBusy_) NavigationController::push(screen, animated);
        // Set after the base call, because that call may first finish the previous change and so
        // reach didShow(), which would clear the flag again. It is also set when the base class
        // refuses the screen, so the base has to report didShow() even then, or every later push
        // would be dropped.
        isBusy_ = true;
    }

protected:
    void didShow(const Ref<ViewController>& screen) override {
        isBusy_ = false;
        diary_->append(screen->title() + "!");
    }

private:
    Diary diary_;
    bool isBusy_ = false;
};

class NamedScreen : public ViewController {};
SCREEN(NamedScreen);

// The members depend on their order: the diary must exist before page "a", and "a" before the
// controller that takes it as root. The constructor then lets the first appearance finish and
// stores its steps, so each test starts with an empty diary.
class Screens : public ViewTest {
protected:
    Screens() { firstSteps = steps(); }

    Ref<Page> page(const QString& name) { return make<Page>(name, diary); }
    // Waiting here matters: it lets didShow() clear the busy flag, without which the next push
    // would be dropped. It also throws away the steps of this push.
    Ref<Page> pushed(const QString& name) {
        const Ref<Page> screen = page(name);
        navigation->push(screen, false);
        steps();
        return screen;
    }
    Callback<> note(const QString& text) {
        // The callback holds its own reference to the diary and does not need the fixture.
        return [diary = diary, text] { diary->append(text); };
    }
    QString stepsSoFar() { return std::exchange(*diary, {}).join(" "); }
    QString steps() {
        clock.advance(1);
        return stepsSoFar();
    }
    QString stack() const {
        QString names;
        // Titles are joined without a separator, so "abc" means a at the root and c on top.
        for (const auto& screen : navigation->screens()) names += screen->title();
        return names;
    }

    const Diary diary = std::make_shared<QStringList>();
    const Ref<Page> a = page("a");
    const Ref<NavigationController> navigation = app.show(make<CarefulNavigation>(a, diary));
    QString firstSteps;
};

TEST_F(Screens, APushAndAPopTellBothScreensInTurn) {
    EXPECT_EQ(firstSteps, "a+ a++ a!");
    const auto b = page("b");
    navigation->push(b);
    // An animated push announces both screens at once; the other steps wait for the animation to
    // end.
    EXPECT_EQ(stepsSoFar(), "a- b+");
    EXPECT_EQ(steps(), "a-- b++ b!");
    EXPECT_TRUE(a->hadNavigationWhenGone);
    EXPECT_FALSE(a->view()->window());

    EXPECT_EQ(navigation->pop(), b);
    // The popped page leaves after it has disappeared, but before the one below has fully
    // appeared.
    EXPECT_EQ(steps(), "b- a+ b-- b. a++ a!");
    EXPECT_FALSE(b->hadNavigationWhenGone);
    // The page starts below the bar: 64 + 603 gives the full height of 667.
    EXPECT_EQ(a->view()->frame(), QRectF(0, 64, 375, 603));
    EXPECT_FALSE(navigation->pop());
}

TEST_F(Screens, WithoutAnimationOnlyDidShowWaitsForTheNextTurn) {
    navigation->push(page("b"), false);
    // Dropped by CarefulNavigation, since "b" has not been reported as shown yet; no step of "x"
    // may turn up.
    navigation->push(page("x"), false);
    EXPECT_EQ(stepsSoFar(), "a- b+ a-- b++");
    app.settle();
    EXPECT_EQ(stepsSoFar(), "b!");
}

TEST_F(Screens, AChangeFirstEndsTheRunningOneWithAllItsSteps) {
    navigation->push(page("b"));
    // This first completes the animated push up to "b!". That clears the busy flag, so the push of
    // "c" below gets through, and it in turn delivers the outstanding "a!" before its own steps.
    navigation->pop(false);
    navigation->push(page("c"));
    EXPECT_EQ(steps(), "a- b+ a-- b++ b! b- a+ b-- b. a++ a! a- c+ a-- c++ c!");
    app.tap("Back");
    EXPECT_EQ(stack(), "a");
}

TEST_F(Screens, AScreenMayPopItselfAsItAppears) {
    const auto b = page("b");
    // The pop is asked for in the middle of the push. The push still runs through to "b!" before
    // the pop begins, so no screen gets half of its steps.
    b->onWillAppear = [this] { navigation->pop(); };
    navigation->push(b);
    EXPECT_EQ(steps(), "a- b+ a-- b++ b! b- a+ b-- b. a++ a!");
    EXPECT_EQ(Touches::hitTest({100, 300}), a->view());
}

TEST_F(Screens, ARefusedPushDoesNotBlockTheNextOne) {
    pushed("b");
    // "a" is already in the stack, so nothing is pushed, yet didShow() must come to free the
    // controller for "c".
    navigation->push(a);
    app.settle();
    navigation->push(page("c"));
    EXPECT_EQ(stack(), "abc");
}

TEST_F(Screens, ADoubleTapOpensOnePage) {
    // A plain controller without the busy flag, so it is the toolkit itself that has to ignore the
    // second tap.
    const auto plain = app.show(make<NavigationController>(page("p")));
    plain->view()->onTap(a.get(), [&] { plain->push(page("q")); });
    app.tapAt({100, 300});
    app.tapAt({100, 300});
    EXPECT_EQ(plain->screens().size(), 2);
    app.tap("qPage");
    EXPECT_EQ(plain->screens().size(), 3);
}

TEST_F(Screens, ScreensDroppedFromTheMiddleLeaveToo) {
    pushed("b");
    pushed("c");
    navigation->popToRoot();
    // "b" was already covered, so it just leaves; "c" was visible and goes through the whole
    // sequence.
    EXPECT_EQ(steps(), "b. c- a+ c-- c. a++ a!");
    pushed("b");
    // The argument is evaluated first, so the stack is a, b, c when it is replaced by a, c. The
    // top stays the same, hence no appearance steps, just "b." and a new "c!".
    navigation->setScreens({a, pushed("c")});
    EXPECT_EQ(steps(), "b. c!");
}

TEST_F(Screens, SeveralPopsInOneTurnStopAtTheRoot) {
    for (const char* name : {"b", "c", "d", "e", "f"}) pushed(name);
    navigation->popThreeViewControllersAnimated(true);
    EXPECT_EQ(stack(), "abc");
    EXPECT_EQ(navigation->backViewController()->title(), "b");
    navigation->pop();
    // Two screens are left here, so just one can go: the root stays.
    navigation->popTwoViewControllersAnimated(true);
    EXPECT_EQ(stack(), "a");
    EXPECT_FALSE(navigation->backViewController());
}

TEST_F(Screens, APoppedScreenIsDestroyedButNotInsideItsOwnHandler) {
    for (const bool animated : {false, true}) {
        // A raw pointer, so that the test does not keep the page alive; a Ref, here or in the
        // handler's capture, would put off the destruction this test waits for.
        Page* b = pushed("b").get();
        b->onDestroyed = note("destroyed");
        b->view()->onTap(View::Action([=, this] {
            navigation->pop(animated);
            navigation->push(page("c"), false);
            navigation->pop(false);
            // Reads the page after it was popped, which works only if it lives until its handler
            // has returned.
            diary->append("handled " + b->title());
        }));
        app.tap("bPage");
        EXPECT_THAT(steps().toStdString(), testing::ContainsRegex("handled b.*destroyed"));
    }
}

TEST_F(Screens, AScreenThatAWorkerHeldLastDiesOnTheMainThread) {
    Page* b = pushed("b").get();
    b->onDestroyed = [this] { diary->append(MainQueue::isCurrent() ? "main" : "worker"); };
    Ref<Page> held = b;
    navigation->pop(false);
    // Clears the steps of the pop, so that what follows is just the destructor's entry.
    steps();
    // The worker drops the last reference. It captures the local by reference, so the task has to
    // run before the test returns.
    GlobalQueue::post([&held] { held = nullptr; });
    EXPECT_EQ(steps(), "main");
}

TEST_F(Screens, ASwipeGoesBackOnlyToTheRightAndFarOrFastEnough) {
    const struct {
        QPointF from, by;
        double seconds;
        bool fullScreen;
        // The stack expected afterwards. A slow drag of 100 to the right is too short, while 80 in
        // 0.1 seconds, or 800 a second, is fast enough. Without fullScreen the drag must start
        // near the left edge: x = 5 works, x = 100 does not.
        const char* stack;
    } cases[] = {
        {{150, 300}, {100, 0}, 0, true, "ab"},  {{300, 300}, {-250, 0}, 0, true, "ab"},
        {{50, 150}, {220, 400}, 0, true, "ab"}, {{100, 300}, {250, 0}, 0, false, "ab"},
        {{5, 300}, {250, 0}, 0, false, "a"},    {{100, 300}, {250, 0}, 0, true, "a"},
        {{100, 300}, {80, 0}, 0.1, true, "a"},
    };
    for (const auto& each : cases) {
        SCOPED_TRACE(&each - cases);
        // "b" is still there after a swipe that failed, so it is pushed again only after one that
        // went back.
        if (stack() == "a") pushed("b");
        navigation->setFullScreenBack(each.fullScreen);
        app.dragFrom(each.from, each.by, each.seconds);
        // A swipe that is given up leaves no trace in the diary.
        EXPECT_EQ(steps(), stack() == "a" ? "b- a+ b-- b. a++ a!" : "");
        EXPECT_EQ(stack(), each.stack);
        EXPECT_EQ(Touches::hitTest({5, 300}), navigation->top()->view());
    }
}

TEST_F(Screens, ListsKeepTheDragsAlongTheirOwnAxis) {
    const auto list = pushed("b")->view()->addSubview(make<ScrollView>(QRectF(0, 0, 375, 600)));
    list->setContentSize({375, 2000});
    const auto strip = list->addSubview(make<ScrollView>(QRectF(0, 200, 375, 100)));
    strip->setContentSize({2000, 100});
    // Starts away from its left end, so the strip itself has room to follow a drag to the right:
    // 500 - 250 = 250.
    strip->setContentOffset({500, 0});

    app.drag(strip, {250, 0});
    app.drag(strip, {0, -100});
    EXPECT_EQ(stack(), "ab");
    EXPECT_NEAR(strip->contentOffset().x(), 250, 30);
    EXPECT_NEAR(list->contentOffset().y(), 100, 30);
    app.swipeBack();
    EXPECT_EQ(stack(), "a");
}

TEST_F(Screens, APushUnderTheSwipingFingerEndsTheSwipe) {
    pushed("b");
    Touches::press({5, 300});
    Touches::move({250, 300});
    app.keepPicture("navigation-swipe");
    // The finger has covered 245 of 375 points and goes on to 295, enough to go back, but the push
    // ends the swipe and "b" stays in the stack.
    navigation->push(page("c"));
    Touches::release({300, 300});
    EXPECT_EQ(steps(), "b- c+ b-- c++ c!");
    EXPECT_EQ(Touches::hitTest({5, 300}), navigation->top()->view());
}

TEST_F(Screens, AScreenWithItsOwnBarFillsTheStageAndStaysUnderOverlays) {
    const auto chat = navigation->view()->addSubview(make<View>(QRectF(0, 500, 50, 50)));
    const auto b = pushed("b");
    b->setHidesSystemBar(true);
    EXPECT_EQ(b->view()->frame(), QRectF(0, 0, 375, 667));
    // The bar is moved up by its own height, just out of sight.
    EXPECT_EQ(navigation->navigationBar()->frame(), QRectF(0, -44, 375, 44));
    EXPECT_EQ(Touches::hitTest({10, 510}), chat);
}

TEST_F(Screens, TheSystemBarKeepsTitleAndButtonsApart) {
    const auto b = pushed("A title that is much too long for a narrow phone");
    b->setRightButton({.text = "Done", .action = note("done")});
    EXPECT_LE(app.find("Back")->right(), app.find(b->title())->x());
    EXPECT_LE(app.find(b->title())->right(), app.find("Done")->x());
    app.keepPicture("navigation-bar");
    app.tap("Done");
    EXPECT_EQ(steps(), "done");
}

TEST_F(Screens, WhatFillsTheScreenMakesTheOneBelowDisappear) {
    const auto toast = Window::app()->addSubview(make<View>());
    const auto p = page("p");
    a->present(p, true, note("presented"));
    EXPECT_EQ(steps(), "a- p+ a-- p++ presented");
    // The covered controller's view is taken out of the window, and the toast stays in front of
    // the new page.
    EXPECT_EQ(Window::app()->subviews(), (QList<Ref<View>>{p->view(), toast}));
    EXPECT_FALSE(p->navigationController());
    p->dismiss(true, note("dismissed"));
    EXPECT_EQ(steps(), "p- a+ p-- p. a++ dismissed");
    EXPECT_EQ(Window::app()->subviews(), (QList<Ref<View>>{navigation->view(), toast}));

    // A page that does not fill the screen leaves "a" visible, so "a" gets no steps at all. The
    // immediate dismissal still lets the presentation finish first.
    p->setFillsScreen(false);
    a->present(p);
    a->dismiss();
    EXPECT_EQ(steps(), "p+ p++ p- p-- p.");
}

TEST_F(Screens, EveryCompletionComesOnceAndInALaterTurn) {
    const auto p = page("p");
    a->dismiss(true, note("nothing"));
    a->present(p, true, note("cut"));
    a->present(p, false, note("twice"));
    // "a" already presents "p", so "q" goes on top of it, and the one dismissal below takes both
    // away.
    a->present(page("q"), true, note("above"));
    a->dismiss(true, note("both"));
    // Even with the view pulled out during the dismissal, the remaining steps and the completion
    // must come.
    navigation->view()->removeFromSuperview();
    EXPECT_EQ(stepsSoFar(), "a- p+ a-- p++ p- q+ p-- q++ q- a+");
    EXPECT_EQ(steps(), "nothing cut twice above q-- q. p. a++ both");
}

TEST_F(Screens, ACoveredControllerStillChangesAndItsNewTopAppearsLater) {
    a->present(page("p"), false);
    steps();
    navigation->push(page("b"));
    // Didshow is reported although "b" is covered by "p"; its appearance steps wait until "p" is
    // dismissed.
    EXPECT_EQ(steps(), "b!");
    a->dismiss(false);
    EXPECT_EQ(steps(), "p- b+ p-- p. b++");
    EXPECT_EQ(app.top()->title(), "b");
    EXPECT_TRUE(app.find("bPage"));
}

TEST_F(Screens, OneThatIsJustBeingDismissedPresentsOverTheApp) {
    const auto going = page("p"), next = page("q");
    a->present(going, false);
    going->dismiss();
    going->present(next);
    clock.advance(1);
    EXPECT_EQ(app.top(), next);
    // "going" is on its way out and cannot carry another screen, so the controller below becomes
    // the presenter.
    EXPECT_EQ(next->presenter(), navigation);
}

TEST_F(Screens, AllScreensOfADismissedControllerLeave) {
    const auto modal = make<NavigationController>(page("p"));
    a->present(modal, false);
    modal->push(page("q"), false);
    steps();
    modal->top()->dismiss();
    // Dismissing the top takes the whole controller along: "p", long hidden, just leaves.
    EXPECT_EQ(steps(), "q- a+ q-- p. q. a++");
}

TEST_F(Screens, AChildFollowsItsParentAndMovesWithoutLeaving) {
    const auto child = page("k");
    a->addChild(child, a->view());
    EXPECT_EQ(steps(), "k+ k++");
    EXPECT_EQ(child->navigationController(), navigation);
    EXPECT_EQ(child->nextResponder(), a->view());

    const auto b = page("b");
    navigation->push(b);
    EXPECT_EQ(steps(), "a- k- b+ a-- k-- b++ b!");
    // Moving to a new parent gives no "k.", which comes only when the child is removed for good.
    b->addChild(child, b->view());
    EXPECT_EQ(steps(), "k+ k++");
    EXPECT_TRUE(a->children().isEmpty());
    child->removeFromParent();
    EXPECT_EQ(steps(), "k- k-- k.");
}

TEST_F(Screens, ANewRootTakesOverLivingScreens) {
    const auto first = page("r");
    first->addChild(navigation, first->view());
    Window::app()->setRoot(first);
    // "a" disappears and appears again under the new root, but does not leave, as its controller
    // lives on.
    EXPECT_EQ(steps(), "a- a-- r+ a+ r++ a++");

    const auto second = page("s");
    Window::app()->removeAllSubviews();
    second->addChild(navigation, second->view());
    Window::app()->setRoot(second);
    EXPECT_EQ(steps(), "a- a-- r- r-- r. s+ a+ s++ a++");
    EXPECT_EQ(Touches::hitTest({100, 300}), a->view());
}

TEST_F(Screens, TheScreenInFrontDecidesAboutTheStatusBar) {
    const auto b = page("b");
    b->wantsWholeScreen = true;
    navigation->push(b, false);
    EXPECT_TRUE(StatusBar::isHidden());
    navigation->pop(false);
    EXPECT_FALSE(StatusBar::isHidden());
}

TEST_F(Screens, OnlyAPadTurns) {
    EXPECT_FALSE(turnDevice(true));
    Device::current().kind = Device::Kind::Pad;
    EXPECT_TRUE(turnDevice(true));
    EXPECT_EQ(steps(), "a turns at 375 a turned at 667");
}

TEST_F(Screens, OneIsMadeByItsNameAndAnUnknownNameDoesNotPassQuietly) {
    EXPECT_TRUE(makeScreen("NamedScreen").as<NamedScreen>());
    // The death test runs the call in a child process and matches the message it prints to the
    // error stream.
    EXPECT_DEATH(makeScreen("Nobody"), "No screen is called Nobody");
}

}  // namespace
