#pragma once

#include "ui/base/kelb_flows_view_controller.h"
#include "ui/base/renewal.h"

// The customer's member level, the way to the next one, and what members get.
class VipCenterViewController : public KelbFlowsViewController {
public:
    void viewDidLoad() override;
    void viewDidAppear(bool animated) override;

private:
    void drawIt();
    void takeSummary(const Json& summary);
    void drawLevel();
    void drawBenefits();
    void drawRows();
    void openPage(const QString& pathName, const QString& title);
    void push(const Ref<ViewController>& screen);

    const Renewal renewal_;
};
