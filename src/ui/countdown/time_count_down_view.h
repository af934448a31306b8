#pragma once

#include "ui/countdown/countdown.h"

// The days, hours, minutes and seconds that an offer has left, as one line in a list cell. It stops for good when it
// is taken out of its parent.
class TimeCountDownView : public Countdown {
public:
    TimeCountDownView(QRectF frame, int defaultTime);
    ~TimeCountDownView() override;

protected:
    void redraw(int seconds) override;
    void didMoveToSuperview() override;

private:
    Ref<Label> time_;
};
