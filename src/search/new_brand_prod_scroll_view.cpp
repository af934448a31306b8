#include "search/new_brand_prod_scroll_view.h"

#include "platform/core/pending.h"

NewBrandProdScrollView::NewBrandProdScrollView(const QString& brandId, const QString& brandName)
    : brandId_(brandId), brandName_(brandName) {
    PENDING("NewBrandProdScrollView::NewBrandProdScrollView");
}
