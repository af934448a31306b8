/*
 * Keeps one item for each row, with its path, size, frame, cell and selection, sorted by path. A
 * reload starts over: it asks counts, sizes and bands, then places everything. A batch gathers
 * changes instead and carries the items that stay over to the new list, falling back to a reload
 * when the counts do not fit. Subclasses answer the questions and may run code that reloads the
 * list in between, so the generation number tells a running step that its items are gone. Touches
 * press a cell, and a tap becomes a selection by way of didTap().
 */
#include "toolkit/lists/list_view.h"

#include "platform/core/journal.h"
#include "toolkit/touch/gestures.h"

ListView::ListView(QRectF frame) : ScrollView(frame) {}

ListView::~ListView() = default;

void ListView::setNeedsReload() {
    // This only marks the list; the next loadIfNeeded() does the work, so several calls in a row
    // cost one reload.
    loaded_ = false;
    setNeedsLayout();
}

void ListView::loadIfNeeded() {
    if (!loaded_) reload();
}

void ListView::reload() {
    // The calls below reach code outside the list, which could drop the last other reference to
    // it.
    const Ref<ListView> held = this;
    // A field's onEnd may change the data and reload too; it must not find the list half taken apart.
    for (const auto& cell : nearCells()) cell->endEditing();
    // Set before anything is asked, so that a delegate calling count() from its answer does not
    // start another reload.
    loaded_ = true;
    // Changes gathered so far describe the old list, which is replaced as a whole.
    changes_ = {};
    for (const auto& cell : nearCells()) recycle(cell);
    setCounts(askCounts());
    // A reload from within has then done all the rest, with newer data.
    if (!measure()) return;
    askBands();
    rearrange();
    keepOffsetInside();
    onReload();
}

// Leaves one blank item for each row.
void ListView::setCounts(const QList<int>& counts) {
    ++generation_;
    counts_ = counts;
    shown_.clear();
    // Filled in order of section and row. indexOf() and carryOver() search by halves and rely on
    // that order.
    items_.clear();
    for (int section = 0; section < counts.size(); ++section)
        for (int row = 0; row < counts[section]; ++row) items_.push_back({.path = {section, row}});
}

// Asks the sizes that are not known. No: the delegate has reloaded the list meanwhile.
bool ListView::measure() {
    const int generation = generation_;
    for (size_t index = 0; index < items_.size(); ++index) {
        if (items_[index].size) continue;
        const QSizeF size = askSize(items_[index].path);
        // Must come before items_ is touched again, since a reload during askSize() has replaced
        // it and it may now be shorter.
        if (generation != generation_) return false;
        // A size made from bad data must not spoil the places of all that follow.
        const auto sound = [](double side) { return std::isfinite(side) ? std::max(0.0, side) : 0; };
        items_[index].size = QSizeF(sound(size.width()), sound(size.height()));
    }
    return true;
}

void ListView::rearrange() {
    if (!loaded_) return;
    placedFor_ = size();
    const QSizeF contentSize = place(items_);
    longestItem_ = 0;
    const bool vertical = axis() == Qt::Vertical;
    for (const Item& item : items_)
        longestItem_ = std::max(longestItem_, vertical ? item.frame.height() : item.frame.width());
    for (const int index : shown_) items_[index].cell->setFrame(items_[index].frame);
    setNeedsLayout();
    setContentSize(contentSize);
}

void ListView::keepOffsetInside() {
    const QPointF offset = contentOffset(), max = maxOffset();
    // Content that flies or is held springs back by itself.
    if (isDragging() || isDecelerating() || (offset.x() <= max.x() && offset.y() <= max.y())) return;
    // For content that became shorter: an offset of 900 with a new maximum of 600 goes to 600,
    // while a direction still within its range stays as it is.
    setContentOffset({std::min(offset.x(), max.x()), std::min(offset.y(), max.y())});
}

