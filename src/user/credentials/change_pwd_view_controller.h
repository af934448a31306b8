#pragma once

#include "ui/base/kelb_view_controller.h"

// A new password for a customer who is logged in and knows the present one.
class ChangePwdViewController : public KelbViewController {
public:
    void viewDidLoad() override;
    bool isHalfWritten() const override;

private:
    void drawIt();
    void savePwd();

    Ref<TextField> existPwd_, newPwd_, renewPwd_;
};
