#pragma once

#include "toolkit/view/pending_screen.h"

// Sets a new password, by a link that the shop has mailed.
class ResetPasswordViewController : public PendingScreen {
public:
    explicit ResetPasswordViewController(const QString& link);

    QString link() const { return link_; }

private:
    QString link_;
};
