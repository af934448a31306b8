#pragma once

#include "toolkit/view/view.h"

class ProdDetailNewViewController;

// The review block of the product page: reviews with photos, films, and the three latest reviews, all from the
// product's data. It calls the page's resetAllHeights() whenever its height changes.
class DetailUserReviews : public View {
public:
    DetailUserReviews(const Json& product, const Weak<ProdDetailNewViewController>& page);
    ~DetailUserReviews() override;

private:
    void drawHeader();
    void drawReviewImgs(const Json& reviews);
    void drawReviewVideos(const Json& films);
    void drawLatestReviews(const Json& reviews);
    void drawViewAll();
    void restack();
    void tapMoreReviews(const Ref<View>& row, const char* event);
    void tapReviewImgRow();
    void tapReviewVideoRow();
    void tapMoreReviewsHeader(Recognizer& tap);
    void openTab(int tab);
    int reviewAmount() const { return int(json_.path("reviewAmount.amount").toInt()); }

    const Json json_;
    const Weak<ProdDetailNewViewController> controller_;
    const QString memcacheURL_;
};
