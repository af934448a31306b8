// Which items of a list have a cell, and how cells come, go and are used again.

#include "toolkit/lists/list_view.h"
#include "toolkit/view/layer.h"

namespace {

// Cells are made this far outside the screen, so that a short slide shows no gap.
constexpr double lookAhead = 64;
constexpr double changeSeconds = 0.3;

}  // namespace

void ListView::layoutSubviews() {
    if (batchDepth_ > 0) return;
    const Ref<ListView> held = this;
    loadIfNeeded();
    if (placedFor_.width() != width())
        invalidateLayout();
    else if (placedFor_.height() != height())
        rearrange();
    Animation::without([this] { updateCells(); });
    layoutBands(nearRect());
}

QRectF ListView::nearRect() const {
    return bounds().adjusted(-lookAhead, -lookAhead, lookAhead, lookAhead);
}

std::vector<int> ListView::indexesIn(QRectF rect) const {
    const bool vertical = axis() == Qt::Vertical;
    const auto start = [vertical](const Item& item) { return vertical ? item.frame.top() : item.frame.left(); };
    const double from = (vertical ? rect.top() : rect.left()) - longestItem_;
    const double to = vertical ? rect.bottom() : rect.right();

    std::vector<int> indexes;
    for (auto item = std::ranges::lower_bound(items_, from, {}, start); item != items_.end() && start(*item) < to;
         ++item)
        if (item->frame.intersects(rect)) indexes.push_back(int(item - items_.begin()));
    return indexes;
}

void ListView::updateCells() {
    std::vector<int> wanted = indexesIn(nearRect());
    if (wanted == shown_) return;
    if (reloadIfShrunk()) wanted = indexesIn(nearRect());

    // Whoever changes the list meanwhile (a field that ends with its cell, a delegate that fills one) has asked for
    // another layout.
    const int generation = generation_;
    for (const int index : std::vector(shown_)) {
        if (generation != generation_ || std::ranges::binary_search(wanted, index)) continue;
        std::erase(shown_, index);
        recycle(std::exchange(items_[index].cell, nullptr));
    }
    for (const int index : wanted)
        if (generation == generation_ && !items_[index].cell) show(index);
}

void ListView::show(int index) {
    const int generation = generation_;
    const IndexPath path = items_[index].path;
    lastDequeued_.clear();
    const auto cell = askCell(path);
    if (!cell) return;
    if (cell->reuseIdentifier().isEmpty()) cell->setReuseIdentifier(lastDequeued_);
    if (generation != generation_) return recycle(cell);

    Item& item = items_[index];
    item.cell = cell;
    shown_.insert(std::ranges::upper_bound(shown_, index), index);
    // A screen may keep a cell for itself and hand it out again without dequeuing it.
    pool_[cell->reuseIdentifier()].removeOne(cell);
    cell->setFrame(item.frame);
    cell->setTransform(itemTransform());
    if (cell->selected() != item.selected) cell->setSelected(item.selected);
    insertSubview(cell, countBehind());
    willShow(*cell, path);
}

int ListView::countBehind() {
    behind_.removeIf([this](const Weak<View>& view) { return !view || view->superview() != this; });
    return int(behind_.size());
}

void ListView::sendBehind(const Ref<View>& view) {
    if (!view) return;
    behind_.removeIf([&](const Weak<View>& other) { return other == view.get(); });
    behind_.append(view);
    insertSubview(view, 0);
}

Ref<Cell> ListView::dequeue(const QString& identifier, IndexPath path) {
    const QRectF frame = frameOf(path);
    lastDequeued_ = identifier;
    if (auto& free = pool_[identifier]; !free.isEmpty()) {
        const auto cell = free.takeLast();
        cell->prepareForReuse();
        cell->setFrame(frame);
        return cell;
    }
    const auto cell = makers_.value(identifier)(frame);
    if (cell) cell->setReuseIdentifier(identifier);
    return cell;
}

void ListView::recycle(const Ref<Cell>& cell) {
    if (pressed_ == cell.get()) releasePressedCell();
    removeAnimations(cell);
    cell->removeFromSuperview();
    if (!cell->reuseIdentifier().isEmpty()) pool_[cell->reuseIdentifier()].append(cell);
}

// A picture of the cell plays its exit, so that the cell itself is free at once.
void ListView::dismiss(const Ref<Cell>& cell, RowAnimation animation) {
    if (animation != RowAnimation::None && window()) {
        const auto ghost = addLayer(make<Layer>(cell->frame()));
        ghost->setContents(cell->picture(2));
        ghost->setZPosition(-1);
        animate(
            changeSeconds,
            [&] {
                ghost->setAlpha(0);
                if (animation == RowAnimation::Bottom) ghost->setY(ghost->bottom());
            },
            [ghost = weak(ghost)] {
                if (ghost) ghost->removeFromSuperview();
            });
    }
    recycle(cell);
}

void ListView::rearrangeAnimated(RowAnimation animation) {
    const auto staying = nearCells();
    animate(changeSeconds, [this] {
        rearrange();
        keepOffsetInside();
        layoutBands(nearRect());
    });
    layoutIfNeeded();
    for (const auto& cell : nearCells()) {
        if (staying.contains(cell)) continue;
        const QRectF frame = cell->frame();
        const double alpha = cell->alpha();
        cell->setAlpha(0);
        if (animation == RowAnimation::Bottom) cell->setY(frame.bottom());
        animate(changeSeconds, [&] {
            cell->setAlpha(alpha);
            cell->setFrame(frame);
        });
    }
}

void ListView::setItemTransform(const Transform& transform) {
    ScrollView::setItemTransform(transform);
    for (const auto& cell : nearCells()) cell->setTransform(transform);
    setNeedsLayout();
}

QList<Ref<Cell>> ListView::nearCells() const {
    QList<Ref<Cell>> cells;
    for (const int index : shown_) cells.append(items_[index].cell);
    return cells;
}

QList<Ref<Cell>> ListView::visibleCells() {
    layoutIfNeeded();
    auto cells = nearCells();
    cells.removeIf([this](const Ref<Cell>& cell) { return !cell->frame().intersects(bounds()); });
    return cells;
}

Ref<Cell> ListView::cellAt(IndexPath path) const {
    const auto index = indexOf(path);
    return index ? items_[*index].cell : nullptr;
}

std::optional<IndexPath> ListView::pathOf(const Ref<Cell>& cell) const {
    for (const int index : shown_)
        if (items_[index].cell == cell) return items_[index].path;
    return {};
}
