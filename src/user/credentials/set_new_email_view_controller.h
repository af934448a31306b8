#pragma once

#include "ui/base/kelb_view_controller.h"
#include "user/credentials/new_mail_form.h"

// Lets a customer whose account the shop has opened automatically give a real address.
class SetNewEmailViewController : public KelbViewController {
public:
    void viewDidLoad() override;
    bool isHalfWritten() const override { return form_ && form_->isHalfWritten(); }

    // Runs once the shop has taken the address, just before `KQUser::usermail` changes.
    Callback<> setNewEmailSuccess;

private:
    void saveMail(const QString& mail);

    // Gone once the outcome shows in its place.
    Weak<NewMailForm> form_;
};
