#pragma once

#include "toolkit/view/view_controller.h"

// A new screen of the class with this name. An unknown name is noted as pending and answers a PendingScreen.
Ref<ViewController> makeScreen(const QString& className);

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
