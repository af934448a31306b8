#include "toolkit/web/page_alerts.h"

#include "toolkit/controls/control_words.h"

namespace {

constexpr int turnsForEachTap = 3;

}  // namespace

PageAlerts::~PageAlerts() {
    if (shown_) shown_->close();
}

bool PageAlerts::takeTurn() {
    return turnsTaken_ < turnsForEachTap && ++turnsTaken_;
}

void PageAlerts::show(const QString& site, const QString& message) {
    if (!takeTurn()) return;
    waiting_.append({site, message});
    if (!shown_ || !shown_->isOpen()) showNext();
}

void PageAlerts::showNext() {
    if (waiting_.isEmpty()) return;
    const Message next = waiting_.takeFirst();
    shown_ = Alert::show(next.site, next.text, ControlWords::done(), {}, {this, &PageAlerts::showNext});
}
