#pragma once

#include "ui/base/kelb_view_controller.h"

// The first screen, at the bottom of the root stack.
class HomeViewController : public KelbViewController {
public:
    void viewDidLoad() override;
    void viewDidAppear(bool animated) override;
    void viewDidDisappear(bool animated) override;

private:
    void onNotifyLeftMenuShowed(const Payload& shown);
    void lockMenuSide(bool locked);
};
