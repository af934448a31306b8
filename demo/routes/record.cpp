#include "demo/routes.h"

namespace {

// Visit statistics and the error log are taken and forgotten.
const ComRoutes routes("record", {{"visit", plainSuccess}});
const PathRoute errorLog("errorLog", "/gelf", plainSuccess);

}  // namespace
