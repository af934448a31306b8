/*
 * Finds a screen's factory by class name in a linked list. Each ScreenEntry puts itself at the
 * head as it is constructed, so the search meets the latest first.
 */
#include "toolkit/view/screen_registry.h"

#include "platform/core/pending.h"
#include "toolkit/view/pending_screen.h"

namespace {

// Initialised at compile time, so the head is ready before any static entry in another source
// links itself in.
constinit const detail::ScreenEntry* lastEntry = nullptr;

}  // namespace

detail::ScreenEntry::ScreenEntry(const char* name, Ref<ViewController> (*create)())
    : name(name), create(create), next(std::exchange(lastEntry, this)) {}

Ref<ViewController> makeScreen(const QString& className) {
    for (const detail::ScreenEntry* entry = lastEntry; entry; entry = entry->next)
        if (className == entry->name) return entry->create();
    notePending(qUtf8Printable(className));
    return make<PendingScreen>(className);
}
