#pragma once

#include "promotions/lists/promotion_screen.h"

// What customers say about the snap-up deals, to read.
class RudiroTalkViewController : public PromotionScreen {
public:
    // With the reply for the first page, when the caller has it.
    explicit RudiroTalkViewController(const Json& firstPage = {}) : firstPage_(firstPage) {}

    void viewDidLoad() override;

private:
    const Json firstPage_;
};
