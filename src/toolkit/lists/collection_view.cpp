/*
 * Connects a delegate and a layout to the general list. The list asks for counts, sizes, bands and
 * cells through the ask functions, which pass the question on to the delegate, and then has
 * place() turn the sizes into frames. Everything lies in section 0, so a plain number is enough to
 * name an item. Header and footer are bands: their heights are asked first, their frames come from
 * the layout, and their views are made and filled last.
 */
#include "toolkit/lists/collection_view.h"

namespace {

QList<IndexPath> pathsOf(const QList<int>& indexes) {
    // Each number becomes a row of section 0 through the implicit constructor of IndexPath.
    return {indexes.begin(), indexes.end()};
}

}  // namespace

QSizeF CollectionViewDelegate::itemSize(CollectionView& list, int) {
    return list.layout()->itemSize;
}

double CollectionViewDelegate::headerHeight(CollectionView& list) {
    return list.layout()->headerHeight;
}

double CollectionViewDelegate::footerHeight(CollectionView& list) {
    return list.layout()->footerHeight;
}

CollectionView::CollectionView(QRectF frame, const Ref<CollectionLayout>& layout) : ListView(frame), layout_(layout) {}

void CollectionView::setDelegate(const Weak<CollectionViewDelegate>& delegate) {
    delegate_ = delegate;
    // The scroll view gets the same object under its base type, so both have to change together.
    ScrollView::setDelegate(delegate.hold() ? delegate.hold().pointer : nullptr);
    setNeedsReload();
}

void CollectionView::setLayout(const Ref<CollectionLayout>& layout) {
    layout_ = layout;
    // Sizes and band heights may be defaults of the old layout, so they are asked again. Before
    // the first load this does nothing, and the first reload uses the new layout.
    invalidateLayout();
}

void CollectionView::insertItems(const QList<int>& indexes) {
    change([&](ListChanges& changes) { changes.inserted += pathsOf(indexes); });
}

void CollectionView::deleteItems(const QList<int>& indexes) {
    change([&](ListChanges& changes) { changes.deleted += pathsOf(indexes); });
}

void CollectionView::reloadItems(const QList<int>& indexes) {
    change([&](ListChanges& changes) { changes.reloaded += pathsOf(indexes); });
}

void CollectionView::moveItem(int from, int to) {
    // The goal is the key, so a second move to the same place within a batch replaces the first.
    change([&](ListChanges& changes) { changes.moved[to] = from; });
}

void CollectionView::scrollToItem(int index, ScrollPosition position, bool animated) {
    scrollToPath(index, position, animated);
}

QList<int> CollectionView::askCounts() {
    // The answer is one section even without a delegate, and a negative count becomes 0.
    return {delegate_ ? std::max(0, delegate_->itemCount(*this)) : 0};
}

QSizeF CollectionView::askSize(IndexPath path) {
    return delegate_ ? delegate_->itemSize(*this, path.row) : QSizeF();
}

Ref<Cell> CollectionView::askCell(IndexPath path) {
    return delegate_ ? delegate_->itemCell(*this, path.row) : nullptr;
}

void CollectionView::askBands() {
    header_.height = delegate_ ? delegate_->headerHeight(*this) : 0;
    footer_.height = delegate_ ? delegate_->footerHeight(*this) : 0;
    // Filling waits for layoutBand(), because the frames are only known after place().
    header_.needsFilling = footer_.needsFilling = true;
}

QSizeF CollectionView::place(std::vector<Item>& items) {
    CollectionLayout::Request request{size(), {}, header_.height, footer_.height};
    for (const Item& item : items) request.itemSizes.append(item.size.value_or(QSizeF(0, 0)));
    const auto places = layout_->place(request);
    // The layout must answer one frame for each item, in the same order.
    for (size_t index = 0; index < items.size(); ++index) items[index].frame = places.items[qsizetype(index)];
    header_.frame = places.header;
    footer_.frame = places.footer;
    return places.contentSize;
}

void CollectionView::layoutBands(QRectF) {
    layoutBand(header_, &CollectionViewDelegate::fillHeader);
    layoutBand(footer_, &CollectionViewDelegate::fillFooter);
}

void CollectionView::layoutBand(Band& band, Fill fill) {
    if (band.frame.height() <= 0) {
        // The container is kept for the time when the band has a height again, and needsFilling
        // stays set until then.
        if (band.container) band.container->removeFromSuperview();
        return;
    }
    if (!band.container) band.container = make<View>(band.frame);
    if (!band.container->superview()) addSubview(band.container);
    band.container->setFrame(band.frame);
    band.container->setTransform(itemTransform());
    const auto delegate = delegate_.hold();
    // The flag is cleared only when a delegate is there to do the filling. Holding the delegate
    // keeps it alive during the call.
    if (delegate && std::exchange(band.needsFilling, false)) (delegate.pointer->*fill)(*this, *band.container);
}

void CollectionView::willShow(Cell& cell, IndexPath) {
    cell.setSelectionStyle(Cell::SelectionStyle::None);
}

void CollectionView::didTap(IndexPath path) {
    // Selected first, so the delegate already finds the new selection and may change it.
    select(path);
    if (delegate_) delegate_->didSelectItem(*this, path.row);
}
