/*
 * Shows the saved products in one column and moves a product into the cart when its buy button is
 * tapped. A move that succeeds takes the row away. After a refusal or a lost answer the saved
 * products are loaded again, and a product that is no longer among them counts as moved, provided
 * the session is still the same. The callbacks of the move hold the list weakly, because the
 * customer may close the sheet before the answer comes.
 */
#include "cart/saved/saved_product_list.h"

#include "app/core/notify.h"
#include "app/net/shop_change.h"
#include "cart/cart_requests.h"
#include "platform/json/record.h"
#include "product/options/quick_buy.h"
#include "toolkit/overlays/progress_overlay.h"
#include "ui/base/alert_utils.h"
#include "ui/base/errands.h"
#include "ui/base/kelb_view_controller.h"
#include "ui/cells/prod_row_cell.h"
#include "ui/cells/product_cells.h"
#include "ui/cells/product_items.h"
#include "user/session_renewal.h"

namespace {

Ref<Waterfall> oneColumn(double topInset) {
    const auto layout = make<Waterfall>();
    layout->columns = 1;
    layout->insets = {10, topInset, 10, 10};
    return layout;
}

}  // namespace

SavedProductList::SavedProductList(QRectF frame, double topInset, KelbViewController& screen, const Json& products)
    : CollectionView(frame, oneColumn(topInset)),
      screen_(&screen),
      items_(make<ProductItems>(screen)),
      products_(make<RecordList>(products)) {
    setIdentifier("SavedList");
    registerProductCells(*this);
    setDelegate(this);
    EmptyView::attach(this, &screen);
}

int SavedProductList::productCount() const {
    return products_->count();
}

// The record list is replaced as a whole; onMoved is not called, as no product was moved.
void SavedProductList::setProducts(const Json& products) {
    products_ = make<RecordList>(products);
    reload();
}

void SavedProductList::tapBuyBtn(const Ref<Record>& product) {
    const QString cartId = product->json.safeString("cart_id");
    // The cart id names the product in the request and later finds its row again, so without one
    // there is nothing to send.
    if (cartId.isEmpty() || !screen_) return;
    const Weak<ProgressOverlay> hud = screen_->showHUD();
    // The cart's count and the notification come before the check of the list, since the cart has
    // changed whether or not the list is still there.
    const auto takeMove = [list = weak(this), cartId](const Json& reply) {
        AlertUtils::showMessage(reply.msg(), 3);
        CartRequests::announceCount(reply.intValueForKey("shopcart_num"));
        Notifications::post(Notify::cartProdsDirty, Json());
        if (list) list->removeRow(cartId);
    };
    // Without an answer the move may or may not have happened. If the product turns out to be
    // still saved, the customer is told of the failed request; if that cannot be found out either,
    // that the answer was lost.
    const auto look = [list = weak(this), cartId, productId = product->json.kq_productId()] {
        CartRequests::lookForAddition(productId, {});
        if (!list) return tellAnswerLost();
        list->lookWhetherMoved(
            cartId, [] { tellRefusal(KQCloud::errorHttpJson()); }, &tellAnswerLost);
    };
    // The shop also refuses to move what it has moved already, when that answer was lost.
    const auto lookOnceMore = [list = weak(this), cartId](const Json& refusal) {
        // The first refusal is kept and told in both cases, because the second look only serves to
        // find out whether it still matters.
        const auto tell = [refusal] { tellRefusal(refusal); };
        list ? list->lookWhetherMoved(cartId, tell, tell) : tell();
    };
    const auto endWaiting = [hud] {
        if (hud) hud->hide();
    };
    KQCloud::changeByGet(
        "/index.php?com=shopcart&t=moveTempToCart", {{"cart_id", cartId}},
        {.done = takeMove, .refused = lookOnceMore, .unknown = look, .always = endWaiting, .onceFor = cartId});
}

void SavedProductList::lookWhetherMoved(const QString& cartId, const Callback<>& isNot, const Callback<>& isUnknown) {
    const auto take = [=, this](const Json& reply) {
        // A failed reply says nothing about the product, so its row must stay.
        if (!reply.isOK()) return isUnknown();
        for (const Json& product : reply.rows())
            if (product.safeString("cart_id") == cartId) return isNot();
        // To a customer whose session it has ended, the shop shows a guest's empty list.
        const auto take = [=, this](SessionRenewal::Finding finding) {
            // Absence from the list proves the move only if the session is as before; with any
            // other finding the row is kept and the caller reports.
            finding == SessionRenewal::Finding::AsBefore ? removeRow(cartId) : isUnknown();
        };
        SessionRenewal::check({this, take});
    };
    KQCloud::get(loadPath, {{"page", 1}}, {this, take});
}

// Finds the row by cart id and not by a remembered index, because other rows may have left while
// the request was running. The loop ends at the first match, as deleting shifts the indexes behind
// it. The listener is called last, so that it already reads the smaller count.
void SavedProductList::removeRow(const QString& cartId) {
    for (int index = 0; index < products_->count(); ++index) {
        if (products_->at(index)->json.safeString("cart_id") != cartId) continue;
        deleteItemsAtIndexPath(index, products_);
        break;
    }
    onMoved();
}

QSizeF SavedProductList::itemSize(CollectionView&, int index) {
    return ProductItems::collectionViewRowSizeForItem(*this, index, products_);
}

Ref<Cell> SavedProductList::itemCell(CollectionView&, int index) {
    const Ref<Cell> cell = items_->collectionViewRowCellForItem(*this, index, products_->at(index));
    // Only a product row has a buy button; any other kind of cell is passed on as it is.
    if (const auto row = cell.as<ProdRowCell>()) row->buyBtn->setTapHandler({this, &SavedProductList::tapBuyBtn});
    return cell;
}

void SavedProductList::didSelectItem(CollectionView&, int index) {
    onSelect(products_->at(index)->json);
}
