#pragma once

#include "ui/base/kelb_view_controller.h"

// Sets a new password, by a link that the shop has mailed.
class ResetPasswordViewController : public KelbViewController {
public:
    explicit ResetPasswordViewController(const QString& link) : link_(link) {}

    QString link() const { return link_; }

    void viewDidLoad() override;
    bool isHalfWritten() const override;

private:
    QString parameter(const QString& name) const;
    void drawInputs();
    void tapReset(Recognizer& tap);
    void didFail(const Json& failure);
    void finish(const QString& message);

    QString link_;
    QString userEmail_;
    Ref<TextField> newPwd_, rePwd_;
    // An answer was lost: the shop may have the new password.
    bool isInDoubt_ = false;
};
