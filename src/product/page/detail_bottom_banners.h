#pragma once

#include "toolkit/view/view.h"

// The end of the product page: up to three promotions, once there are no more related products.
class DetailBottomBanners : public View {
public:
    static constexpr double emptyHeight = 10;

    DetailBottomBanners();

    // For which categories to ask: the product's, the deepest first, and six of those that were looked at lately.
    static QString getRandomCateId(const QString& catePath);
    // Grows by the best of these: collections before single products.
    void appendBannerToBottom(const Json& banners);

private:
    void addTitle();
};
