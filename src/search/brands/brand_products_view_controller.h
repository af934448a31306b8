#pragma once

#include "search/brands/brand_menu_list_screen.h"

// A brand's products, by category and in two orders.
class BrandProductsViewController : public BrandMenuListScreen {
public:
    static constexpr auto hottest = "0";

    BrandProductsViewController(const QString& brandId, const QString& sortType);

    QString brandId() const { return brandId_; }

private:
    QString brandId_;
};
