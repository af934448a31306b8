#pragma once

#include "ui/view/pending_screen.h"

// The drawer's pane with the shop's menu.
class LeftMenuViewController : public PendingScreen {
public:
    void viewWillAppear(bool animated) override;
    void viewDidDisappear(bool animated) override;
};
