/*
 * Builds the order record shared by cart purchases and repaid orders, and offers small helpers for
 * SKU lists, JSON text and verbose logging. It sends nothing itself: callers pass the record on to
 * the object store or the remote log.
 */
#include "analytics/reports.h"

#include "analytics/secrets.h"
#include "app/core/app_envs.h"
#include "app/core/i_context.h"
#include "app/util/ex_util.h"
#include "platform/core/journal.h"
#include "user/currency/currency_handler.h"
#include "user/kq_user.h"
#include "user/language/language_handler.h"

Json Reports::orderRecord(const Order& order) {
    const IContext* ctx = IContext::getCtx();
    Json record = {{"idfa", ctx->user->idfaUuid}, {"deviceId", ctx->user->deviceId}};
    for (const char* key : {"utm_campaign", "utm_source", "utm_medium", "utm_content", "utm_design"})
        record.set(key, EXUtil::getVal(key));
    // The items field counts the entries of prodIds, not the pieces: one entry bought three times
    // counts as 1.
    record.merge({{"appversion", ctx->envs->appVersionInt},
                  {"orderIds", order.orderIds},
                  {"prodIds", order.prodIds.join(',')},
                  {"currency", CurrencyHandler::currency().name},
                  {"totalShip", order.shipping},
                  {"totalCart", order.total},
                  {"items", int(order.prodIds.count())},
                  {"appLang", LanguageHandler::languageKey()}});
    // Discounts become top-level fields; a repaid order brings none.
    record.merge(order.discounts).set("paymethod", order.payMethod).set("deviceType", EXUtil::deviceName());
    // Secrets have to go before the source is flattened into a single text.
    if (!order.source.isNothing()) record.set("json", jsonText(withoutSecrets(order.source)));
    return record;
}

QStringList Reports::skusOf(const Json& products) {
    QStringList skus;
    for (const Json& product : products) skus.append(product.kq_productSku());
    return skus;
}

QString Reports::jsonText(const Json& value) {
    return QString::fromUtf8(value.serialize());
}

bool Reports::isVerbose() {
    return IContext::debugLevel() > 2;
}

void Reports::logPost(const Json& record) {
    // Returns early so that the record is not serialized for nothing below debug level 3.
    if (!isVerbose()) return;
    const QString separator(60, '-');
    log(separator);
    log("post data:" + jsonText(record));
    log(separator);
}
