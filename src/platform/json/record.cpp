/*
 * Keeps an ordered list of shared records and converts it from and to Json rows. Additions go
 * through insert(), which skips null records, and toJson() relies on that when it reads the
 * records.
 */
#include "platform/json/record.h"

RecordList::RecordList(const Json& rows) {
    appendRows(rows);
}

Ref<Record> RecordList::at(int index) const {
    return records.value(index);
}

int RecordList::indexOf(const Ref<Record>& record) const {
    // Gives -1 when the list does not have the record.
    return int(records.indexOf(record));
}

Json RecordList::toJson() const {
    Json rows = Json::list();
    for (const Ref<Record>& record : records) rows.append(record->json);
    return rows;
}

void RecordList::append(const Ref<Record>& record) {
    insert(count(), record);
}

void RecordList::appendRows(const Json& rows) {
    for (const Json& row : rows) append(make<Record>(row));
}

void RecordList::insert(int index, const Ref<Record>& record) {
    // An index out of range is pulled in: with 3 records, 9 appends and -1 inserts at the front.
    if (record) records.insert(std::clamp(index, 0, count()), record);
}

void RecordList::removeAt(int index) {
    if (index >= 0 && index < count()) records.removeAt(index);
}

void RecordList::clear() {
    records.clear();
}
