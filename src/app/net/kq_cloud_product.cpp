#include "app/core/app_session.h"
#include "app/core/i_context.h"
#include "app/net/kq_cloud.h"
#include "app/util/app_utils.h"
#include "platform/core/journal.h"
#include "platform/text/format.h"

namespace {

constexpr auto staticPartPath = "/cdn.html?com=detail&t=getDetailCDN";
constexpr auto realTimePartPath = "/index.php?com=data&t=getDetailDynamic";

Json productParams(const QString& productId) {
    Json params = {{"pid", productId}};
    const QString warehouse = IContext::getCtx()->session->lastSelectedWarehouse;
    if (!warehouse.isEmpty()) params.set("warehouse", warehouse);
    return params;
}

// The two replies about one product; the second to arrive brings the answer.
struct ProductParts : Counted {
    explicit ProductParts(const KQCloud::Finish& finish) : finish(finish) {}

    KQCloud::Finish receiver(Json& part) {
        return [parts = Ref(this), &part](const Json& reply) {
            part = reply;
            if (!parts->staticPart.isAbsent() && !parts->realTimePart.isAbsent()) parts->finish(parts->combined());
        };
    }

    Json combined() const {
        for (const Json& part : {staticPart, realTimePart}) {
            // A bare list passes the tests for an error.
            if (!part.isDict()) return KQCloud::errorJson();
            if (part.isError()) return part;
            // Whoever gets a success opens the options, and would sell half a product.
            if (!part["result"].isDict()) return Json(part).set("code", "01");
        }
        const Json reply = {{"code", "00"}, {"result", staticPart.result().toDict().merge(realTimePart.result())}};
        if (IContext::debugLevel() > 0) log("combineJson:\n\n" + QString::fromUtf8(reply.serialize()));
        return reply;
    }

    KQCloud::Finish finish;
    Json staticPart;
    Json realTimePart;
};

// Ids come from links too: whatever is no number goes in as a text, so that it cannot change the question.
QString asJsonValue(const QString& productId) {
    return Json::parse(productId).kind() == Json::Kind::Int ? productId
                                                            : QString::fromUtf8(Json(productId).serialize());
}

}  // namespace

Ref<CloudFuture> KQCloud::getProdJson(const QString& productId, const Finish& finish) {
    Json params = productParams(productId);
    AppUtils::appendLangCurrency(params);

    const auto parts = make<ProductParts>(finish);
    const Ref<CloudFuture> first = load(staticPartPath, params, parts->receiver(parts->staticPart));
    load(realTimePartPath, params.set("selectWarehouse", "1"), parts->receiver(parts->realTimePart));
    return first;
}

Ref<CloudFuture> KQCloud::getProdJsonOld(const QString& productId, const Finish& finish) {
    return load(staticPartPath, productParams(productId), finish);
}

Ref<CloudFuture> KQCloud::getProdPoaInfo(const QString& productId, const Finish& finish) {
    Json params = productParams(productId);
    params.set("AutoMemCache", "1");
    params.set("jsonParam", format(R"({"product:getPoa": {"fields":"","productId":%@}})", asJsonValue(productId)));
    return load("/index.php?com=data&t=getData", params, finish);
}
