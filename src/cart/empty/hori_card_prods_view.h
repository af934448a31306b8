#pragma once

#include "platform/json/json.h"
#include "toolkit/lists/collection_view.h"

// A row of small product cards that scrolls sideways. A tap on a picture logs the event and opens the product.
class HoriCardProdsView : public View, public CollectionViewDelegate {
public:
    HoriCardProdsView(const Json& products, double imageHeight, const QString& openProdEventName);

    void tapProdImg(const Json& product);

    int itemCount(CollectionView& list) override { return products_.count(); }
    Ref<Cell> itemCell(CollectionView& list, int index) override;

private:
    const Json products_;
    const QString openProdEventName_;
};
