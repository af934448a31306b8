/*
 * Draws the changing part of a deal's row: a countdown with a reminder button while seconds
 * remain, and the invitation to buy from then on. The constructor picks the state, and it changes
 * only from waiting to running. A timer and the end of the countdown both lead to that change, and
 * both views live in `details_`, which is emptied for it.
 */
#include "promotions/snap_up/rudiro_space.h"

#include "app/core/kq_language.h"
#include "platform/queues/main_queue.h"
#include "routing/push/push_handler.h"
#include "toolkit/text/label.h"
#include "ui/countdown/time_count_view.h"
#include "ui/style/shrunk_to_fit.h"

namespace {

constexpr double captionHeight = 22;
constexpr double countdownWidth = 80;

}  // namespace

RudiroSpace::RudiroSpace(QRectF frame, const Json& deal) : DealRow(frame, deal) {
    details_ = addSubview(make<View>(detailsFrame()));
    rtlChilds();
    secondsLeft() > 0 ? drawWaiting() : drawRunning();
}

void RudiroSpace::tapAlertMe() {
    PushHandler::kindlyAskPushPermission(&PushHandler::askPushPermission);
}

void RudiroSpace::drawWaiting() {
    details_->addLabel({0, 0, details_->width(), captionHeight}, "12,#soft", KQLanguage::get("SNAP.UP.STARTS.IN"));
    const auto countdown = details_->addSubview(
        make<TimeCountView>(QRectF(0, captionHeight, countdownWidth, 30), TimeCountView::Look::SnapUp));
    countdown->setSeconds(secondsLeft());
    addButton("13,#accent,center,2,{#accent:1}", KQLanguage::get("ALERT.ME"))->onTap(this, &RudiroSpace::tapAlertMe);
    details_->rtlChilds();
    // Both this timer and the countdown can call drawRunning(). It clears the details first, so a
    // second call merely draws the same again.
    MainQueue::after(secondsLeft(), this, &RudiroSpace::drawRunning);
    // That timer stands still while the device sleeps.
    countdown->onEnd = {this, &RudiroSpace::drawRunning};
}

void RudiroSpace::drawRunning() {
    details_->removeAllSubviews();
    addButton("b13,#ffffff,#accent,center,2", KQLanguage::get("RUSH.TO.BUY"));
    details_->rtlChilds();
}

Ref<Label> RudiroSpace::addButton(const Style& style, const QString& title) {
    // At most 120 wide, and less where the countdown and a gap of 10 need the room: details 190
    // wide leave 190 - 80 - 10 = 100.
    const double width = std::min(120.0, details_->width() - countdownWidth - 10);
    const auto button = details_->addLabel({details_->width() - width, captionHeight, width, 30}, style, title);
    // Long translations get a smaller font, measured against the width less 8, so that the title
    // keeps clear of the border.
    button->setFont(shrunkToFit(button->font(), title, width - 8));
    return button;
}
