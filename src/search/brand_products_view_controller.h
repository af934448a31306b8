/*
 * Carries a brand's id and sort type, both set at construction and readable from outside, with no
 * setters.
 */
#pragma once

#include "toolkit/view/pending_screen.h"

// A brand's products in one order.
class BrandProductsViewController : public PendingScreen {
public:
    BrandProductsViewController(const QString& brandId, const QString& sortType);

    QString brandId() const { return brandId_; }
    QString sortType() const { return sortType_; }

private:
    QString brandId_;
    QString sortType_;
};
