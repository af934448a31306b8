/*
 * Turns what the customer does into calls of the outside analytics kits. Plain events go through
 * sendEvent to Facebook and web analytics. Product events first read the product into a
 * ProductFacts, then give each kit those facts in its own shape. Going to the background sets user
 * properties instead of sending an event, and saveUtmSourceToGA fills in where an opened address
 * came from. No state is kept between calls.
 */
#include "analytics/kq_analytics.h"

#include "analytics/recommend_tracker.h"
#include "app/util/kelb_string.h"
#include "app/util/text_util.h"
#include "catalog/tree/cate_handler.h"
#include "catalog/tree/x_smart_cate.h"
#include "platform/kits/app_analytics_kit.h"
#include "platform/kits/conversion_kit.h"
#include "platform/kits/facebook_kit.h"
#include "platform/kits/web_analytics_kit.h"
#include "routing/links/link.h"

namespace {

// The shop gives the prices of products in dollars, whatever currency the customer sees.
constexpr auto dollars = "USD";

constexpr auto campaignSource = "&cs";
constexpr auto campaignMedium = "&cm";

// For the ids -1, -2 and so on.
constexpr const char* smartCateNames[] = {"Hobbies & Outdoor", "Digital Life",    "Men's Fashion",  "Women's Fashion",
                                          "Lifestyle",         "Jewelry & Watch", "Health & Beauty"};

void sendEvent(const QString& name, const Json& parameters = {}, const Json& value = {}) {
    FacebookKit::logEvent(name, parameters, value);
    // This service gets one label instead of the whole set of parameters: a single parameter gives
    // its value, while none or several give "".
    WebAnalyticsKit::event("Base", name, parameters.count() == 1 ? parameters.firstValue().toText() : "", value);
}

// What the services are told of one product.
struct ProductFacts {
    explicit ProductFacts(const Json& product)
        : id(product.kq_productId()),
          sku(product.kq_productSku()),
          label(product.kq_ga_productName()),
          cateId(product.kq_prod_cate_id()),
          category(CateHandler::getGACategoryDescription(cateId)),
          price(product["final_price"].toFloat()) {}

    // The caller chooses contentId, because the cart and the wishlist name a product by its id and
    // the product view by its sku.
    Json facebookParameters(const QString& contentId) const {
        return {{"fb_currency", dollars}, {"fb_content_type", category}, {"fb_content_id", contentId}};
    }

    Json itemParameters(const QString& itemName) const {
        return {{"item_name", itemName},
                {"item_id", id},
                {"item_category", cateId},
                {"price", price},
                {"currency", dollars}};
    }

    QString id;
    QString sku;
    QString label;
    // Has to stay declared above category: members are initialised in the order of their
    // declaration, and category is worked out from this one.
    QString cateId;
    QString category;
    double price;
};

void reportInterest(const QString& property, const QString& smartId) {
    const QString name = KQAnalytics::getSmartCateName(smartId);
    // An unknown or empty id leaves both properties as they were. For "-3" the first one becomes
    // "Men's Fashion"; the second, ending in "_num", is made from the id itself.
    if (name.isEmpty()) return;
    AppAnalyticsKit::setUserProperty(property, name);
    AppAnalyticsKit::setUserProperty(property + "_num", KelbString::cutCharAfterIfHas(smartId, "-"));
}

}  // namespace

void KQAnalytics::logEvent(const QString& event) {
    sendEvent(event);
}

void KQAnalytics::logEvent(const QString& page, const QString& label) {
    // Only null stops the event. An empty label still goes out, so "Home" with "" is sent as "Home
    // " with the space at its end.
    if (!page.isNull() && !label.isNull()) sendEvent(page + u' ' + label);
}

void KQAnalytics::logEvent(const QString& name, const Json& parameters) {
    sendEvent(name, parameters);
}

void KQAnalytics::logEvent(const QString& name, double valueToSum, const Json& parameters) {
    sendEvent(name, parameters, valueToSum);
}

