#include "demo/routes.h"

namespace {

// The demo shop sends no pushes, so it keeps no tokens.
DemoReply askForCartReminder(DemoCall& request) {
    return request.param("token").isEmpty() ? refusal("The push token is missing.") : success();
}

const ComRoutes routes("device", {{"setPushShopcart", askForCartReminder}});

}  // namespace
