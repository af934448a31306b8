#pragma once

#include "toolkit/view/pending_screen.h"

// Changes the e-mail address, by a link that the shop has mailed.
class EditMailViewController : public PendingScreen {
public:
    explicit EditMailViewController(const QString& link);

    QString link() const { return link_; }

private:
    QString link_;
};
