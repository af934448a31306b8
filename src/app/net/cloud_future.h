#pragma once

#include "platform/core/shared.h"
#include "platform/json/json.h"
#include "platform/net/http.h"

// The handle of one call to the shop. Dropping it changes nothing.
class CloudFuture : public Counted {
public:
    // Silences the completion while the transfer runs. A cached or already queued answer still arrives. Any thread.
    void cancel();
    // Starts the transfer that this handle stands for, unless it is cancelled already.
    void send(const HttpRequest& request, const Http::Completion& completion);

    std::atomic<bool> isCancel = false;
    // The transfer of an asynchronous call has ended. Never set by a synchronous call or a cached answer.
    std::atomic<bool> isFinish = false;
    // A change that nobody cancels: the shop may make it all the same, and a payment waits for its answer.
    std::atomic<bool> isWaitedFor = false;
    // These two belong to synchronous calls: the transfer failed; the reply or the error envelope.
    bool isError = false;
    Json result;
    // The address with every parameter appended, also of a POST. It can hold secrets: log `description` instead.
    QString api;
    // As `api` without the secrets of links; a POST has only the names of its parameters.
    QString description;

private:
    void endCancelled();

    Shared<HttpCall> transfer_;
};
