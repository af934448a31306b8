/*
 * Shows a paged list of products in the wish drawer, in two columns of cards or one column of
 * rows. The look decides the layout, the reuse id, the background and the cell's drawing, and it
 * can be changed while the list exists. Each row's record is shared by the list, the sizing and
 * the cells, so a change to it is seen by all of them.
 */
#include "home/wishes/drawer_product_list.h"

#include "app/core/app_envs.h"
#include "app/core/i_context.h"
#include "platform/queues/main_queue.h"
#include "routing/route_handler.h"
#include "ui/base/kelb_view_controller.h"
#include "ui/drawer/drawer_controller.h"

namespace {

using Look = DrawerProductList::Look;

// Registering and dequeuing both take the id from here, so the two can't differ.
QString reuseIdOf(Look look) {
    return look == Look::WishCard ? "WishCard" : look == Look::WishRow ? "WishRow" : "HistoryCard";
}

Ref<Waterfall> layoutFor(Look look) {
    const bool showsCards = look == Look::WishCard;
    const double spacing = showsCards ? IContext::getCtx()->envs->prodCardSpacing : 10;
    const auto layout = make<Waterfall>();
    layout->keepsRatio = true;
    layout->columns = showsCards ? DrawerProductCell::cardColumnCount : 1;
    layout->insets = {spacing, spacing, spacing, spacing};
    layout->columnSpacing = spacing;
    // Rows need no gap, since their height already includes 20 below the picture.
    layout->itemSpacing = showsCards ? spacing : 0;
    return layout;
}

}  // namespace

DrawerProductList::DrawerProductList(QRectF frame, KelbViewController& screen, Look look, Request request)
    : PagedCollection(frame, layoutFor(look), screen, request) {
    setClips(true);
    setAutoresizing(FlexibleHeight);
    idOf = [](const Json& product) { return product.kq_productId(); };
    cellFor = {this, &DrawerProductList::productCell};
    onSelect = {this, &DrawerProductList::openProduct};
    enablePull();
    configRightWishLayout(look);
}

void DrawerProductList::configRightWishLayout(Look look) {
    // Set before the reload, because itemSize and productCell read it to size and draw the cells.
    look_ = look;
    registerCell<DrawerProductCell>(reuseIdOf(look));
    setBackground(look == Look::WishCard ? QColor(0xf4, 0xf4, 0xf4) : Qt::white);
    setLayout(layoutFor(look));
    reload();
}

void DrawerProductList::removeProduct(const QString& productId) {
    // The row's buttons share the record.
    if (const Ref<Record> row = rows()->at(indexOfId(productId))) row->json.set("price_alert", 0);
    // Comes after the price alert is reset, as the record can't be found by its id once it is
    // removed.
    removeRowWithId(productId);
}

void DrawerProductList::setPriceAlert(const QString& productId, bool isSet) {
    const int index = indexOfId(productId);
    if (index < 0) return;
    rows()->at(index)->json.set("price_alert", int(isSet));
    // Of the three looks only the wish row has a discount watch to redraw. The others just keep
    // the value in the record.
    if (look_ == Look::WishRow) redrawRow(index);
}

QSizeF DrawerProductList::itemSize(CollectionView&, int index) {
    return DrawerProductCell::sizeFor(look_, *rows()->at(index));
}

Ref<Cell> DrawerProductList::productCell(const Ref<Record>& row, IndexPath path) {
    const auto cell = dequeue<DrawerProductCell>(reuseIdOf(look_), path);
    cell->show(look_, row, screen());
    return cell;
}

void DrawerProductList::openProduct(const Ref<Record>& row) {
    RouteHandler::openProdDetailFromJson(row->json);
    RouteHandler::shrinkFloatingViews();
    // The screen and its drawer are looked up when the delay ends, and if either is missing by
    // then nothing is closed.
    MainQueue::after(0.3, this, [this] {
        if (const auto drawer = screen() ? screen()->drawerController() : nullptr) drawer->closeDrawerAnimated(true);
    });
}
