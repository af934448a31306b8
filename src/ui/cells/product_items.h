#pragma once

#include "platform/json/json.h"
#include "toolkit/lists/collection_view.h"

class KelbViewController;
class ProdCell;
class Record;
class RecordList;

// The items of a product list, as cards or as rows: their layout, their sizes and their cells, which
// registerProductCells() makes known to the list. Each list has its own.
class ProductItems : public Counted {
public:
    explicit ProductItems(KelbViewController& screen);
    ~ProductItems() override;

    static Ref<Waterfall> createWaterFlowLayout(int headerHeight = 0);
    static void configCardLayout(Waterfall& layout);
    static void configRowLayout(Waterfall& layout);

    // The sizes write "width" and "height" into the item, which the cells read.
    static QSizeF collectionViewSizeForItem(CollectionView& list, int index, const Ref<RecordList>& items);
    static QSizeF collectionViewRowSizeForItem(CollectionView& list, int index, const Ref<RecordList>& items);
    // Their pictures stop loading when the screen is left.
    Ref<Cell> collectionViewCellForItem(CollectionView& list, int index, const Ref<Record>& item);
    Ref<Cell> collectionViewRowCellForItem(CollectionView& list, int index, const Ref<Record>& item);

    // Tells the tracker which products were seen, and forgets them.
    void commitViewedProdsRank();

    // By product id: "1" once its picture was shown.
    Json viewedProdsInScene = Json::dict();

private:
    void fillProdCell(ProdCell& cell, int index, const Ref<Record>& item);

    const Weak<KelbViewController> screen_;
};
