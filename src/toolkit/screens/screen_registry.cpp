/*
 * Finds screen classes by name in a linked list that the entries build themselves, each putting
 * itself in front as it is constructed.
 */
#include "toolkit/screens/screen_registry.h"

namespace {

// Set before any constructor runs, so entries in different source files may register in any order.
constinit const detail::ScreenEntry* lastEntry = nullptr;

const detail::ScreenEntry* entryOf(const QString& className) {
    // Of two entries with the same name, the later one is found.
    const detail::ScreenEntry* entry = lastEntry;
    while (entry && className != entry->name) entry = entry->next;
    return entry;
}

}  // namespace

detail::ScreenEntry::ScreenEntry(const char* name, Ref<ViewController> (*create)())
    : name(name), create(create), next(std::exchange(lastEntry, this)) {}

Ref<ViewController> makeScreen(const QString& className) {
    const detail::ScreenEntry* entry = entryOf(className);
    if (!entry) qFatal("No screen is called %s.", qPrintable(className));
    return entry->create();
}

bool isScreenName(const QString& className) {
    return entryOf(className);
}

QStringList allScreenNames() {
    QStringList names;
    for (const detail::ScreenEntry* entry = lastEntry; entry; entry = entry->next) names.append(entry->name);
    return names;
}
