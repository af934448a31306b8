/*
 * Shows an index of demo pages, each a name with a function that fills it, and supplies sample
 * texts, pictures and messages for them. Entries add themselves to one shared list when they are
 * constructed, and the index takes a sorted copy of it. Opening sets the reading direction and the
 * language, then puts a new navigation stack with that index into the window. The sample words
 * follow the direction, so switching the language opens everything again.
 */
#include "demo/gallery/gallery.h"

#include <QPainter>

#include "app/core/kq_language.h"
#include "app/start/connect_controls.h"
#include "platform/device/device.h"
#include "platform/queues/main_queue.h"
#include "platform/store/settings.h"
#include "toolkit/lists/cell.h"
#include "toolkit/lists/table_view.h"
#include "toolkit/overlays/toast.h"
#include "toolkit/screens/navigation_controller.h"
#include "toolkit/text/label.h"
#include "toolkit/window/window.h"

namespace {

QList<const GalleryEntry*>& entries() {
    // Made on first use, so an entry constructed before main() finds it, whatever the order of
    // initialisation. It holds bare pointers, so an entry must not move and has to outlive every
    // index that lists it.
    static QList<const GalleryEntry*> registered;
    return registered;
}

class GalleryIndex : public ViewController, public TableViewDelegate {
public:
    void viewDidLoad() override {
        setTitle(Gallery::say("Controls", "عناصر التحكم"));
        const Direction other =
            view()->direction() == Direction::LeftToRight ? Direction::RightToLeft : Direction::LeftToRight;
        // The label names the language that the button leads to. Opening replaces the root and
        // this index with it, so it is posted to the main queue and runs after the tap has been
        // handled, not in the middle of the button's own action.
        setRightButton({.text = Gallery::say("العربية", "English"),
                        .action = [other] { MainQueue::post([other] { Gallery::open(other); }); }});

        const auto table = view()->addSubview(make<TableView>(view()->bounds()));
        table->setAutoresizing(FlexibleSize);
        table->setBackground(Qt::white);
        table->setRowHeight(50);
        table->registerCell<Cell>("entry");
        table->setDelegate(this);
    }

    int rowCount(TableView&, int) override { return int(entries_.size()); }

    Ref<Cell> rowCell(TableView& table, IndexPath path) override {
        const Ref<Cell> cell = table.dequeue<Cell>("entry", path);
        cell->textLabel()->setText(entries_[path.row]->name);
        return cell;
    }

    void didSelectRow(TableView& table, IndexPath path) override {
        // Deselected before the page is pushed, so the row is no longer marked on the way back.
        table.deselect(path, true);
        navigationController()->push(make<GalleryPage>(entries_[path.row]->name, entries_[path.row]->fill));
    }

private:
    // Copied once for each index, so a row stands for the same entry when it is counted, drawn and
    // tapped.
    QList<const GalleryEntry*> entries_ = GalleryEntry::all();
};

}  // namespace

GalleryEntry::GalleryEntry(const char* name, GalleryPage::Fill fill) : name(name), fill(fill) {
    entries().append(this);
}

QList<const GalleryEntry*> GalleryEntry::all() {
    QList<const GalleryEntry*> sorted = entries();
    // Compares the names as text, not the pointers. Capitals come before small letters, so "Zoom"
    // would stand before "alert".
    std::ranges::sort(sorted, {}, [](const GalleryEntry* entry) { return QLatin1String(entry->name); });
    return sorted;
}

void Gallery::open(Direction direction) {
    connectControls();
    Settings::set("kits.standIns", true);
    // Has to come before the language and the index, because say() chooses its words by this
    // direction.
    View::setDefaultDirection(direction);
    KQLanguage::setLanguage(say("en-GB", "ar-AR"));
    // A window that is already there is used again, so switching the direction replaces only its
    // root.
    const Ref<Window> window = Window::app() ? Window::app() : make<Window>();
    window->setBackground(Qt::white);
    window->makeKeyAndVisible();
    window->setRoot(make<NavigationController>(make<GalleryIndex>()));
}

QString Gallery::say(const QString& english, const QString& arabic) {
    return View::defaultDirection() == Direction::LeftToRight ? english : arabic;
}

QString Gallery::longText() {
    return say(
        "Your parcel has left our warehouse and should reach you within seven to twelve working days. We will write to "
        "you as soon as the carrier has it.",
        "غادر طردك مستودعنا ومن المتوقع أن يصلك خلال سبعة إلى اثني عشر يوم عمل. سنراسلك فور استلام شركة الشحن له.");
}

// Hills under a sun, in a colour of its own for each number.
Image Gallery::picture(int number, QSizeF size) {
    return Image::draw(size, Device::current().drawingScale(), [&](QPainter& painter) {
        // 67 and 360 have no common factor, so 360 numbers in a row give 360 different hues: 0
        // gives 24, 5 gives 359 and 6 gives 66. The number must not be negative, since -1 would
        // give -43, which is no hue.
        const int hue = (24 + number * 67) % 360;
        const double width = size.width(), height = size.height();
        painter.fillRect(QRectF({}, size), QColor::fromHsl(hue, 190, 228));
        painter.setRenderHint(QPainter::Antialiasing);
        painter.setPen(Qt::NoPen);
        painter.setBrush(Qt::white);
        painter.drawEllipse(QPointF(0.72 * width, 0.3 * height), height / 9, height / 9);
        // The centres of both hills lie below the picture, at 1.1 of its height, so only their
        // tops show. This one reaches up to 0.6 of the height from the top; the next, painted over
        // it, to 0.52.
        painter.setBrush(QColor::fromHsl(hue, 150, 190));
        painter.drawEllipse(QPointF(0.85 * width, 1.1 * height), 0.55 * width, height / 2);
        painter.setBrush(QColor::fromHsl(hue, 130, 160));
        painter.drawEllipse(QPointF(0.2 * width, 1.1 * height), 0.55 * width, 0.58 * height);
    });
}

void Gallery::tell(const QString& text) {
    Toast::show(text, 2);
}
