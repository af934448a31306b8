/*
 * Builds the product page's review block from the product's JSON, without a request of its own.
 * The constructor adds the header, photo rows, film rows and latest reviews in that order and then
 * sets the heights. Taps on the header and the rows with photos or films, and on the closing row,
 * lead to openTab(), which pushes the full review screen at the fitting tab. A review that changes
 * its height passes through restack() to the page.
 */
#include "reviews/detail_user_reviews.h"

#include "analytics/kq_analytics.h"
#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "product/page/prod_detail_new_view_controller.h"
#include "reviews/prod_reviews_view_controller.h"
#include "reviews/rows/review_block_row.h"
#include "toolkit/screens/navigation_controller.h"
#include "toolkit/text/label.h"
#include "toolkit/touch/recognizer.h"
#include "ui/style/decoration.h"
#include "ui/widgets/ui_util.h"

namespace {

constexpr int mostLatestReviews = 3;

}  // namespace

// The page must be alive here, since its memcacheURL is read at once without a check. Later it may
// be gone, and restack() asks first.
DetailUserReviews::DetailUserReviews(const Json& product, const Weak<ProdDetailNewViewController>& page)
    : View(QRectF(0, 0, Decoration::screenWidth(), 0)),
      json_(product),
      controller_(page),
      memcacheURL_(page->getMemcacheURL()) {
    setBackground(Qt::white);
    addGrayBand(0);
    drawHeader();
    const Json rows = product["reviewsNew"];
    drawReviewImgs(rows["images"].toList());
    drawReviewVideos(rows["videos"].toList());
    drawLatestReviews(rows["reviews"].toList());
    // The header and the closing row are created at y 0 and this view with height 0, so this has
    // to follow the last child.
    UIUtil::resetChildViewsHeight(this);
}

DetailUserReviews::~DetailUserReviews() {
    IContext::debugLog("DetailUserReviews dealloc");
}

void DetailUserReviews::drawHeader() {
    const auto header = addSubview(make<View>(QRectF(0, 0, width(), 45)));
    header->setIdentifier("CustomerReviews");
    const auto title =
        header->addLabel(QRectF(10, 0, width() - 20, 45), "16,#000000", KQLanguage::get("LABEL.DETAIL.REVIEWS"));
    // Without reviews the title stands alone. The title starts at 10, so a text 120 wide ends at
    // 130 and the count follows at 135, a gap of 5.
    if (reviewAmount() > 0)
        header->addLabel(QRectF(title->currentTextWidth() + 15, 0, 100, 45), "16,#quiet",
                         format("(%i)", reviewAmount()));
    header->addArrow10();
    header->addLineDown();
    header->onTap(this, &DetailUserReviews::tapMoreReviewsHeader);
    // Comes after the label, count and arrow, so that it covers them all.
    header->rtlChilds();
}

void DetailUserReviews::tapMoreReviewsHeader(Recognizer& tap) {
    tapMoreReviews(tap.view(), "Reviews_Header");
}

void DetailUserReviews::drawReviewImgs(const Json& reviews) {
    // Entries that are not objects are skipped and leave no empty row.
    for (const Json& review : reviews)
        if (review.isDict())
            addSubview(ReviewBlockRow::withPhotos(review, memcacheURL_))
                ->onTap(this, &DetailUserReviews::tapReviewImgRow);
}

// A photo row opens the tab of photos, not the photo that was tapped.
void DetailUserReviews::tapReviewImgRow() {
    openTab(ProdReviewsViewController::Images);
}

void DetailUserReviews::drawReviewVideos(const Json& films) {
    for (const Json& film : films)
        if (film.isDict())
            addSubview(ReviewBlockRow::withFilm(film))->onTap(this, &DetailUserReviews::tapReviewVideoRow);
}

void DetailUserReviews::tapReviewVideoRow() {
    openTab(ProdReviewsViewController::Videos);
}

void DetailUserReviews::drawLatestReviews(const Json& reviews) {
    for (int index = 0; index < std::min(reviews.count(), mostLatestReviews); ++index) {
        // The last row is the third, or an earlier one that completes the product's total: with 2
        // reviews in all, index 1 is the last.
        const bool isLast = index == mostLatestReviews - 1 || index + 1 == reviewAmount();
        const auto row = addSubview(ReviewBlockRow::folding(reviews.at(index), memcacheURL_, isLast));
        row->onHeightChange = {this, &DetailUserReviews::restack};
    }
    // Goes by the reviews that came with the product, not by the total in the header.
    if (reviews.count() > 0) drawViewAll();
}

void DetailUserReviews::drawViewAll() {
    const auto row = addSubview(make<View>(QRectF(0, 0, width(), 40)));
    row->addLineUp();
    row->addLabel(row->bounds(), "14,#000000,center", KQLanguage::get("VIEW.ALL"));
    row->onTap(this, [this](Recognizer& tap) { tapMoreReviews(tap.view(), "Reviews_View_All"); });
}

// This block's own height must be right before the page lays out its blocks by it.
void DetailUserReviews::restack() {
    UIUtil::resetChildViewsHeight(this);
    if (controller_) controller_->resetAllHeights();
}

// The header and the closing row open the same tab; only the event name tells them apart in the
// analytics.
void DetailUserReviews::tapMoreReviews(const Ref<View>& row, const char* event) {
    KQAnalytics::logEvent("Product_Detail", event);
    UIUtil::aniClickDown(row);
    openTab(ProdReviewsViewController::Reviews);
}

void DetailUserReviews::openTab(int tab) {
    IContext::getCtx()->rootNavController->push(ProdReviewsViewController::withProdJson(json_, tab));
}
