/*
 * Checks the controls that sit on or beside scrolling lists: refreshing, loading more, the empty
 * view, the carousel, progress displays and a form that makes room for the keyboard. The tests
 * move a simulated finger or wheel, let the app's clock run on, and then compare counters, offsets
 * or painted pixels. Callbacks and delegates here do little but count and record, so that one call
 * too many shows as well as one too few.
 */
#include "platform/device/device.h"
#include "tests/support/scroll_test.h"
#include "toolkit/controls/carousel.h"
#include "toolkit/controls/empty_view.h"
#include "toolkit/controls/endless_scroll.h"
#include "toolkit/controls/keyboard_scroll_view.h"
#include "toolkit/controls/load_bar.h"
#include "toolkit/controls/page_dots.h"
#include "toolkit/controls/progress_circle.h"
#include "toolkit/controls/pull_to_refresh.h"
#include "toolkit/controls/spinner.h"
#include "toolkit/text/keyboard.h"
#include "toolkit/text/rich_text.h"
#include "toolkit/text/text_field.h"
#include "toolkit/view/layer.h"

using testing::ElementsAre;

namespace {

class Refreshing : public ScrollTest {
protected:
    const Ref<NumberedRows> data = make<NumberedRows>(20);
    // Built from `data`, which therefore has to be declared before it.
    const Ref<TableView> table = addTable(data);
    int asked = 0;
    const Callback<> ask = [this] { ++asked; };
};

TEST_F(Refreshing, APullAsksOnceUntilItIsStoppedAlsoOnAnEmptyList) {
    data->rows->clear();
    table->reload();
    const auto pull = PullToRefresh::attach(table, ask);
    drag({0, 50});
    // A pull of 50 is too short to ask. The first one of 180 asks, and the second meets a control
    // that is still loading.
    EXPECT_EQ(asked, 0);
    drag({0, 180});
    drag({0, 180});
    EXPECT_EQ(asked, 1);
    // Until stop() the indicator keeps its place inside the visible part of the table.
    EXPECT_TRUE(table->bounds().contains(pull->frame()));

    pull->stop();
    EXPECT_EQ(table->contentOffset().y(), 0);
    Touches::wheel(middle, {0, 200});
    clock.advance(1);
    EXPECT_EQ(asked, 2);
}

TEST_F(Refreshing, TriggerRunsTheActionWhichMayStopItAtOnce) {
    PullToRefresh::attach(table, ask);
    // The second attach() replaces the first action: if both ran, `asked` would be 2. The action
    // finds the control through of(), because `pull` cannot be named while its own type is being
    // deduced.
    const auto pull = PullToRefresh::attach(table, [&] { ++asked, PullToRefresh::of(table)->stop(); });
    pull->trigger();
    clock.advance(1);
    EXPECT_EQ(asked, 1);
    EXPECT_FALSE(pull->isLoading());
    EXPECT_EQ(table->contentOffset().y(), 0);
}

TEST_F(Refreshing, TheEndAsksForOnePageAPullUntilItIsSwitchedOff) {
    const auto endless = EndlessScroll::attach(table, ask);
    // The rows end at an offset of 600, so these jumps go 40 beyond the end and to 50 before it,
    // and neither asks.
    table->setContentOffset({0, 640});
    table->setContentOffset({0, 550});
    EXPECT_EQ(asked, 0) << "only the customer's scrolling asks";
    drag({0, -100});
    drag({0, -100});
    EXPECT_EQ(asked, 1);

    endless->stop();
    // This finger stays down until lift(). Its slide asks for the second page; after stop() the
    // same finger moves on, and that must not ask for a third.
    slide({0, -100});
    endless->stop();
    Touches::move(middle + QPointF(0, -150));
    lift();
    clock.advance(2);
    EXPECT_EQ(asked, 2) << "an empty page came while the finger was down";

    endless->setEnabled(false);
    drag({0, -100});
    EXPECT_EQ(asked, 2);
    EXPECT_EQ(table->contentOffset().y(), 600);
}

// With two rows the top of the list is also its end, so the direction of the pull has to decide:
// down refreshes, up asks for the next page.
TEST_F(Refreshing, OnAShortListEachPullReachesOnlyItsOwnControl) {
    data->rows->records.resize(2);
    table->reload();
    int refreshes = 0;
    const auto pull = PullToRefresh::attach(table, [&] { ++refreshes; });
    EndlessScroll::attach(table, ask);
    drag({0, 180});
    pull->stop();
    EXPECT_EQ(asked, 0);
    drag({0, -80});
    EXPECT_EQ(asked, 1);
    EXPECT_EQ(refreshes, 1);
}

TEST_F(Refreshing, TheEmptyViewComesAndGoesWithTheRows) {
    struct Source : Counted, EmptyViewSource {
        RichText emptyTitle(ListView&) override { return RichText("No orders yet"); }
    };
    const auto source = make<Source>();
    const auto empty = EmptyView::attach(table, source);
    EXPECT_FALSE(empty->isShown());
    data->rows->clear();
    table->setHeaderView(make<View>(QRectF(0, 0, 300, 120)));
    table->reload();
    EXPECT_TRUE(empty->isShown());
    // It starts below the header, which is 120 high.
    EXPECT_EQ(empty->y(), 120);
    table->appendDatas(data->rows, NumberedRows::numbers(0, 1));
    EXPECT_FALSE(empty->isShown());
}

struct Banners : Counted, CarouselDelegate {
    int carouselCount(Carousel&) override { return count; }
    Ref<View> carouselView(Carousel&, int index, const Ref<View>& reusable) override {
        // Counts the views that had to be made because none was offered for reuse.
        made += !reusable;
        const auto view = reusable ? reusable : make<View>();
        // The tag tells which item a view was filled with, 102 for index 2, and a changed firstTag
        // shows whether it was filled again.
        view->setTag(firstTag + index);
        return view;
    }
    void carouselDidChange(Carousel& carousel) override { changes.append(carousel.current()); }
    void carouselDidTap(Carousel&, int index) override { taps.append(index); }

