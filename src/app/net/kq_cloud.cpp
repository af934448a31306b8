/*
 * Sends the requests to the shop's API and builds the error envelopes that stand in for a reply.
 * The get() and post() overloads end in invoke(), which builds a CloudRequest, logs it and either
 * waits for the CloudCall or starts it. load() goes its own way, because it has to choose another
 * lane before the call is made. change() and changeByGet() share startChange(), which keeps the
 * change registered until its callback is gone. The error envelopes have the "code" and "result"
 * of real replies, so the same Json getters read both.
 */
#include "app/net/kq_cloud.h"

#include "app/core/crash_handler.h"
#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "app/net/cloud_call.h"
#include "app/net/shop_change.h"
#include "app/util/text_util.h"
#include "platform/core/journal.h"
#include "platform/core/visit.h"
#include "platform/queues/main_queue.h"
#include "platform/store/settings.h"
#include "promotions/events/pop_action_view_handler.h"
#include "toolkit/pictures/image_view.h"

namespace {

constexpr int postLogLevel = 2;

// An unset host must be ruled out first: each text contains the empty text, so every address would
// match.
bool containsHost(const QString& url, const char* hostSetting) {
    const QString host = Settings::text(hostSetting);
    return !host.isEmpty() && url.contains(host);
}

// Shop requests of both kinds go to the crash log. Other GETs go to the debug log, and POSTs are
// also written to the journal from debug level 2 up, except those to the statistics host.
void logRequest(const CloudRequest& request, bool post) {
    const bool isShopApi = KQCloud::isShopApiUrl(request.description);
    if (isShopApi) CrashHandler::logFormat("[API] %@", request.description);
    if (!post && !isShopApi) IContext::debugLog("API GET:\n" + request.description);
    if (post && IContext::debugLevel() >= postLogLevel && !containsHost(request.path, "hosts.statistics"))
        log("API POST:\n" + request.description);
}

// With onceFor set, a request is identified by its path and that key, and a second one is refused
// while beginOnce() gives it no turn. Without onceFor, turn stays null and nothing is refused.
Ref<CloudFuture> startChange(CloudRequest request, bool post, const ChangeEnds& ends) {
    const bool isOnce = !ends.onceFor.isEmpty();
    const Ref<Counted> turn = isOnce ? beginOnce(request.path + u' ' + ends.onceFor) : nullptr;
    if (isOnce && !turn) {
        const Json refusal = KQCloud::errorUnsentJson().set("result", KQLanguage::get("WAIT.COMPLETE"));
        // Posted, not called directly, so that the caller's callback does not run inside the
        // caller's own call. The caller still gets a future to hold, with no request behind it.
        MainQueue::post([ends, refusal] { ends.finish()(refusal); });
        return make<CloudFuture>();
    }
    request.http.isChange = true;
    logRequest(request, post);
    const Ref<Counted> change = beginChange(request.path, ends.isCharge);
    // change and turn are captured just to be kept alive: both last as long as this callback does,
    // and so cover the whole call. The visit is held weakly. If it has ended by the time the reply
    // comes, the reply is replaced by the visit-over envelope, except for a charge, whose real
    // outcome is reported in any case.
    const auto finish = [ends, change, turn, visit = weak(Visit::now())](const Json& reply) {
        ends.finish()(visit || ends.isCharge ? reply : KQCloud::errorVisitOverJson());
    };
    const Ref<CloudFuture> future = make<CloudCall>(request, finish)->start();
    // A login whose screen she has left would log her in unseen.
    future->isWaitedFor = (change || turn) && !request.path.contains(u"com=login");
    return future;
}

}  // namespace

Json KQCloud::get(const QString& path) {
    return get(path, Json::dict());
}

Json KQCloud::get(const QString& path, const Json& params) {
    // No callback is given; the reply is read from the future, which is finished once the waiting
    // call returns.
    return get(path, params, true, {})->result;
}

Ref<CloudFuture> KQCloud::get(const QString& path, const Finish& finish) {
    return get(path, Json::dict(), finish);
}

Ref<CloudFuture> KQCloud::get(const QString& path, const Json& params, const Finish& finish) {
    return get(path, params, false, finish);
}

Ref<CloudFuture> KQCloud::get(const QString& path, const Json& params, bool sync, const Finish& finish) {
    return invoke(path, params, sync, false, finish);
}

