/*
 * Stores the collection id and the fashion flag, then marks the construction as pending.
 */
#include "promotions/promo_prods_view_controller.h"

#include "platform/core/pending.h"

PromoProdsViewController::PromoProdsViewController(const QString& collectionId, bool isFashionMode)
    : collectionId_(collectionId), isFashionMode_(isFashionMode) {
    PENDING("PromoProdsViewController::PromoProdsViewController");
}
