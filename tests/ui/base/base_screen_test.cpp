/*
 * Drives a test app through the base screens and the helpers around them: requests, the navigation
 * stack, the top bar, waits, toasts, list controls and icons. A typical test opens a screen, acts
 * on it by tap or by call, lets time pass with settle, waitForScreens or clock.advance, and then
 * looks at what is shown, at the stack or at the answer counter. Results arrive only once time has
 * passed, so an expectation placed before such a step checks what holds at once. To catch a
 * request in flight, the shop is told to hold a path before the request is made, and is released
 * or recovered after the step under test.
 */
#include "app/core/app_envs.h"
#include "app/core/app_session.h"
#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "platform/core/visit.h"
#include "platform/json/record.h"
#include "platform/queues/global_queue.h"
#include "search/search_handler.h"
#include "tests/support/app_test.h"
#include "tests/support/spy_screen.h"
#include "toolkit/controls/endless_scroll.h"
#include "toolkit/controls/keyboard_scroll_view.h"
#include "toolkit/controls/pull_to_refresh.h"
#include "toolkit/controls/ring_spinner.h"
#include "toolkit/lists/table_view.h"
#include "toolkit/overlays/progress_overlay.h"
#include "toolkit/screens/navigation_controller.h"
#include "toolkit/text/label.h"
#include "toolkit/touch/gestures.h"
#include "toolkit/view/button.h"
#include "ui/base/alert_utils.h"
#include "ui/base/errands.h"
#include "ui/base/kelb_flows_view_controller.h"
#include "ui/base/kelb_navi_bar.h"
#include "ui/base/kelb_navigation_controller.h"
#include "ui/base/kq_ui_handler.h"
#include "ui/base/localable_web_image_view.h"
#include "ui/base/paged_products.h"
#include "ui/cells/prod_cell.h"

namespace {

const QString path = "/index.php?com=parcel&t=getList";

// The counter and its completion are shared by the tests that care whether an answer got through,
// not what it said. The canned reply is set after the base SetUp, so a test has an answering path
// from the start and calls hold only where timing matters.
class BaseScreen : public AppTest {
protected:
    // Asks the context at each call instead of keeping the stack in a member, so a test never
    // works with one it fetched earlier.
    static Ref<NavigationController> stack() { return IContext::getCtx()->rootNavController; }

    void SetUp() override {
        AppTest::SetUp();
        shop.reply(path, {{"code", "00"}});
    }

