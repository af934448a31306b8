#pragma once

#include "toolkit/view/view.h"

// What is seen of the status bar: the time, above all windows.
class StatusStrip : public View {
public:
    StatusStrip();

    // From now on it is drawn again at each full minute.
    void keepTime();

protected:
    void draw(QPainter& painter) override;
};
