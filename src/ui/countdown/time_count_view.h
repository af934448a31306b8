#pragma once

#include "ui/countdown/countdown.h"

// The hours, minutes and seconds that a promotion has left. It starts a moment after it is made, so that the screen
// can give it its seconds first.
class TimeCountView : public Countdown {
public:
    enum class Look { SmallBoxes, DealHeader, ProductPage, SnapUp, Plain };

    TimeCountView(QRectF frame, Look look);
    ~TimeCountView() override;

    void setBGColor(QColor color);

protected:
    void redraw(int seconds) override;

private:
    void drawSmallBoxes();
    void drawDealHeader();
    void drawSnapUp();
    Ref<Label> addLabel(QRectF frame, const Style& style, const QString& text = {});
    void showInBoxes(int hours, int minutes, int seconds);

    Look look_;
    // Hours, minutes and seconds, or one label for all three.
    QList<Ref<Label>> digits_;
};
