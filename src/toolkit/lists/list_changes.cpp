/*
 * Works out where each item of a changed list stood before, so that its size, cell and selection
 * can be kept. Sections are paired first, then the rows within each section that stays, and moves
 * are put in last. The result has one entry for each new row, in order of section and row. If the
 * changes and the two sets of counts contradict each other, there is no result.
 */
#include "toolkit/lists/list_changes.h"

#include <set>

namespace {

using Paths = std::set<IndexPath>;

Paths setOf(const QList<IndexPath>& paths) {
    return {paths.begin(), paths.end()};
}

bool allInside(const Paths& paths, const QList<int>& counts) {
    // A section that does not exist has the count 0 here, so its rows fail the test.
    return std::ranges::all_of(paths,
                               [&](IndexPath path) { return path.row >= 0 && path.row < counts.value(path.section); });
}

// Pairs the new places with the old ones that stay, in order: -1 for a place that is new. Nothing when the numbers
// of both differ.
template <class Leaves, class Arrives>
std::optional<QList<int>> pairUp(int oldCount, int newCount, Leaves leaves, Arrives arrives) {
    // Of 4 old rows, row 1 leaves and place 0 arrives: 0, 2 and 3 stay, and 4 new places give -1,
    // 0, 2, 3. With 5 new places none would be left for the last, so there is no answer.
    QList<int> staying, pairs;
    for (int old = 0; old < oldCount; ++old)
        if (!leaves(old)) staying.append(old);
    for (int place = 0; place < newCount; ++place) {
        if (!arrives(place) && staying.isEmpty()) return {};
        pairs.append(arrives(place) ? -1 : staying.takeFirst());
    }
    if (!staying.isEmpty()) return {};
    return pairs;
}

}  // namespace

std::optional<ListChanges::Origins> ListChanges::origins(const QList<int>& oldCounts,
                                                         const QList<int>& newCounts) const {
    // A move leaves its old place and arrives at its new one. The sets count a path once, even if
    // it was named twice.
    const Paths leaving = setOf(deleted + moved.values());
    const Paths arriving = setOf(inserted + moved.keys());
    const Paths renewed = setOf(reloaded);
    // pairUp() looks only at rows that exist and would pass over a path outside the counts without
    // notice.
    if (!allInside(leaving, oldCounts) || !allInside(renewed, oldCounts) || !allInside(arriving, newCounts)) return {};

    const auto sections = pairUp(
        int(oldCounts.size()), int(newCounts.size()), [&](int section) { return deletedSections.contains(section); },
        [&](int section) { return insertedSections.contains(section); });
    if (!sections) return {};

    Origins origins;
    for (int section = 0; section < newCounts.size(); ++section) {
        const int before = sections->at(section);
        if (before < 0 || reloadedSections.contains(before)) {
            // Adds an empty entry for each row. The old and new counts of such a section are not
            // compared, so they may differ freely.
            origins.resize(origins.size() + newCounts[section]);
            continue;
        }
        const auto rows = pairUp(
            oldCounts[before], newCounts[section],
            [&](int row) {
                return leaving.contains({before, row});
            },
            [&](int row) {
                return arriving.contains({section, row});
            });
        if (!rows) return {};

        for (int row = 0; row < rows->size(); ++row) {
            // An arriving row has -1 from the pairing; a move replaces it with the true origin,
            // and an inserted row keeps it and counts as new. Reloads are named by old place, so a
            // row that is both moved and reloaded also counts as new.
            const IndexPath origin = moved.value({section, row}, {before, rows->at(row)});
            origins.append(origin.row < 0 || renewed.contains(origin) ? std::nullopt : std::optional(origin));
        }
    }
    return origins;
}

bool ListChanges::touchesSections() const {
    return !insertedSections.isEmpty() || !deletedSections.isEmpty() || !reloadedSections.isEmpty();
}
