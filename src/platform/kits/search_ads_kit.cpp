/*
 * Asks for the advert details and passes on only the answer's value.
 */
#include "platform/kits/search_ads_kit.h"

#include "platform/kits/kit.h"

void SearchAdsKit::ask(const Callback<void(const Json&)>& completion) {
    Kit::ask("searchAds.ask", {}, [completion](const KitAnswer& answer) { completion(answer.value); });
}
