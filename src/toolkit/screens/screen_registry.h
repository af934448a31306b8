#pragma once

#include "toolkit/screens/view_controller.h"

// A new screen of the class with this name, for tables of screens and for one that waits for the login. The name comes
// from our own code, never from outside: an unknown one ends the program.
Ref<ViewController> makeScreen(const QString& className);
bool isScreenName(const QString& className);
QStringList allScreenNames();

namespace detail {

struct ScreenEntry {
    ScreenEntry(const char* name, Ref<ViewController> (*create)());

    const char* name;
    Ref<ViewController> (*create)();
    const ScreenEntry* next;
};

}  // namespace detail

// In the source file of a screen: makes its class known to makeScreen().
#define SCREEN(Class) \
    static const detail::ScreenEntry screenEntryOf##Class(#Class, []() -> Ref<ViewController> { return make<Class>(); })
