/*
 * Answers afterSuccessPayed with the "deals" banner and the app link that goes with it.
 */
#include "demo/pictures/addresses.h"
#include "demo/routes.h"

namespace {

DemoReply banner(DemoCall& request) {
    return success({{"imgUrl", bannerAddress(request, "deals")}, {"deeplink", "kelbrin://deal"}});
}

const ComRoutes routes("shopcart", {{"afterSuccessPayed", banner}});

}  // namespace
