#pragma once

#include "platform/core/ref.h"

class CateNewestModel;

// Slides the filter window in over the dimmed app, and out again. There is at most one.
class CateFilterHandler {
public:
    // A window that shows already is only given the state again.
    static void showFilter(const Ref<CateNewestModel>& model);
    // Applies nothing: every choice was applied when it was made.
    static void closeFilter();
    // Until the window has slid out.
    static bool isShowFilter();
};
