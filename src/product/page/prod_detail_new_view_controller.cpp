#include "product/page/prod_detail_new_view_controller.h"

#include "platform/core/pending.h"

ProdDetailNewViewController::ProdDetailNewViewController(const QString& productId) : productId_(productId) {
    PENDING("ProdDetailNewViewController::ProdDetailNewViewController");
}

Ref<ProdDetailNewViewController> ProdDetailNewViewController::withProductCardCell(const Json& card) {
    PENDING("ProdDetailNewViewController::withProductCardCell");
    return make<ProdDetailNewViewController>(card.safeString("products_id"));
}

void ProdDetailNewViewController::updateInitWarehouse(int warehouse) {
    PENDING("ProdDetailNewViewController::updateInitWarehouse");
}

void ProdDetailNewViewController::aniGoodToCart(const QString& imageUrl, const QString& accProdImgs) {
    PENDING("ProdDetailNewViewController::aniGoodToCart");
}

QString ProdDetailNewViewController::getMemcacheURL() const {
    return PENDING("ProdDetailNewViewController::getMemcacheURL"), QString();
}

void ProdDetailNewViewController::resetAllHeights() {
    PENDING("ProdDetailNewViewController::resetAllHeights");
}
