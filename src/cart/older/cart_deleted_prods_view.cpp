/*
 * Lists the products removed during this visit to the cart and offers to buy them again or forget
 * them. The rows come from the visit's deletedProds, which removalOf fills, so the list survives
 * redraws of the page. Clearing empties that record first and then folds the block away.
 */
#include "cart/older/cart_deleted_prods_view.h"

#include "app/core/kq_language.h"
#include "toolkit/motion/animation.h"

CartDeletedProdsView::CartDeletedProdsView(const Page& page) : CartBlock(page) {
    const Json products = page->visit().deletedProds;
    addHeading(KQLanguage::get("DELETED.PRODS"), products.count());
    const auto clear = addTrashCan(*this, {width() - 40, bandHeight, 40, 40}, {0xaa, 0xaa, 0xaa});
    clear->setIdentifier("ClearRemoved");
    clear->onTap(this, &CartDeletedProdsView::tapClearRemoved);

    // Three products make a list 180 high and a block of 235.
    const auto list = addSubview(make<View>(QRectF(10, contentTop, width() - 20, products.count() * smallRowHeight)));
    int index = 0;
    for (const auto& [cartId, product] : products.entries()) drawRow(*list, index++, cartId, product);
    setHeight(list->bottom());
    mirror();
}

void CartDeletedProdsView::drawRow(View& list, int index, const QString& cartId, const Json& product) {
    // An empty id is ruled out first, as it would otherwise equal an empty lastRemovedProdCartId
    // and earn the badge.
    const bool isJustRemoved = !cartId.isEmpty() && cartId == page->visit().lastRemovedProdCartId;
    // The text ends 10 before the button: it starts at 50 and is 120 narrower than the block,
    // while the button takes the last 40 of the list.
    const auto row =
        addSmallRow(list, index, product, width() - 120, isJustRemoved ? KQLanguage::get("JUST.REMOVED") : QString());
    const auto buy = addSmallButton(*row, KQLanguage::get("BUY"));
    buy->setIdentifier("Rebuy-" + cartId);
    buy->onTap(this, [this, cartId, product] { tapRebuy(cartId, product); });
}

void CartDeletedProdsView::tapClearRemoved() {
    // Emptied before the animation, so a redraw in the meantime does not bring the rows back.
    page->visit().deletedProds = Json::dict();
    // Without clipping, the rows would stay visible outside the shrinking block.
    setClips(true);
    const auto collapse = [this] {
        // The height goes to 0 before the page arranges its blocks, so those below move up within
        // the same animation. The block itself leaves the page when it ends.
        setHeight(0);
        page->reorderFlows();
        page->resetContainer();
    };
    animate(0.3, collapse, {this, [this] {
                                if (page) page->removeContainerFromFlows(this);
                            }});
}

void CartDeletedProdsView::tapRebuy(const QString& cartId, const Json& product) {
    // Noted before the selector opens, while false tells it that the line is bought again and not
    // changed.
    page->visit().lastTapBuyCartId = cartId;
    openSelector(product, false);
}
