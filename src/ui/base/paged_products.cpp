/*
 * Joins a paged collection to the product cells and switches between cards and rows. The
 * constructor registers the cells and sets the callbacks before it picks the style; from then on
 * showsRows_ decides layout, cells and, without a sizeFor, sizes. A change of currency either
 * redraws the rows or fetches the list again.
 */
#include "ui/base/paged_products.h"

#include "app/core/notify.h"
#include "platform/core/notifications.h"
#include "routing/route_handler.h"
#include "ui/base/kelb_view_controller.h"
#include "ui/cells/product_cells.h"
#include "ui/cells/product_items.h"

PagedProducts::PagedProducts(QRectF frame, KelbViewController& screen, int listStyle, Request request)
    : PagedCollection(frame, ProductItems::createWaterFlowLayout(), screen, request),
      items_(make<ProductItems>(screen)) {
    registerProductCells(*this);
    idOf = [](const Json& product) { return product["products_id"].toText(); };
    cellFor = {this, &PagedProducts::productCell};
    onSelect = {this, &PagedProducts::openProduct};
    setListStyle(listStyle);
    // All that a change of currency announces.
    Notifications::observe(Notify::reloadIndex, this, [this, isPaged = bool(request)] {
        if (convertsPrices) return reload();
        // A list without a request, or one that has not started yet, is left alone.
        if (isPaged && (hasFirstPage() || isLoading())) loadFirstPage();
    });
}

void PagedProducts::setListStyle(int style) {
    // Only 0 means cards, so a style of 5 gives rows. Set first, since sizes and cells read it
    // when the list reloads.
    showsRows_ = style != cardStyle;
    const auto waterfall = layout().as<Waterfall>();
    showsRows_ ? ProductItems::configRowLayout(*waterfall) : ProductItems::configCardLayout(*waterfall);
    setBackground(showsRows_ ? Qt::white : QColor(0xf4, 0xf4, 0xf4));
    if (isLoaded()) reload();
}

void PagedProducts::openProduct(const Ref<Record>& row) {
    if (row->json.isMockItem()) return;
    willOpen(row->json);
    RouteHandler::openProdDetailFromJson(row->json);
}

QSizeF PagedProducts::itemSize(CollectionView& list, int index) {
    // A sizeFor that has been set wins over both styles.
    if (sizeFor) return PagedCollection::itemSize(list, index);
    return showsRows_ ? ProductItems::collectionViewRowSizeForItem(list, index, rows())
                      : ProductItems::collectionViewSizeForItem(list, index, rows());
}

Ref<Cell> PagedProducts::productCell(const Ref<Record>& row, IndexPath path) {
    // Done for each cell as it is built, so a plain reload() is enough after a change of currency.
    if (convertsPrices) setExchangeRate(row->json);
    return showsRows_ ? items_->collectionViewRowCellForItem(*this, path.row, row)
                      : items_->collectionViewCellForItem(*this, path.row, row);
}

void PagedProducts::commitViewedProdsRank() {
    items_->commitViewedProdsRank();
}
