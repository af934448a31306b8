#pragma once

#include "toolkit/view/view.h"

// Five grey stars under five coloured ones, of which only a left part shows.
class StarRow : public View {
public:
    static constexpr int starCount = 5;

    struct Look {
        // The square of the first star.
        QRectF first;
        double gap = 0;
        QColor grey;
        QColor color;
        // Around the coloured stars; none when it is not valid.
        QColor outline;
    };

    StarRow(QRectF frame, const Look& look);

    double coloredWidth() const { return colored_->width(); }
    void setColoredWidth(double width) { colored_->setWidth(width); }

private:
    Ref<View> colored_;
};
