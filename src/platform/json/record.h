#pragma once

#include <QList>

#include "platform/core/ref.h"
#include "platform/json/json.h"

// One Json that several holders share, so that each sees the others' changes.
class Record : public Counted {
public:
    explicit Record(Json json = Json::dict()) : json(std::move(json)) {}

    Json json;
};

// The rows of a list, shared between a screen and its views.
class RecordList : public Counted {
public:
    RecordList() = default;
    // One new record for each element.
    explicit RecordList(const Json& rows);

    int count() const { return int(records.size()); }
    bool isEmpty() const { return records.isEmpty(); }
    // Nothing for an index outside the list.
    Ref<Record> at(int index) const;
    int indexOf(const Ref<Record>& record) const;
    Json toJson() const;

    void append(const Ref<Record>& record);
    void appendRows(const Json& rows);
    void insert(int index, const Ref<Record>& record);
    void removeAt(int index);
    void clear();

    QList<Ref<Record>> records;
};
