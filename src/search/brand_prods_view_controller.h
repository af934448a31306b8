#pragma once

#include "platform/core/json.h"
#include "toolkit/view/pending_screen.h"

// The products of one brand.
class BrandProdsViewController : public PendingScreen {
public:
    explicit BrandProdsViewController(const QString& brandId);
    // With "brand_id" and "name".
    explicit BrandProdsViewController(const Json& brand);

    QString brandId() const { return brandId_; }

private:
    QString brandId_;
};