Ref<CloudFuture> KQCloud::load(const QString& path, const Json& params, const Finish& finish) {
    CloudRequest request = CloudRequest::get(path, params);
    // The lane must be set before CloudCall takes the request, which is why this does not go
    // through invoke().
    request.http.lane = HttpRequest::Lane::Loads;
    logRequest(request, false);
    return make<CloudCall>(request, finish)->start();
}

Ref<CloudFuture> KQCloud::post(const QString& path, const Json& params, const Finish& finish, const Upload& upload) {
    return post(path, params, false, finish, upload);
}

Ref<CloudFuture> KQCloud::post(const QString& path, const Json& params, bool sync, const Finish& finish,
                               const Upload& upload) {
    return invoke(path, params, sync, true, finish, upload);
}

Ref<CloudFuture> KQCloud::change(const QString& path, const Json& params, const ChangeEnds& ends,
                                 const Upload& upload) {
    return startChange(CloudRequest::post(path, params, upload), true, ends);
}

Ref<CloudFuture> KQCloud::changeByGet(const QString& path, const Json& params, const ChangeEnds& ends) {
    return startChange(CloudRequest::get(path, params), false, ends);
}

Ref<CloudFuture> KQCloud::invoke(const QString& path, const Json& params, bool sync, bool post, const Finish& finish,
                                 const Upload& upload) {
    const CloudRequest request = post ? CloudRequest::post(path, params, upload) : CloudRequest::get(path, params);
    logRequest(request, post);
    const auto call = make<CloudCall>(request, finish);
    return sync ? call->runNow() : call->start();
}

// The list may mix both kinds. as() picks out the one that fits, and an entry that is neither is
// passed over.
void KQCloud::cancelFutures(const QList<Ref<Counted>>& futures) {
    for (const Ref<Counted>& future : futures) {
        if (const auto picture = future.as<ImageView>()) picture->cancelLoad();
        if (const auto call = future.as<CloudFuture>()) call->cancel();
    }
}

// "07" is the code that isHttpError() looks for, and the result is a marker that errorMsg()
// translates.
Json KQCloud::errorHttpJson() {
    return {{"code", "07"}, {"result", lostConnection}};
}

Json KQCloud::errorUnsentJson() {
    return errorHttpJson().set("unsent", "1");
}

Json KQCloud::errorVisitOverJson() {
    return errorUnsentJson().set("result", visitOver);
}

// "01" is neither success nor a lost connection. With its empty result, errorMsg() goes on to
// "msg" and then to EC-000.
Json KQCloud::errorJson() {
    return {{"code", "01"}, {"result", ""}};
}

// The body is kept if it has no quote, backslash or line break: "Bad Gateway" goes into
// "response", while {"a":1} or a page of several lines is dropped and marked with "empty".
Json KQCloud::errorJson(const QString& body) {
    const bool isPlain = std::ranges::none_of(body, [](QChar c) { return QStringView(u"\"\\\r\n").contains(c); });
    return isPlain ? errorJson().set("response", body) : errorJsonEmpty();
}

Json KQCloud::errorJsonEmpty() {
    return errorJson().set("empty", "1");
}

// A plain search for parts of the text, so it also works on a request's description. "aysnCollect"
// is matched letter by letter in this spelling.
bool KQCloud::isShopApiUrl(const QString& url) {
    return !url.contains(u"aysnCollect") && !containsHost(url, "hosts.statistics") &&
           !containsHost(url, "hosts.statisticsLong") && !containsHost(url, "hosts.avatars");
}

// The queue of pop-ups belongs to the main thread, and synchronous calls come from workers too.
void KQCloud::preprocessJson(const Json& reply, const QString& path) {
    // The home event is looked for in replies to getIndexData alone, inside "result"; "pop_action"
    // is read from the top level of any reply.
    const Json homeEvent = path.contains(u"getIndexData") ? reply["result"]["pop_event"] : Json();
    if (!homeEvent.isAbsent()) MainQueue::now([homeEvent] { PopActionViewHandler::setIndexPopEvent(homeEvent); });

    const Json events = reply["pop_action"];
    if (TextUtil::isArrayNoNULL(events)) MainQueue::now([events] { PopActionViewHandler::addEvents(events); });
}
