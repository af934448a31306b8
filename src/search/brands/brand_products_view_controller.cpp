#include "search/brands/brand_products_view_controller.h"

BrandProductsViewController::BrandProductsViewController(const QString& brandId, const QString& sortType)
    : BrandMenuListScreen({.titleKey = "LABEL.TITLE.PRODUCTS",
                           .path = "/cdn.html?com=brands&t=getProductList&c=api",
                           .params = Json{{"brand_id", brandId}},
                           .hottestSort = hottest,
                           .marksAtFirst = true},
                          sortType),
      brandId_(brandId) {}