bool ListView::reloadIfShrunk() {
    const QList<int> counts = askCounts();
    for (int section = 0; section < counts_.size(); ++section) {
        // More rows do no harm, as the known paths still exist. Counts of 5 and 3 that become 6
        // and 3 pass; 5 and 2 cause a reload.
        if (section < counts.size() && counts[section] >= counts_[section]) continue;
        reload();
        return true;
    }
    return false;
}

void ListView::invalidateLayout() {
    // measure() asks by the known paths, which a delegate with fewer rows could not answer. The
    // reload has then asked and placed everything already.
    if (!loaded_ || reloadIfShrunk()) return;
    for (Item& item : items_) item.size.reset();
    if (!measure()) return;
    askBands();
    rearrange();
    keepOffsetInside();
}

void ListView::batch(const Callback<>& changes) {
    const Ref<ListView> held = this;
    ++batchDepth_;
    changes();
    // Only the outermost batch applies. Two insertions within one batch each go to depth 2 and
    // back to 1, and at 0 both are applied together.
    if (--batchDepth_ > 0) return;
    // Without a loaded list there are no old rows to start from.
    if (!loaded_) return reload();
    // Emptied before it is applied, so that changes made by code called from there are gathered
    // afresh.
    apply(std::exchange(changes_, {}));
}

void ListView::change(const Callback<void(ListChanges&)>& write, RowAnimation animation) {
    batch([&] {
        write(changes_);
        // A change without animation does not undo one that an earlier change of the batch asked
        // for; otherwise the last one counts.
        if (animation != RowAnimation::None) changes_.animation = animation;
    });
}

void ListView::apply(const ListChanges& changes) {
    // The delegate's data must have changed by now: after one insertion into 3 rows it has to
    // answer 4, or the whole list is reloaded.
    const QList<int> counts = askCounts();
    const auto origins = changes.origins(counts_, counts);
    if (!origins) {
        Journal::note("list", "changesDoNotFit", {{"list", identifier()}});
        return reload();
    }

    for (const auto& cell : carryOver(*origins, counts)) dismiss(cell, changes.animation);
    // Items carried over still have their size, so only new and reloaded ones are asked.
    if (!measure()) return;
    if (changes.touchesSections()) askBands();
    if (changes.animation == RowAnimation::None) {
        rearrange();
        keepOffsetInside();
    } else {
        rearrangeAnimated(changes.animation);
    }
    onReload();
}

// Makes the new items; those that stay keep size, cell and selection. Answers the cells that are left over.
QList<Ref<Cell>> ListView::carryOver(const ListChanges::Origins& origins, const QList<int>& counts) {
    // Taken before setCounts() clears the shown cells and their items.
    QList<Ref<Cell>> leftOver = nearCells();
    std::vector<Item> before = std::move(items_);
    setCounts(counts);
    for (int index = 0; index < origins.size(); ++index) {
        if (!origins[index]) continue;
        Item& item = items_[index];
        const IndexPath path = item.path;
        // The search always hits, because origins() names only paths within the old counts.
        item = *std::ranges::lower_bound(before, *origins[index], {}, &Item::path);
        // The copy brought its old path along; without the new one the items would no longer be in
        // order.
        item.path = path;
        if (!item.cell) continue;
        shown_.push_back(index);
        leftOver.removeOne(item.cell);
    }
    return leftOver;
}

std::optional<int> ListView::indexOf(IndexPath path) const {
    const auto found = std::ranges::lower_bound(items_, path, {}, &Item::path);
    // For a missing path the search stops at the next greater one or at the end.
    if (found == items_.end() || found->path != path) return {};
    return int(found - items_.begin());
}

int ListView::sectionCount() {
    loadIfNeeded();
    return int(counts_.size());
}

int ListView::count(int section) {
    loadIfNeeded();
    return counts_.value(section);
}

bool ListView::isEmpty() {
    loadIfNeeded();
    return items_.empty();
}

QRectF ListView::frameOf(IndexPath path) {
    loadIfNeeded();
    const auto index = indexOf(path);
    return index ? items_[*index].frame : QRectF();
}

