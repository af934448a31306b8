#pragma once

#include "toolkit/lists/collection_view.h"

class KelbViewController;
class ProductItems;

// The products that were saved for later, as rows whose buy button moves them back into the cart.
class SavedProductList : public CollectionView, public CollectionViewDelegate {
public:
    static constexpr auto loadPath = "/index.php?com=customer&t=getSaveProducts";

    SavedProductList(QRectF frame, double topInset, KelbViewController& screen, const Json& products);

    int productCount() const;
    void setProducts(const Json& products);
    // The cart's count follows also when the list has gone by then.
    void tapBuyBtn(const Ref<Record>& product);

    // After its row has left the list.
    Callback<> onMoved;
    Callback<void(const Json& product)> onSelect;

    int itemCount(CollectionView& list) override { return productCount(); }
    QSizeF itemSize(CollectionView& list, int index) override;
    Ref<Cell> itemCell(CollectionView& list, int index) override;
    void didSelectItem(CollectionView& list, int index) override;

private:
    // Takes the row away, or calls one of the two.
    void lookWhetherMoved(const QString& cartId, const Callback<>& isNot, const Callback<>& isUnknown);
    void removeRow(const QString& cartId);

    const Weak<KelbViewController> screen_;
    const Ref<ProductItems> items_;
    Ref<RecordList> products_;
};
