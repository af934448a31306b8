#pragma once

#include "toolkit/touch/gestures.h"

// A developer's aid on the window: tells the console and the remote log of every tap, and takes none away.
class KelbTapLogger : public TouchWatcher {
public:
    KelbTapLogger();

    void logTap(const QString& text) const { logMsg(text); }
    // In debug runs only.
    static void logMsg(const QString& text);

private:
    void noteTouch(const Touch& touch) const;
};
