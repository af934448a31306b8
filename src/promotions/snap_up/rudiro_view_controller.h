#pragma once

#include "promotions/lists/promotion_screen.h"

// The snap-up deals, running and to come. Those of the last visit stand until the shop has answered.
class RudiroViewController : public PromotionScreen {
public:
    void viewDidLoad() override;

private:
    void didLoadList(const Json& reply) override;

    Ref<PagedProducts> deals_;
};
