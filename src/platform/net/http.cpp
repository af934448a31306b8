/*
 * Fills in requests, words what went wrong, and starts transfers, either with a completion on the
 * main thread or with the calling thread waiting. Both ways give an HttpTransfer to the HttpEngine
 * and differ in what its completion does: queue the reply, or store it and wake the waiter. An
 * HttpCall shares the transfer and acts through it.
 */
#include "platform/net/http.h"

#include "platform/net/http_engine.h"
#include "platform/net/http_transfer.h"
#include "platform/queues/runtime.h"

QString HttpHeaders::value(const QByteArray& name) const {
    for (const auto& [key, text] : lines)
        if (key.compare(name, Qt::CaseInsensitive) == 0) return QString::fromUtf8(text);
    return {};
}

void HttpHeaders::set(const QByteArray& name, const QString& value) {
    // Drops every line of that name, whatever its case, so that just the new one is left, at the
    // end.
    remove(name);
    lines.append({name, value.toUtf8()});
}

void HttpHeaders::remove(const QByteArray& name) {
    lines.removeIf([&](const Line& line) { return line.first.compare(name, Qt::CaseInsensitive) == 0; });
}

HttpRequest& HttpRequest::setHeader(const QByteArray& name, const QString& value) {
    headers.set(name, value);
    return *this;
}

HttpRequest& HttpRequest::addField(const QString& name, const QString& text) {
    fields.append({.name = name, .text = text});
    return *this;
}

HttpRequest& HttpRequest::addFile(const QString& name, const QString& fileName, const QString& type,
                                  const QByteArray& bytes) {
    fields.append({.name = name, .isFile = true, .fileName = fileName, .type = type, .bytes = bytes});
    return *this;
}

HttpRequest& HttpRequest::follow(bool redirects) {
    followsRedirects = redirects;
    return *this;
}

HttpReply HttpReply::ofFailure(Failure failure, const QString& reason) {
    // The reason goes in last, so a "%1" inside it stays as it is. A time limit gives "Code=2".
    return {.failure = failure, .errorText = QString("Error Domain=Http Code=%1 \"%2\"").arg(int(failure)).arg(reason)};
}

QString HttpReply::problem() const {
    if (failed()) return errorText;
    // A redirect that was not followed is no success either: "HTTP status 302".
    return isSuccess() ? QString() : QString("HTTP status %1").arg(status);
}

bool HttpCall::cancel() {
    return transfer_ && transfer_->giveUp(HttpReply::Failure::Cancelled);
}

bool HttpCall::isFinished() const {
    // A handle without a transfer counts as finished, since nothing will come of it.
    return !transfer_ || transfer_->isFinished();
}

QString HttpCall::url() const {
    return transfer_ ? transfer_->url() : QString();
}

HttpCall Http::send(const HttpRequest& request, Completion completion) {
    const auto transfer =
        make<HttpTransfer>(request, HttpTransfer::Caller::GoesOn, [completion](const HttpReply& reply) {
            // A cancelled call gets no completion. Neither does one sent while the app is closing,
            // which the engine gives up as cancelled.
            if (reply.failure != HttpReply::Failure::Cancelled) MainQueue::post([=] { completion(reply); });
        });
    HttpEngine::start(transfer, request);
    return HttpCall(transfer);
}

HttpReply Http::sendNow(const HttpRequest& request) {
    HttpReply result;
    Rendezvous meeting;
    const auto transfer = make<HttpTransfer>(request, HttpTransfer::Caller::Waits,
                                             [&result, wake = meeting.around()](const HttpReply& reply) {
                                                 result = reply;
                                                 wake();
                                             });
    HttpEngine::start(transfer, request);
    // The transfer's own timer cannot ring while it is the main thread that waits.
    meeting.waitAtMost(request.timeLimit);
    // Ends a transfer that is still running after the wait, so that the result becomes a time
    // limit failure.
    transfer->giveUp(HttpReply::Failure::TimeLimit);
    return result;
}
