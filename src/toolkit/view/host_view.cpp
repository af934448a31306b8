#include "toolkit/view/host_view.h"

#include <QCoreApplication>
#include <QDialog>
#include <QMoveEvent>

#include "platform/device/device.h"
#include "toolkit/view/view_state.h"
#include "toolkit/window/native_window.h"
#include "toolkit/window/phone_screen.h"

HostView::HostView(QRectF frame) : View(frame) {
    state().role = State::Role::Host;
}

HostView::~HostView() {
    if (holder_) discard(holder_);
}

// A dialogue keeps the widget's own code waiting for its answer, in the middle of a function. So it is answered with a
// no first, and the widget goes once that function has ended.
void HostView::discard(QWidget* widget) {
    widget->hide();
    const QList<QDialog*> dialogues = widget->findChildren<QDialog*>();
    if (dialogues.isEmpty()) return widget->deleteLater();
    for (QDialog* dialogue : dialogues) {
        // In a later turn: the dialogue may also end with the widget, as the app closes.
        QObject::connect(
            dialogue, &QObject::destroyed, widget, [widget] { discard(widget); }, Qt::QueuedConnection);
        dialogue->reject();
    }
}

QWidget* HostView::widget() const {
    return widget_;
}

void HostView::setWidget(QWidget* widget) {
    if (widget == widget_) return;
    if (const QPointer<QWidget> old = std::exchange(widget_, widget)) discard(old);
    widgetDidChange();
    if (!widget) return;

    if (!holder_) {
        PhoneScreen::nativeWindow().addHost(*this);
        holder_ = new QWidget(PhoneScreen::native());
        moveOutOfSight();
    }
    widget->setParent(holder_);
    widget->resize(size().toSize());
    widget->show();
    holder_->show();
}

void HostView::setFrame(QRectF frame) {
    View::setFrame(frame);
    if (widget_) widget_->resize(size().toSize());
}

void HostView::draw(QPainter& painter) {
    if (isLive_ || !lastPicture_ || lastPicture_.size().toSize() != size().toSize()) takePicture();
    lastPicture_.paint(painter, bounds());
}

void HostView::widgetDidChange() {
    lastPicture_ = {};
    setNeedsDisplay();
}

void HostView::takePicture() {
    if (!widget_ || widget_->size().isEmpty()) return;
    const double scale = std::max(widget_->devicePixelRatioF(), Device::current().drawingScale());
    QImage pixels(widget_->size() * scale, QImage::Format_ARGB32_Premultiplied);
    pixels.setDevicePixelRatio(scale);
    pixels.fill(0);
    widget_->render(&pixels, {}, {}, QWidget::DrawChildren);
    pixels.setDevicePixelRatio(1);
    lastPicture_ = Image(pixels, scale);
}

void HostView::goLive(QPoint origin, const QRegion& visible) {
    const bool wasLive = std::exchange(isLive_, true);
    lastPicture_ = {};
    holder_->show();
    if (!wasLive) didGoLive();
    if (visible.isEmpty()) return moveOutOfSight();
    const QRect area = visible.boundingRect();
    const QPoint before = holder_->pos() + widget_->pos();
    holder_->setGeometry(area);
    holder_->setMask(visible.rectCount() > 1 ? visible.translated(-area.topLeft()) : QRegion());
    widget_->move(origin - area.topLeft());
    if (before == origin) return;
    // A web page opens its drop-down lists, and an input method its suggestions, where a widget was last told to stand.
    for (QWidget* told : QList<QWidget*>{widget_} + widget_->findChildren<QWidget*>()) {
        QMoveEvent moved(told->pos(), told->pos());
        QCoreApplication::sendEvent(told, &moved);
    }
}

void HostView::standBack() {
    if (!holder_) return;
    if (std::exchange(isLive_, false) && state().isSeen()) takePicture();
    moveOutOfSight();
    holder_->setVisible(state().isSeen());
}

void HostView::moveOutOfSight() {
    holder_->setGeometry(-2, -2, 1, 1);
}
