#pragma once

#include "ui/base/kelb_flows_view_controller.h"

// The customer's member level, the way to the next one, and what members get.
class VipCenterViewController : public KelbFlowsViewController {
public:
    void viewDidLoad() override;

private:
    void drawLevel();
    void drawBenefits();
    void drawRows();
    void openPage(const QString& pathName, const QString& title);
    void push(const Ref<ViewController>& screen);
};
