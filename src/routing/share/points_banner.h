#pragma once

#include "toolkit/view/view.h"

// The strip that slides across the screen with the customer's new balance of points, and goes by itself.
class PointsBanner : public View {
public:
    // In place of one that is still there.
    static void showIn(const Ref<View>& host, int points);

    PointsBanner(QRectF frame, int points);

private:
    void showTexts();
    void fold();

    int points_;
};
