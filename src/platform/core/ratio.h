#pragma once

#include "platform/core/json.h"

// Width by height, for sizes that come from data or pictures: the fallback when either is 0, absent or infinite.
double ratio(const Json& width, const Json& height, double fallback);
