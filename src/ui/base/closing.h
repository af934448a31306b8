#pragma once

#include "platform/core/ref.h"

class ViewController;

// For a screen that waited for something, while the customer may have left it or a link may have opened another.

// Takes just that screen out of its stack: whatever has been opened over it stays. Without a stack a presented one
// goes, with what lies over it.
void closeScreen(ViewController& screen);
// Nothing when it is covered, or has gone already.
void popIfOnTop(ViewController& screen);
// What she looks at in the app's window: the screen on top, an open drawer, or what is presented over them.
Ref<ViewController> screenInFront();
// It still exists, and neither another screen nor a drawer lies over it. What it shows follows a change at once then,
// and otherwise when she comes back to it.
bool isInFront(const Ref<ViewController>& screen);
// Nor does a sheet, the filter or the search: she still looks at it. Whatever opens by itself or after a slow answer
// asks this.
bool isBare(const Ref<ViewController>& screen);
// The same for what she has asked for herself. That opens also below a question which the app has put over the screen
// meanwhile, such as the one about notifications.
bool isAwaited(const Ref<ViewController>& screen);
