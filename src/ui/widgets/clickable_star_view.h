#pragma once

#include "toolkit/view/view.h"

class StarRow;

// The five stars of a review form: a tap on one sets the score.
class ClickableStarView : public View {
public:
    using View::View;
    ~ClickableStarView() override;

    // Once, after `starColor` is set.
    void drawIt();
    // These two tell nobody.
    void setStar(float stars);
    void setOrangeWidth(int width);
    // Whole stars to look at, in place of all else: neither taps nor setStar() show afterwards.
    void setPoints(int points);

    // Yes: taps are ignored.
    bool notTaped = false;
    QColor starColor;
    Callback<void(float stars)> onStarChange;

private:
    Ref<StarRow> addStars(double top, QColor color);
    void tapStar(Recognizer& tap);

    Ref<StarRow> stars_;
};
