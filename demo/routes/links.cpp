// Where links from outside lead first: the newsletter's redirects and issues, and the lookup of short links.

#include "demo/records/titled_page.h"
#include "demo/routes.h"

namespace {

// "/go/PAGE" leads to that page of the shop's site.
DemoReply redirect(DemoCall& request) {
    return DemoReply::redirect(request.address("web", request.path().mid(3) + "?utm_source=newsletter"));
}

DemoReply issue(DemoCall&) {
    return titledPage("Newsletter", R"(<p><a id="deals" href="kelbrin://deal">Today's flash deals</a></p>
<p><a id="search" href="kelbrin://search-desk%20lamp">Lamps for your desk</a></p>)");
}

// A short link of the demo ends in its route.
DemoReply lookUp(DemoCall& request) {
    if (!request.has("branch_key")) return DemoReply::text("Whose link?", 400);
    return Json{{"data", Json{{"$deeplink_path", request.param("url").section('/', -1)}}}};
}

const PathRoute redirectRoute("news", "/go/*", redirect);
const PathRoute issueRoute("deals", "/deals/edm/app/*", issue);
const PathRoute lookUpRoute("linkLookup", "/v1/url", lookUp);

}  // namespace
