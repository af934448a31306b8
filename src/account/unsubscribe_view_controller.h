#pragma once

#include "toolkit/view/pending_screen.h"

// Ends the newsletter for the address in a link.
class UnsubscribeViewController : public PendingScreen {
public:
    explicit UnsubscribeViewController(const QString& urlLink);

    QString urlLink() const { return urlLink_; }

private:
    QString urlLink_;
};
