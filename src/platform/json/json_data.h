#pragma once

// The insides of Json, for its own source files only.

#include <QHash>
#include <atomic>
#include <vector>

#include "platform/json/json.h"

struct Json::Data {
    struct Text;
    struct List;
    struct Dict;

    Data() = default;
    Data(const Data&) {}

    // The bodies of a value that is known to be of that kind.
    static const QString& text(const Json& json);
    static const List& list(const Json& json);
    static const Dict& dict(const Json& json);

    // A body that no other value shares. A value of another kind becomes an empty one first.
    static List& ownList(Json& json);
    static Dict& ownDict(Json& json);

    static Json adopt(Kind kind, Data* data);

    std::atomic<int> holders{1};

private:
    template <class Body>
    static Body& own(Json& json, Kind kind);
};

struct Json::Data::Text : Data {
    QString text;
};

struct Json::Data::List : Data {
    std::vector<Json> elements;
};

struct Json::Data::Dict : Data {
    Dict() = default;
    Dict(const Dict& other) : entries_(other.entries_), places_(other.places_) {}
    ~Dict() { delete elements_.load(); }

    const std::vector<Entry>& entries() const { return entries_; }
    // Its values, when all keys are numbers: so the shop writes a list that has lost an element. Else none.
    const std::vector<Json>& elements() const;
    const Json* find(QAnyStringView key) const;

    void reserve(size_t count) { entries_.reserve(count); }
    void set(QString key, Json value);
    void remove(QAnyStringView key);

private:
    bool isList() const;
    qsizetype placeOf(QAnyStringView key) const;
    void indexFrom(qsizetype place);

    std::vector<Entry> entries_;
    // Made when first asked for, by any thread.
    mutable std::atomic<const std::vector<Json>*> elements_ = nullptr;
    // Empty while the dictionary is so small that walking it is faster.
    QHash<QString, qsizetype> places_;
};
