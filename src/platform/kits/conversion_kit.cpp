/*
 * Notes conversion and remarketing calls in the journal. The public calls go through report(),
 * which joins the account id from the settings with the details of the call.
 */
#include "platform/kits/conversion_kit.h"

#include "platform/kits/kit.h"

namespace {

void report(const QString& call, const Json& details = {}) {
    Kit::note(call, Json{{"id", Kit::setting("conversion.id")}}.merge(details));
}

}  // namespace

void ConversionKit::enableUsageReports() {
    report("conversion.enableUsageReports");
}

void ConversionKit::conversion(Goal goal, const QString& value, bool isRepeatable) {
    // A goal other than Launch takes the purchase label, so a new Goal needs its own case here.
    const QString label = Kit::setting(goal == Goal::Launch ? "conversion.launchLabel" : "conversion.purchaseLabel");
    report("conversion.conversion", {{"label", label}, {"value", value}, {"isRepeatable", isRepeatable}});
}

void ConversionKit::remarketing(const Json& parameters) {
    report("conversion.remarketing", {{"parameters", parameters}});
}
