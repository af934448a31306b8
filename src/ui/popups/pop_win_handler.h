#pragma once

#include "platform/core/ref.h"

class FormSheet;
class ViewController;

// Shows a screen as a sheet on the bottom edge, as wide as the screen. A tap beside it closes it.
class PopWinHandler {
public:
    // Nothing is shown or answered while another pop-up is open or a sheet is still sliding in.
    static Ref<FormSheet> popFromBottom(const Ref<ViewController>& screen, double height);
    // Meets the bottom edge also when the status bar is hidden.
    static Ref<FormSheet> popFromBottomCareStatusBar(const Ref<ViewController>& screen, double height);
    // A sheet of the caller's own make, whatever else is open. Other pop-ups wait until it has arrived.
    static void pop(const Ref<FormSheet>& sheet);
};
