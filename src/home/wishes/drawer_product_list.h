#pragma once

#include <QSet>

#include "home/wishes/drawer_product_cell.h"
#include "toolkit/view/collection_view.h"
#include "ui/base/paged_list.h"

class KelbViewController;

// A list of the wish drawer. It comes in pages, holds each product once, and keeps what changed while a page was on
// its way. A tap opens the product and closes the drawer.
class DrawerProductList : public CollectionView, public CollectionViewDelegate {
public:
    using Look = DrawerProductCell::Look;

    DrawerProductList(QRectF frame, KelbViewController& screen, Look look, PagedList::Request request);

    void setLook(Look look);
    Json products() const;

    // The first page takes the place of the rows. If it fails they stay; `done` comes in either case.
    void loadFirstPage(PagedList::Done done = {});
    // As if the customer had pulled the list down.
    void refresh();
    // Also drops the pages that are on their way.
    void clear();
    // After a page that the customer pulled for.
    PagedList::Done onRefreshed;

    // A product that is listed already moves there.
    void putFirst(const Json& product);
    void removeProduct(const QString& productId);
    void setPriceAlert(const QString& productId, bool isSet);

private:
    int itemCount(CollectionView& list) override;
    QSizeF itemSize(CollectionView& list, int index) override;
    Ref<Cell> itemCell(CollectionView& list, int index) override;
    void didSelectItem(CollectionView& list, int index) override;

    void takeFirstPage(const PagedList::Page& page);
    void takeNextPage(const PagedList::Page& page);
    void stopWaiting();
    Json unlistedAmong(const Json& candidates) const;
    int indexOfProduct(const QString& productId) const;

    const Weak<KelbViewController> screen_;
    const Ref<PagedList> pages_;
    const Ref<RecordList> rows_;
    Look look_;
    // The last page among the rows.
    int shownPage_ = 0;
    // Since the first page was asked for: a reply may be older than these changes.
    QSet<QString> addedIds_, removedIds_;
};
