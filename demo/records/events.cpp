/*
 * Offers promotions only to customers whose address begins with "party"; others get an empty
 * dictionary.
 */
#include "demo/records/events.h"

#include "demo/pictures/addresses.h"
#include "demo/records/customers.h"

Json runningEvents(DemoCall& request) {
    const DemoCustomer* customer = customerOf(request);
    // The null test stays first, since a visitor who is not logged in has no address to look at.
    if (!customer || !customer->email.startsWith("party")) return Json::dict();
    return {{"pop_event", Json{{"to", "once_deals"},
                               {"imgUrl", bannerAddress(request, "deals", {750, 400})},
                               {"deeplink", "kelbrin://deal"}}},
            {"float_event", Json{{"to", "every"},
                                 {"imgUrl", iconAddress(request, "gift", "red")},
                                 {"edge", "right"},
                                 {"bottom", 120},
                                 {"deeplink", "kelbrin://rudiro"}}}};
}
