#pragma once

#include "toolkit/lists/collection_layout.h"
#include "toolkit/lists/list_view.h"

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
    // Asked after each reload() and invalidateLayout(), while the container has a height. It is always the same one.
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

protected:
    QList<int> askCounts() override;
    QSizeF askSize(IndexPath path) override;
    Ref<Cell> askCell(IndexPath path) override;
    void askBands() override;
    QSizeF place(std::vector<Item>& items) override;
    Qt::Orientation axis() const override { return layout_->axis(); }
    void layoutBands(QRectF near) override;
    void willShow(Cell& cell, IndexPath path) override;
    void didTap(IndexPath path) override;

private:
    struct Band {
        double height = 0;
        QRectF frame;
        Ref<View> container;
        bool needsFilling = false;
    };
    using Fill = void (CollectionViewDelegate::*)(CollectionView&, View&);

    void layoutBand(Band& band, Fill fill);

    Weak<CollectionViewDelegate> delegate_;
    Ref<CollectionLayout> layout_;
    Band header_, footer_;
};
