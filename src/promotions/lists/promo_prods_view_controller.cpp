/*
 * Shows one collection's products as a paged list, with the collection id sent as a parameter of
 * the requests. A general title stands first and gives way to the collection's own when a first
 * page brings one.
 */
#include "promotions/lists/promo_prods_view_controller.h"

#include "app/core/kq_language.h"
#include "app/net/assumed.h"

PromoProdsViewController::PromoProdsViewController(const QString& collectionId, bool isFashionMode)
    : collectionId_(collectionId), isFashionMode_(isFashionMode) {}

void PromoProdsViewController::viewDidLoad() {
    PromotionScreen::viewDidLoad();
    setNaviTitle(KQLanguage::get("EDM.PROMOTION"));
    addProducts(
        PagedRows::pagesOf(*this, Assumed::path("collection"), {{Assumed::field("collectionId"), collectionId_}}));
    loadList();
}

void PromoProdsViewController::didLoadList(const Json& reply) {
    // A reply without a title leaves the present one standing.
    if (const QString title = reply.safeString(Assumed::field("collectionTitle")); !title.isEmpty())
        replaceNavigationTitle(title);
}
