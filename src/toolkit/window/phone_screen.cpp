/*
 * Keeps the state of the phone's screen and turns changes to views into painted pixels. A change
 * asks for an update, which runs once in a later turn: sizes are matched to the device, views laid
 * out, damage collected, the trees cut into slices and the widgets placed. The lowest slice is
 * kept in a canvas while a widget is hosted; otherwise the Qt window asks for its pixels when it
 * paints. Without that window, update() only lays out, and pixels come from paintChanges() or
 * picture().
 */
#include "toolkit/window/phone_screen.h"

#include <QGuiApplication>
#include <QScreen>
#include <QWindow>

#include "platform/core/per_app.h"
#include "platform/device/application.h"
#include "platform/device/device.h"
#include "platform/queues/main_queue.h"
#include "toolkit/motion/animator.h"
#include "toolkit/view/view_painter.h"
#include "toolkit/view/view_state.h"
#include "toolkit/window/input_filter.h"
#include "toolkit/window/native_window.h"
#include "toolkit/window/status_strip.h"
#include "toolkit/window/window.h"

namespace {

// What is seen where no window paints.
constexpr Qt::GlobalColor ground = Qt::white;

struct Screen {
    Ref<StatusStrip> statusStrip = make<StatusStrip>();
    // Empty while the Qt window paints straight into its own pixels.
    Canvas canvas;
    // Null until the window is opened. It refers to the canvas above, so it is declared after it
    // and destroyed before it.
    std::unique_ptr<NativeWindow> native;
    // What they cover.
    QRegion widgets;
    // An update has been posted and has not run yet; further requests are dropped meanwhile.
    bool isUpdatePending = false;
    // Starts as true, so that the first painting covers the whole screen.
    bool isAllDamaged = true;
    bool skipsFrames = false;
    QRegion skippedDamage;
};
PerApp<Screen> screen;

QRect screenPixels(double scale) {
    return nearestPixels({{}, PhoneScreen::bounds().size() * scale});
}

// In drawing order: the status strip comes last and so lies above the windows.
QList<Ref<View>> roots() {
    QList<Ref<View>> all;
    for (const Ref<Window>& window : Window::stack()) all.append(window);
    all.append(screen->statusStrip);
    return all;
}

void followDevice() {
    const QRectF bounds = PhoneScreen::bounds();
    for (const Ref<Window>& window : Window::stack())
        if (window->autoresizing() == FlexibleSize && window->size() != bounds.size()) window->setSize(bounds.size());
    // The strip takes its new size at once, even when the change happens inside an animation.
    Animation::without([&] { screen->statusStrip->setSize({bounds.width(), Device::current().statusBarHeight()}); });
    if (screen->native) screen->native->keepSize(bounds.size().toSize());
}

// What is changed in here needs no further update: painting follows at once, or nobody looks.
void prepare() {
    // While the flag is up, setNeedsUpdate() returns without posting. Its old value is put back
    // afterwards, because a turn posted earlier is still to come.
    const bool wasPending = std::exchange(screen->isUpdatePending, true);
    followDevice();
    for (const Ref<View>& root : roots()) root->layoutIfNeeded();
    Animator::showPresent();
    screen->isUpdatePending = wasPending;
}

bool isAnyChanged() {
    return std::ranges::any_of(
        roots(), [](const Ref<View>& root) { return root->state().isChanged || root->state().isChangedBelow; });
}

// Qt asks for what lies beneath a widget whenever that paints, and no widget can be drawn in the middle of that.
bool needsCanvas() {
    return std::ranges::any_of(roots(), [](const Ref<View>& root) { return root->state().placement().holdsHost; });
}

void paintForWindow(Canvas& canvas, const QRegion& wanted) {
    // Qt may ask between two updates, and the next one cannot know where things were painted then.
    if (isAnyChanged()) PhoneScreen::windowsChanged();
    const double scale = Device::current().drawingScale();
    // Only the lowest slice is painted here. This path is taken while no widget is hosted, when
    // that slice is the whole screen.
    canvas.paint(Slice::of(roots(), canvas.area(), scale).front(), canvas.area(), scale, ground, wanted);
}

// Gathers the damage from changed views, from a new stack of widgets and from where widgets cover
// the screen now but did not before, or the reverse. A widget moved from columns 0 to 99 to
// columns 10 to 109 damages columns 0 to 9 and 100 to 109.
void paintDamage(bool onCanvas) {
    const double scale = Device::current().drawingScale();
    const QRect all = screenPixels(scale);
    const QList<Ref<View>> trees = roots();
    QRegion damage = Canvas::takeDamage(trees, all, scale);
    const std::vector<Slice> slices = Slice::of(trees, all, scale);
    if (screen->native && screen->native->placeWidgets(slices, scale)) screen->isAllDamaged = true;
    // There views change their canvas, even those that have not changed themselves.
    damage += std::exchange(screen->widgets, slices.back().widgets) ^ slices.back().widgets;
    if (std::exchange(screen->isAllDamaged, false)) damage = all;
    damage += std::exchange(screen->skippedDamage, {});
    // The widgets are in place by now, but the painting waits. takeDamage() will not report these
    // changes again, so they are kept for the next frame that is painted.
    if (screen->skipsFrames) {
        screen->skippedDamage = damage;
        return;
    }
    // Emptying the canvas makes the Qt window ask paintForWindow() for its pixels. When a canvas
    // is needed again its area is new, so it is painted in full, and that larger region is what
    // the window is told.
    if (onCanvas)
        damage = screen->canvas.paint(slices.front(), all, scale, ground, damage);
    else
        screen->canvas = {};
    if (screen->native) screen->native->showSlices(slices, scale, damage);
}

}  // namespace

