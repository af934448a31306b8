/*
 * Tests the drawer first on its own and then as the root of the running app. The Drawer fixture
 * puts SpyScreens in the centre and on both sides and moves them by calls or by drags against a
 * clock that the test advances. Reading steps() hands out the appearance calls noted so far and
 * clears them, so tests sometimes read it just to start afresh. AppDrawer works with the app's own
 * menu and wish panes and covers changes of language, swiping back and turning the device.
 */
#include "app/core/app_envs.h"
#include "app/core/app_state.h"
#include "app/core/i_context.h"
#include "app/core/notify.h"
#include "app/start/init_context.h"
#include "home/menu/left_menu_view_controller.h"
#include "home/wishes/right_wish_new_view_controller.h"
#include "platform/core/notifications.h"
#include "platform/device/device.h"
#include "tests/support/app_test.h"
#include "tests/support/blank_screen.h"
#include "tests/support/spy_screen.h"
#include "toolkit/motion/animation.h"
#include "toolkit/screens/navigation_controller.h"
#include "toolkit/screens/rotation.h"
#include "toolkit/view/button.h"
#include "toolkit/window/window.h"
#include "ui/base/kelb_navi_bar.h"
#include "ui/drawer/drawer_controller.h"
#include "ui/drawer/rtl_helper.h"
#include "user/language/language_handler.h"

namespace {

using Side = DrawerSide;

const QString appeared = "willAppear didAppear";
const QString disappeared = "willDisappear didDisappear";

// A drawer of 260 points on each side, without the app around it.
class Drawer : public AppTest {
protected:
    void SetUp() override {
        AppTest::SetUp();
        // The drawer reads settings from the app's context, and APanTowardALockedSideMovesNothing
        // writes to it, so it has to exist first.
        initContext();
        center = make<SpyScreen>();
        left = make<SpyScreen>();
        right = make<SpyScreen>();
        drawer = make<DrawerController>(make<NavigationController>(center), left, right);
        drawer->setMaximumLeftDrawerWidth(260);
        drawer->setMaximumRightDrawerWidth(260);
        drawer->setOpenDrawerGestureModeMask(DrawerController::OpenByPanOnCenter);
        drawer->setCloseDrawerGestureModeMask(DrawerController::CloseByAnyGesture);
        drawer->drawerVisualState = DrawerController::parallaxVisualState(2);
        app.show(drawer);
        settle();
    }

    // The centre's left edge in the window: 260 with the left pane open, -260 with the right one,
    // 0 when closed.
    double centerX() const { return drawer->centerViewController()->view()->convert(QPointF()).x(); }
    // A drag of 0 seconds counts as one without speed, so distance alone decides; give it a time
    // to make a flick. The second afterwards lets the drawer come to rest.
    void pan(QPointF from, QPointF by, double seconds = 0) {
        app.dragFrom(from, by, seconds);
        clock.advance(1);
    }

