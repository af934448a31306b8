/*
 * Lays out rows, section bands and the two end views in one column, with what the delegate
 * answers. The ask methods fetch counts, sizes, cells and bands; place() then gives everything its
 * y, and layoutBands() puts the bands near the visible part on screen. The order matters:
 * askBands() needs the section count, place() walks the sections_ it filled, and layoutBands()
 * relies on the positions place() wrote. Changes to rows and sections are gathered through
 * change(), and taps go back to the delegate.
 */
#include "toolkit/lists/table_view.h"

#include "toolkit/lists/row_swipe.h"
#include "toolkit/text/label.h"

namespace {

Ref<View> makeTitleBand(const QString& title, double width) {
    const auto band = make<View>(QRectF(0, 0, width, 30));
    band->setBackground(QColor(0xf5, 0xf5, 0xf7));
    const auto label = band->addSubview(make<Label>(band->bounds().adjusted(15, 0, -15, 0)));
    label->setAutoresizing(FlexibleSize);
    label->setText(title);
    label->setFont(Font::bold(13));
    label->setColor(QColor(0x6e, 0x6e, 0x76));
    return band;
}

}  // namespace

double TableViewDelegate::rowHeight(TableView& table, IndexPath) {
    return table.rowHeight();
}

TableView::TableView(QRectF frame, Kind kind) : ListView(frame), kind_(kind) {
    setBackground(Qt::white);
}

TableView::~TableView() = default;

void TableView::setDelegate(const Weak<TableViewDelegate>& delegate) {
    delegate_ = delegate;
    ScrollView::setDelegate(delegate.hold() ? delegate.hold().pointer : nullptr);
    setNeedsReload();
}

// Compares the dynamic type, so a subclass answers no. It has nothing to do with Kind::Plain.
bool TableView::isPlainTable() const {
    return typeid(*this) == typeid(TableView);
}

void TableView::setSeparator(QColor color) {
    separator_ = color;
    for (const auto& cell : nearCells()) cell->setSeparator(color);
}

void TableView::setHeaderView(const Ref<View>& view) {
    replaceEndView(headerView_, view);
}

void TableView::setFooterView(const Ref<View>& view) {
    replaceEndView(footerView_, view);
}

void TableView::replaceEndView(Ref<View>& slot, const Ref<View>& view) {
    // The same view may be set again: it stays where it is and only the arrangement is redone,
    // which takes in its new height. Null empties the place.
    if (slot && slot != view) slot->removeFromSuperview();
    slot = view;
    if (view && view->superview() != this) addSubview(view);
    rearrange();
}

void TableView::insertRows(const QList<IndexPath>& paths, RowAnimation animation) {
    // The function captures paths by reference, so it is good only while this call lasts. The
    // methods below work alike and differ in the list they fill.
    change([&](ListChanges& changes) { changes.inserted += paths; }, animation);
}

void TableView::deleteRows(const QList<IndexPath>& paths, RowAnimation animation) {
    change([&](ListChanges& changes) { changes.deleted += paths; }, animation);
}

void TableView::reloadRows(const QList<IndexPath>& paths, RowAnimation animation) {
    change([&](ListChanges& changes) { changes.reloaded += paths; }, animation);
}

void TableView::insertSection(int section, RowAnimation animation) {
    change([&](ListChanges& changes) { changes.insertedSections += section; }, animation);
}

void TableView::deleteSection(int section, RowAnimation animation) {
    change([&](ListChanges& changes) { changes.deletedSections += section; }, animation);
}

void TableView::reloadSection(int section, RowAnimation animation) {
    change([&](ListChanges& changes) { changes.reloadedSections += section; }, animation);
}

std::optional<IndexPath> TableView::selectedRow() const {
    return selectedPath();
}

void TableView::scrollToRow(IndexPath path, ScrollPosition position, bool animated) {
    if (path.section < 0 || path.section >= sectionCount()) return;
    // A header that sticks to the top would cover a row scrolled to there, so its height is passed
    // along. A row in the middle needs no such room. If the bands are not there yet, value() gives
    // an empty section and the height is 0.
    const bool underHeader = kind_ == Kind::Plain && position != ScrollPosition::Middle;
    scrollToPath(path, position, animated, underHeader ? sections_.value(path.section).header.height : 0);
}

void TableView::setDeleteTitle(const QString& title) {
    // An open row is closed before its swipe is replaced. An empty title leaves no swipe at all,
    // and editing() is then false.
    if (swipe_) swipe_->close(false);
    swipe_ = title.isEmpty() ? nullptr : make<RowSwipe>(this, title);
}

bool TableView::editing() const {
    return swipe_ && swipe_->isOpen();
}

void TableView::setEditing(bool editing) {
    if (swipe_ && !editing) swipe_->close(true);
}

QList<int> TableView::askCounts() {
    const auto delegate = delegate_.hold();
    // Without a delegate there are no sections, so the loop below does not run and never touches
    // the null delegate. Negative counts become 0.
    QList<int> counts(delegate ? std::max(0, delegate->sectionCount(*this)) : 0);
    for (int section = 0; section < counts.size(); ++section)
        counts[section] = std::max(0, delegate->rowCount(*this, section));
    return counts;
}

QSizeF TableView::askSize(IndexPath path) {
    return {width(), delegate_ ? delegate_->rowHeight(*this, path) : 0};
}

Ref<Cell> TableView::askCell(IndexPath path) {
    return delegate_ ? delegate_->rowCell(*this, path) : nullptr;
}

