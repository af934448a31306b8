#pragma once

#include <QPointF>

class ViewController;

// Whoever taps again on the same spot, because the shop is slow or in a double click, means what she has seen there. So
// a screen, a question or a menu that has only just come does not hear it, nor does what lay below one that has gone.
class StrayTaps {
public:
    // One of them comes or goes, be it long after her tap. What follows a tap at once is noticed by itself.
    static void frontChanges();
    // The screen shows something in place of a wait or a failure: whoever has tapped on those has not seen it,
    // unless just that tap has led there.
    static void waitEnds(const ViewController& screen, int leadingTap = 0);
    // The number of the last tap that was heard.
    static int lastHeard();

    // Asked once for each press. Its own time counts, since it may have waited for a page that was being built; without
    // one it follows no other.
    static bool isStray(QPointF point, quint64 milliseconds);
};
