/*
 * Carries one request from the cache or the network to its completion. The synchronous path works
 * on the calling thread and leaves its result in the future, while the other looks in the cache on
 * a queue and sends only on a miss. Fresh replies pass through take and keep on both.
 */
#pragma once

#include <QDateTime>

#include "app/net/cloud_request.h"
#include "platform/core/visit.h"

// One call to the shop on its way: cache, transfer, reading the reply, reporting what went wrong.
class CloudCall : public Counted {
public:
    CloudCall(const CloudRequest& request, const KQCloud::Finish& finish);

    Ref<CloudFuture> runNow();
    Ref<CloudFuture> start();

private:
    // Fills the future only; finish_ is not called.
    void failNow(const HttpReply& transfer);
    void takeTransferNow(const HttpReply& transfer);
    void finishNow(const Json& reply);

    void answerFromCacheOrSend();
    void send();
    Json takeTransfer(const HttpReply& transfer) const;
    void take(const Json& reply) const;
    void finish(const Json& reply);

    void reportError(const QString& error, int status) const;
    void logEmptyBody() const;
    void logBadBody(const QString& body, const QString& mark) const;
    QString loggable(const QString& body) const;
    void logCacheHit() const;

    Json cached() const;
    Json kept() const;
    void keep(const Json& reply) const;

    const CloudRequest request_;
    const KQCloud::Finish finish_;
    const Ref<CloudFuture> future_;
    const bool isShopApi_;
    const QDateTime started_;
    const QString locale_;
    // The user's session count.
    const int session_;
    const Weak<Visit> visit_;
    // Set at the first refusal, so a second one ends the call.
    bool wasRefusedAsGuest_ = false;
};