    Ref<SpyScreen> center, left, right;
    Ref<DrawerController> drawer;
};

TEST_F(Drawer, EachPaneHearsOnceThatItComesAndGoes) {
    EXPECT_EQ(center->steps(), appeared);
    EXPECT_EQ(left->steps(), "");

    QStringList announced;
    Notifications::observe(Notify::drawerSideChange, drawer.get(),
                           [&](const QString& side) { announced.append(side); });
    drawer->openDrawerSide(Side::Left, true);
    EXPECT_EQ(left->steps(), "willAppear");
    clock.advance(1);
    // The left side is open already. The call is announced again, hence the two "1" below, but the
    // pane gets no second appearance: what is read here is just the end of the first.
    drawer->openDrawerSide(Side::Left, false);
    EXPECT_EQ(left->steps(), "didAppear");

    drawer->openDrawerSide(Side::Right, false);
    EXPECT_EQ(left->steps(), disappeared);
    EXPECT_EQ(right->steps(), appeared);
    EXPECT_EQ(announced, QStringList({"1", "1", "2"}));

    // A screen presented over the drawer makes the open pane disappear and appear again, like any
    // covered screen.
    drawer->present(make<ViewController>(), false);
    settle();
    drawer->dismiss(false);
    settle();
    EXPECT_EQ(right->steps(), disappeared + ' ' + appeared);
    // Throws away what the presented screen caused in the centre, so that the last check speaks of
    // the closing alone.
    center->steps();

    drawer->closeDrawerAnimated(true);
    clock.advance(1);
    EXPECT_EQ(right->steps(), disappeared);
    // The centre stays on the screen beside an open pane, so closing the drawer is no appearance
    // for it.
    EXPECT_EQ(left->steps() + center->steps(), "");
}

TEST_F(Drawer, RequestsAreRefusedWhileItMovesAndForTheOtherSide) {
    QList<bool> answers;
    const auto note = [&](bool finished) { answers.append(finished); };
    drawer->openDrawerSide(Side::Left, true, note);
    // The opening is still running, so this is refused at once with false and the drag after it is
    // ignored. The opening itself reports true between 0.30 and 0.32 seconds.
    drawer->closeDrawerAnimated(true, note);
    app.dragFrom({300, 300}, {-200, 0});
    clock.advance(0.30);
    EXPECT_EQ(answers, QList({false}));
    clock.advance(0.02);
    // Now nothing moves, but the left side is open, and the right one cannot be toggled past it.
    drawer->toggleDrawerSide(Side::Right, true, note);
    EXPECT_EQ(answers, QList({false, true, false}));
    EXPECT_EQ(centerX(), 260);

    // Widening an open pane moves the centre along with it.
    drawer->setMaximumLeftDrawerWidth(375, true);
    EXPECT_EQ(centerX(), 375);
    EXPECT_EQ(left->view()->width(), 375);
}

TEST_F(Drawer, APanOpensASidePastItsMiddleOrWithAFlick) {
    // The middle of a pane is at 130 points, so a slow 140 opens it and 120 does not. A flick
    // needs speed instead: 60 points in 0.2 seconds is enough, 120 in 0.8 is not. Drags that go
    // further up or down than sideways open nothing, however far or fast.
    const struct {
        QPointF by;
        double seconds;
        Side opens;
    } cases[] = {
        {{140, 0}, 0, Side::Left},    {{120, 0}, 0, Side::None},   {{120, 0}, 0.8, Side::None},
        {{60, 0}, 0.2, Side::Left},   {{-140, 0}, 0, Side::Right}, {{-120, 0}, 0, Side::None},
        {{-60, 0}, 0.2, Side::Right}, {{140, 300}, 0, Side::None}, {{-140, -250}, 0.2, Side::None},
    };
    for (const auto& [by, seconds, opens] : cases) {
        SCOPED_TRACE(testing::Message() << by.x() << ", " << by.y() << " in " << seconds);
        pan({190, 300}, by, seconds);
        EXPECT_EQ(drawer->openSide(), opens);
        // The direction is 1 for left, -1 for right and 0 for none, which gives the three places
        // where the centre can rest.
        EXPECT_EQ(centerX(), openingDirection(opens) * 260);
        // Every case has to start from a closed drawer.
        drawer->closeDrawerAnimated(false);
    }
}

TEST_F(Drawer, APanTowardALockedSideMovesNothing) {
    IContext::getCtx()->state->isDisableLeftMenu = true;
    pan({100, 300}, {200, 0});
    EXPECT_EQ(centerX(), 0);
    EXPECT_EQ(left->steps(), "");
    // The lock holds for the left side alone; the same distance the other way opens the right
    // pane.
    pan({300, 300}, {-200, 0});
    EXPECT_EQ(drawer->openSide(), Side::Right);
}

TEST_F(Drawer, OnePanCanCrossFromOneSideToTheOther) {
    // With the left pane at 60 points the centre starts at x 60. The pan of -300 takes it to -240,
    // past the middle of the right pane, without a stop in between.
    drawer->setMaximumLeftDrawerWidth(60);
    drawer->openDrawerSide(Side::Left, false);
    left->steps();
    pan({360, 300}, {-300, 0});
    EXPECT_EQ(drawer->openSide(), Side::Right);
    EXPECT_EQ(left->steps(), disappeared);
    EXPECT_EQ(right->steps(), appeared);
    EXPECT_TRUE(left->view()->hidden());
}

TEST_F(Drawer, PulledPastThePaneTheCentreResistsAndThePaneStretchesAlong) {
    double farthest = 0, paneEdge = 0;
    // Wraps the visual state to look in on every movement. The old function is captured before the
    // assignment takes place, so the call inside reaches the parallax and not this lambda itself.
    drawer->drawerVisualState = [&, parallax = drawer->drawerVisualState](DrawerController& it, Side side,
                                                                          double part) {
        parallax(it, side, part);
        // Keeps the peak of the movement, since the centre passes smaller values again on its way
        // back to 260.
        if (centerX() <= farthest) return;
        farthest = centerX();
        paneEdge = left->view()->convert(QPointF(260, 0)).x();
    };
    pan({10, 300}, {360, 0});
    // The finger goes 100 points past the pane's 260, but the centre follows by just 14. The
    // pane's right edge arrives at the same 274, so no gap opens between the two.
    EXPECT_EQ(farthest, 274);
    EXPECT_NEAR(paneEdge, 274, 0.01);
    EXPECT_EQ(centerX(), 260);
}

TEST_F(Drawer, TheLeftEdgeBelongsToTheSwipeBackOnceThereIsAScreenToGoBackTo) {
    const auto navigation = center->navigationController();
    navigation->setFullScreenBack(false);
    navigation->push(make<SpyScreen>(), false);
    // Both pans are 150 points long, enough to open the pane, so only the starting point differs:
    // 29 still falls to the swipe back and 31 to the drawer.
    pan({29, 300}, {150, 0});
    EXPECT_EQ(drawer->openSide(), Side::None);
    pan({31, 300}, {150, 0});
    EXPECT_EQ(drawer->openSide(), Side::Left);
}

TEST_F(Drawer, ATapOnTheCentreClosesItAndReachesNothingThere) {
    int taps = 0;
    center->containerView()->onTap([&] { ++taps; });
    // One point lies in the content and one up in the navigation bar; both belong to the centre,
    // which begins at x 260 while the left pane is open.
    for (const QPointF point : {QPointF(300, 300), QPointF(300, 40)}) {
        drawer->openDrawerSide(Side::Left, false);
        // A tap on the pane itself must leave the drawer open.
        app.tapAt({100, 300});
        clock.advance(1);
        EXPECT_EQ(drawer->openSide(), Side::Left);
        app.tapAt(point);
        clock.advance(1);
        EXPECT_EQ(drawer->openSide(), Side::None);
    }
    EXPECT_EQ(taps, 0);
    app.tapAt({300, 300});
    EXPECT_EQ(taps, 1);
}

TEST_F(Drawer, ANewCentreAppearsOnceHoweverItComesIn) {
    for (const auto replace : {&DrawerController::setCenterViewControllerWithCloseAnimation,
                               &DrawerController::setCenterViewControllerWithFullCloseAnimation}) {
        // The pane is open at the start of each round, so the replacement has to close it as well
        // as bring in the new centre.
        drawer->openDrawerSide(Side::Left, false);
        left->steps();
        const auto fresh = make<SpyScreen>();
        bool isDone = false;
        (drawer.get()->*replace)(fresh, true, [&](bool finished) { isDone = finished; });
        clock.advance(2);
        EXPECT_TRUE(isDone);
        EXPECT_EQ(fresh->steps(), appeared);
        EXPECT_EQ(left->steps(), disappeared);
        EXPECT_EQ(left->view()->width(), 260);
        EXPECT_EQ(app.top(), fresh);
        EXPECT_FALSE(drawer->isAnimatingDrawer());
    }
    EXPECT_TRUE(center->isGone());
}

TEST_F(Drawer, ABounceShowsAPaneForAMomentAndLeavesItClosed) {
    left->view()->setBackground(Qt::red);
    const auto showsPaneAt = [&](int x) { return drawer->view()->picture(1).pixels().pixelColor(x, 300) == Qt::red; };
    QList<bool> answers;
    const auto note = [&](bool finished) { answers.append(finished); };
    drawer->bouncePreviewForDrawerSide(Side::Left, note);
    clock.advance(0.19);
    // At 0.19 seconds the red pane shows at 35 but not at 55, so the centre has moved somewhere
    // between the two. At 0.81 it covers even the first points again.
    EXPECT_TRUE(showsPaneAt(35));
    EXPECT_FALSE(showsPaneAt(55));
    clock.advance(0.62);
    EXPECT_FALSE(showsPaneAt(1));
    EXPECT_EQ(left->steps(), appeared + ' ' + disappeared);
    EXPECT_EQ(drawer->openSide(), Side::None);

    // A side that is opened in mid-bounce stays, and no bounce starts beside it.
    drawer->bouncePreviewForDrawerSide(Side::Left, note);
    drawer->openDrawerSide(Side::Left, true);
    clock.advance(0.4);
    EXPECT_TRUE(showsPaneAt(240));
    clock.advance(1);
    drawer->bouncePreviewForDrawerSide(Side::Right, note);
    // The pane appears once, although the opening broke into the bounce. The interrupted bounce
    // still reports true; the one asked for beside the open pane is refused with false.
    EXPECT_EQ(left->steps(), appeared);
    EXPECT_EQ(answers, QList({true, true, false}));
}

TEST_F(Drawer, WithTheEdgeMasksOnlyAPanFromTheEdgeCounts) {
    drawer->setOpenDrawerGestureModeMask(DrawerController::OpenByPanAtEdge);
    drawer->setCloseDrawerGestureModeMask(DrawerController::CloseByPanAtEdge);
    const struct {
        double from, by;
        // Each step starts where the one before left the drawer. The edge ends between 15 and 25
        // points, counted from either side of a screen 375 wide: 15 opens the left pane and 25
        // does not, 360 closes it and 350 does not. Dragging the pane itself from 200 leaves it
        // open. With the drawer closed, the same pan from 360 opens the right pane.
        Side open;
    } steps[] = {{25, 200, Side::None},   {15, 200, Side::Left},   {350, -200, Side::Left},
                 {200, -190, Side::Left}, {360, -200, Side::None}, {360, -200, Side::Right}};
    for (const auto& [from, by, open] : steps) {
        pan({from, 300}, {by, 0});
        EXPECT_EQ(drawer->openSide(), open) << from << ' ' << by;
    }
}

// As a web page does, which needs sideways drags for itself.
class SidewaysScreen : public KelbViewController {
public:
    void viewWillAppear(bool animated) override {
        KelbViewController::viewWillAppear(animated);
        drawerController()->setOpenDrawerGestureModeMask(DrawerController::OpenNever);
    }
    // Puts the mask back without looking at who set it. When one such screen gives way to another,
    // this has to run before the other's viewWillAppear, or panning would be allowed on top of it.
    void viewWillDisappear(bool) override {
        drawerController()->setOpenDrawerGestureModeMask(DrawerController::OpenByPanOnCenter);
    }
};

class AppDrawer : public AppTest {
protected:
    // Looked up anew on every call, because a change of language puts another drawer at the root.
    static Ref<DrawerController> drawer() { return Window::app()->root().as<DrawerController>(); }

