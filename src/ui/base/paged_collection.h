#pragma once

#include "toolkit/lists/collection_view.h"
#include "ui/base/paged_rows.h"

// A collection whose items come in pages; `paged_rows.h` has the rules and an example. It is its own delegate:
// scrolling is heard through `onOffset`.
class PagedCollection : public CollectionView, public CollectionViewDelegate, public PagedRows {
public:
    PagedCollection(QRectF frame, const Ref<CollectionLayout>& layout, KelbViewController& screen,
                    Request request = {});

    // Without it the layout's size.
    Callback<QSizeF(const Json& row)> sizeFor;
    // It scrolls with the items. Set it again after a change of its height.
    void setHeaderView(const Ref<View>& view);

    int itemCount(CollectionView& list) override;
    QSizeF itemSize(CollectionView& list, int index) override;
    Ref<Cell> itemCell(CollectionView& list, int index) override;
    double headerHeight(CollectionView& list) override;
    void fillHeader(CollectionView& list, View& container) override;
    void didSelectItem(CollectionView& list, int index) override;

private:
    void showInserted(int index) override { insertItems({index}); }
    void showRemoved(int index) override { deleteItems({index}); }
    void showChanged(int index) override { reloadItems({index}); }
    void showMovedFirst(int index) override { moveItem(index, 0); }

    Ref<View> headerView_;
};
