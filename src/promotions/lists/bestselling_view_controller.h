#pragma once

#include "promotions/lists/promotion_screen.h"

class CateHeaderView;

// What sells best, or is in trend, in the categories of a comma list.
class BestsellingViewController : public PromotionScreen {
public:
    BestsellingViewController(const QString& cateId, bool isTrendMode);
    ~BestsellingViewController() override;

    QString cateId() const { return cateId_; }
    bool isTrendMode() const { return isTrendMode_; }

    void viewDidLoad() override;
    // First closes the category selector, when that is open.
    void doBackPrev() override;

private:
    Ref<CloudFuture> askPage(int page, const Finish& finish);
    void goCate(const QString& cateId);

    QString cateId_;
    bool isTrendMode_;
    Ref<CateHeaderView> cateHeader_;
};
