#pragma once

#include "promotions/lists/promotion_screen.h"

class TimeCountView;

// The deals that end soon, under the time they have left and the menus of category and order.
class NewFlashDealViewController : public PromotionScreen {
public:
    // The query of a link presets category and order.
    explicit NewFlashDealViewController(const Json& deepLinkQuestions = {});
    ~NewFlashDealViewController() override;

    void viewDidLoad() override;

private:
    Ref<CloudFuture> askPage(int page, const Finish& finish);
    void didLoadList(const Json& reply) override;
    void addCountdown();
    void addMenus(const Json& reply);

    QString cateId_;
    // An index of ListSort.
    int sort_;
    Ref<PagedProducts> products_;
    // It comes with the first deals.
    Ref<TimeCountView> countdown_;
};

// The name by which pushes open the same screen.
class FlashDealViewController : public NewFlashDealViewController {};