std::optional<IndexPath> ListView::pathAt(QPointF point) {
    loadIfNeeded();
    // A point has no area, so a tiny square is looked up in its place.
    const auto found = indexesIn({point, QSizeF(0.01, 0.01)});
    if (found.empty()) return {};
    return items_[found.front()].path;
}

void ListView::scrollToPath(IndexPath path, ScrollPosition position, bool animated, double coveredAtTop) {
    loadIfNeeded();
    if (position == ScrollPosition::None || !indexOf(path)) return;
    // The covered strip is counted as part of the row: a row at 500 with 44 covered is treated as
    // starting at 456, so it comes to rest just below the cover.
    const QRectF frame = frameOf(path).adjusted(0, -coveredAtTop, 0, 0);
    if (position == ScrollPosition::Nearest) return scrollRectToVisible(frame, animated);

    const QRectF seen = uncoveredBounds();
    // The distance from the seen part to the row, by which the offset has to move: 300 when the
    // seen part starts at 200 and the row at 500.
    const QPointF shift = position == ScrollPosition::Top      ? frame.topLeft() - seen.topLeft()
                          : position == ScrollPosition::Middle ? frame.center() - seen.center()
                                                               : frame.bottomRight() - seen.bottomRight();
    scrollTo(nearestRest(contentOffset() + shift), animated);
}

std::optional<IndexPath> ListView::selectedPath() const {
    const auto found = std::ranges::find_if(items_, &Item::selected);
    if (found == items_.end()) return {};
    return found->path;
}

void ListView::select(IndexPath path, ScrollPosition position) {
    loadIfNeeded();
    // Keeps to one selected item; selectedPath() would only find the first of several.
    if (const auto before = selectedPath(); before && *before != path) deselect(*before);
    setSelected(path, true, false);
    scrollToPath(path, position, false);
}

void ListView::deselect(IndexPath path, bool animated) {
    setSelected(path, false, animated);
}

void ListView::setSelected(IndexPath path, bool selected, bool animated) {
    const auto index = indexOf(path);
    if (!index) return;
    // Kept in the item and not just in the cell, so a row without a cell can be selected too.
    items_[*index].selected = selected;
    if (const auto cell = items_[*index].cell) cell->setSelected(selected, animated);
}

void ListView::touchesBegan(const Touch& touch) {
    releasePressedCell();
    const auto hit = touch.view();
    // The touch may begin on a view deep inside a cell, so the cell around that view is looked
    // for.
    for (const auto& cell : nearCells())
        if (hit && hit->isInside(cell)) pressed_ = cell;
    if (!pressed_) return ScrollView::touchesBegan(touch);
    // A finger that only starts to scroll shall not make its row blink.
    highlight_ = MainQueue::after(0.1, this, [this] {
        if (pressed_) pressed_->setHighlighted(true);
    });
}

void ListView::touchesEnded(const Touch& touch) {
    const auto cell = releasePressedCell();
    if (!cell) return ScrollView::touchesEnded(touch);
    const auto path = pathOf(cell);
    const bool stayed = QLineF(touch.startPoint, touch.point).length() <= touchSlop;
    // The shrink test comes last because it may reload the list. After that the path may name
    // another row or none, so the tap is dropped.
    if (path && stayed && !reloadIfShrunk()) didTap(*path);
}

void ListView::touchesCancelled(const Touch& touch) {
    if (!releasePressedCell()) ScrollView::touchesCancelled(touch);
}

Ref<Cell> ListView::releasePressedCell() {
    // A tap shorter than 0.1 seconds ends here before the highlight; left running, it could shade
    // a cell pressed later too early.
    highlight_.cancel();
    // Null when no cell was pressed, which tells the callers to hand the touch to the scroll view.
    const auto cell = std::exchange(pressed_, nullptr).ref();
    if (cell && cell->highlighted()) cell->setHighlighted(false);
    return cell;
}
