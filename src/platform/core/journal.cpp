/*
 * Keeps the latest entries in memory, in one list per app that is changed and read through Shared.
 * Queries work on copies of that list, and log() feeds it as well as the console.
 */
#include "platform/core/journal.h"

#include <cstdio>

#include "platform/core/per_app.h"
#include "platform/core/shared.h"

namespace {

constexpr int mostEntries = 1000;

PerApp<Shared<QList<Journal::Entry>>> journal;

}  // namespace

void Journal::note(const QString& service, const QString& call, const Json& arguments) {
    journal->change([&](QList<Entry>& entries) {
        // With 1000 entries the oldest goes before the new one is added. Both happen in one
        // change, so the limit holds with several threads.
        if (entries.size() == mostEntries) entries.removeFirst();
        entries.append({service, call, arguments});
    });
}

QList<Journal::Entry> Journal::entries(const QString& service) {
    QList<Entry> found = entries();
    found.removeIf([&](const Entry& entry) { return entry.service != service; });
    return found;
}

QList<Journal::Entry> Journal::entries() {
    return journal->get();
}

QStringList Journal::calls(const QString& service) {
    QStringList names;
    for (const Entry& entry : entries(service)) names << entry.call;
    return names;
}

void Journal::clear() {
    *journal = QList<Entry>();
}

void log(const QString& text) {
    Journal::note("log", text);
    std::fprintf(stderr, "%s\n", qUtf8Printable(text));
}
