/*
 * Shows the slices of the phone's screen through Qt. For each update, placeWidgets stacks the
 * hosted widgets with one overlay above each, and then showSlices, given the same slices, paints
 * the overlays and marks what has changed in the window. The lowest slice follows when Qt calls
 * paintEvent: it is copied from the shared canvas if that has pixels, and otherwise painted on
 * demand through onPaint. Slices and damage are in pixels but Qt's widgets are in points, so the
 * scale is applied on the way between them.
 */
#include "toolkit/window/native_window.h"

#include <QBackingStore>
#include <QGuiApplication>
#include <QPaintEngine>
#include <QPaintEvent>
#include <QWindow>

#include "platform/device/device.h"
#include "toolkit/view/host_view.h"
#include "toolkit/view/view_painter.h"
#include "toolkit/view/view_state.h"

namespace {

constexpr Qt::GlobalColor besidePhone = Qt::darkGray;

QRectF inPoints(QRect pixels, double scale) {
    return {QPointF(pixels.topLeft()) / scale, QSizeF(pixels.size()) / scale};
}

// Rounds outwards, so that a point which is only partly damaged is repainted too. At scale 1.5 the
// single pixel column 1 spans points 0.67 to 1.33, and columns 0 and 1 are updated.
void updatePixels(QWidget& widget, const QRegion& pixels, double scale) {
    for (const QRect& part : pixels) widget.update(inPoints(part, scale).toAlignedRect());
}

// The memory behind a widget's painter; null unless it is laid out as a canvas of that size and scale would be.
QImage pixelsBehind(QPainter& painter, QSize size, double scale) {
    QPaintDevice* const device = painter.paintEngine()->paintDevice();
    if (device->devType() != QInternal::Image || painter.deviceTransform() != QTransform::fromScale(scale, scale))
        return {};
    auto& image = static_cast<QImage&>(*device);
    const bool fits = image.format() == QImage::Format_RGB32 || image.format() == QImage::Format_ARGB32_Premultiplied;
    if (!fits || image.size() != size) return {};
    // The result shares the device's memory and does not own it, so it may be used only while that
    // painter is at work.
    return {image.bits(), size.width(), size.height(), image.bytesPerLine(), QImage::Format_ARGB32_Premultiplied};
}

// Answers in points of the window. Each rounding of an ancestor cuts the region further, so what
// is left lies inside all of them.
QRegion partToBeSeen(const Slice::Setting& setting, QRect frame, double scale) {
    QRegion region = frame & nearestPixels(inPoints(setting.clip, scale));
    for (const auto& [rect, radius] : setting.roundings)
        region &= roundedPath(inPoints(rect, scale), radius / scale).toFillPolygon().toPolygon();
    return region;
}

}  // namespace

// A transparent canvas above a hosted widget.
class NativeWindow::Overlay : public QWidget {
public:
    explicit Overlay(QWidget* parent) : QWidget(parent) { setAttribute(Qt::WA_TransparentForMouseEvents); }

    void showSlice(const Slice& slice, double scale, const QRegion& damage) {
        // A widget can only stand on whole points, so the frame grows outwards and the canvas is
        // then made to fill it. At scale 2, pixels 5 to 15 are points 2.5 to 7.5; the frame
        // becomes 2 to 8 and the canvas 4 to 16. Without the way back, paintEvent would stretch
        // the smaller canvas over the frame.
        const QRect frame = inPoints(slice.area(), scale).toAlignedRect();
        const QRect area = nearestPixels(QTransform::fromScale(scale, scale).mapRect(QRectF(frame)));
        const QRegion painted = canvas_.paint(slice, area, scale, Qt::transparent, damage);
        setGeometry(frame);
        setVisible(!frame.isEmpty());
        // The painted region is in pixels of the screen, while the overlay counts from its own
        // corner.
        updatePixels(*this, painted.translated(-area.topLeft()), scale);
    }

protected:
    void paintEvent(QPaintEvent*) override { QPainter(this).drawImage(rect(), canvas_.pixels()); }

private:
    Canvas canvas_;
};

NativeWindow::NativeWindow(const Canvas& lowest) : lowest_(lowest) {
    // Qt no longer clears the background, so paintEvent has to fill everything in its region, also
    // beside the phone.
    setAttribute(Qt::WA_OpaquePaintEvent);
    setAttribute(Qt::WA_AcceptTouchEvents);
}

NativeWindow::~NativeWindow() = default;

void NativeWindow::keepSize(QSize size) {
    // The minimum size is also where paintEvent reads the size of the phone, whatever size the
    // window has.
    setMinimumSize(size);
    // A Wayland desktop ends a program whose maximised window insists on a size of its own.
    if (QGuiApplication::platformName() != u"wayland") setMaximumSize(size);
    // On a screen of another scale the window has kept its pixels.
    if (!isMaximized() && !isFullScreen()) resize(size);
}

