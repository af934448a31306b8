/*
 * Draws the current time in the middle of its bounds and renews it through a call that books its
 * own successor on the main queue.
 */
#include "toolkit/window/status_strip.h"

#include <QPainter>

#include "platform/queues/clock.h"
#include "platform/queues/main_queue.h"
#include "toolkit/text/font.h"
#include "toolkit/view/view_state.h"

StatusStrip::StatusStrip() {
    state().isOnScreen = true;
}

void StatusStrip::keepTime() {
    setNeedsDisplay();
    // The wait is measured from the clock each time, so delays do not add up: at second 42 it is
    // 18, at second 0 a full 60.
    MainQueue::after(60 - Clock::date().time().second(), this, &StatusStrip::keepTime);
}

void StatusStrip::draw(QPainter& painter) {
    painter.setFont(Font::bold(12).toQFont());
    painter.setPen(Qt::black);
    painter.drawText(bounds(), Qt::AlignCenter, Clock::date().toString("HH:mm"));
}
