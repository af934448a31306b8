#pragma once

#include <functional>

#include "demo/records/catalog.h"

// What the product page is told about a product: all that may be cached, and the prices and stock of the moment in
// the warehouse that the request names.
Json productDescription(DemoCall& request, const DemoProduct& product);
Json productOffer(DemoCall& request, const DemoProduct& product);

// Cards of other products, those of the same categories first. Page 1 comes with the description.
Json relatedProducts(DemoCall& request, const DemoProduct& product, int page);
int snapUpSerial(const DemoProduct& product);
// In UTC. Flash deals end then.
int secondsToMidnight();

// "options", "options_poa", "options_poa_isdisplay" and "def_poa".
Json productOptions(const DemoCall& request, const DemoProduct& product);

// A success with one of these about the product, or the refusal for an id that is not on sale.
Json aboutProduct(DemoCall& request, const QString& id, const std::function<Json(DemoCall&, const DemoProduct&)>& tell);
Json noSuchProduct(const DemoRequest& request);
