#include "toolkit/window/input_filter.h"

#include <QGuiApplication>
#include <QMouseEvent>
#include <QScopedValueRollback>
#include <QWidget>
#include <QWindow>

#include "toolkit/text/text_input.h"
#include "toolkit/touch/stray_taps.h"
#include "toolkit/touch/touches.h"
#include "toolkit/view/host_view.h"

namespace {

// A notch of the wheel is 120 units and scrolls 60 points.
constexpr double pointsPerWheelUnit = 0.5;

bool isLiveHost(const Ref<View>& view) {
    const Ref<HostView> host = view.as<HostView>();
    return host && host->isLive();
}

bool isOverHost(QPointF point) {
    return isLiveHost(Touches::hitTest(point));
}

// Each function answers whether the event goes on to Qt.
class InputFilter : public QObject {
public:
    explicit InputFilter(QWidget& native) : QObject(&native), native_(native) {}

protected:
    bool eventFilter(QObject*, QEvent* event) override {
        if (isSendingOwnEvent_ || passes(*event)) return false;
        event->accept();
        return true;
    }

private:
    bool passes(QEvent& event) {
        switch (event.type()) {
            case QEvent::MouseButtonPress:
            case QEvent::MouseButtonDblClick:
            case QEvent::MouseMove:
            case QEvent::MouseButtonRelease: return mouse(static_cast<QMouseEvent&>(event));
            case QEvent::TouchBegin:
            case QEvent::TouchUpdate:
            case QEvent::TouchEnd: return fingers(static_cast<QTouchEvent&>(event));
            case QEvent::TouchCancel: return cancel();
            case QEvent::Wheel: return wheel(static_cast<QWheelEvent&>(event));
            case QEvent::NativeGesture: return touchpad(static_cast<QNativeGestureEvent&>(event));
            case QEvent::ContextMenu: return isOverHost(static_cast<QContextMenuEvent&>(event).pos());
            case QEvent::KeyPress: return key();
            default: return true;
        }
    }

    bool mouse(const QMouseEvent& event) {
        // Qt makes these of a finger that a hosted widget has not taken as such.
        if (event.deviceType() == QInputDevice::DeviceType::TouchScreen) return hostHadFinger_;
        const bool isLeft = event.button() == Qt::LeftButton;
        if (event.type() == QEvent::MouseButtonPress && isLeft) return press(event.position(), event.timestamp());
        // It follows the press that it repeats.
        if (event.type() == QEvent::MouseButtonDblClick && isLeft) return hostHadFinger_;
        if (event.type() == QEvent::MouseButtonRelease && isLeft) return release(event.position());
        if (event.type() == QEvent::MouseMove && event.buttons() & Qt::LeftButton) return move(event.position());
        return isOverHost(event.position());
    }

    bool fingers(const QTouchEvent& event) {
        if (event.deviceType() != QInputDevice::DeviceType::TouchScreen || event.points().isEmpty()) return false;
        const QPointF point = event.points().first().position();
        if (event.type() == QEvent::TouchBegin) return press(point, event.timestamp());
        if (event.type() == QEvent::TouchEnd) return release(point);
        if (event.points().size() == 1 || hostHadFinger_) return move(point);

        const QLineF span(point, event.points()[1].position());
        if (fingerSpan_ > 0 && span.length() > 0) Touches::pinch(span.center(), span.length() / fingerSpan_);
        fingerSpan_ = span.length();
        return false;
    }

    bool press(QPointF point, quint64 milliseconds) {
        Touches::press(point, !StrayTaps::isStray(point, milliseconds));
        return hostHadFinger_ = isLiveHost(Touches::touchedView());
    }

    bool move(QPointF point) {
        fingerSpan_ = 0;
        Touches::move(point);
        if (hostHadFinger_ && !Touches::touchedView()) takeFingerFromHost();
        return hostHadFinger_;
    }

    bool release(QPointF point) {
        move(point);
        Touches::endPinch();
        Touches::release(point);
        return hostHadFinger_;
    }

    bool cancel() {
        Touches::endPinch();
        Touches::cancel();
        return std::exchange(hostHadFinger_, false);
    }

    // A widget knows no cancelled press: it sees the button go up far away.
    void takeFingerFromHost() {
        hostHadFinger_ = false;
        const QPointF away(-10000, -10000);
        QMouseEvent up(QEvent::MouseButtonRelease, away, away, Qt::LeftButton, Qt::NoButton, Qt::NoModifier);
        const QScopedValueRollback sending(isSendingOwnEvent_, true);
        QCoreApplication::sendEvent(native_.windowHandle(), &up);
    }

    bool wheel(const QWheelEvent& event) {
        QPointF by =
            event.pixelDelta().isNull() ? QPointF(event.angleDelta()) * pointsPerWheelUnit : event.pixelDelta();
        if (event.modifiers() & Qt::ShiftModifier && by.x() == 0) by = by.transposed();
        return !Touches::wheel(event.position(), by) && isOverHost(event.position());
    }

    bool touchpad(const QNativeGestureEvent& event) {
        if (event.gestureType() == Qt::ZoomNativeGesture) Touches::pinch(event.position(), 1 + event.value());
        if (event.gestureType() == Qt::EndNativeGesture) Touches::endPinch();
        return isOverHost(event.position());
    }

    // As a tap, a key does not reach a page under a question: it would press the button there that has the focus.
    bool key() {
        const QWidget* typedInto = native_.focusWidget();
        if (!typedInto || typedInto == &native_ || TextInput::current()) return true;
        const QRectF seen = QRect(typedInto->mapTo(&native_, QPoint()), typedInto->size()) & native_.rect();
        const auto isReached = [&](QPointF point) {
            const Ref<HostView> host = Touches::hitTest(point).as<HostView>();
            return host && host->widget()->isAncestorOf(typedInto);
        };
        // A question covers both places. The chat's button, which she can drag anywhere, covers one at most.
        return isReached(seen.center()) || isReached((seen.center() + seen.topLeft()) / 2);
    }

    QWidget& native_;
    // The last finger came down on a hosted widget, and no recogniser has won it.
    bool hostHadFinger_ = false;
    bool isSendingOwnEvent_ = false;
    double fingerSpan_ = 0;
};

}  // namespace

void installInputFilter(QWidget& native) {
    // Asking for the id makes the native window.
    native.winId();
    native.windowHandle()->installEventFilter(new InputFilter(native));
}
