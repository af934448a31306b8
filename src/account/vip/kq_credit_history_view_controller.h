#pragma once

#include "ui/base/kelb_view_controller.h"

// The credits that have brought the customer to their member level.
class KQCreditHistoryViewController : public KelbViewController {
public:
    void viewDidLoad() override;
};
