#pragma once

#include "ui/base/kelb_view_controller.h"

class Switch;
struct PushChoice;

// Which pushes the shop sends: promotions, cart reminders, order updates. Each switch is saved as it is flipped.
class NotifySetViewController : public KelbViewController {
public:
    void viewDidLoad() override;
    void viewDidAppear(bool animated) override;

private:
    void applicationWillEnterForeground();
    void takeChoices(const Json& reply);
    void drawTip();
    void drawRows(const Json& choices);
    void updatePushInfo();
    void changeSwitch(const PushChoice& kind, Switch& toggle);

    // Says that the system forbids notifications; 0 high while it allows them.
    Ref<View> tip_;
    double tipsHeight_ = 0;
    Ref<View> rows_;
};