    int answers = 0;
    const KQCloud::Finish count = [this] { ++answers; };
};

// The first request is answered, which brings the counter to 1. A cached get and a post are then
// left open while the screen is popped, and neither may raise it, even after the shop lets go and
// the clock moves on.
TEST_F(BaseScreen, NoCompletionReachesAScreenThatHasGone) {
    const Json cached = {{"AutoMemCache", "1"}};
    const auto screen = app.open<SpyScreen>();
    screen->httpGet(path, cached, count);
    settle();
    ASSERT_EQ(answers, 1);

    shop.hold(path);
    screen->httpGet(path, cached, count);
    const Ref<CloudFuture> running = screen->httpPost(path, {}, count);
    settle();
    stack()->pop(false);
    // Checked straight after the pop, before the reply is released, so it is leaving the screen
    // that cancels the future and not the late reply.
    EXPECT_TRUE(running->isCancel);
    shop.release(path);
    clock.advance(1);
    EXPECT_EQ(answers, 1);

    // The local reference kept the screen alive, so the same object can be pushed again. Its new
    // request must be answered: leaving ends the requests of that time, not the screen's ability
    // to ask.
    stack()->push(screen, false);
    screen->httpGet(path, cached, count);
    clock.advance(1);
    EXPECT_EQ(answers, 2);
}

// Being covered is not being gone: the first answer arrives while another screen is on top.
TEST_F(BaseScreen, ACoveredScreenKeepsItsRequestsUntilItIsDroppedFromTheStack) {
    const auto covered = app.open<SpyScreen>();
    shop.hold(path);
    covered->httpGet(path, count);
    const auto top = app.open<SpyScreen>();
    shop.release(path);
    settle();
    EXPECT_EQ(answers, 1);

    covered->httpGet(path, count);
    // The new stack is the root and the top screen, without the covered one. The test still holds
    // a reference to that screen, so its answer must be dropped because it left the stack, not
    // because it was destroyed.
    stack()->setScreens({stack()->screens().first(), top});
    settle();
    EXPECT_EQ(answers, 1);
}

TEST_F(BaseScreen, ACompletionThatPopsItsOwnScreenRunsToItsEnd) {
    // Held weakly so that the test does not keep the screen alive itself. The completion reads the
    // screen after popping it, which works only if something else keeps it until the completion
    // returns.
    const Weak<SpyScreen> screen = app.open<SpyScreen>();
    screen->httpGet(path, [&] {
        stack()->pop(false);
        // Adds 1 only if the screen already counts as gone right after the pop, so the final 1
        // proves both that and that the completion ran past the pop.
        answers += screen->isGone();
    });
    settle();
    EXPECT_EQ(answers, 1);
    EXPECT_FALSE(screen);
}

TEST_F(BaseScreen, TheProductPicturesOfAListThatWasReplacedGoWithIt) {
    const auto screen = app.open<SpyScreen>();
    auto list = make<PagedProducts>(screen->containerView()->bounds(), *screen, PagedProducts::cardStyle);
    screen->containerView()->addSubview(list);
    list->setRows(Json::list({Json{{"image_url", "ic_close"}}}));
    settle();
    // A weak reference, so the check at the end sees whether anything still owns the picture. The
    // screen itself stays open, so a picture held on its behalf would show up here.
    const Weak<ImageView> picture = list->cellAt(0).as<ProdCell>()->loadedImage();
    ASSERT_TRUE(picture);
    // The list has two owners here, its superview and the local variable, and both must let go
    // before its pictures can.
    list->removeFromSuperview();
    list = nullptr;
    settle();
    EXPECT_FALSE(picture);
}

TEST_F(BaseScreen, OfTwoPushesInOneTurnOnlyTheFirstIsShown) {
    app.start();
    for (const bool animated : {true, false}) {
        const auto first = make<SpyScreen>();
        stack()->push(first, animated);
        stack()->push(make<SpyScreen>(), animated);
        app.waitForScreens();
        EXPECT_EQ(app.top(), first);
    }

    // The end of the pop must not let the second one through.
    const auto afterPop = make<SpyScreen>();
    stack()->pop();
    stack()->push(afterPop);
    stack()->push(make<SpyScreen>());
    app.waitForScreens();
    EXPECT_EQ(app.top(), afterPop);
    // The root, the first screen of both rounds make 3; the pop leaves 2 and afterPop makes 3
    // again. A dropped push that came through late would make it more.
    EXPECT_EQ(stack()->screens().size(), 3);
}

class ListScreen : public KelbViewController {
public:
    void viewWillAppear(bool animated) override {
        KelbViewController::viewWillAppear(animated);
        // Read while the screen is about to appear, so the session must know the class of the
        // popped screen by then and not only when the pop has ended.
        cameBackFrom = ctx->session->lastPopViewControllerClass;
    }
    void onNetworkReload() override {
        removeNoNetwork();
        showPageLoading();
    }

