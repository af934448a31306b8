#pragma once

#include "promotions/lists/promotion_screen.h"

// What the shop recommends to this customer.
class RecommendationViewController : public PromotionScreen {
public:
    void viewDidLoad() override;
};
