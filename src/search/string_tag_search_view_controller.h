#pragma once

#include "toolkit/view/pending_screen.h"

// Offers the words of a product's name, and searches for those that the customer picks.
class StringTagSearchViewController : public PendingScreen {
public:
    explicit StringTagSearchViewController(const QString& text);

    // What its form sheet needs.
    double getTotalHeight();
};
