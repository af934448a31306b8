/*
 * Watches the panes for taps and for finished frames, and lets each event go on to the page. The
 * engine paints on a child widget that gets the input too, so the filter is also put on that child
 * once it is polished.
 */
#include "toolkit/web_engine/pane_watch.h"

#include <QChildEvent>
#include <QKeyEvent>
#include <QLineF>
#include <QQuickWindow>
#include <QtQuickWidgets/QQuickWidget>

namespace {

// In points, as for our own taps.
constexpr double longestTapMove = 10;

}  // namespace

bool PaneWatch::eventFilter(QObject*, QEvent* event) {
    if (isTap(*event)) onTap();
    if (event->type() != QEvent::ChildPolished) return false;
    if (auto* surface = qobject_cast<QQuickWidget*>(static_cast<QChildEvent*>(event)->child())) {
        surface->installEventFilter(this);
        // Queued, so that onPaint runs from the event loop and not within the rendering.
        connect(
            surface->quickWindow(), &QQuickWindow::afterRendering, this, [this] { onPaint(); }, Qt::QueuedConnection);
    }
    return false;
}

bool PaneWatch::isTap(const QEvent& event) {
    const auto place = [&] { return static_cast<const QPointerEvent&>(event).points().value(0).globalPosition(); };
    switch (event.type()) {
        case QEvent::MouseButtonPress:
        case QEvent::MouseButtonDblClick:
        case QEvent::TouchBegin: pressedAt_ = place(); return false;
        case QEvent::MouseButtonRelease:
        // Measured on the screen from press to release: 6 across and 7 down is about 9.2 and a
        // tap, 6 and 8 is 10 and none.
        case QEvent::TouchEnd: return QLineF(pressedAt_, place()).length() < longestTapMove;
        // It presses the link or button that has the focus.
        case QEvent::KeyPress:
            return QList<int>{Qt::Key_Return, Qt::Key_Enter, Qt::Key_Space}.contains(
                static_cast<const QKeyEvent&>(event).key());
        default: return false;
    }
}
