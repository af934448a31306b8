#pragma once

#include <QList>
#include <QMap>
#include <optional>

// A place in a list. A number alone is a row of the first section, or an item of a collection.
struct IndexPath {
    IndexPath(int row = 0) : row(row) {}
    IndexPath(int section, int row) : section(section), row(row) {}

    auto operator<=>(const IndexPath&) const = default;

    int section = 0;
    int row = 0;
};

enum class RowAnimation { None, Fade, Bottom, Automatic };

// The changes of one batch. What is inserted, and where something moves to, counts in the list as it will be;
// everything else in the list as it was.
struct ListChanges {
    // For each item of the new list, in order: where it stood before, or nothing for one that is new or reloaded.
    using Origins = QList<std::optional<IndexPath>>;

    // Nothing when the changes do not lead from the old numbers of rows to the new ones.
    std::optional<Origins> origins(const QList<int>& oldCounts, const QList<int>& newCounts) const;
    bool touchesSections() const;

    QList<IndexPath> inserted, deleted, reloaded;
    // From where, by goal.
    QMap<IndexPath, IndexPath> moved;
    QList<int> insertedSections, deletedSections, reloadedSections;
    RowAnimation animation = RowAnimation::None;
};
