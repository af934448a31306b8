#pragma once

#include "toolkit/screens/view_controller.h"

class Stepper;

// Asks for a quantity from 1 to 999, in a form sheet of 300 by 130 points.
class ChangeProdQtyViewController : public ViewController {
public:
    explicit ChangeProdQtyViewController(int quantity) : defNum_(quantity) {}
    void viewDidLoad() override;

    // After OK, once the sheet has closed.
    Callback<void(int quantity)> onQtyChange;

private:
    void tapSure();
    void tapCancel();

    int defNum_;
    Ref<Stepper> qtyStepper_;
};
