#include "app/net/cloud_call.h"

#include "analytics/kq_analytics.h"
#include "analytics/parse_handler.h"
#include "analytics/secrets.h"
#include "app/core/crash_handler.h"
#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "app/store/cache_handler.h"
#include "app/util/text_util.h"
#include "platform/core/journal.h"
#include "platform/queues/clock.h"
#include "platform/queues/global_queue.h"
#include "platform/queues/main_queue.h"
#include "platform/store/memory_cache.h"
#include "user/currency/currency_handler.h"
#include "user/kq_user.h"
#include "user/language/language_handler.h"
#include "user/session_renewal.h"

namespace {

using Cache = CloudRequest::Cache;

constexpr double cachedAnswerDelay = 0.6;
constexpr int tooLarge = 413;
// The debug levels from which whole replies go to the console.
constexpr int replyLevel = 3;
constexpr int developerLevel = 11;

DiskCache diskCache(Cache cache) {
    return cache == Cache::Day ? IContext::getCtx()->cacheHandler->dayStore : DiskCache();
}

// What the texts and prices of a reply are in.
QString currentLocale() {
    return LanguageHandler::languageKey() + u' ' + CurrencyHandler::usingCurrencyName();
}

QString takeBody(const HttpReply& transfer) {
    if (transfer.status == 500 || transfer.status == 503) KQAnalytics::logEvent(format("err%i", transfer.status));
    return QString::fromUtf8(transfer.body);
}

// Absent for anything but a dictionary or list: a lone number or "null" would pass every test for an error.
Json replyOf(const HttpReply& transfer) {
    return transfer.json.isDict() || transfer.json.isList() ? transfer.json : Json();
}

bool tellsNothing(const Json& reply) {
    const Json result = reply.result();
    // So the shop says that there is no such product.
    const bool isNoProduct = result["image_list"].isNull();
    return isNoProduct || (result.count() == 0 && result.toText().isEmpty());
}

}  // namespace

CloudCall::CloudCall(const CloudRequest& request, const KQCloud::Finish& finish)
    : request_(request),
      finish_(finish),
      future_(make<CloudFuture>()),
      isShopApi_(KQCloud::isShopApiUrl(request.description)),
      started_(Clock::date()),
      locale_(currentLocale()),
      session_(IContext::getCtx()->user->sessionCount),
      visit_(Visit::now()) {
    future_->api = request.api;
    future_->description = request.description;
}

Ref<CloudFuture> CloudCall::runNow() {
    if (const Json hit = cached(); !hit.isAbsent()) {
        if (IContext::debugLevel() > 0) logCacheHit();
        finishNow(hit);
        return future_;
    }

    const HttpReply transfer = Http::sendNow(request_.http);
    if (transfer.failed())
        failNow(transfer);
    else
        takeTransferNow(transfer);
    return future_;
}

void CloudCall::failNow(const HttpReply& transfer) {
    future_->isError = true;
    future_->result = KQCloud::errorJson();
    // Only the closing app cancels a call whose caller waits for it.
    if (transfer.failure == HttpReply::Failure::Cancelled) return;
    log(format("api sync error:%@ %@", transfer.errorText, request_.description));
    reportError(transfer.errorText, transfer.status);
}

void CloudCall::takeTransferNow(const HttpReply& transfer) {
    const QString body = takeBody(transfer);
    if (TextUtil::isEmpty(body)) {
        logEmptyBody();
        return finishNow(KQCloud::errorJson());
    }
    if (IContext::debugLevel() >= developerLevel)
        log(format("api resonse:\n%@\n%@", request_.description, loggable(body)));

    const Json reply = replyOf(transfer);
    if (reply.isAbsent()) {
        logBadBody(body, "");
        return finishNow(KQCloud::errorJson(body));
    }
    take(reply);
    finishNow(reply);
    keep(reply);
}

void CloudCall::finishNow(const Json& reply) {
    future_->result = reply;
    finish_(reply);
}

Ref<CloudFuture> CloudCall::start() {
    if (request_.cache == Cache::None)
        send();
    else
        GlobalQueue::post([call = Ref(this)] { call->answerFromCacheOrSend(); }, GlobalQueue::Priority::High);
    return future_;
}

void CloudCall::answerFromCacheOrSend() {
    const Json hit = cached();
    if (hit.isAbsent()) return send();

    if (IContext::debugLevel() >= developerLevel) {
        logCacheHit();
        log(format("API:\n\n\n%@\n\n\n", request_.description));
        log(format("HTTP-Re:\n\n\n%@\n\n\n", QString::fromUtf8(hit.serialize())));
    }
    MainQueue::after(cachedAnswerDelay, [finish = finish_, hit] { finish(hit); });
}

void CloudCall::send() {
    future_->send(request_.http,
                  [call = Ref(this)](const HttpReply& transfer) { call->finish(call->takeTransfer(transfer)); });
}

