/*
 * Runs one page request at a time: send() starts it, take() counts the page, tells the caller and
 * then starts whoever waited.
 */
#include "ui/base/paged_list.h"

void PagedList::loadFirst(Done done, int number) {
    // For page 3 the count starts at 2; should page 3 fail, it stays 2 and loadNext() asks for 3
    // again.
    reset(number - 1);
    send(done, true);
}

void PagedList::loadNext(Done done) {
    if (isLoading()) {
        (startsList_ ? waiting_ : done_) = done;
        return;
    }
    // Whoever waited behind a cancelled request was dropped with it.
    if (future_) waiting_ = nullptr;
    send(done, false);
}

void PagedList::reset(int lastPage) {
    ++generation_;
    if (future_) future_->cancel();
    future_ = nullptr;
    done_ = waiting_ = nullptr;
    page_ = lastPage;
    hasPage_ = false;
}

bool PagedList::isLoading() const {
    // A screen that leaves cancels its requests without telling their senders.
    return future_ && !future_->isCancel;
}

void PagedList::send(Done done, bool startsList) {
    done_ = done;
    startsList_ = startsList;
    const auto finish = [this, generation = ++generation_](const Json& reply) {
        if (generation == generation_) take(reply);
    };
    // The reply must come after this call returns, or future_ would be set again once take() had
    // cleared it.
    future_ = request_(page_ + 1, {this, finish});
}

void PagedList::take(const Json& reply) {
    const Page page{page_ + 1, !hasPage_, reply};
    if (!page.failed()) {
        page_ = page.number;
        hasPage_ = true;
    }
    // Cleared before the caller hears of the page, so that it may ask for the next one from there.
    future_ = nullptr;
    std::exchange(done_, nullptr)(page);
    if (const Done waiting = std::exchange(waiting_, nullptr)) loadNext(waiting);
}
