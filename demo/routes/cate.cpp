#include "demo/records/categories.h"
#include "demo/records/language.h"
#include "demo/routes.h"

namespace {

// Every version is answered with the present one.
DemoReply smartCategories(DemoCall& request) {
    return success(DemoCategories::smart(languageOf(request)));
}

const ComRoutes routes("cate", {{"getCatTree", smartCategories}});

}  // namespace
