#pragma once

#include "toolkit/view/view.h"

// The customer's credits on the way to the next level, as a bar that fills.
class VipScoresBarView : public View {
public:
    VipScoresBarView(int score, int currentScore, QRectF frame);
};
