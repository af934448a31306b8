#pragma once

#include "ui/view/pending_screen.h"

// The drawer's pane with the wish list and the products seen last.
class RightWishNewViewController : public PendingScreen {
public:
    void viewWillAppear(bool animated) override;
    void viewDidDisappear(bool animated) override;
};
