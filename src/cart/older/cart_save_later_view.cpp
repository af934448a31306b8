/*
 * Lays the saved products out as small rows in a clipping list view and folds that list by
 * changing its height, so the rows stay in place while hidden. The fold state is kept in the app
 * state and not in the view, because the page builds new views for each redraw. A product sent
 * back to the cart goes through the page's actionThenRedraw, and ids left in the page's visit tell
 * the next redraw which line was touched.
 */
#include "cart/older/cart_save_later_view.h"

#include "app/core/app_state.h"
#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "app/net/kq_cloud.h"
#include "cart/older/cart_group.h"
#include "toolkit/motion/animation.h"
#include "ui/style/shop_look.h"
#include "ui/widgets/expanded_icon.h"

namespace {

std::atomic<bool>& isLaterContainerOpened() {
    return IContext::getCtx()->state->isLaterContainerOpened;
}

}  // namespace

CartSaveLaterView::CartSaveLaterView(const CartGroup& group, const Page& page) : CartBlock(page) {
    const Json products = group.tempProducts();
    // From here on headerLine_, list_ and icon_ stay null; the one handler that uses them hangs on
    // the header, which is not drawn either.
    if (products.count() == 0) return;

    headerLine_ = addHeading(KQLanguage::get("SAVED.LATER.PRODS"), products.count(), 14);
    if (!group.isShopcartEmptyMode()) drawFoldingHeader();
    list_ = addSubview(make<View>(QRectF(10, contentTop, width() - 20, 0)));
    list_->setClips(true);
    for (int index = 0; index < products.count(); ++index)
        if (products.at(index).isDict()) drawRow(index, products.at(index));
    // Below an empty cart there is no header to tap, so the stored flag must not be able to keep
    // the list shut.
    fitList(group.isShopcartEmptyMode() || isLaterContainerOpened());
    mirror();
}

CartSaveLaterView::~CartSaveLaterView() {
    IContext::debugLog("////// CartSaveLaterView dealloc");
}

void CartSaveLaterView::drawFoldingHeader() {
    const auto header = addSubview(make<View>(QRectF(0, bandHeight, width(), contentTop - bandHeight)));
    header->setIdentifier("SavedHeader");
    header->onTap(this, &CartSaveLaterView::tapExpandSaveLater);
    icon_ = header->addSubview(make<ExpandedIcon>(QRectF(width() - 40, 10, 30, 20), isLaterContainerOpened().load()));
}

void CartSaveLaterView::drawRow(int index, const Json& product) {
    const QString cartId = product.safeString("cart_id");
    // Without the test for an empty id, a product that has none would match a visit in which
    // nothing was saved.
    const bool isJustSaved = !cartId.isEmpty() && cartId == page->visit().lastSavedProdCartId;
    const auto row =
        addSmallRow(*list_, index, product, width() - 150, isJustSaved ? KQLanguage::get("JUST.SAVED") : QString());

    const auto remove = addTrashCan(*row, {row->width() - 80, 15, 30, 30}, ShopLook::faint);
    remove->setIdentifier("RemoveSaved-" + cartId);
    remove->onTap(this, [this, product] { tapRemoveSavedProd(product); });

    const auto move = addSmallButton(*row, KQLanguage::get("TO.CART"));
    move->setIdentifier("ToCart-" + cartId);
    move->onTap(this, [this, cartId] { tapMoveProdToCart(cartId); });
}

void CartSaveLaterView::fitList(bool isOpen) {
    list_->setHeight(isOpen ? list_->lastSubviewBottom() : 0);
    setHeight(list_->bottom());
}

void CartSaveLaterView::tapExpandSaveLater() {
    const bool opens = !isLaterContainerOpened();
    isLaterContainerOpened() = opens;
    icon_->setExpandState(opens);
    // The line is shown for the whole animation in both directions. Its end reads the flag afresh
    // instead of using opens, so a second tap during the 0.3 seconds decides what stays visible.
    headerLine_->setAlpha(1);
    const auto fold = [this, opens] {
        fitList(opens);
        page->reorderFlows();
        page->resetContainer();
    };
    animate(0.3, fold, {this, [this] { headerLine_->setAlpha(isLaterContainerOpened() ? 1 : 0); }});
}

void CartSaveLaterView::tapRemoveSavedProd(const Json& product) {
    if (page->isKeyboardMasking()) return;
    const QString cartId = page->visit().lastRemovedProdCartId = product.safeString("cart_id");
    KQCloud::change(CartGroup::path("clearTempProducts"), {{"cart_ids[]", cartId}}, removalOf(product));
}

void CartSaveLaterView::tapMoveProdToCart(const QString& cartId) {
    if (page->isKeyboardMasking()) return;
    // The page runs this before it draws the reply and clears the id after drawing, so the mark
    // lasts for just that one redraw.
    const auto markLine = [page = page, cartId](const Json& reply) {
        if (reply.isOK()) page->visit().lastEditAttrsCartId = cartId;
    };
    KQCloud::changeByGet(CartGroup::path("moveToCart"), {{"cart_ids[]", cartId}}, page->actionThenRedraw(markLine));
}
