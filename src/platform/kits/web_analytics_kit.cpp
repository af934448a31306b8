/*
 * Turns tracking calls into notes for Kit. Fields set with setField() stay for the app and are
 * added to each later screen, event, product action, transaction and item by sendHit(), the one
 * way out for hits. campaignFields() sends nothing: it only translates an address into fields that
 * the caller can pass to screen().
 */
#include "platform/kits/web_analytics_kit.h"

#include <QUrlQuery>

#include "platform/core/per_app.h"
#include "platform/core/shared.h"
#include "platform/kits/kit.h"

namespace {

// Pairs each query parameter with the field that carries it in a hit.
constexpr std::pair<const char*, const char*> campaignFieldNames[] = {
    {"utm_source", "&cs"},  {"utm_medium", "&cm"}, {"utm_campaign", "&cn"}, {"utm_term", "&ck"},
    {"utm_content", "&cc"}, {"utm_id", "&ci"},     {"gclid", "&gclid"},     {"dclid", "&dclid"},
};

PerApp<Shared<Json>> stickyFields;

void sendHit(const QString& call, Json hit, const Json& ownFields = {}) {
    // The sticky fields are joined with the hit's own in a separate value, so what one hit adds
    // does not stay for the next.
    const Json fields = stickyFields->get().toDict().merge(ownFields);
    // A hit without fields gets no "fields" entry at all.
    if (fields.count() > 0) hit.set("fields", fields);
    Kit::note(call, hit);
}

Json describe(const WebAnalyticsKit::Product& product) {
    return {{"id", product.id}, {"name", product.name}, {"category", product.category}, {"price", product.price}};
}

}  // namespace

void WebAnalyticsKit::start(double dispatchInterval, int logLevel, bool tracksCrashes) {
    Kit::note("webAnalytics.start", {{"propertyId", Kit::setting("webAnalytics.propertyId")},
                                     {"dispatchInterval", dispatchInterval},
                                     {"logLevel", logLevel},
                                     {"tracksCrashes", tracksCrashes}});
}

void WebAnalyticsKit::collectAdvertisingId(bool on) {
    Kit::note("webAnalytics.collectAdvertisingId", {{"on", on}});
}

void WebAnalyticsKit::setField(const QString& field, const QString& value) {
    Kit::note("webAnalytics.setField", {{field, value}});
    // Only hits sent after this carry the field; setting it again replaces its value.
    stickyFields->change([&](Json& fields) { fields.set(field, value); });
}

Json WebAnalyticsKit::campaignFields(const QString& address) {
    // The fragment is cut off and what follows the first "?" is kept. "+" turns into a blank
    // before percent-decoding, so that an encoded plus, "%2B", stays a plus:
    // "/a?utm_source=spring+sale#top" gives "&cs" the value "spring sale".
    const QUrlQuery query(address.section('#', 0, 0).section('?', 1).replace('+', ' '));
    Json fields = Json::dict();
    for (const auto& [parameter, field] : campaignFieldNames) {
        const QString value = query.queryItemValue(parameter, QUrl::FullyDecoded);
        // A parameter that is missing and one that is empty look the same here, and neither makes
        // a field.
        if (!value.isEmpty()) fields.set(field, value);
    }
    return fields;
}

void WebAnalyticsKit::screen(const Json& fields) {
    // These fields are the hit's own, so they end up under "fields" with the sticky ones; other
    // hits put their data beside that entry.
    sendHit("webAnalytics.screen", Json::dict(), fields);
}

void WebAnalyticsKit::event(const QString& category, const QString& action, const QString& label, const Json& value) {
    sendHit("webAnalytics.event",
            Json{{"category", category}, {"action", action}, {"label", label}}.set("value", value));
}

void WebAnalyticsKit::productAction(const QString& action, const Product& product) {
    sendHit("webAnalytics.productAction", {{"action", action}, {"product", describe(product)}});
}

void WebAnalyticsKit::transaction(const Transaction& transaction) {
    sendHit("webAnalytics.transaction", {{"id", transaction.id},
                                         {"affiliation", transaction.affiliation},
                                         {"revenue", transaction.revenue},
                                         {"tax", transaction.tax},
                                         {"shipping", transaction.shipping},
                                         {"currency", transaction.currency}});
}

void WebAnalyticsKit::item(const QString& transactionId, const Product& product, int quantity,
                           const QString& currency) {
    sendHit("webAnalytics.item", {{"transactionId", transactionId},
                                  {"product", describe(product)},
                                  {"quantity", quantity},
                                  {"currency", currency}});
}