    // The pane that this pan uncovers, or nothing; closed again afterwards.
    Ref<ViewController> uncoveredBy(double way) {
        // The sign of way gives the direction, and the drag is centred on x 190: -200 runs from
        // 290 to 90. Waiting first matters because a pan during a transition would find the wrong
        // screen.
        app.waitForScreens();
        // Below the strips of the home screen, which take sideways drags for themselves.
        app.dragFrom({190 - way / 2, 560}, {way, 0});
        clock.advance(1);
        const Ref<ViewController> pane = drawer()->sideDrawerViewControllerForSide(drawer()->openSide());
        drawer()->closeDrawerAnimated(false);
        return pane;
    }

    void changeLanguage(const QString& key) {
        LanguageHandler::setLanguageKey(key);
        RTLHelper::initRTL();
        RTLHelper::setController();
        clock.advance(1);
    }
};

TEST_F(AppDrawer, OfTwoScreensThatWriteTheMaskTheOneOnTopDecides) {
    const auto first = app.open<SidewaysScreen>();
    first->navigationController()->push(make<SidewaysScreen>());
    // Both screens have written the mask by now, the lower one while leaving. Panning comes back
    // only after the second of the two has been closed.
    EXPECT_FALSE(uncoveredBy(-200));
    app.tap("TopBackBtn");
    EXPECT_FALSE(uncoveredBy(-200));
    app.tap("TopBackBtn");
    EXPECT_TRUE(uncoveredBy(-200));
}

TEST_F(AppDrawer, AChangeToArabicAndBackSwapsThePanesAndKeepsTheScreens) {
    const auto screen = app.open<SpyScreen>();
    changeLanguage("ar-AR");
    EXPECT_EQ(app.top(), screen);
    EXPECT_FALSE(screen->isGone());
    // With a screen pushed in Arabic, a drag to the left uncovers nothing, while one to the right
    // brings the wish pane, which now sits on the left. The menu is uncovered from the right after
    // going back home.
    EXPECT_FALSE(uncoveredBy(-200));
    EXPECT_TRUE(uncoveredBy(200).as<RightWishNewViewController>());
    EXPECT_EQ(app.top(), screen);
    app.tap("TopBackBtn");
    EXPECT_TRUE(uncoveredBy(-200).as<LeftMenuViewController>());

    const Weak<DrawerController> arabic = drawer();
    changeLanguage("en-GB");
    // The old drawer must really be gone: one kept alive would hold on to its panes and screens.
    EXPECT_FALSE(arabic);
    EXPECT_TRUE(uncoveredBy(200).as<LeftMenuViewController>());
    app.open<SpyScreen>();
    // On a pushed screen a long drag to the right is the swipe back, even from x 65. It uncovers
    // no pane and leads home.
    EXPECT_FALSE(uncoveredBy(250));
    EXPECT_EQ(app.top(), IContext::getCtx()->rootViewController);
}

TEST_F(AppDrawer, PagesComeAndGoAsTheBackArrowPointsAlsoAfterAChangeOfTheLanguage) {
    app.start({.userDefaults = {{"userlanguage", "ar-AR"}}});
    for (const QString language : {"ar-AR", "en-GB", "ar-AR"}) {
        // The app has started in Arabic, so the first round tests a fresh start and the other two
        // a change while running.
        if (language != LanguageHandler::languageKey()) changeLanguage(language);
        SCOPED_TRACE(qPrintable(language));
        const bool isArabic = language == "ar-AR";
        const auto page = make<SpyScreen>();
        const auto shownX = [&] { return shownFrame(page->view()).x(); };
        IContext::getCtx()->rootNavController->push(page);
        clock.advance(0.1);
        // Caught in the middle of the push: in Arabic the page is still to the left of its place,
        // otherwise to the right.
        EXPECT_EQ(shownX() < 0, isArabic);
        app.waitForScreens();
        // 187 is about half of the 375 points, so this tells in which half the button lies.
        EXPECT_EQ(page->topNavBar()->backBtn()->x() > 187, isArabic);

        const QPointF edge(isArabic ? 370 : 5, 300);
        const double inward = isArabic ? -1 : 1;
        // A drag of 100 points is too short and the page springs back to 0; the 250 below take it
        // away, towards the side it came from.
        app.dragFrom(edge, {inward * 100, 0});
        clock.advance(1);
        EXPECT_EQ(app.top(), page);
        EXPECT_EQ(shownX(), 0);
        app.dragFrom(edge, {inward * 250, 0});
        clock.advance(0.1);
        EXPECT_EQ(shownX() < 0, isArabic);
        clock.advance(1);
        EXPECT_EQ(app.top(), IContext::getCtx()->rootViewController);
        EXPECT_EQ(drawer()->openSide(), Side::None);
    }
}

TEST_F(AppDrawer, TheBarsButtonsOpenThePaneOnTheirOwnSideInBothDirections) {
    for (const QString language : {"en-GB", "de-DE", "jp-JP", "ar-AR"}) {
        app.restart({.userDefaults = {{"userlanguage", language}}});
        app.keepPicture("home-" + language);
        for (const QString name : {"TopMenuBtn", "TopWishBtn"}) {
            SCOPED_TRACE(qPrintable(language + name));
            const auto button = app.find<Button>(name);
            app.tap(button);
            clock.advance(1);
            app.keepPicture(name + '-' + language);
            // The button's place decides the side and its name decides the pane. In Arabic the
            // buttons change ends, so the same name opens the other side.
            EXPECT_EQ(drawer()->openSide(), button->x() == 0 ? Side::Left : Side::Right);
            EXPECT_EQ(bool(drawer()->frontChild().as<LeftMenuViewController>()), name == "TopMenuBtn");
            // Taps the strip of the centre that is still visible, which is at the right edge when
            // the left pane is open and at the left edge otherwise.
            app.tapAt({button->x() == 0 ? 340.0 : 35.0, 300});
            clock.advance(1);
            EXPECT_FALSE(button->selected());
        }
        // Opening a screen and going back must still work after the panes have been used in this
        // language.
        app.open<BlankScreen>();
        app.top()->navigationController()->pop();
        app.waitForScreens();
        EXPECT_EQ(app.top(), IContext::getCtx()->rootViewController);
    }
}

TEST_F(AppDrawer, OnlyAPadTurnsAndOnlyOnTheHomeScreen) {
    app.start();
    EXPECT_FALSE(turnDevice(true));
    app.restart({.device = [](Device& device) {
        device.kind = Device::Kind::Pad;
        device.portraitSize = {768, 1024};
    }});
    const Ref<AppEnvs> envs = IContext::getCtx()->envs;
    // Read before the turn, so that the wider cards in landscape can be compared with it.
    const int cardWidth = envs->prodCardWidth;
    app.open<SpyScreen>();
    // Even a pad refuses to turn while another screen covers the home screen.
    EXPECT_FALSE(turnDevice(true));
    app.tap("TopBackBtn");
    app.waitForScreens();
    EXPECT_TRUE(turnDevice(true));
    clock.advance(1);
    EXPECT_TRUE(envs->isLandscape);
    EXPECT_GT(envs->prodCardWidth, cardWidth);
    drawer()->openDrawerSide(Side::Right, false);
    // 1024 is the long side of the pad, so the pane has been laid out for the turned window and
    // not for the old width of 768.
    EXPECT_EQ(drawer()->rightDrawerViewController()->view()->right(), 1024);
}

}  // namespace
