#pragma once

#include "toolkit/overlays/progress_overlay.h"

// A short text that goes by itself and lets touches through. It stands above every screen, sheet and alert.
class Toast {
public:
    // Nothing for an empty text, and nothing off the main thread.
    static Ref<ProgressOverlay> show(const QString& text, double seconds);
    // They would lie on what opens now. One that has only just come is still to be read, and stays.
    static void giveWay();
    // At once when there is none: for an alert, on which a toast would lie.
    static void whenGone(const Callback<>& action);
};
