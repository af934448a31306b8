#include "toolkit/web_engine/page_answer.h"

#include "platform/queues/clock.h"

namespace {

constexpr double secondsToRepeat = 1;

}  // namespace

void PageAnswer::leave(bool isHers) {
    isHers_ = isHers;
    // A page that only says to wait may do so for a while.
    if (document_ == Answer && debt_ != Lost) debt_ = isHers ? None : Owed;
    isNext_ = debt_ == Owed && (document_ == WithFrame || (document_ != Other && !isHers));
}

void PageAnswer::await(const QUrl& url) {
    // A page that sends the same twice for one tap goes on with the second answer.
    const bool isRepeated = !isHers_ && url == url_ && Clock::monotonic() - sentAt_ < secondsToRepeat;
    if (!isNext_) debt_ = debt_ == None || (debt_ == Owed && isRepeated) ? Owed : Lost;
    isNext_ = true;
    url_ = url;
    sentAt_ = Clock::monotonic();
}

void PageAnswer::awaitInFrame(WebNavigation kind) {
    if (kind == WebNavigation::Other && document_ == Other) return;
    // The page's own answer is still to come.
    if (debt_ != None && document_ != Answer) return;
    if (debt_ == None) debt_ = Owed;
    document_ = WithFrame;
}

void PageAnswer::takeNext() {
    if (std::exchange(isNext_, false)) debt_ = None;
}

bool PageAnswer::begin() {
    // The page that has sent it answers nothing itself.
    if (isNext_) document_ = Other;
    return std::exchange(isNext_, false);
}

void PageAnswer::lose() {
    if (debt_ == Owed) debt_ = Lost;
}

void PageAnswer::read(WebAnswer answer) {
    if (document_ == Other || (document_ == WithFrame && answer != WebAnswer::Final)) return;
    if (answer == WebAnswer::Empty) document_ = Silent;
    if (answer == WebAnswer::Final || (answer == WebAnswer::Given && debt_ == Owed)) debt_ = None;
}

void PageAnswer::takeOver(const PageAnswer& window) {
    if (window.debt_ == Lost || (window.debt_ == Owed && window.document_ != Answer)) debt_ = Lost;
}
