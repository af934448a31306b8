/*
 * Two lookups answer with data about one product: one reads its id from a plain parameter, the
 * other from a dictionary inside a JSON parameter.
 */
#include "demo/records/details.h"
#include "demo/routes.h"

namespace {

DemoReply offer(DemoCall& request) {
    return aboutProduct(request, request.param("pid"), productOffer);
}

DemoReply namedData(DemoCall& request) {
    const Json asked = Json::parse(request.param("jsonParam"))["product:getPoa"];
    if (!asked.isDict()) return refusal("The shop has no such data.");
    return aboutProduct(request, asked["productId"].toText(), productOptions);
}

const ComRoutes routes("data", {{"getDetailDynamic", offer}, {"getData", namedData}});

}  // namespace
