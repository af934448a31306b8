#pragma once

#include "home/wishes/drawer_product_cell.h"
#include "ui/base/paged_collection.h"

// A list of the wish drawer. A tap opens the product and closes the drawer.
class DrawerProductList : public PagedCollection {
public:
    using Look = DrawerProductCell::Look;

    DrawerProductList(QRectF frame, KelbViewController& screen, Look look, Request request);

    void configRightWishLayout(Look look);
    Json products() const { return rows()->toJson(); }
    void removeProduct(const QString& productId);
    void setPriceAlert(const QString& productId, bool isSet);

private:
    QSizeF itemSize(CollectionView& list, int index) override;
    Ref<Cell> productCell(const Ref<Record>& row, IndexPath path);
    void openProduct(const Ref<Record>& row);

    Look look_;
};
