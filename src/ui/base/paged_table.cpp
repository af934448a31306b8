/*
 * Answers the table's questions from the paged records in one of two shapes: one section with a
 * record for each row, or a section for each record, whose JSON is then a list. The hooks called
 * by PagedRows carry a record index and so act on a whole row or a whole section; removeRowAt()
 * alone changes a single row inside a section.
 */
#include "ui/base/paged_table.h"

PagedTable::PagedTable(QRectF frame, KelbViewController& screen, Request request, Kind kind)
    : TableView(frame, kind), PagedRows(*this, screen, request) {
    setDelegate(this);
}

Json PagedTable::groupAt(int section) const {
    const Ref<Record> group = hasSections ? rows()->at(section) : nullptr;
    return group ? group->json : Json();
}

Ref<Record> PagedTable::rowAt(IndexPath path) const {
    if (!hasSections) return rows()->at(path.row);
    const Json row = groupAt(path.section).at(path.row);
    // Made anew at each call, so two calls for one path give different objects.
    return row.isAbsent() ? nullptr : make<Record>(row);
}

void PagedTable::removeRowAt(IndexPath path) {
    if (!rowAt(path)) return;
    if (!hasSections) return removeRow(path.row);
    // Goes through removeRow(), which notes the removal and updates the empty view. A section of
    // three just loses an element below, and the list cannot become empty by that.
    if (groupAt(path.section).count() == 1) return removeRow(path.section);
    rows()->at(path.section)->json.removeAt(path.row);
    deleteRows({path}, removal);
    onRowsChange();
}

int PagedTable::sectionCount(TableView&) {
    return hasSections ? rows()->count() : 1;
}

int PagedTable::rowCount(TableView&, int section) {
    return hasSections ? groupAt(section).count() : rows()->count();
}

double PagedTable::rowHeight(TableView&, IndexPath path) {
    return heightFor ? heightFor(rowAt(path)->json) : rowHeight();
}

Ref<Cell> PagedTable::rowCell(TableView&, IndexPath path) {
    const Ref<Record> row = rowAt(path);
    return row ? cellFor(row, path) : nullptr;
}

Ref<View> PagedTable::sectionHeader(TableView&, int section) {
    return headerFor(groupAt(section), section);
}

Ref<View> PagedTable::sectionFooter(TableView&, int section) {
    return footerFor(groupAt(section), section);
}

void PagedTable::didSelectRow(TableView&, IndexPath path) {
    deselect(path, true);
    if (const Ref<Record> row = rowAt(path)) onSelect(row);
}

bool PagedTable::isRow(const Json& candidate) const {
    // Leaves out empty groups, so no section starts without rows. It is asked as rows come in, so
    // hasSections must be set before.
    return hasSections ? candidate.begin() != candidate.end() : candidate.isDict();
}

void PagedTable::showInserted(int index) {
    hasSections ? insertSection(index, insertion) : insertRows({index}, insertion);
}

void PagedTable::showRemoved(int index) {
    hasSections ? deleteSection(index, removal) : deleteRows({index}, removal);
}

void PagedTable::showChanged(int index) {
    hasSections ? reloadSection(index) : reloadRows({index});
}

void PagedTable::showMovedFirst(int) {
    // The records have been moved already, so a full reload shows the new order in either shape.
    reload();
}
