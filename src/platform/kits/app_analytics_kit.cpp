/*
 * Writes app analytics calls to the journal through Kit::note, under names that start with
 * "appAnalytics"; nothing is answered, and the item id for indexing comes from the settings.
 */
#include "platform/kits/app_analytics_kit.h"

#include "platform/kits/kit.h"

void AppAnalyticsKit::configure() {
    Kit::note("appAnalytics.configure");
}

void AppAnalyticsKit::registerForAppIndexing() {
    Kit::note("appAnalytics.registerForAppIndexing", {{"itemId", Kit::setting("storePage.itemId")}});
}

void AppAnalyticsKit::logEvent(const QString& name, const Json& parameters) {
    Kit::note("appAnalytics.logEvent", Json{{"name", name}}.set("parameters", parameters));
}

void AppAnalyticsKit::setUserProperty(const QString& name, const QString& value) {
    Kit::note("appAnalytics.setUserProperty", {{"name", name}, {"value", value}});
}
