#include "platform/net/http_transfer.h"

#include "platform/net/http_engine.h"
#include "platform/net/web_address.h"

namespace {

using Failure = HttpReply::Failure;

constexpr char busyName[] = "http";

// Not in a PerApp, since the test shop's thread may ask while the app closes. Empty between two runs.
// The mutex guards the fields of all transfers too.
std::mutex mutex;
QList<Ref<HttpTransfer>> running;

QString placeOf(const QUrl& url) {
    const QString path = url.path(QUrl::FullyEncoded);
    const QString place = url.host() + (path.isEmpty() ? "/" : path) + '?' + url.query(QUrl::FullyEncoded);
    return QUrl::fromPercentEncoding(place.toUtf8());
}

}  // namespace

HttpTransfer::HttpTransfer(const HttpRequest& request, Caller caller, Http::Completion deliver)
    : timeLimit_(request.timeLimit),
      blocksMainThread_(caller == Caller::Waits && MainQueue::isCurrent()),
      deliver_(deliver),
      url_(request.url),
      busy_(busyName) {}

void HttpTransfer::init() {
    const std::lock_guard lock(mutex);
    running.append(this);
    timeLimitTimer_ = MainQueue::after(timeLimit_, this, [this] { giveUp(Failure::TimeLimit); });
}

bool HttpTransfer::beginHop(const QString& url) {
    const std::lock_guard lock(mutex);
    if (isFinished_) return false;
    handOnHold();
    url_ = url;
    return true;
}

bool HttpTransfer::finish(HttpReply reply) {
    // Both outlive the lock: what the caller's completion has captured may cancel other transfers as it goes.
    const Busy untilDelivered(busyName);
    Http::Completion deliver;

    const std::lock_guard lock(mutex);
    if (std::exchange(isFinished_, true)) return false;
    isCancelled_ = reply.failure == Failure::Cancelled;
    if (!isCancelled_ && reply.failure != Failure::TimeLimit) handOnHold();
    timeLimitTimer_.cancel();
    running.removeOne(Ref(this));
    busy_.release();

    reply.url = url_;
    deliver = std::exchange(deliver_, {});
    deliver(reply);
    return true;
}

bool HttpTransfer::giveUp(Failure why) {
    if (!finish(HttpReply::ofFailure(why, why == Failure::TimeLimit ? "The time limit has passed" : "Cancelled")))
        return false;
    HttpEngine::abort(this);
    return true;
}

void HttpTransfer::report(Callback<> progress) {
    const std::lock_guard lock(mutex);
    if (isFinished_) return;
    MainQueue::post([transfer = Ref(this), progress] {
        if (!transfer->isCancelled_) progress();
    });
}

bool HttpTransfer::isFinished() const {
    const std::lock_guard lock(mutex);
    return isFinished_;
}

QString HttpTransfer::url() const {
    const std::lock_guard lock(mutex);
    return url_;
}

void HttpTransfer::giveUpAll() {
    std::unique_lock lock(mutex);
    const QList<Ref<HttpTransfer>> transfers = running;
    lock.unlock();
    for (const Ref<HttpTransfer>& transfer : transfers) transfer->giveUp(Failure::Cancelled);
}

void HttpTransfer::setHeld(const QUrl& url, bool held) {
    const std::lock_guard lock(mutex);
    markOneHeld(url, held);
}

bool HttpTransfer::blocksMainThread(const QUrl& url) {
    const std::lock_guard lock(mutex);
    return std::ranges::any_of(running, [&](const auto& one) { return one->blocksMainThread_ && one->isAt(url); });
}

void HttpTransfer::markOneHeld(const QUrl& url, bool held) {
    for (const Ref<HttpTransfer>& transfer : std::as_const(running)) {
        if (transfer->isHeld_ == held || !transfer->isAt(url)) continue;
        transfer->isHeld_ = held;
        transfer->busy_ = held ? Busy() : Busy(busyName);
        return;
    }
}

bool HttpTransfer::isAt(const QUrl& url) const {
    return placeOf(urlAsWritten(url_)) == placeOf(url);
}

// The shop cannot tell two transfers of one address apart. When the one that counted as held is answered, it was
// the other one.
void HttpTransfer::handOnHold() {
    if (!isHeld_) return;
    busy_ = Busy(busyName);
    markOneHeld(urlAsWritten(url_), true);
    isHeld_ = false;
}
