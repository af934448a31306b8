#pragma once

#include "toolkit/view/view.h"

// The round button that fades in once the product page is scrolled down.
class BackToTopButton : public View {
public:
    explicit BackToTopButton(QPointF origin);

    // Ignored while it fades: the next scroll brings it into line.
    void setShown(bool shown);

private:
    bool isShown_ = false;
    bool isFading_ = false;
};
