#pragma once

#include "ui/base/kelb_view_controller.h"
#include "user/credentials/new_mail_form.h"

// Changes the e-mail address, by a link that the shop has mailed. The shop says which step the link's code stands for.
class EditMailViewController : public KelbViewController {
public:
    explicit EditMailViewController(const QString& link) : link_(link) {}

    QString link() const { return link_; }

    void viewDidLoad() override;
    bool isHalfWritten() const override { return form_ && form_->isHalfWritten(); }
    void onNetworkReload() override;

private:
    QString code() const;
    void checkCode();
    // Unless the address has changed all the same.
    void didFail(const Json& failure);
    void takeStep(const Json& reply);
    void drawEditMail();
    void saveMail(const QString& mail);

    QString link_;
    QString formerMail_;
    // Gone once the outcome shows in its place.
    Weak<NewMailForm> form_;
};