void NativeWindow::followScale() {
    windowHandle()->resize(size());
    if (backingStore()) backingStore()->resize(size());
    // The screen is still the same one, but PhoneScreen listens to this signal to take over the
    // new scale and repaint.
    Q_EMIT windowHandle()->screenChanged(windowHandle()->screen());
}

void NativeWindow::addHost(HostView& host) {
    // Takes out hosts that are gone and an earlier entry of this one, so that each is listed once.
    std::erase_if(hosts_, [&host](const Weak<HostView>& other) { return !other || other == &host; });
    hosts_.push_back(&host);
}

bool NativeWindow::placeWidgets(const std::vector<Slice>& slices, double scale) {
    const auto stands = [&slices](const Weak<HostView>& host) {
        return std::any_of(slices.begin() + 1, slices.end(), [&](const Slice& slice) { return host == slice.host; });
    };
    // Walks a copy, so that a change to hosts_ during standBack() cannot upset the loop. The
    // search skips the first slice, which has no host.
    for (const Weak<HostView>& host : std::vector(hosts_))
        if (host && !stands(host)) host->standBack();
    for (auto slice = slices.begin() + 1; slice != slices.end(); ++slice) {
        const QRect frame = slice->hostFrame(scale);
        slice->host->goLive(frame.topLeft(), partToBeSeen(slice->hostSetting, frame, scale));
    }

    // The order counts as well: the same widgets stacked differently must be raised anew.
    if (std::equal(standing_.begin(), standing_.end(), slices.begin() + 1, slices.end(),
                   [](const Weak<HostView>& host, const Slice& slice) { return host == slice.host; }))
        return false;
    standing_.clear();
    overlays_.resize(slices.size() - 1);
    for (size_t i = 0; i < overlays_.size(); ++i) {
        if (!overlays_[i]) overlays_[i] = std::make_unique<Overlay>(this);
        standing_.push_back(slices[i + 1].host);
        // Raising in turn, from the lowest up, gives host, overlay, next host, next overlay. Each
        // overlay thus covers its own host and lies beneath the next.
        slices[i + 1].host->holder_->raise();
        overlays_[i]->raise();
    }
    return true;
}

void NativeWindow::showSlices(const std::vector<Slice>& slices, double scale, const QRegion& damage) {
    updatePixels(*this, damage, scale);
    // Overlay i belongs to slice i + 1, as the window shows slice 0 itself.
    for (size_t i = 0; i < overlays_.size(); ++i) overlays_[i]->showSlice(slices[i + 1], scale, damage);
}

bool NativeWindow::event(QEvent* event) {
    if (event->type() == QEvent::UpdateRequest) onWillPaint();
    return QWidget::event(event);
}

// A widget that is being hidden hands the focus on as the Tab key does. A web page would then jump to its first link,
// which in Arabic often lies far beside it.
bool NativeWindow::focusNextPrevChild(bool next) {
    if (const QWidget* focused = focusWidget(); !focused || focused->isVisible())
        return QWidget::focusNextPrevChild(next);
    // The window takes the focus itself, and the answer true tells Qt that a place for it has been
    // found.
    return setFocus(), true;
}

void NativeWindow::paintEvent(QPaintEvent* event) {
    QPainter painter(this);
    // Pixels replace what was there instead of being blended with it.
    painter.setCompositionMode(QPainter::CompositionMode_Source);
    const QRect phone({}, minimumSize());
    for (const QRect& beside : event->region() - phone) painter.fillRect(beside, besidePhone);
    if (!lowest_.pixels().isNull()) return painter.drawImage(phone, lowest_.pixels());

    const double scale = Device::current().drawingScale();
    const QTransform toPixels = QTransform::fromScale(scale, scale);
    const QRect all = nearestPixels(toPixels.mapRect(QRectF(phone)));
    QRegion wanted;
    for (const QRect& part : event->region()) wanted += touchedPixels(toPixels.mapRect(QRectF(part)), all);

    QImage own = pixelsBehind(painter, all.size(), scale);
    const bool isDirect = !own.isNull();
    // Either the window's own memory is painted directly, or a temporary image of the whole phone.
    // The latter starts with undefined pixels, of which only the wanted ones are painted; Qt's
    // clip to the event's region keeps the rest off the window.
    Canvas canvas(isDirect ? std::move(own) : QImage(all.size(), QImage::Format_ARGB32_Premultiplied));
    // A canvas that is stretched is read a pixel further.
    onPaint(canvas, isDirect ? wanted : wanted.boundingRect().adjusted(-1, -1, 1, 1));
    if (!isDirect) painter.drawImage(phone, canvas.pixels());
}
