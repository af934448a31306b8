// The whole app in its Qt window, without a display and at double resolution, measuring one thing about itself:
//
//     KELBRIN_DEMO_PORT=8080 bench-app home|start|list|reply|cart|page|texts|orders|reviews|cards|topics FOLDER

#include <QCoreApplication>
#include <QWidget>

#include "app/core/i_context.h"
#include "app/net/kq_cloud.h"
#include "app/start/start_app.h"
#include "bench/app/hostile_texts.h"
#include "bench/measured_app.h"
#include "bench/meter.h"
#include "cart/line/cart_count_changer.h"
#include "cart/page/cart_view_controller.h"
#include "catalog/list/category_prods_view_controller.h"
#include "community/community_view_controller.h"
#include "orders/list/my_orders_view_controller.h"
#include "platform/device/application_delegate.h"
#include "platform/queues/clock.h"
#include "platform/queues/runtime.h"
#include "product/page/prod_detail_new_view_controller.h"
#include "reviews/prod_reviews_view_controller.h"
#include "toolkit/controls/segments.h"
#include "toolkit/lists/collection_view.h"
#include "toolkit/screens/navigation_controller.h"
#include "toolkit/window/phone_screen.h"
#include "toolkit/window/window.h"

namespace {

constexpr auto electronics = "1729";
constexpr double frameSeconds = 1.0 / 60;
// Longer than any fade.
constexpr double restSeconds = 3;

// Depth first, and the view itself before its children, so of several views with the same
// identifier the first in subview order is found. Null when none has it.
Ref<View> find(const Ref<View>& view, const QString& identifier) {
    if (view->identifier() == identifier) return view;
    for (const Ref<View>& child : view->subviews())
        if (const Ref<View> found = find(child, identifier)) return found;
    return nullptr;
}

// Whatever the app does in that time is done, by its workers too, and no time is spent waiting for a timer.
void pass(double seconds) {
    const QStringList busy = StandingClock::advance(seconds);
    if (!busy.isEmpty()) qFatal("The app does not come to rest: %s", qPrintable(busy.join(", ")));
}

void start() {
    PhoneScreen::open();
    startApp({});
}

void startAndRest() {
    // The clock stands still before the app starts, so the app's time moves on only in pass().
    // measureStart() calls start() without this, since it measures real time.
    StandingClock::stand(Clock::now());
    start();
    pass(restSeconds);
}

// Moves on frame by frame and returns as soon as the list has a product, so the opening ends there
// and not after a fixed rest. After 3 seconds, about 180 frames, it ends the program. The screen
// stays on the stack until closeList() takes it off.
Ref<CollectionView> openList() {
    const auto screen = make<CategoryProdsViewController>(electronics);
    IContext::getCtx()->rootNavController->push(screen, false);
    for (double waited = 0; waited < restSeconds; waited += frameSeconds) {
        pass(frameSeconds);
        const auto list = find(screen->view(), "ProductList").as<CollectionView>();
        if (list && !list->isEmpty()) return list;
    }
    qFatal("The list shows no products.");
}

void closeList() {
    IContext::getCtx()->rootNavController->pop(false);
    pass(restSeconds);
}

// Also fills the caches for the next start.
void measureHome() {
    startAndRest();
    reportMemory();
}

// The splash begins to fade once the home screen is drawn beneath it.
void measureStart() {
    start();
    // Looked up once, before any events run. The loop then sleeps between events until the fade
    // has brought alpha to 0.
    const Ref<View> splash = find(Window::app(), "Splash");
    while (splash->alpha() > 0) QCoreApplication::processEvents(QEventLoop::WaitForMoreEvents);
    // repaint() paints at once instead of queuing an event, so the picture without the splash
    // falls within both times reported below.
    PhoneScreen::update();
    PhoneScreen::native()->repaint();
    // BENCH_STARTED holds the monotonic clock as the parent read it just before launching this
    // process, so loading the program is included. That clock is the same for all processes of the
    // machine: 5000 there and 5420 here report 420.
    report("firstScreen", millisecondsOn(CLOCK_MONOTONIC) - qEnvironmentVariable("BENCH_STARTED").toDouble());
    // The process clock begins at zero with the process and adds up all its threads, so nothing
    // has to be subtracted.
    report("firstScreenWork", millisecondsOn(CLOCK_PROCESS_CPUTIME_ID));
}

// The second opening counts: its reply is cached, so the shop's own time is left out.
void measureOpening() {
    openList();
    closeList();
    const Stopwatch opening;
    openList();
    report("opening", opening.thisThread());
    closeList();
}

// Driven as a flung list drives itself. Every picture that comes into sight is fetched, decoded and shown.
void measureScrolling(ScrollView& list) {
    Tween motion;
    // The tween moves the list only while this function runs; each frame that pass() lets go by
    // calls the step and adds 13 points.
    motion.runFreely([&](double) { list.setContentOffset(list.contentOffset() + QPointF(0, pointsPerFrame)); });
    reportScrolling([] { pass(frameSeconds); });
    // 300 frames of 13 points make 3,900. Whole numbers of this size are exact as doubles, so they
    // can be compared directly. A step that is missed or runs twice ends the program, and so does
    // a list that did not begin at 0.
    if (list.contentOffset().y() != scrolledFrames * pointsPerFrame) qFatal("The list did not move with every frame.");
}

void scrollToEnd(CollectionView& list) {
    // The end is read again on every turn, so a list that grows while it is scrolled is followed
    // to its new end. Moving by one list height with a frame each leaves no row out, which the
    // memory figure after it depends on.
    while (list.contentOffset().y() < list.maxOffset().y()) {
        list.setContentOffset(list.contentOffset() + QPointF(0, list.height()));
        pass(frameSeconds);
    }
}

void measureList() {
    startAndRest();
    measureOpening();
    const Ref<CollectionView> list = openList();
    pass(restSeconds);
    // A list too short for 3,900 points stops here, having reported its opening. That is all that
    // the run with 20 products is asked for.
    if (list->maxOffset().y() < scrolledFrames * pointsPerFrame) return;
    measureScrolling(*list);
    scrollToEnd(*list);
    reportMemory();
}

void measureOrders() {
    startAndRest();
    const auto screen = make<MyOrdersViewController>();
    IContext::getCtx()->rootNavController->push(screen, false);
    pass(restSeconds);
    measureScrolling(*find(screen->view(), "OrderList").as<ScrollView>());
}

void measureReviews() {
    startAndRest();
    const auto screen = make<ProdReviewsViewController>("1001");
    IContext::getCtx()->rootNavController->push(screen, false);
    pass(restSeconds);
    measureScrolling(*find(screen->view(), "ReviewsList1").as<ScrollView>());
}

void measureForum(int tab, const QString& list) {
    startAndRest();
    const auto screen = make<CommunityViewController>();
    IContext::getCtx()->rootNavController->push(screen, false);
    // The tab is chosen by calling its handler directly, without a touch. The list's identifier
    // has to belong to that tab, and it is looked up only after the rest.
    find(screen->view(), "ForumTabs").as<Segments>()->onChange(tab);
    pass(restSeconds);
    measureScrolling(*find(screen->view(), list).as<ScrollView>());
}

void measureCards() {
    measureForum(0, "ForumMedia");
}

void measureTopics() {
    measureForum(1, "ForumTopics");
}

void measureReply() {
    startAndRest();
    const Stopwatch reading;
    // The callback refers to the stopwatch in this function, so it has to run before the function
    // returns. pass(0) below sees to that: it lets the reply come without moving the clock.
    KQCloud::get("/index.php?com=bench&t=getMegabyte", [&reading](const Json& reply) {
        if (reply.isErrorOrRowsEmpty()) qFatal("The large reply did not come.");
        report("reply", reading.real());
        report("replyOnMainThread", reading.thisThread());
    });
    pass(0);
}

// From the tap to the painted reply.
void measureCart() {
    constexpr int changes = 20;
    startAndRest();
    KQCloud::get("/index.php?com=bench&t=fillCart");
    const auto screen = make<CartViewController>();
    IContext::getCtx()->rootNavController->push(screen, false);
    pass(restSeconds);
    // Both searches give the first match in view order, so the count and the buttons belong to the
    // same line of the cart.
    const Ref<View> count = find(screen->view(), "CartCount");
    const auto stepper = find(screen->view(), "CartPlus")->superview().as<CartCountChanger>();
    double spent = 0;
    for (int change = 0; change < changes; ++change) {
        const Stopwatch changing;
        // Even changes add one and odd ones take it away, so the quantity goes 1, 2, 1 and is back
        // at 1 after the twentieth. The check below relies on the 1 with which fillCart() puts
        // each line into the cart.
        change % 2 ? stepper->tapMinus() : stepper->tapPlus();
        pass(frameSeconds);
        spent += changing.thisThread();
        if (count->shownText() != (change % 2 ? u"1" : u"2")) qFatal("The quantity did not change.");
        // Outside the measured time: what the change has set off comes to rest before the next
        // tap.
        pass(restSeconds);
    }
    report("quantity", spent / changes);
}

// Each page is that of another product, so neither its record nor its pictures are cached.
void measurePage() {
    constexpr int pages = 200, pagesToWarmUp = 20;
    startAndRest();
    const Ref<NavigationController> stack = IContext::getCtx()->rootNavController;
    double firstFrame = 0, wholePage = 0, warmMemory = 0;
    for (int page = 1; page <= pages; ++page) {
        // Fetched before the stopwatch starts, so waiting for the card is not counted. Pages 1 to
        // 200 ask for products 1001 to 1200.
        const Json card = KQCloud::get("/index.php?com=bench&t=getCard", {{"pid", 1000 + page}}).result();
        const Stopwatch opening;
        stack->push(ProdDetailNewViewController::withProductCardCell(card), false);
        PhoneScreen::update();
        PhoneScreen::native()->repaint();
        firstFrame += opening.thisThread();
        // One frame later the record has come and is painted. The stopwatch runs on, so the whole
        // page includes its first frame.
        pass(frameSeconds);
        wholePage += opening.thisThread();
        if (!find(stack->top()->view(), "DetailAddToCart")) qFatal("The product did not come.");
        pass(1);
        stack->pop(false);
        pass(1);
        // What the first 20 pages leave in memory counts as warming up; the growth is what the 180
        // after them add. With 80 MB here and 92 MB at the end, 12 are reported.
        if (page == pagesToWarmUp) warmMemory = megabytes("RssAnon");
    }
    report("firstFrame", firstFrame / pages);
    report("whole", wholePage / pages);
    report("growth", megabytes("RssAnon") - warmMemory);
}

}  // namespace

int main(int argc, char** argv) {
    const QMap<QString, void (*)()> measures = {
        {"home", measureHome},       {"start", measureStart}, {"list", measureList},          {"reply", measureReply},
        {"cart", measureCart},       {"page", measurePage},   {"texts", measureHostileTexts}, {"orders", measureOrders},
        {"reviews", measureReviews}, {"cards", measureCards}, {"topics", measureTopics}};
    // The first argument names the measure and the second is the data folder. An unknown name ends
    // the program here, as looking it up in the map below would give a null function.
    if (argc != 3 || !measures.contains(argv[1])) qFatal("This program is started by kelbrin-bench.");
    measureIn(argv[2], measures[argv[1]], argc, argv);
}
