/*
 * Takes over the brand's id and the sort type as they are, unchecked.
 */
#include "search/brand_products_view_controller.h"

#include "platform/core/pending.h"

BrandProductsViewController::BrandProductsViewController(const QString& brandId, const QString& sortType)
    : brandId_(brandId), sortType_(sortType) {
    PENDING("BrandProductsViewController::BrandProductsViewController");
}
