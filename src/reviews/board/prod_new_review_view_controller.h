#pragma once

#include "ui/base/kelb_view_controller.h"

class SpaceBoard;

// The reviews of a product on a board of three pages, with a button to write one.
class ProdNewReviewViewController : public KelbViewController {
public:
    explicit ProdNewReviewViewController(const QString& productId) : prodID_(productId) {}
    // The tabs count from 1.
    static Ref<ProdNewReviewViewController> withProdJson(const Json& product, int defaultTab = 1);
    // Offers at once to write a review of that order's product.
    static Ref<ProdNewReviewViewController> withOrderId(const Json& product, const QString& orderId);

    void viewDidLoad() override;
    void didLeave() override;

private:
    void tapWriteReview();

    const QString prodID_;
    Json prodJson_;
    QString orderId_;
    int defTab_ = 1;
    Ref<SpaceBoard> spaceBoard_;
};
