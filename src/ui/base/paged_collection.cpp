/*
 * Answers the collection's questions from the rows that PagedRows holds, by index, and passes a
 * tapped row to onSelect. Sizes and header height fall back to the layout's values where no
 * sizeFor or header view is set.
 */
#include "ui/base/paged_collection.h"

PagedCollection::PagedCollection(QRectF frame, const Ref<CollectionLayout>& layout, KelbViewController& screen,
                                 Request request)
    : CollectionView(frame, layout), PagedRows(*this, screen, request) {
    setDelegate(this);
}

void PagedCollection::setHeaderView(const Ref<View>& view) {
    // The same view set again stays where it is; only the layout is worked out anew, with its new
    // height.
    if (headerView_ && headerView_ != view) headerView_->removeFromSuperview();
    headerView_ = view;
    invalidateLayout();
}

int PagedCollection::itemCount(CollectionView&) {
    return rows()->count();
}

QSizeF PagedCollection::itemSize(CollectionView&, int index) {
    return sizeFor ? sizeFor(rows()->at(index)->json) : layout()->itemSize;
}

Ref<Cell> PagedCollection::itemCell(CollectionView&, int index) {
    const Ref<Record> row = rows()->at(index);
    return row ? cellFor(row, index) : nullptr;
}

double PagedCollection::headerHeight(CollectionView&) {
    return headerView_ ? headerView_->height() : layout()->headerHeight;
}

void PagedCollection::fillHeader(CollectionView&, View& container) {
    // Added once: later calls find it in a superview already.
    if (headerView_ && !headerView_->superview()) container.addSubview(headerView_);
}

void PagedCollection::didSelectItem(CollectionView&, int index) {
    if (const Ref<Record> row = rows()->at(index)) onSelect(row);
}
