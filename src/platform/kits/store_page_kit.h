#pragma once

#include "platform/kits/kit_answer.h"

// A page of the app store, shown inside the app.
class StorePageKit {
public:
    // `onLoaded` gets the screen to present, or nothing. After `onClosed` the caller dismisses it.
    static void load(const QString& itemId, const Callback<void(const Ref<Counted>& screen)>& onLoaded,
                     const Callback<>& onClosed);
};