QWidget& PhoneScreen::open() {
    return nativeWindow();
}

NativeWindow& PhoneScreen::nativeWindow() {
    if (screen->native) return *screen->native;
    screen->native = std::make_unique<NativeWindow>(screen->canvas);
    // Brings the views up to date just before Qt paints, rather than showing an old frame first.
    // The flag stays up, since the posted turn still runs.
    screen->native->onWillPaint = [] {
        if (screen->isUpdatePending) update();
    };
    screen->native->onPaint = &paintForWindow;
    screen->statusStrip->keepTime();
    // Comes before show(), so that the window appears in the size of the phone.
    deviceChanged();
    installInputFilter(*screen->native);
    screen->native->show();
    QWindow* const window = screen->native->windowHandle();
    Application::follow(window);
    // Comes from Qt when the window moves to another display, and from followScale() when the
    // scale of the same display changes.
    QObject::connect(window, &QWindow::screenChanged, window, [](const QScreen* display) {
        if (!display) return;
        Device::current().scale = display->devicePixelRatio();
        deviceChanged();
    });
    // Of another scale Qt tells only by what follows from it: the display's size in points, or that of a letter. Not
    // each time by both.
    const auto watch = [window](const QScreen* display) {
        // Comparing the scales makes a second signal harmless. Going from 1 to 1.5, the first one
        // leads through followScale() to the new device scale, and the next finds both equal.
        const auto follow = [window] {
            if (Device::current().scale != window->devicePixelRatio()) screen->native->followScale();
        };
        // With the window as context, these connections end when it does.
        QObject::connect(display, &QScreen::geometryChanged, window, follow);
        QObject::connect(display, &QScreen::logicalDotsPerInchChanged, window, follow);
    };
    std::ranges::for_each(QGuiApplication::screens(), watch);
    QObject::connect(qApp, &QGuiApplication::screenAdded, window, watch);
    return *screen->native;
}

QWidget* PhoneScreen::native() {
    return screen.exists() ? screen->native.get() : nullptr;
}

QRectF PhoneScreen::bounds() {
    return {{}, Device::current().screenSize()};
}

void PhoneScreen::deviceChanged() {
    followDevice();
    windowsChanged();
}

void PhoneScreen::windowsChanged() {
    screen->isAllDamaged = true;
    setNeedsUpdate();
}

void PhoneScreen::setNeedsUpdate() {
    // However many views change in one turn, the first request posts and the others stop here.
    if (!screen.exists() || std::exchange(screen->isUpdatePending, true)) return;
    MainQueue::post([] {
        // Lowered before the update, so that a change made during painting can ask for another
        // turn.
        screen->isUpdatePending = false;
        update();
    });
}

void PhoneScreen::update() {
    prepare();
    if (screen->native) paintDamage(needsCanvas());
}

void PhoneScreen::skipFrames(const Callback<>& during) {
    // A nested call just runs, and the outermost one paints at the end. Without the window there
    // is no painting to put off.
    if (!native() || screen->skipsFrames) return during();
    screen->skipsFrames = true;
    during();
    screen->skipsFrames = false;
    // One update paints all that was gathered; if nothing was damaged, none is needed.
    if (!screen->skippedDamage.isEmpty()) update();
}

const QImage& PhoneScreen::paintChanges() {
    prepare();
    // The canvas is used even if no widget is hosted, as the caller needs its pixels. The answer
    // refers to that canvas, so later painting changes it.
    paintDamage(true);
    return screen->canvas.pixels();
}

Image PhoneScreen::picture(double scale) {
    update();
    QImage pixels = ViewPainter::clearImage(bounds().size(), scale);
    if (pixels.isNull()) return {};
    pixels.fill(ground);
    {
        // The inner block ends the painter before the pixels go into the result. The trees are
        // drawn whole here, not slice by slice.
        ViewPainter painter(pixels, scale);
        for (const Ref<View>& root : roots()) painter.paint(*root, QTransform::fromScale(scale, scale), pixels.rect());
    }
    return Image(pixels, scale);
}
