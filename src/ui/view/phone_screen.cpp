#include "ui/view/phone_screen.h"

#include "platform/core/main_queue.h"
#include "platform/core/per_app.h"
#include "platform/device/application.h"
#include "platform/device/device.h"
#include "ui/view/animator.h"
#include "ui/view/input_filter.h"
#include "ui/view/native_window.h"
#include "ui/view/status_strip.h"
#include "ui/view/view_painter.h"
#include "ui/view/window.h"

namespace {

// What is seen where no window paints.
constexpr Qt::GlobalColor ground = Qt::white;

struct Screen {
    Ref<StatusStrip> statusStrip = make<StatusStrip>();
    Canvas canvas;
    std::unique_ptr<NativeWindow> native;
    bool isUpdatePending = false;
    bool isAllDamaged = true;
};
PerApp<Screen> screen;

QRect screenPixels(double scale) {
    return nearestPixels({{}, PhoneScreen::bounds().size() * scale});
}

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
    Animation::without([&] { screen->statusStrip->setSize({bounds.width(), Device::current().statusBarHeight()}); });
    if (screen->native) screen->native->setFixedSize(bounds.size().toSize());
}

// What is changed in here needs no further update: painting follows at once, or nobody looks.
void prepare() {
    const bool wasPending = std::exchange(screen->isUpdatePending, true);
    followDevice();
    for (const Ref<View>& root : roots()) root->layoutIfNeeded();
    Animator::showPresent();
    screen->isUpdatePending = wasPending;
}

void paintDamage() {
    const double scale = Device::current().drawingScale();
    const QRect all = screenPixels(scale);
    const QList<Ref<View>> trees = roots();
    QRegion damage = Canvas::takeDamage(trees, all, scale);
    const std::vector<Slice> slices = Slice::of(trees, all, scale);
    if (screen->native && screen->native->placeWidgets(slices, scale)) screen->isAllDamaged = true;
    if (std::exchange(screen->isAllDamaged, false)) damage = all;
    damage = screen->canvas.paint(slices.front(), all, scale, ground, damage);
    if (screen->native) screen->native->showSlices(slices, scale, damage);
}

}  // namespace

QWidget& PhoneScreen::open() {
    return nativeWindow();
}

NativeWindow& PhoneScreen::nativeWindow() {
    if (screen->native) return *screen->native;
    screen->native = std::make_unique<NativeWindow>(screen->canvas);
    screen->statusStrip->keepTime();
    deviceChanged();
    installInputFilter(*screen->native);
    screen->native->show();
    Application::follow(screen->native->windowHandle());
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
    if (!screen.exists() || std::exchange(screen->isUpdatePending, true)) return;
    MainQueue::post([] {
        screen->isUpdatePending = false;
        update();
    });
}

void PhoneScreen::update() {
    prepare();
    if (screen->native) paintDamage();
}

const QImage& PhoneScreen::paintChanges() {
    prepare();
    paintDamage();
    return screen->canvas.pixels();
}

Image PhoneScreen::picture(double scale) {
    update();
    QImage pixels = ViewPainter::clearImage(bounds().size(), scale);
    if (pixels.isNull()) return {};
    pixels.fill(ground);
    {
        ViewPainter painter(pixels, scale);
        for (const Ref<View>& root : roots()) painter.paint(*root, QTransform::fromScale(scale, scale), pixels.rect());
    }
    return Image(pixels, scale);
}
