#pragma once

#include "platform/json/json.h"

// Width by height, for sizes that come from data or pictures: the fallback when either is 0, absent or infinite.
double ratio(const Json& width, const Json& height, double fallback);
// Width by height of a picture that a reply describes. It counts as square unless both sizes are above 0 and it is at
// most twenty times as tall as wide.
double pictureRatio(const Json& width, const Json& height);
