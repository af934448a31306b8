#pragma once

#include "demo/request.h"

// "pop_event" and "float_event" for a customer whose address begins with "party"; for all others no event is running.
Json runningEvents(DemoCall& request);
