#pragma once

#include "demo/records/product.h"
#include "demo/request.h"

// For the product page's record: the summary "description" and the HTML "desc"; for what is sold in sizes also
// "sizeChart" and "guide_img".
Json descriptionFields(const DemoCall& request, const DemoProduct& product);
