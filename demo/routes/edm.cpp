#include "demo/routes.h"

namespace {

// Every newsletter leads to the same page.
DemoReply promotionPage(DemoCall& request) {
    return request.has("utm_medium") ? success(request.address("web", "/help/index.html"))
                                     : refusal("Which newsletter?");
}

const ComRoutes routes("edm", {{"getEdmUrl", promotionPage}});

}  // namespace
