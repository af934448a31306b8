/*
 * Answers a store lookup with a single result: an app's version, release notes and id, and a page
 * address under the same "storeLookup" name as the route.
 */
#include "demo/routes.h"

namespace {

// The app store, where a newer version waits.
DemoReply lookUp(DemoCall& request) {
    const Json app = {{"version", "4.7.0"},
                      {"releaseNotes", "Product lists scroll more smoothly, and wishes can be sorted into groups."},
                      {"trackId", 4600170315LL},
                      {"trackViewUrl", request.address("storeLookup", "/app/kelbrin")}};
    return Json{{"resultCount", 1}, {"results", Json::list({app})}};
}

const PathRoute lookup("storeLookup", "/lookup", lookUp);

}  // namespace