    int count = 3;
    int firstTag = 100;
    int made = 0;
    QList<int> changes, taps;
};

class Carousels : public ScrollTest {
protected:
    Carousels() { carousel->setDelegate(banners); }

    void swipe(double by) {
        flick({by, 0});
        clock.advance(1);
    }

    const Ref<Banners> banners = make<Banners>();
    const Ref<Carousel> carousel = window->addSubview(make<Carousel>(listFrame));
};

TEST_F(Carousels, WrapsAroundBothWaysWithTwoViews) {
    carousel->setWraps(true);
    // From item 0 the swipe to the right wraps back to 2; the four to the left then lead to 0, 1,
    // 2 and 0.
    for (const double by : {80, -80, -80, -80, -80}) swipe(by);
    EXPECT_THAT(banners->changes, ElementsAre(2, 0, 1, 2, 0));
    EXPECT_EQ(banners->made, 2);
    EXPECT_EQ(carousel->currentView()->convert(carousel->currentView()->bounds()), listFrame);
    swipe(80);
    app.tapAt(middle);
    EXPECT_THAT(banners->taps, ElementsAre(2));
}

TEST_F(Carousels, WithoutWrappingOrWithOneItemItStopsAtTheEnds) {
    swipe(80);
    // Index 9 is cut to the last item, 2. That is the one change: the swipes before and after it
    // push against an end.
    carousel->scrollTo(9, 0);
    swipe(-80);
    EXPECT_THAT(banners->changes, ElementsAre(2));

    banners->count = 1;
    carousel->setWraps(true);
    swipe(-80);
    EXPECT_EQ(carousel->currentView()->tag(), 100);
    banners->count = 0;
    carousel->reload();
    carousel->scrollTo(1, 1);
    EXPECT_FALSE(carousel->currentView());
}

TEST_F(Carousels, FromTheLastItemItGoesOnToTheFirstAndAnItemCanBeFilledAgain) {
    carousel->setWraps(true);
    carousel->scrollTo(2, 0);
    // With three items, index 3 is one past the last and means item 0, reached by moving forward.
    carousel->scrollTo(3, 1.2);
    clock.advance(1.2);
    EXPECT_THAT(banners->changes, ElementsAre(2, 0));

    banners->firstTag = 200;
    carousel->reloadItem(0);
    EXPECT_EQ(carousel->currentView()->tag(), 200);
}

TEST_F(Carousels, SeveralItemsShareAPage) {
    banners->count = 6;
    carousel->setItemsPerPage(2);
    swipe(-80);
    // The swipe went on by a whole page, to items 2 and 3. current() names the first of them, and
    // the tap on the right half meets the second.
    app.tapAt({250, 300});
    EXPECT_EQ(carousel->current(), 2);
    EXPECT_THAT(banners->taps, ElementsAre(3));
}

using Waiting = ScrollTest;

TEST_F(Waiting, ASpinnerTurnsOnlyWhileStartedInAWindowAndCostsTheClockNothing) {
    const auto spinner = make<Spinner>();
    const auto turns = [&] { return hasAnimation(spinner->layer("Wheel"), "turn"); };
    spinner->start();
    EXPECT_FALSE(turns());
    window->addSubview(spinner);
    // A whole day passes while the wheel turns, which would take very long if the turning gave the
    // clock work for every frame.
    clock.advance(24 * 3600);
    EXPECT_TRUE(turns());
    spinner->stop();
    EXPECT_FALSE(turns());
    EXPECT_TRUE(spinner->hidden());
}

TEST_F(Waiting, TheLoadBarGoesWhenItIsFullOrLeavesTheWindow) {
    const auto bar = window->addSubview(make<LoadBar>(QRectF(0, 64, 300, 0)));
    const auto isPaintedAt = [&](int x) { return bar->picture(1).pixels().pixelColor(x, 1).alpha() > 0; };
    bar->setProgress(0.5);
    clock.advance(1);
    // Half of a width of 300 ends at 150, between the two points looked at.
    EXPECT_TRUE(isPaintedAt(140));
    EXPECT_FALSE(isPaintedAt(160));
    bar->setProgress(1);
    clock.advance(1);
    EXPECT_FALSE(isPaintedAt(140));

    bar->setProgress(0.2);
    bar->removeFromSuperview();
    EXPECT_FALSE(bar->isRunning());
}

TEST_F(Waiting, TheCircleFillsClockwiseAndTakesNoNonsense) {
    const auto circle = make<ProgressCircle>(QRectF(0, 0, 40, 40));
    circle->setStroke(4);
    circle->setProgress(0.5, true);
    clock.advance(1);
    const QImage pixels = circle->picture(1).pixels();
    // Clockwise from the top, the first half covers the right side of the ring. The left may show
    // a faint track, so the two are compared.
    EXPECT_GT(pixels.pixelColor(38, 20).alpha(), 2 * pixels.pixelColor(1, 20).alpha());
    // What a share of 0 out of 0 comes to.
    circle->setProgress(std::nan(""));
    EXPECT_EQ(circle->progress(), 0);
}

TEST_F(Waiting, TheCurrentDotStaysInsideTheCount) {
    const auto dots = make<PageDots>(QRectF(0, 0, 200, 20));
    dots->setCurrentColor(Qt::red);
    dots->setCount(5);
    dots->setCurrent(4);
    // The current index 4 no longer exists among three dots, so the last of them, index 2, has to
    // take the colour.
    dots->setCount(3);
    EXPECT_EQ(dots->subviews().last()->background(), QColor(Qt::red));
    EXPECT_NE(dots->subviews().first()->background(), QColor(Qt::red));
}

using Forms = ScrollTest;

TEST_F(Forms, EachEditedFieldStaysAboveTheKeyboardAndTheSpaceIsGivenBack) {
    Device::current().screenKeyboardHeight = 260;
    const auto form = window->addSubview(make<KeyboardScrollView>(QRectF(0, 64, 375, 603)));
    const auto street = form->addSubview(make<TextField>(QRectF(0, 400, 375, 40)));
    const auto phone = form->addSubview(make<TextField>(QRectF(0, 540, 375, 40)));
    form->fitContent();
    // The fields end at 504 and 644 in the window. A keyboard of 260 that rises from the form's
    // lower edge, 667, begins at 407 and would cover both.
    for (const auto& field : {street, phone}) {
        field->focus();
        clock.advance(1);
        EXPECT_LE(field->convert(field->bounds()).bottom(), Keyboard::frame().top());
    }
    phone->blur();
    clock.advance(1);
    EXPECT_EQ(form->contentOffset().y(), 0);
    // Without the keyboard nothing is left to scroll: the fields end at 580 in a form 603 high.
    EXPECT_FALSE(form->canScroll(Qt::Vertical));
}

}  // namespace