void KQAnalytics::saveWishlist(const Json& product) {
    const ProductFacts facts(product);
    // If one of the three is missing, none of the services hears of the wish.
    for (const QString& needed : {facts.cateId, facts.category, facts.id})
        if (TextUtil::isEmpty(needed)) return;

    FacebookKit::logEvent("fb_mobile_add_to_wishlist", facts.facebookParameters(facts.id), 0);
    WebAnalyticsKit::collectAdvertisingId(true);
    WebAnalyticsKit::productAction("click",
                                   {facts.id, facts.label, facts.category, product["final_price_usd"].toFloat()});
    AppAnalyticsKit::logEvent("add_to_wishlist", facts.itemParameters(product.kq_productName()));
}

void KQAnalytics::addToCart(const Json& product) {
    // Less strict than the wishlist: a product with missing fields is still reported, and only an
    // absent one is not.
    if (product.isNothing()) return;
    const ProductFacts facts(product);
    FacebookKit::logEvent("fb_mobile_add_to_cart", facts.facebookParameters(facts.id), facts.price);
    WebAnalyticsKit::collectAdvertisingId(true);
    WebAnalyticsKit::productAction("add", {facts.id, facts.label, facts.category, facts.price});
    AppAnalyticsKit::logEvent("add_to_cart", facts.itemParameters(facts.sku));
}

void KQAnalytics::addViewedProd(const Json& product) {
    const ProductFacts facts(product);
    // The sku stands for the product in each call of this method, where the cart and the wishlist
    // send the id.
    FacebookKit::logEvent("fb_mobile_content_view", facts.facebookParameters(facts.sku), facts.price);
    WebAnalyticsKit::productAction("detail", {facts.sku, facts.label, facts.category, facts.price});
    ConversionKit::remarketing({{"action_type", "page_view"},
                                {"product_category", facts.cateId},
                                {"value", facts.price},
                                {"product_id", facts.sku}});
}

void KQAnalytics::logFacebookProdKeyWord(const QString& keyword, bool isSuccess) {
    FacebookKit::logEvent(
        "fb_mobile_search",
        {{"fb_content_type", "Products"}, {"fb_search_string", keyword}, {"fb_success", isSuccess ? "1" : "0"}});
}

void KQAnalytics::logSmartCateTap(const QString& page, const Ref<XSmartCate>& smartCate) {
    if (smartCate) logEvent(page, QString("CATEID_" + smartCate->cateId));
}

void KQAnalytics::appOpen() {
    FacebookKit::activate();
    AppAnalyticsKit::logEvent("app_open");
}

void KQAnalytics::onEventEnterBackground() {
    const QStringList best = RecommendTracker::sharedInstance()->getLastRankSmartCateIds().split(',');
    // value gives "" beyond the end of the list, and reportInterest ignores that. So with a single
    // id only "cate_first" is set, and with no id neither is.
    reportInterest("cate_first", best.value(0));
    reportInterest("cate_second", best.value(1));
}

QString KQAnalytics::getSmartCateName(const QString& smartId) {
    for (int index = 0; index < std::ssize(smartCateNames); ++index)
        if (smartId == QString::number(-1 - index)) return smartCateNames[index];
    return "";
}

void KQAnalytics::saveUtmSourceToGA(const QString& url, const QString& sourceApp) {
    WebAnalyticsKit::collectAdvertisingId(true);
    Json fields = WebAnalyticsKit::campaignFields(url);

    const bool isAppLink = Link(url).isApp();
    const QString host = QUrl(url).host();
    // A source named in the address itself wins. Otherwise an app link counts as coming from
    // sourceApp, and a web address as coming from its host; an address with neither gets no source
    // here.
    if (!fields.has(campaignSource) && (isAppLink || !host.isEmpty()))
        fields.set(campaignMedium, "referrer").set(campaignSource, isAppLink ? sourceApp : host);
    // Catches a source that is still missing, an empty sourceApp, and the placeholder "_". A
    // medium set above stays "referrer" even then.
    if (TextUtil::isEmpty(fields[campaignSource]) || fields[campaignSource] == Json("_"))
        fields.set(campaignSource, "No Campaign");

    WebAnalyticsKit::setField("&cd", "Record Utm Source");
    WebAnalyticsKit::screen(fields);
}
