#include "demo/pictures/addresses.h"
#include "demo/records/categories.h"
#include "demo/records/files.h"
#include "demo/records/language.h"
#include "demo/routes.h"

namespace {

// Every version is answered with the present one.
DemoReply smartCategories(DemoCall& request) {
    return success(DemoCategories::smart(languageOf(request)));
}

DemoReply brands(DemoCall& request) {
    return shippedJson("brands.json");
}

DemoReply warehouseBanners(DemoCall& request) {
    const auto banner = [&](const QString& name, const QString& page) {
        return Json{{"img", bannerAddress(request, name, {770, 630})}, {"banner", request.address("web", page)}};
    };
    return success(Json{{"EU", banner("warehouse-eu", "/Wholesale-Electronics-c-1729.html")},
                        {"US", banner("warehouse-us", "/Wholesale-Home-c-1696.html")}});
}

const ComRoutes routes("cate", {{"getCatTree", smartCategories},
                                {"getBrands", brands},
                                {"getWarehouseBanners", warehouseBanners}});

}  // namespace
