#pragma once

#include "toolkit/view/pending_screen.h"

// A brand's own page. The name may be empty.
class NewBrandProdScrollView : public PendingScreen {
public:
    NewBrandProdScrollView(const QString& brandId, const QString& brandName);

    QString brandId() const { return brandId_; }
    QString brandName() const { return brandName_; }

private:
    QString brandId_;
    QString brandName_;
};
