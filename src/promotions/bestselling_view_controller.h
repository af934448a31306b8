#pragma once

#include "toolkit/view/pending_screen.h"

// What sells best, or is in trend, in the categories of a comma list.
class BestsellingViewController : public PendingScreen {
public:
    BestsellingViewController(const QString& cateId, bool isTrendMode);

    QString cateId() const { return cateId_; }
    bool isTrendMode() const { return isTrendMode_; }

private:
    QString cateId_;
    bool isTrendMode_;
};
