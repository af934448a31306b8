#pragma once

#include "ui/base/place_of_post.h"

class ReviewTable;

// The reviews of a product under three tabs: all, those with photos, and films. Each tab has its own list, which is
// fetched when it is first shown.
class ProdReviewsViewController : public PlaceOfPost {
public:
    enum Tab { Reviews = 1, Images, Videos };

    // Fetches the product itself.
    explicit ProdReviewsViewController(const QString& productId) : prodId_(productId) {}
    static Ref<ProdReviewsViewController> withProdJson(const Json& product, int defaultTab = Reviews);
    // Also offers to write a review of that order's product.
    static Ref<ProdReviewsViewController> withOrderId(const Json& product, const QString& orderId);

    void viewDidLoad() override;

private:
    struct TabPage {
        Ref<View> tab;
        Ref<Label> caption;
        Ref<ReviewTable> table;
    };

    void loadProduct();
    void drawIt();
    void createTab(View& header, int key);
    void activeTab(int key);
    Ref<ReviewTable> makeTable(int key);
    bool isLoadingNext() const;
    void tapWriteReview();

    const QString prodId_;
    Json prodJson_;
    QString orderId_;
    int defTab_ = Reviews;

    QMap<int, TabPage> pages_;
    // Until the first list has come the whole page is loading.
    bool isFirstTimeIn_ = true;
};
