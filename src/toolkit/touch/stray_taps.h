#pragma once

#include <QPointF>

#include "toolkit/view/view.h"

class Window;

// Whoever taps again on the same spot, because the shop is slow or in a double click, means what she has seen there. So
// a screen, a question or a menu that has only just come does not hear it, nor does what lay below one that has gone.
class StrayTaps {
public:
    // One of them comes or goes, be it long after her tap. What follows a tap at once is noticed by itself.
    static void frontChanges();

    // Asked once for each press. Its own time counts, since it may have waited for a page that was being built; without
    // one it follows no other.
    bool isStray(QPointF point, quint64 milliseconds);

private:
    struct Press {
        QPointF point;
        quint64 milliseconds = 0;
        Weak<Responder> front;
        Weak<Window> window;
    };

    bool followsSoon(quint64 milliseconds) const;

    // The last one that was heard, and the time of the last one that was not.
    Press last_;
    quint64 strayAt_ = 0;
};
