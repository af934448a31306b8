#pragma once

#include "demo/request.h"

// "order", "shopcart" and "promotion", each 1 until the customer who is logged in has switched it off.
Json& pushChoicesOf(DemoCall& request);
