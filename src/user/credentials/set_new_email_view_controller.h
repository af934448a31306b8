#pragma once

#include "ui/base/kelb_view_controller.h"

// Lets a customer whose account the shop has opened automatically give a real address.
class SetNewEmailViewController : public KelbViewController {
public:
    void viewDidLoad() override;

    // Runs once the shop has taken the address, just before `KQUser::usermail` changes.
    Callback<> setNewEmailSuccess;

private:
    void saveMail(const QString& mail);
};
