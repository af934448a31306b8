/*
 * Stacks the blocks of the cart page from top to bottom and keeps the scroll range in step with
 * them. drawIt throws away the earlier blocks, picks a set by the state of the group and adds them
 * through addFlow, which puts each one under the last. flows_ holds the blocks in their order on
 * the page, and positions and content height are worked out from it. A block that changes its
 * height later needs reorderFlows for the positions and resetContainer for the scroll range.
 */
#include "cart/older/cart_flows.h"

#include "app/core/i_context.h"
#include "cart/older/cart_address_view.h"
#include "cart/older/cart_coupon_view.h"
#include "cart/older/cart_deleted_prods_view.h"
#include "cart/older/cart_group.h"
#include "cart/older/cart_notes.h"
#include "cart/older/cart_order_view.h"
#include "cart/older/cart_price_total_view.h"
#include "cart/older/cart_save_later_view.h"

namespace {

constexpr double bottomCheckoutHeight = 60;

}  // namespace

CartFlows::CartFlows(QRectF frame, const Weak<CartPageDelegate>& page)
    : KeyboardScrollView(frame), page_(page), fullHeight_(frame.height()) {
    setIdentifier("CartFlows");
    setAlwaysBounces(true);
    setClips(false);
    // What shows when the page is pulled down.
    addSubview(make<View>(QRectF(0, -height(), width(), height())))->setCss("#page");
}

void CartFlows::drawIt(const CartGroup& group) {
    clearAllFlows();
    // With a frame 600 high, a cart with orders gets 540 and an empty one the full 600.
    setHeight(fullHeight_ - (group.isShopcartEmptyMode() ? 0 : bottomCheckoutHeight));
    if (group.isBlank()) {
        addFlow(CartNotes::drawNoItems(fullHeight_, onContinueShop));
    } else if (group.isShopcartEmptyMode()) {
        addFlow(CartNotes::drawNoItemsButHasSaveLater(onContinueShop));
        drawPutAside(group);
    } else {
        drawOrders(group);
        addFlow(make<CartAddressView>(group, page_));
        addFlow(make<CartPriceTotalView>(group.record(), page_));
        addFlow(make<CartCouponView>(group.record(), page_));
        drawPutAside(group);
        addFlow(CartNotes::drawNorton());
    }
    resetContainer();
}

void CartFlows::drawOrders(const CartGroup& group) {
    if (IContext::debugLevel() > 10)
        addFlow(CartNotes::drawShippingTo(group.record().countryId(), [page = page_](const QString& countryId) {
            // This runs on a later choice of country, when the page may be gone, so the weak
            // pointer is tested first.
            if (page) page->changeToCountryId(countryId);
        }));
    int index = 0;
    for (const SplitOrder& order : group.splitOrders())
        addFlow(make<CartOrderView>(order, index++, group.record(), page_));
}

void CartFlows::drawPutAside(const CartGroup& group) {
    addFlow(make<CartSaveLaterView>(group, page_));
    if (page_->visit().deletedProds.count() > 0) addFlow(make<CartDeletedProdsView>(page_));
}

void CartFlows::addFlow(const Ref<View>& flow) {
    // The position must be read before the append, because getLastPosY looks at the last entry of
    // flows_.
    flow->setY(getLastPosY());
    flows_.append(addSubview(flow));
}

void CartFlows::clearAllFlows() {
    // flows_ is emptied before the views go, so the next addFlow starts again at 0.
    for (const Ref<View>& flow : std::exchange(flows_, {})) flow->removeFromSuperview();
}

void CartFlows::reorderFlows() {
    double y = 0;
    for (const Ref<View>& flow : flows_) {
        flow->setY(y);
        y = flow->bottom();
    }
}

void CartFlows::resetContainer() {
    setContentSize({width(), getLastPosY()});
    // A shorter stack can leave the old offset past the new end, so the page moves back within its
    // edges.
    if (contentOffset().y() > maxOffset().y()) returnToEdges(false);
}

void CartFlows::removeContainerFromFlows(const Ref<View>& flow) {
    // This leaves a gap where the block stood, which closes only with reorderFlows.
    flows_.removeAll(flow);
    flow->removeFromSuperview();
}
