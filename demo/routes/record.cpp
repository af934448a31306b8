#include "demo/routes.h"

namespace {

// Visit statistics and the error log are taken and forgotten.
DemoReply accept(DemoCall&) {
    return success();
}

const ComRoutes routes("record", {{"visit", accept}});
const PathRoute errorLog("errorLog", "/gelf", accept);

}  // namespace
