#pragma once

#include "toolkit/view/view.h"

class StarRow;

// A product's average score as five stars filled to the exact fraction, followed by the number of reviews.
class StarView : public View {
public:
    using View::View;

    // Both take effect at the next setPoints().
    void setPadLeft(int padLeft);
    void setStarSize(int starSize);
    // A negative amount shows no number.
    void setPoints(float score, int reviewAmount);

private:
    void drawIt();
    int starX(int star) const;
    double filledEdge(float score) const;
    void showAmount(int amount);

    int padLeft_ = 30;
    int starSize_ = 11;
    // What the children were laid out for; not valid when they have to be made again.
    QSizeF drawnFor_;
    bool isMirrored_ = false;
    Ref<StarRow> stars_;
    Ref<Label> amount_;
};