    QString cameBackFrom;
};

TEST_F(BaseScreen, TheScreenBelowKnowsWhatWasLeftAsItAppears) {
    const auto list = app.open<ListScreen>();
    app.open<SpyScreen>();
    app.tap("TopBackBtn");
    EXPECT_EQ(list->cameBackFrom, "SpyScreen");
}

// Drawn twice, the page takes two taps on Reload to disappear, as onNetworkReload is what removes
// it. A single removePageLoading must then leave no loading view, and the page must not block the
// way back.
TEST_F(BaseScreen, APageWithoutNetworkCanBeReloadedAndLeft) {
    const auto screen = app.open<ListScreen>();
    screen->drawNoNetwork();
    screen->drawNoNetwork();
    app.tap("Reload");
    EXPECT_TRUE(app.sees("Reload"));
    app.tap("Reload");
    EXPECT_FALSE(app.sees("Reload"));
    screen->removePageLoading();
    EXPECT_FALSE(app.find("PageLoading"));

    screen->drawNoNetwork();
    app.tap("TopBackBtn");
    app.waitForScreens();
    EXPECT_TRUE(screen->isGone());
}

TEST_F(BaseScreen, OneThatWaitsCanBeLeftAndNothingElseInItsBarBeTapped) {
    const auto screen = app.open<SpyScreen>();
    const Ref<Label> send = screen->addRightMenu("Send", [this] { ++answers; });
    const auto tapBoth = [&](const char* wayBack) {
        // Taps the point where the label lies instead of the label by name, so whatever covers
        // that point receives the tap.
        app.tapAt(send->convert(send->bounds().center()));
        EXPECT_EQ(answers, 0);
        app.tap(wayBack);
        app.waitForScreens();
    };
    // Of two waits neither takes it, but what covers the arrow does.
    for (const Ref<View>& host : {Ref<View>(), screen->view()}) KQUIHandler::showHUD(host);
    // The sheet covers the whole view, the bar included, and another wait is shown on top of it. A
    // tap at the arrow's place must then not leave the screen; once the sheet is removed, the
    // arrow works again.
    const auto sheet = screen->view()->addSubview(make<View>(screen->view()->bounds()));
    KQUIHandler::showHUD();
    app.tapAt({25, 42});
    app.waitForScreens();
    EXPECT_FALSE(screen->isGone());
    sheet->removeFromSuperview();
    tapBoth("TopBackBtn");
    EXPECT_TRUE(screen->isGone());

    // The same screen comes back with a close button in place of the arrow. No wait is shown anew,
    // yet Send must still be out of reach while the close button works.
    stack()->push(screen, false);
    screen->addCloseWithAction([&] { screen->doBackPrev(); });
    tapBoth("TopCloseBtn");
    EXPECT_TRUE(screen->isGone());
}

TEST_F(BaseScreen, WhatWasLookedUpOpensOnlyWhereSheStillLooksForIt) {
    const auto stay = [] {};
    const auto goBack = [this] { app.tap("TopBackBtn"); };
    const auto goOn = [this] { app.open<SpyScreen>(); };
    const auto search = [] { IContext::getCtx()->searchHandler->show(); };
    // Starts a second lookup on another path with no completion of its own, so the counter still
    // speaks only for the first one, which the newer lookup must displace.
    const auto lookForMore = [] { lookUp("/index.php?com=later", {}, {}); };
    // The number is how many answers the lookup may deliver after the act: 1 where she stayed, 0
    // wherever she moved on, searched, looked for something else or began another visit.
    const std::tuple<const char*, std::function<void()>, int> cases[] = {
        {"stays", stay, 1},      {"goes back", goBack, 0},           {"goes on", goOn, 0},
        {"searches", search, 0}, {"looks for more", lookForMore, 0}, {"is another", &Visit::beginNext, 0}};
    for (const auto& [what, act, opened] : cases) {
        SCOPED_TRACE(what);
        app.open<SpyScreen>();
        // The reply is held so that the act happens while the lookup is still open; recover lets
        // it through only after the screens have come to rest.
        shop.hold(path);
        lookUp(path, {}, count);
        EXPECT_TRUE(app.find("ProgressOverlay"));
        act();
        app.waitForScreens();
        shop.recover(path);
        clock.advance(1);
        // Reads the counter and sets it back to 0 in one step, so each case starts fresh even if
        // the one before it failed.
        EXPECT_EQ(std::exchange(answers, 0), opened);
        // Search and pushed screens are cleared away before the next case, and the overlay must be
        // gone by then whichever way the lookup ended.
        IContext::getCtx()->searchHandler->hide();
        stack()->popToRoot(false);
        EXPECT_FALSE(app.find("ProgressOverlay"));
    }

    // There is no way back from the home screen, so it stays free.
    shop.hold(path);
    lookUp(path, {}, count);
    // The menu button must be reachable during the wait, and using it means the late answer no
    // longer counts.
    app.tap("TopMenuBtn");
    clock.advance(1);
    shop.recover(path);
    clock.advance(1);
    EXPECT_EQ(answers, 0);
}

// The rows run in order on one screen, so each starts from the bar the last one left. At offset 11
// the bar moves up 11 of its 44 points and the arrow's alpha is 1 - 11/44 = 0.75; offset -30, past
// the top, changes nothing; 500 stops at -44 like 44 does.
TEST_F(BaseScreen, TheBarFollowsAListUntilOnlyItsStatusStripIsLeft) {
    const auto screen = app.open<SpyScreen>();
    const auto list = screen->containerView()->addSubview(make<ScrollView>(screen->containerView()->bounds()));
    const struct {
        double offset, barY, alpha;
    } cases[] = {{11, -11, 0.75}, {-30, -11, 0.75}, {44, -44, 0}, {500, -44, 0}, {0, 0, 1}};
    for (const auto& [offset, barY, alpha] : cases) {
        list->setContentOffset({0, offset});
        screen->followScrollNavi(list, screen->containerView());
        EXPECT_EQ(screen->topNavBar()->y(), barY) << offset;
        EXPECT_EQ(screen->topNavBar()->backBtn()->alpha(), alpha) << offset;
        // The list grows by what the bar gives up, so its bottom edge stays at 667. With the bar
        // at -44 it starts at 20 and is 647 high.
        EXPECT_EQ(list->convert(list->bounds()), QRectF(0, 64 + barY, 375, 603 - barY)) << offset;
    }
}

TEST_F(BaseScreen, ItemsOfTheBarReplaceThoseOfTheirKind) {
    const auto screen = app.open<SpyScreen>();
    QStringList tapped;
    // The name is copied into the action because the parameter is gone by the time of the tap,
    // while the list is shared by reference.
    const auto note = [&](const QString& name) { return View::Action([&, name] { tapped.append(name); }); };
    screen->addCloseWithAction(note("close"));
    screen->addCloseWithAction(note("second close"));
    screen->addRightMenu("Edit", note("edit"));
    screen->addRightMenu("Done", note("done"));
    EXPECT_FALSE(app.find("TopBackBtn"));
    EXPECT_FALSE(app.sees("Edit"));
    app.tap("TopCloseBtn");
    app.tap("Done");

    screen->removeRightMenu();
    screen->addRightWithImage("ic_close", note("picture"));
    screen->addRightWithImage("ic_close", note("second picture"));
    app.tap("TopRightItem");
    // The kinds differ in which action answers: of two close buttons or two pictures it is the
    // first, of two text items the last.
    EXPECT_EQ(tapped, QStringList({"close", "done", "picture"}));
}

TEST_F(BaseScreen, TheBarMirrorsAndALongTitleStaysClearOfTheTextBesideIt) {
    const struct {
        QString language, title, action;
    } cases[] = {
        {"en-GB", "My Orders", "Edit"},
        {"de-DE", "Liefer- und Rechnungsadressen verwalten", "Bearbeiten"},
        {"jp-JP", "お届け先住所とご請求先住所の管理と変更", "編集する"},
        {"ar-AR", "إدارة عناوين الشحن وعناوين الفواتير الخاصة بك", "تعديل القائمة"},
    };
    for (const auto& [language, title, action] : cases) {
        SCOPED_TRACE(qPrintable(language));
        // The language comes from the stored defaults, so the app is restarted with them for each
        // row.
        app.restart({.userDefaults = {{"userlanguage", language}}});
        const auto screen = app.open<SpyScreen>();
        screen->setNaviTitle(title);
        const Ref<Label> item = screen->addRightMenu(action, {});
        const Ref<Label> label = screen->topNavBar()->titleLabel();
        // Compares the drawn text and not the label frames, which may overlap without harm. Both
        // rectangles are converted first, since they lie in different views.
        EXPECT_FALSE(label->convert(label->textRect()).intersects(item->convert(item->textRect())));
        // Only the Arabic row may have the back button to the right of the item; in the others it
        // lies to the left.
        EXPECT_EQ(screen->topNavBar()->backBtn()->x() > item->x(), language == "ar-AR");
        screen->drawNoNetwork();
        app.keepPicture("no-network-" + language);

        screen->removeNoNetwork();
        screen->drawTopNaviBar();
        screen->addSearchBar();
        screen->addRightMenuWithIcon(178, {});
        EmptyView::attach(screen->containerView()->addSubview(make<TableView>(QRectF(0, 0, 375, 220))), screen);
        KQUIHandler::drawNoDatas(screen->containerView()->addSubview(make<View>(QRectF(0, 330, 375, 240))));
        screen->showPageLoading();
        clock.advance(1);
        // Two places show the text: the empty table, through EmptyView, and the plain view below
        // it, through drawNoDatas.
        EXPECT_EQ(app.texts().count(KQLanguage::get("NO.DATA")), 2);
        app.keepPicture("empty-" + language);
    }
}

// The right-hand labels of a host name tell whose site it is, so those must survive when the name
// is too long. The label must not be cut off either, which means the text was shortened to fit
// before it was set.
TEST_F(BaseScreen, OfALongHostTheBarShowsTheEnd) {
    for (const char* language : {"en-GB", "ar-AR"}) {
        app.restart({.userDefaults = {{"userlanguage", language}}});
        const auto screen = app.open<SpyScreen>();
        screen->setNaviTitle("Payment");
        screen->topNavBar()->showSite("www.shop.example.secure-login.card-payments.evil.test");
        const Ref<Label> site = app.find<Label>("TopSite");
        EXPECT_TRUE(site->text().endsWith("payments.evil.test"));
        EXPECT_FALSE(site->isCutOff());
        EXPECT_FALSE(app.sees("Payment"));
        app.keepPicture(QString("long-host-") + language);
        screen->topNavBar()->showSite("pay.bank.example", true);
        EXPECT_TRUE(app.sees("Payment") && app.sees("pay.bank.example"));
        app.keepPicture(QString("payment-site-") + language);
        screen->topNavBar()->showSite("");
        EXPECT_TRUE(app.sees("Payment"));
    }
}

TEST_F(BaseScreen, BadgesTellADeveloperWhichServerIsInUse) {
    const auto screen = app.open<SpyScreen>();
    IContext* ctx = IContext::getCtx();
    // Adds the logo again on each call, then picks the badge texts out of everything on screen.
    // The lists are compared whole, so badges left over from an earlier call would fail the test.
    const auto badges = [&] {
        screen->addLogo();
        return app.texts().filter(QRegularExpression("^(D\\d|Beta\\d?|Pre|HTS|NoS)$"));
    };
    EXPECT_EQ(badges(), QStringList());
    ctx->ENVS_DISABLE_ALL_HTTPS = false;
    ctx->ENVS_DEBUG_APP_LEVEL = 3;
    ctx->envs->hostServer = AppEnvs::hostServerFor(1);
    EXPECT_EQ(badges(), QStringList({"D3", "Beta", "HTS"}));
    // Level 0 removes the D badge that level 3 showed, server 3 gives Pre where server 1 gave
    // Beta, and the switch for HTTPS turns HTS into NoS.
    ctx->ENVS_DEBUG_APP_LEVEL = 0;
    ctx->ENVS_DISABLE_ALL_HTTPS = true;
    ctx->ENVS_HOST_BETA_USE = 3;
    ctx->envs->hostServer = AppEnvs::hostServerFor(3);
    EXPECT_EQ(badges(), QStringList({"Pre", "NoS"}));
}

TEST_F(BaseScreen, HiddenButtonsExistOnlyForAutomatedRuns) {
    app.open<SpyScreen>();
    EXPECT_FALSE(app.find("HiddenHome"));
    // Set between two screens: the one opened before lacks the button, the one opened after has
    // it. Tapping it leaves only the root on the stack.
    IContext::getCtx()->ENVS_AUTO_UI_TEST = true;
    app.open<SpyScreen>();
    app.tap("HiddenHome");
    app.waitForScreens();
    EXPECT_EQ(stack()->screens().size(), 1);
}

TEST_F(BaseScreen, AnInnerStacksSwipeBackGoesBeforeOtherEdgePans) {
    const auto inner = make<KelbNavigationController>(make<SpyScreen>());
    const auto outer = app.open<SpyScreen>();
    outer->addChild(inner, outer->view());
    const auto top = make<SpyScreen>();
    // Gives the inner stack a second screen, so that it has something to go back to; the swipe
    // must then pop that one and leave the outer screen alone.
    inner->push(top, false);
    bool isFirst = false;
    // A rival recognizer for the same edge on the top screen itself. It would set the flag if it
    // won against the stack's own swipe.
    top->view()->addRecognizer(make<EdgePan>(Edge::Left, [&] { isFirst = true; }));
    app.swipeBack();
    EXPECT_FALSE(isFirst);
    EXPECT_TRUE(top->isGone());
    EXPECT_FALSE(outer->isGone());
}

// Makes rows of a known height and reads the content height from the inherited container, which
// the tests cannot reach from outside.
class Form : public KelbFlowsViewController {
public:
    Ref<View> addRow(double height) {
        const Ref<View> flow = addFlowContainer();
        flow->addSubview(make<View>(QRectF(0, 0, 100, height)));
        return flow;
    }
    double contentHeight() const { return bgContainer->contentSize().height(); }
};

TEST_F(BaseScreen, ATransparentFlowTakesNoRoom) {
    const auto form = app.open<Form>();
    form->addRow(400);
    const Ref<View> middle = form->addRow(50);
    const Ref<View> last = form->addRow(400);
    form->reorderSubviews();
    EXPECT_EQ(last->y(), 450);
    // With the 50-point row transparent, the last row moves from 400 + 50 = 450 up to 400 and the
    // content ends at 400 + 400 = 800. The change takes effect when reorderSubviews is called
    // again.
    middle->setAlpha(0);
    form->reorderSubviews();
    EXPECT_EQ(last->y(), 400);
    EXPECT_EQ(form->contentHeight(), 800);
}

TEST_F(BaseScreen, AToastLetsTapsThroughAndOutlivesItsScreen) {
    const auto screen = app.open<SpyScreen>();
    // A message of blanks alone is refused, and the return value says so.
    EXPECT_FALSE(AlertUtils::error(" \n"));
    GlobalQueue::post([] { AlertUtils::ok("From a worker"); });
    AlertUtils::error("Sold out");
    EXPECT_FALSE(app.sees("From a worker"));
    app.tap("TopBackBtn");
    // The toast must still be there 2.9 seconds on, although its screen has been left, and be gone
    // one second later.
    clock.advance(2.9);
    EXPECT_TRUE(screen->isGone());
    EXPECT_TRUE(app.sees("Sold out"));
    clock.advance(1);
    EXPECT_FALSE(app.sees("Sold out"));

    AlertUtils::alert("");
    clock.advance(1);
    EXPECT_TRUE(app.sees("System Err"));
}

TEST_F(BaseScreen, TheOverlayOfTheTopScreenLocksItsContentButNotItsBar) {
    const auto screen = app.open<SpyScreen>();
    screen->containerView()->onTap([&] { ++answers; });
    KQUIHandler::showHUDFullScreen();
    // The point lies well below the 64-point bar, in the content, whose tap handler must not fire.
    app.tapAt({100, 500});
    EXPECT_EQ(answers, 0);
    app.tap("TopBackBtn");
}

TEST_F(BaseScreen, TheShopsRingTurnsInTheMiddleOfAListOnlyWhileItLoads) {
    const Ref<View> container = app.open<SpyScreen>()->containerView();
    const auto list = container->addSubview(make<ScrollView>(container->bounds()));
    // The content is only 300 high in a list of 603, so both controls are tried on a list that
    // does not fill its height.
    list->setContentSize({375, 300});
    const QList<Ref<RefreshControl>> controls{PullToRefresh::attach(list, [] {}), EndlessScroll::attach(list, [] {})};
    KQUIHandler::customPullScrollingView(list, Qt::red);
    KQUIHandler::customInfiniteScrollingView(list, Qt::red);
    // Looks at the first child of each band in the control. A band without children yields null
    // from value(0) and is passed over, and null comes back when no red ring is found.
    const auto redRing = [](const Ref<RefreshControl>& control) -> Ref<RingSpinner> {
        for (const Ref<View>& band : control->subviews())
            if (const auto ring = band->subviews().value(0).as<RingSpinner>(); ring && ring->color() == Qt::red)
                return ring;
        return nullptr;
    };
    for (const Ref<RefreshControl>& control : controls) {
        SCOPED_TRACE(qPrintable(control->identifier()));
        control->trigger();
        clock.advance(1);
        const Ref<RingSpinner> ring = redRing(control);
        ASSERT_TRUE(ring && ring->isSpinning());
        EXPECT_EQ(ring->convert(ring->bounds().center(), control), control->bounds().center());
        control->stop();
        // Not merely stopped: no red ring may be left in the control once loading ends.
        EXPECT_FALSE(redRing(control));
    }
}

TEST_F(BaseScreen, ABannerAtTheTopGoesWithATap) {
    app.start();
    AlertUtils::showTopMsg("Your parcel is here");
    clock.advance(1);
    app.tap("Your parcel is here");
    clock.advance(1);
    EXPECT_FALSE(app.sees("Your parcel is here"));
}

// The height is the card width times the picture's proportions: 170 * 600 / 400 = 255, and 170 *
// 100 / 300 = 56.7, cut to 56. Numbers given as strings count too. A missing, null or zero size,
// or one whose result would not fit an int, gives a square of 170.
TEST_F(BaseScreen, ACardKeepsThePicturesProportionsOrIsSquare) {
    app.start();
    IContext::getCtx()->envs->prodCardWidth = 170;
    const std::pair<QByteArray, int> cases[] = {
        {R"({"image_width": 400, "image_height": "600"})", 255},
        {R"({"image_width": 300, "image_height": 100})", 56},
        {R"({"image_width": null, "image_height": 600})", 170},
        {R"({"image_width": 400, "image_height": 0})", 170},
        {R"({"image_width": 400, "image_height": 9223372036854775807})", 170},
        {"{}", 170},
    };
    for (const auto& [text, height] : cases) {
        const auto item = make<Record>(Json::parse(text));
        KQUIHandler::assertHeightWidthItem(*item);
        EXPECT_EQ(item->json["width"].toInt(), 170) << text.data();
        EXPECT_EQ(item->json["height"].toInt(), height) << text.data();
    }
}

TEST_F(BaseScreen, AnIconComesFromTheAppOrFromTheWebAndTakesAnEarlyColour) {
    const auto icon =
        app.open<SpyScreen>()->containerView()->addSubview(make<LocalableWebImageView>(QRectF(0, 0, 24, 24)));
    shop.replyWith("/icons/bag.png", DemoReply("image/png", Image::filled(Qt::blue).png()));
    icon->setLocalableUrl("http://img.shop.example/icons/bag.png");
    // The colour is set before the picture has arrived, so it has to be kept and applied to the
    // image that comes later.
    icon->setHightLightColor(Qt::red);
    settle();
    EXPECT_TRUE(icon->drawnImage());
    EXPECT_EQ(icon->tint(), QColor(Qt::red));
    icon->resetSrcImage();
    EXPECT_FALSE(icon->tint().isValid());

    icon->setLocalableUrl("http://img.shop.example/icons/ic_close.png");
    // Checked before settle: the picture that comes with the app is there at once, without a
    // download. The single request counted below is the one for bag.png.
    EXPECT_EQ(icon->drawnImage().size(), QSizeF(24, 24));
    settle();
    EXPECT_EQ(shop.requests("/icons/*").count(), 1);
}

}  // namespace