// Of what was refused because the shop had ended the customer's session, only what loads something is asked again: the
// login may have changed her cart and her prices, so she has to see them before she changes or pays anything.
void CloudCall::finish(const Json& reply) {
    // The renewal waits for a login's own answer.
    const bool isLogin = request_.path.contains(u"com=login");
    if (isLogin || !SessionRenewal::isDue(reply) || std::exchange(wasRefusedAsGuest_, true)) return finish_(reply);
    SessionRenewal::renew(session_, [call = Ref(this), reply](SessionRenewal::Finding finding) {
        const bool isRenewed = finding == SessionRenewal::Finding::Renewed;
        if (!isRenewed && finding != SessionRenewal::Finding::Unanswered) return call->finish_(reply);
        if (!call->request_.http.isChange) return isRenewed ? call->send() : call->finish_(KQCloud::errorHttpJson());
        // The shop has not made it.
        const QString why = isRenewed ? KQLanguage::get("SESSION.RENEWED") : KQCloud::errorHttpJson().errorMsg();
        call->finish_(Json(reply).set("result", why));
    });
}

Json CloudCall::takeTransfer(const HttpReply& transfer) const {
    if (transfer.failed()) {
        reportError(transfer.errorText, transfer.status);
        CrashHandler::log(transfer.errorText);
        CrashHandler::log(request_.description);
        const bool isUnsent = transfer.failure == HttpReply::Failure::NoConnection;
        return isUnsent ? KQCloud::errorUnsentJson() : KQCloud::errorHttpJson();
    }

    // The web server in front of the shop says so, in a page of its own.
    if (transfer.status == tooLarge && request_.isUpload() && replyOf(transfer).isAbsent()) {
        reportError(transfer.problem(), transfer.status);
        return KQCloud::errorJson().set("result", KQLanguage::get("MSG.PHOTO.TOOLARGE"));
    }

    const QString body = takeBody(transfer);
    if (TextUtil::isEmpty(body)) {
        logEmptyBody();
        reportError("EmptyJsonError", transfer.status);
        return KQCloud::errorJsonEmpty();
    }
    if (IContext::debugLevel() >= replyLevel) {
        log("API:" + request_.description);
        log(format("HTTP-Re:\n\n%@\n\n", loggable(body)));
    }

    const Json reply = replyOf(transfer);
    if (reply.isAbsent()) {
        logBadBody(body, "❌");
        reportError("JsonFormatError", transfer.status);
        return KQCloud::errorJson(body);
    }
    take(reply);
    keep(reply);
    return reply;
}

void CloudCall::take(const Json& reply) const {
    if (visit_) KQCloud::preprocessJson(reply, request_.path);
    if (isShopApi_ && reply.isOK()) SessionRenewal::hearShop();
}

void CloudCall::reportError(const QString& error, int status) const {
    if (isShopApi_) ParseHandler::saveErrLogDatas(request_.description, error, QString::number(status), started_);
}

void CloudCall::logEmptyBody() const {
    if (isShopApi_) IContext::debugLog("api error:json is empty ->" + request_.description);
}

void CloudCall::logBadBody(const QString& body, const QString& mark) const {
    log(mark + "json parse error:" + request_.description);
    log(mark + "source code:" + loggable(body));
}

QString CloudCall::loggable(const QString& body) const {
    return replyWithoutSecrets(request_.path, body);
}

void CloudCall::logCacheHit() const {
    const Cache cache = request_.cache;
    log(format(">>>AutoCache hited. Disk:%i Memory:%i Day:%i", cache == Cache::Week, cache == Cache::Memory,
               cache == Cache::Day));
}

// The shop may have answered nothing by mistake, which would then hold for up to a week.
Json CloudCall::cached() const {
    const Json hit = kept();
    return tellsNothing(hit) ? Json() : hit;
}

Json CloudCall::kept() const {
    if (request_.cache == Cache::None) return {};
    if (request_.cache == Cache::Memory) return MemoryCache::shared().get(request_.cacheKey);
    const DiskCache cache = diskCache(request_.cache);
    // Each start drops what is older, but a run may last for weeks.
    const QDateTime oldest = Clock::date().addDays(request_.cache == Cache::Day ? -1 : -7);
    if (cache.date(request_.cacheKey).value_or(0) < double(oldest.toSecsSinceEpoch())) return {};
    return cache.get(request_.cacheKey);
}

// An error that was kept would be the answer for up to a week, and so would a reply that was on its way while the
// customer changed the language or currency.
void CloudCall::keep(const Json& reply) const {
    if (request_.cache == Cache::None || !reply.isOK() || locale_ != currentLocale()) return;
    if (request_.cache == Cache::Memory) return MemoryCache::shared().set(request_.cacheKey, reply);
    GlobalQueue::post([cache = diskCache(request_.cache), key = request_.cacheKey, reply] { cache.set(key, reply); },
                      GlobalQueue::Priority::High);
}
