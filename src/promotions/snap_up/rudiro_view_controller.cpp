/*
 * Shows the snap-up deals kept from an earlier visit at once and refreshes them unseen, or loads
 * with the usual wait when none are kept. A first page that succeeds reaches didLoadList(), which
 * keeps its rows for the next visit. The list also refreshes unseen whenever `rudiroRefresh` is
 * posted.
 */
#include "promotions/snap_up/rudiro_view_controller.h"

#include "app/core/app_envs.h"
#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "app/core/notify.h"
#include "app/net/assumed.h"
#include "app/store/cache_handler.h"
#include "promotions/snap_up/rudiro_space.h"
#include "toolkit/screens/screen_registry.h"

SCREEN(RudiroViewController);

void RudiroViewController::viewDidLoad() {
    PromotionScreen::viewDidLoad();
    setNaviTitle(KQLanguage::get("SNAP.UP.TITLE"));
    deals_ = addProducts(PagedRows::pagesOf(*this, Assumed::path("snapUps")));
    // Set before the first rows come in, so that these are already drawn as RudiroSpace.
    DealRow::showIn(*deals_,
                    [](QRectF frame, const Json& deal) -> Ref<DealRow> { return make<RudiroSpace>(frame, deal); });
    Notifications::observe(Notify::rudiroRefresh, this, [this] { deals_->refresh(PagedRows::Wait::Unseen); });

    const Json kept = ctx->cacheHandler->get(CacheHandler::snapUpsKey)["deals"];
    if (kept.count() == 0) return loadList();
    deals_->setRows(kept);
    deals_->refresh(PagedRows::Wait::Unseen);
}

void RudiroViewController::didLoadList(const Json& reply) {
    // An empty first page is kept too, and the next visit then starts with a visible load.
    ctx->cacheHandler->save(CacheHandler::snapUpsKey, {{"deals", deals_->rowsOf(reply)}});
}
