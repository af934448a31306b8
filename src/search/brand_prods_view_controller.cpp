/*
 * Keeps a brand's id and takes its name as the title. A bare id goes through the Json constructor,
 * without a name.
 */
#include "search/brand_prods_view_controller.h"

#include "platform/core/pending.h"

BrandProdsViewController::BrandProdsViewController(const Json& brand) : brandId_(brand.safeString("brand_id")) {
    PENDING("BrandProdsViewController::BrandProdsViewController");
    setTitle(brand.safeString("name"));
}

BrandProdsViewController::BrandProdsViewController(const QString& brandId)
    : BrandProdsViewController(Json{{"brand_id", brandId}}) {}
