/*
 * Starts a transfer and lets another thread cancel it, checking the flag before and after the
 * start.
 */
#include "app/net/cloud_future.h"

#include "platform/core/journal.h"

void CloudFuture::cancel() {
    if (isWaitedFor) return;
    // Set before the transfer is read, while send stores the transfer before it reads this flag,
    // so one side notices the other.
    isCancel = true;
    if (transfer_.get().cancel()) endCancelled();
}

void CloudFuture::send(const HttpRequest& request, const Http::Completion& completion) {
    if (isCancel) return endCancelled();
    transfer_ = Http::send(request, [future = Ref(this), completion](const HttpReply& reply) {
        future->isFinish = true;
        completion(reply);
    });
    // Another thread may have cancelled before there was a transfer to stop.
    if (isCancel) cancel();
}

void CloudFuture::endCancelled() {
    log("api call is cancelled:" + description);
    isFinish = true;
}
