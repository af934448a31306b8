/*
 * Writes the remaining time into a single label and empties it at zero or below. Counting begins
 * in the constructor and ends when the view loses its parent.
 */
#include "ui/countdown/time_count_down_view.h"

#include "app/core/i_context.h"
#include "toolkit/text/label.h"

TimeCountDownView::TimeCountDownView(QRectF frame, int defaultTime) : Countdown(frame, defaultTime) {
    time_ = addSubview(make<Label>(bounds()));
    time_->setCss("12,#accent");
    time_->setAlignment(Alignment::Left);
    // Comes after the label is made, because this already draws the first step.
    updateTimer();
}

TimeCountDownView::~TimeCountDownView() {
    IContext::debugLog("/////TimeCountDownView dealloc");
}

void TimeCountDownView::redraw(int seconds) {
    if (seconds <= 0) return time_->setText({});
    // 90061 seconds read 01d:01h:01m:01s.
    time_->text("%02id:%02ih:%02im:%02is", seconds / 86400, seconds / 3600 % 24, seconds / 60 % 60, seconds % 60);
}

void TimeCountDownView::didMoveToSuperview() {
    if (!superview()) setToCleaning();
}
