/*
 * Asks for recommended products page by page, without parameters of its own, and shows them in the
 * list that PromotionScreen runs.
 */
#include "promotions/lists/recommendation_view_controller.h"

#include "app/core/kq_language.h"
#include "app/net/assumed.h"
#include "toolkit/screens/screen_registry.h"

SCREEN(RecommendationViewController);

void RecommendationViewController::viewDidLoad() {
    PromotionScreen::viewDidLoad();
    setNaviTitle(KQLanguage::get("LABEL.HOME.RECOMMEND"));
    addProducts(PagedRows::pagesOf(*this, Assumed::path("recommendations")));
    loadList();
}
