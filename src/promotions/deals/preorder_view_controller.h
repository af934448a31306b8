#pragma once

#include "promotions/lists/promotion_screen.h"

// What can be ordered before it goes on sale, each with its orders so far and the time that is left.
class PreorderViewController : public PromotionScreen {
public:
    void viewDidLoad() override;

private:
    Ref<CloudFuture> askPage(int page, const Finish& finish);
    void didLoadList(const Json& reply) override;

    QString cateId_;
    bool hasMenu_ = false;
};
