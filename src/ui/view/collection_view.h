#pragma once

#include "ui/view/collection_layout.h"
#include "ui/view/list_view.h"

class CollectionView;

// Gives a collection its items and hears what happens to them.
class CollectionViewDelegate : public virtual ScrollViewDelegate {
public:
    virtual int itemCount(CollectionView& list) { return 0; }
    // Sizes and heights are the layout's unless replaced.
    virtual QSizeF itemSize(CollectionView& list, int index);
    virtual double headerHeight(CollectionView& list);
    virtual double footerHeight(CollectionView& list);
    virtual Ref<Cell> itemCell(CollectionView& list, int index) { return nullptr; }
    // Asked after each reload and each change of the container's size, while it has a height.
    virtual void fillHeader(CollectionView& list, View& container) {}
    virtual void fillFooter(CollectionView& list, View& container) {}

    virtual void didSelectItem(CollectionView& list, int index) {}
};

// Items placed by a layout: a waterfall of cards, rows, or a horizontal strip.
class CollectionView : public ListView {
public:
    CollectionView(QRectF frame, const Ref<CollectionLayout>& layout);

    void setDelegate(const Weak<CollectionViewDelegate>& delegate);
    Ref<CollectionLayout> layout() const { return layout_; }
    void setLayout(const Ref<CollectionLayout>& layout);

    void insertItems(const QList<int>& indexes);
    void deleteItems(const QList<int>& indexes);
    void reloadItems(const QList<int>& indexes);
    void moveItem(int from, int to);
    void scrollToItem(int index, ScrollPosition position, bool animated);

private:
    Weak<CollectionViewDelegate> delegate_;
    Ref<CollectionLayout> layout_;
};
