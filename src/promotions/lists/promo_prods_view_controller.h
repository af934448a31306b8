#pragma once

#include "promotions/lists/promotion_screen.h"

// The products of one collection. One of fashion looks like any other.
class PromoProdsViewController : public PromotionScreen {
public:
    explicit PromoProdsViewController(const QString& collectionId, bool isFashionMode = false);

    QString collectionId() const { return collectionId_; }
    bool isFashionMode() const { return isFashionMode_; }

    void viewDidLoad() override;

private:
    void didLoadList(const Json& reply) override;

    QString collectionId_;
    bool isFashionMode_;
};
