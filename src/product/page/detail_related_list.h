#pragma once

#include "ui/base/paged_products.h"

class DetailBottomBanners;

// What scrolls on the product page: its blocks as the header, then the related products, then some promotions.
// The first related products come with the product, one more page from the shop; after that the list ends for good.
class DetailRelatedList : public PagedProducts {
public:
    DetailRelatedList(QRectF frame, KelbViewController& page, const Json& product, int listStyle);

    double footerHeight(CollectionView& list) override;
    void fillFooter(CollectionView& list, View& container) override;

private:
    void getRecommendDatas();
    void didLoadPage(const Page& page);
    void loadBottomBanners();
    void showBanners(const Json& reply);
    void stopLoadNext();

    const QString catePath_;
    const Ref<DetailBottomBanners> footer_;
    // How many products there were when the shop was asked for more; nothing before that.
    std::optional<int> countWhenAsked_;
};
