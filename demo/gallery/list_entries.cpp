// What turns, fills and scrolls.

#include "demo/gallery/gallery.h"
#include "platform/queues/main_queue.h"
#include "toolkit/controls/carousel.h"
#include "toolkit/controls/control_look.h"
#include "toolkit/controls/empty_view.h"
#include "toolkit/controls/endless_scroll.h"
#include "toolkit/controls/load_bar.h"
#include "toolkit/controls/page_dots.h"
#include "toolkit/controls/progress_circle.h"
#include "toolkit/controls/pull_to_refresh.h"
#include "toolkit/controls/ring_spinner.h"
#include "toolkit/controls/spinner.h"
#include "toolkit/lists/cell.h"
#include "toolkit/lists/table_view.h"
#include "toolkit/pictures/image_view.h"
#include "toolkit/text/rich_text.h"

namespace {

constexpr auto say = &Gallery::say;

// Puts a spinner in the middle of a dark square, where a white one can be seen. It starts the
// spinner itself, because the caller gets the square back and addRow() returns that too. The
// square is 56 high, so its row becomes 76 high.
Ref<View> onDark(const Ref<Spinner>& spinner) {
    const auto ground = make<View>(QRectF(0, 0, 56, 56));
    ground->setBackground(ControlLook::darkCard);
    ground->setCornerRadius(ControlLook::buttonRadius);
    ground->addSubview(spinner)->setCenter(ground->bounds().center());
    spinner->start();
    return ground;
}

const GalleryEntry spinner("Spinner", [](GalleryPage& page) {
    page.addRow(say("Grey", "رمادي"), make<Spinner>(SpinnerStyle::Gray))->start();
    page.addRow(say("Black", "أسود"), make<Spinner>(SpinnerStyle::Black))->start();
    page.addRow(say("White", "أبيض"), onDark(make<Spinner>(SpinnerStyle::White)));
    page.addRow(say("Large white", "أبيض كبير"), onDark(make<Spinner>(SpinnerStyle::LargeWhite)));
});

const GalleryEntry rings("RingSpinner, ProgressCircle", [](GalleryPage& page) {
    const QRectF frame(0, 0, 30, 30);
    page.addRow(say("Waiting", "انتظار"), make<RingSpinner>(frame))->start();
    const auto circle = page.addRow(say("Progress", "تقدّم"), make<ProgressCircle>(frame));
    circle->setColor(ControlLook::accent);
    circle->setProgress(0.3);
    // Adds 0.3 and starts over past the full circle: 0.3, 0.6, 0.9, then 1.2 becomes 0.2. The
    // circle itself holds the state between taps.
    page.addOpener(say("Go on", "متابعة"),
                   [circle] { circle->setProgress(std::fmod(circle->progress() + 0.3, 1), true); });
});

const GalleryEntry loadBar("LoadBar", [](GalleryPage& page) {
    const auto bar = page.add(make<LoadBar>(QRectF(0, 0, 0, LoadBar::thickness)));
    // What a tap does depends on the bar: while it is running it goes to 1, otherwise to 0.7. So
    // one button can show both the start and the end of a load.
    page.addOpener(say("Load", "تحميل"), [bar] { bar->setProgress(bar->isRunning() ? 1 : 0.7); });
});

// Feeds the carousel and keeps the dots in step with it. The carousel asks for the count and the
// views, and reports a change of slide, which is passed on to the dots.
class Slides : public Counted, public CarouselDelegate {
public:
    static constexpr int count = 5;

    // The dots get their number from the same constant as carouselCount(), so the two cannot
    // differ.
    explicit Slides(const Ref<PageDots>& dots) : dots_(dots) { dots->setCount(count); }

