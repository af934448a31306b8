/*
 * Loads a product with two parallel requests and merges their replies into one. loadDatas gathers
 * the parameters that tell the customer's origin and, for a newsletter, first asks for its
 * promotion page. loadDatasCore then sends both requests, and whichever reply comes second starts
 * the merge, which ends in onLoaded or onFailed. The replies are not cleared afterwards, so a
 * loader serves one load.
 */
#include "product/page/detail_loader.h"

#include <QUrlQuery>

#include "analytics/statbox_tracker.h"
#include "app/core/app_session.h"
#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "app/core/startup_params.h"
#include "app/net/cloud_future.h"
#include "app/util/app_utils.h"
#include "ui/base/kelb_view_controller.h"
#include "user/kq_user.h"

namespace {

constexpr auto staticPath = "/cdn.html?com=detail&t=getDetailCDN";
constexpr auto realTimePath = "/index.php?com=data&t=getDetailDynamic";

// A link only tells the shop where the customer came from. Affiliates have a "pid" of their own, adverts name a
// currency that need not be the customer's, and "com" and "t" would make another request of this one.
bool mayComeFromLink(const QString& parameter) {
    // Leading signs are skipped and the name must end at a word boundary: "pid" and "pid[]" are
    // refused, "pid2" passes.
    static const QRegularExpression ownNames(R"(^\W*(com|t|pid|products_id|currency)\b)");
    return !parameter.contains(ownNames);
}

bool comesFromNewsletter(const Json& params) {
    return IContext::getCtx()->startupParams->isDeepLinkOpenMode && params.safeString("utm_source") == u"emarsys" &&
           !params.safeString("utm_medium").isEmpty();
}

}  // namespace

DetailLoader::DetailLoader(const Weak<KelbViewController>& screen, const QString& productId, const QString& warehouse)
    : screen_(screen), productId_(productId), warehouse_(warehouse), session_(IContext::getCtx()->user->sessionCount) {}

void DetailLoader::loadDatas(const QString& cardUrl) {
    const Json params = originParams(cardUrl);
    if (!comesFromNewsletter(params)) return loadDatasCore(params);
    const auto goOn = [this, params](const Json& reply) {
        // A reply that is not OK leaves the address empty, and the product is loaded all the same.
        if (reply.isOK()) edmMediumPackUrl_ = reply.msg();
        loadDatasCore(params);
    };
    screen_->httpGet("/index.php?com=edm&t=getEdmUrl", {{"utm_medium", params["utm_medium"]}}, {this, goOn});
}

// Later sources win: the card's query overwrites what the session remembered, even a campaign just
// marked with "_push". The filter runs over both, and the product's own ids are set after it, as
// it would remove them.
Json DetailLoader::originParams(const QString& cardUrl) const {
    const IContext* ctx = IContext::getCtx();
    Json params = ctx->session->utmWithURLs[productId_].toDict();
    if (ctx->startupParams->isOpenByPush) params.set("utm_campaign", params.safeString("utm_campaign") + "_push");
    const QUrlQuery query(cardUrl.section(u'#', 0, 0).section(u'?', 1));
    for (const auto& [key, value] : query.queryItems(QUrl::FullyDecoded)) params.set(key, value);

    for (const QString& key : params.keys())
        if (!mayComeFromLink(key)) params.remove(key);
    return params.merge({{"pid", productId_}, {"products_id", productId_}});
}

void DetailLoader::loadDatasCore(Json params) {
    StatboxTracker::sharedIntance()->trackCall(staticPath, params, screen_->className());

    // Carries nothing about the customer's origin, so that visitors from different links ask for
    // the same cached address.
    Json staticParams{{"AutoDayCache", "1"}, {"pid", productId_}, {"products_id", productId_}};
    for (Json* each : {&staticParams, &params}) {
        AppUtils::appendLanguage(*each);
        if (!warehouse_.isEmpty()) each->set("warehouse", warehouse_);
    }
    params.set("selectWarehouse", "1").set("AutoDayCache", "0");

    const auto keepIn = [this](std::optional<Json>& place) {
        return KQCloud::Finish(this, [this, &place](const Json& reply) {
            place = reply;
            if (!isLoading()) onDetailDataLoaded();
        });
    };
    memcacheURL_ = screen_->httpGet(staticPath, staticParams, keepIn(staticReply_))->api;
    screen_->httpGet(realTimePath, params, keepIn(realTimeReply_));
}

void DetailLoader::onDetailDataLoaded() {
    // Both replies are in by now. If both failed, the static one is reported.
    for (const Json& reply : {*staticReply_, *realTimeReply_}) {
        if (!reply.isOK() || !reply.result().isDict()) return onFailed(reply);
    }
    // The time that a deal had left when the static part was cached says nothing now.
    Json product = staticReply_->result();
    // Removed before the merge, so that a fresh time in the real-time part survives.
    product.remove("superdeals_expires_date").merge(realTimeReply_->result());
    if (product["image_list"].isNull()) return onFailed({{"result", KQLanguage::get("PROD.NOT.EXIST")}});
    onLoaded(product);
}
