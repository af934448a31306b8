#pragma once

#include "ui/base/kelb_view_controller.h"

class CheckBox;

// Asks, on a form sheet, whether the card service may keep the customer's card.
class BTAgreeViewController : public KelbViewController {
public:
    void viewDidLoad() override;
    // For the sheet; known once the view has loaded.
    double getTotalHeight() const { return totalHeight_; }

    // "1" to save the card, "2" not to, after the sheet has closed on CONTINUE.
    Callback<void(const QString& answer)> onBTAgree;

private:
    // Each answers the y of its bottom.
    double drawSeal();
    double drawBrands(double y);
    double drawSaveRow(double y);
    double drawContinue(double y);

    void tapSec();
    void tapLb();
    void tapContinue();

    Ref<CheckBox> cb_;
    Ref<Label> lbVault_;
    double totalHeight_ = 0;
    bool isAnswered_ = false;
};