    int carouselCount(Carousel&) override { return count; }
    Ref<View> carouselView(Carousel& carousel, int index, const Ref<View>&) override {
        // Makes a new view at each call and leaves the offered one unused. The picture is drawn in
        // the carousel's size at the time of the call.
        return make<ImageView>(Gallery::picture(index, carousel.size()));
    }
    void carouselDidChange(Carousel& carousel) override { dots_->setCurrent(carousel.current()); }

private:
    Ref<PageDots> dots_;
};

const GalleryEntry carousel("Carousel, PageDots", [](GalleryPage& page) {
    const auto carousel = page.add(make<Carousel>(QRectF(0, 0, 0, 180)));
    carousel->setCornerRadius(ControlLook::buttonRadius);
    carousel->setClips(true);
    carousel->setWraps(true);
    // Works from the inside out: the dots are placed below the carousel, the delegate is made with
    // them, the page keeps it, and then the carousel gets it.
    carousel->setDelegate(page.keep(make<Slides>(page.add(make<PageDots>(QRectF(0, 0, 0, 16))))));
    // On the last slide, index 4, this asks for 5, one past the end, from a carousel that is set
    // to wrap.
    page.addOpener(say("Next", "التالي"), [carousel] { carousel->scrollTo(carousel->current() + 1, 0.4); });
});

// One object serves as the table's delegate and as the source of what an empty table shows. The
// count can be changed from outside, and a reload has to follow for the table to take it up.
class Orders : public Counted, public TableViewDelegate, public EmptyViewSource {
public:
    explicit Orders(int count) : count(count) {}

    int rowCount(TableView&, int) override { return count; }
    Ref<Cell> rowCell(TableView& table, IndexPath path) override {
        // The name must be the one that addTable() registers. A cell may come back from another
        // row, so both its text and its picture are set each time.
        const Ref<Cell> cell = table.dequeue<Cell>("order", path);
        cell->textLabel()->setText(say("Order %1", "الطلب %1").arg(40021 + path.row));
        cell->imageView()->setImage(Gallery::picture(path.row, {32, 32}));
        return cell;
    }
    RichText emptyTitle(ListView&) override { return RichText(say("No orders yet", "لا توجد طلبات بعد")); }
    Image emptyImage(ListView&) override { return Gallery::picture(2); }

    int count;
};

// The page keeps the orders, and the cell type is registered before the delegate is set. Of the
// rows 52 high, eight fit whole into the height of 440.
Ref<TableView> addTable(GalleryPage& page, const Ref<Orders>& orders) {
    const auto table = page.add(make<TableView>(QRectF(0, 0, 0, 440)));
    table->setBackground(Qt::white);
    table->setCornerRadius(ControlLook::buttonRadius);
    table->setRowHeight(52);
    table->registerCell<Cell>("order");
    table->setDelegate(page.keep(orders));
    return table;
}

// The answer takes a while, as the shop's does.
template <class Control>
Ref<Control> attachLoading(TableView* table, const Ref<Orders>& orders, int rowsMore) {
    // Changes the count before the reload, so that the new rows are in it, and stops the control
    // last. The control is looked up at that time because it does not exist yet here: attach()
    // below makes it from this action.
    const Callback<> arrive(table, [=] {
        orders->count += rowsMore;
        table->reload();
        Control::of(table)->stop();
    });
    return Control::attach(table, [arrive] { MainQueue::after(1.5, arrive); });
}

// Both controls work on one table and one set of orders. A refresh adds 0 rows, so it reloads what
// is there; a next page adds 5, from 7 to 12, then 17. A refresh after that keeps the added rows.
const GalleryEntry refresh("PullToRefresh, EndlessScroll", [](GalleryPage& page) {
    const auto orders = make<Orders>(7);
    const Ref<TableView> table = addTable(page, orders);
    const auto pull = attachLoading<PullToRefresh>(table.get(), orders, 0);
    const auto more = attachLoading<EndlessScroll>(table.get(), orders, 5);
    page.addOpener(say("Refresh", "تحديث"), [pull] { pull->trigger(); });
    page.addOpener(say("Next page", "الصفحة التالية"), [more] { more->trigger(); });
});

const GalleryEntry emptyView("EmptyView", [](GalleryPage& page) {
    const auto orders = make<Orders>(0);
    // The same orders go in twice: as the delegate they report 0 rows, as the source they give the
    // title and picture for that case.
    EmptyView::attach(addTable(page, orders), orders);
});

}  // namespace
