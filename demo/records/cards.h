#pragma once

#include "demo/records/catalog.h"

// A product as lists and strips show it, in the language and the currency of the request.
Json productCard(const DemoCall& request, const DemoProduct& product);
Json productCards(const DemoCall& request, const DemoProducts& products);

// {"id", "activity_name", "logo", "filter_keyword"}
Json activityCard(const DemoCall& request, const DemoActivity& activity);