void TableView::askBands() {
    for (const Section& section : std::exchange(sections_, {}))
        for (const auto& view : {section.header.view, section.footer.view})
            if (view) view->removeFromSuperview();

    // Built apart, because the delegate is called on the way. Until the last band is there
    // sections_ stays empty, and layoutBand() finds nothing to lay out.
    QList<Section> sections;
    for (int section = 0; delegate_ && section < sectionCount(); ++section)
        sections.append({askBand(section, BandKind::Header), askBand(section, BandKind::Footer)});
    sections_ = sections;
}

TableView::Band TableView::askBand(int section, BandKind kind) {
    const auto height = kind == BandKind::Header ? delegate_->sectionHeaderHeight(*this, section)
                                                 : delegate_->sectionFooterHeight(*this, section);
    // isAsked stays false here, which leaves the view to layoutBand(). Without a height the view
    // must be fetched at once, since only it can tell: a title band gives 30, no view gives 0.
    if (height) return {.height = std::max(0.0, *height)};
    const auto view = askBandView(section, kind);
    return {.height = view ? view->height() : 0, .view = view, .isAsked = true};
}

Ref<View> TableView::askBandView(int section, BandKind kind) {
    const auto delegate = delegate_.hold();
    if (!delegate) return nullptr;
    const bool isHeader = kind == BandKind::Header;
    if (auto view = isHeader ? delegate->sectionHeader(*this, section) : delegate->sectionFooter(*this, section))
        return view;
    const QString title =
        isHeader ? delegate->sectionHeaderTitle(*this, section) : delegate->sectionFooterTitle(*this, section);
    return title.isEmpty() ? nullptr : makeTitleBand(title, width());
}

// One iterator runs through all sections, so the items must come sorted by section. With no header
// view, a section header of 30 and two rows of 44, the header lies at 0, the rows at 30 and 74,
// and the section footer at 118. An item without a size takes no height.
QSizeF TableView::place(std::vector<Item>& items) {
    double y = placeEndView(headerView_, 0);
    auto item = items.begin();
    for (int index = 0; index < sections_.size(); ++index) {
        Section& section = sections_[index];
        section.header.y = y;
        y += section.header.height;
        for (; item != items.end() && item->path.section == index; ++item) {
            item->frame = {0, y, width(), item->size ? item->size->height() : 0};
            y = item->frame.bottom();
        }
        section.footer.y = y;
        y += section.footer.height;
    }
    return {width(), placeEndView(footerView_, y)};
}

// Answers where it ends.
double TableView::placeEndView(const Ref<View>& view, double y) {
    if (!view) return y;
    view->setFrame({0, y, width(), view->height()});
    return view->bottom();
}

void TableView::layoutBands(QRectF near) {
    // An identity is not set, so a transform that the caller gave these views stays.
    for (const auto& view : {headerView_, footerView_})
        if (view && !itemTransform().isIdentity()) view->setTransform(itemTransform());
    for (int section = 0; section < sections_.size(); ++section)
        for (const auto kind : {BandKind::Header, BandKind::Footer}) layoutBand(section, kind, near);
}

void TableView::layoutBand(int section, BandKind kind, QRectF near) {
    // Asking for a view may reload the table, so the band is looked up anew each time.
    const auto band = [&]() -> Band* {
        if (section >= sections_.size()) return nullptr;
        return kind == BandKind::Header ? &sections_[section].header : &sections_[section].footer;
    };
    if (!band() || band()->height <= 0) return;

    QRectF frame(0, band()->y, width(), band()->height);
    if (kind == BandKind::Header && kind_ == Kind::Plain) {
        // The lowest top at which the header still ends where its section's footer begins. With a
        // header of 30 at 0 and the footer at 118 that is 88: scrolled to 50 the header sticks at
        // 50, scrolled to 100 it stays at 88 and is pushed out. The outer max keeps it from rising
        // above its own place.
        const double lowest = sections_[section].footer.y - frame.height();
        frame.moveTop(std::max(frame.y(), std::min(bounds().top() + insets().top(), lowest)));
    }
    const bool isNear = frame.intersects(near);
    // Marked before the view is asked for, so that a layout started by the delegate meanwhile does
    // not ask again. A band that is not near keeps its mark unchanged.
    if (isNear && !std::exchange(band()->isAsked, true)) {
        const auto view = askBandView(section, kind);
        if (band()) band()->view = view;
    }

    const auto view = band() ? band()->view : nullptr;
    if (!view) return;
    // The band keeps its reference, so the view comes back later without a new question to the
    // delegate.
    if (!isNear) return view->removeFromSuperview();
    view->setFrame(frame);
    view->setTransform(itemTransform());
    if (view->superview() != this) addSubview(view);
}

void TableView::willShow(Cell& cell, IndexPath path) {
    cell.setSeparator(separator_);
    if (delegate_) delegate_->willDisplayRow(*this, cell, path);
}

void TableView::didTap(IndexPath path) {
    const auto delegate = delegate_.hold();
    if (!delegate) return;
    if (!delegate->willSelectRow(*this, path)) return deselect(path);

    // Read before select() changes it. The old row is reported first, then the new one; a second
    // tap on the selected row reports only didSelectRow().
    const auto before = selectedRow();
    select(path);
    if (before && *before != path) delegate->didDeselectRow(*this, *before);
    delegate->didSelectRow(*this, path);
}
