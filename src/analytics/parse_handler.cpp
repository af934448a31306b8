/*
 * Builds records about failed calls, missed payments and repaid orders and posts them as JSON to a
 * remote collector. The save methods shape the fields and pass them to send(), which strips
 * secrets, adds the common fields and queues the record; postData() later sends it from the
 * queue's worker. One RemoteLog per app holds the queue and the device text that they share. The
 * cart reminder at the end is a plain shop call and bypasses that queue.
 */
#include "analytics/parse_handler.h"

#include "analytics/paced_queue.h"
#include "analytics/reports.h"
#include "analytics/secrets.h"
#include "app/core/app_envs.h"
#include "app/core/i_context.h"
#include "app/net/http_util.h"
#include "app/net/shop_change.h"
#include "app/util/ex_util.h"
#include "app/util/text_util.h"
#include "platform/core/per_app.h"
#include "platform/device/device.h"
#include "platform/kits/object_store_kit.h"
#include "platform/queues/clock.h"
#include "platform/store/settings.h"
#include "platform/text/format.h"
#include "user/kq_user.h"

namespace {

struct RemoteLog {
    const QString deviceInfo = format("%@-%@-App%@", EXUtil::deviceName(), Device::current().systemVersion,
                                      IContext::getCtx()->envs->appVersionStr);
    const PacedQueue queue{"graylog.api.poster"};
};

PerApp<RemoteLog> remoteLog;

// The collector refuses field names with these characters.
QString fieldName(QString key) {
    // "utm-source$" becomes "utmsource". Keys that differ only in these characters end up under
    // the same name.
    return key.removeIf([](QChar c) { return QStringView(u"+$~-").contains(c); });
}

Json send(const Json& fields, const QString& table, const QString& shortMessage) {
    // Only the caller's fields pass through the filter. Whatever is added below, and the short
    // message, is sent as given, so a caller must clean its own message first.
    Json record = withoutSecrets(fields);
    record.set("idfa", IContext::getCtx()->user->idfaUuid).set("table_name", table).set("short_message", shortMessage);
    ParseHandler::appendCommonInfos(record);
    ParseHandler::postInBackgroundThread(record);
    return record;
}

}  // namespace

void ParseHandler::initOnStartup() {
    // Made now, so that no worker has to read the device.
    *remoteLog;
    ObjectStoreKit::configure(true);
}

void ParseHandler::saveDataMap(const Json& data, const QString& table) {
    Json fields = Json::dict();
    for (const auto& [key, value] : data.entries()) fields.set(fieldName(key), value);
    send(fields, table, table);
}

void ParseHandler::saveErrLogDatas(const QString& api, const QString& errorString, const QString& errorCode,
                                   const QDateTime& requestTime) {
    if (errorString.contains(u"Error Domain") || !api.contains(Settings::text("hosts.domain"))) return;

    const QString error = TextUtil::isEmpty(errorString) ? "EmptyJsonError" : errorString;
    // The field named requestTime carries the time elapsed since the start, not a clock time: 1534
    // ms is sent as "1.53".
    const double seconds = requestTime.msecsTo(Clock::date()) / 1000.0;
    send({{"api", api}, {"err", error}, {"errCode", errorCode}, {"requestTime", format("%.2f", seconds)}}, "ErrLogs",
         withoutSecrets(api + u' ' + error));
}

Json ParseHandler::missPay(const Json& serverJson, const Json& cart, const QString& errorPlace) {
    if (!cart.isDict()) return {};

    const QString orderId = cart.safeString("orders_id");
    Json fields = {{"price", format("%.02f", cart.floatValueForKey("unsigned_cart_amount_usd"))}};
    // An orders_id means that an order was being paid again. The fields are then replaced as a
    // whole, because such a record has its price in total_usd.
    if (TextUtil::isNotEmpty(orderId)) fields = {{"orderId", orderId}, {"price", cart.safeString("total_usd")}};
    // Secrets are removed while the values are still structured, before they become text. A
    // missing server answer is logged as an empty dictionary.
    fields.merge({{"serverJson", Reports::jsonText(serverJson.isNothing() ? Json::dict() : withoutSecrets(serverJson))},
                  {"cartJSON", Reports::jsonText(withoutSecrets(cart))},
                  {"errPlace", TextUtil::isEmpty(errorPlace) ? QString("") : errorPlace}});
    return send(fields, "MissPays", "MissPays");
}

Json ParseHandler::saveRepayOrderInfo(const QString& orderIds, const Json& cart, const QString& payMethod) {
    Json fields = Reports::orderRecord({.orderIds = orderIds,
                                        .prodIds = Reports::skusOf(cart["items"]),
                                        .shipping = cart["ship_total"].toFloat(),
                                        .total = cart["total_usd"].toFloat(),
                                        .payMethod = payMethod,
                                        .source = cart});
    return send(fields.set("deviceModel", remoteLog->deviceInfo), Reports::ordersTable, "repay");
}

void ParseHandler::appendCommonInfos(Json& record) {
    const IContext* ctx = IContext::getCtx();
    record.merge({{"gl_type", "KQI"},
                  {"datetime", Clock::date().toString("yyyy-MM-dd HH:mm:ss")},
                  {"host", QUrl(ctx->envs->hostServer.get()).host()},
                  {"deviceId", ctx->user->deviceId},
                  {"deviceInfo", remoteLog->deviceInfo},
                  {"version", ctx->envs->appVersionStr}});
}

void ParseHandler::postInBackgroundThread(const Json& record) {
    // The record is captured by value, since the job may run long after the caller has returned.
    remoteLog->queue.post([record] { postData(record); });
}

void ParseHandler::postData(const Json& record) {
    Reports::logPost(record);
    HttpRequest request = HttpUtil::getFormRequest("https://" + Settings::text("hosts.errorLog") + "/gelf");
    // Replaces the body of the form request with the JSON text. The result of the request is not
    // looked at, so each record gets one attempt.
    request.body = record.serialize();
    Http::sendNow(request);
}

void ParseHandler::savePushShopcart() {
    const Ref<KQUser> user = IContext::getCtx()->user;
    if (user->shopcartNum < 1) return;
    // Asked only after the cart check, so an empty cart does not touch the daily mark. From debug
    // level 1 on, the reminder goes out even if the day's task is done.
    if (EXUtil::isDayTaskDoneThenSetDone("ShopCartPush") && IContext::debugLevel() < 1) return;
    if (TextUtil::isEmpty(user->firebasePushToken)) return;
    // Nobody waits for this reminder, and the next day asks for it again.
    KQCloud::changeByGet("/index.php?com=device&t=setPushShopcart", {{"token", user->firebasePushToken}},
                         {.done = [] {}, .refused = [] {}, .unknown = [] {}});
}
