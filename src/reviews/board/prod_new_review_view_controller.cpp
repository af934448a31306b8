/*
 * Builds a board with a page each for reviews, images and videos, and leads to the writing of a
 * review. The factories fill in the product, the tab and the order after construction, and
 * viewDidLoad() reads the tab and the order, so they must be set before the view loads. The board
 * exists from then on and is cleared when the screen is left.
 */
#include "reviews/board/prod_new_review_view_controller.h"

#include "analytics/kq_analytics.h"
#include "analytics/statbox_tracker.h"
#include "app/core/kq_language.h"
#include "reviews/board/prod_review_space_view.h"
#include "reviews/board/space_board.h"
#include "reviews/write/review_writing.h"
#include "toolkit/text/label.h"

Ref<ProdNewReviewViewController> ProdNewReviewViewController::withProdJson(const Json& product, int defaultTab) {
    const auto page = make<ProdNewReviewViewController>(product.kq_productId());
    page->prodJson_ = product;
    page->defTab_ = defaultTab;
    return page;
}

Ref<ProdNewReviewViewController> ProdNewReviewViewController::withOrderId(const Json& product, const QString& orderId) {
    // The tab keeps its default of 1 here.
    const auto page = withProdJson(product);
    page->orderId_ = orderId;
    return page;
}

void ProdNewReviewViewController::viewDidLoad() {
    KelbViewController::viewDidLoad();
    KQAnalytics::logEvent("Customer_Reviews");
    StatboxTracker::sharedIntance()->trackCall("", className());
    setNaviTitle(KQLanguage::get("PAGE.TITLE.MOREREVIEWS"));
    addRightMenu(KQLanguage::get("WRITE"), [this] { tapWriteReview(); });

    using Type = ProdReviewSpaceView::Type;
    spaceBoard_ = containerView()->addSubview(make<SpaceBoard>());
    spaceBoard_->setController(this);
    for (const Type type : {Type::Reviews, Type::Images, Type::Videos}) {
        const auto page = make<ProdReviewSpaceView>(prodID_, type);
        spaceBoard_->addSpace(page);
        // The tab number is compared with the value of the enum, so one that fits no type
        // activates no page here.
        if (int(type) == defTab_) spaceBoard_->activeSpace(page);
    }
    spaceBoard_->readyToDisplay();
    // Comes last, so that the choices open over a finished board.
    if (!orderId_.isEmpty()) tapWriteReview();
}

void ProdNewReviewViewController::didLeave() {
    KelbViewController::didLeave();
    // The board is still missing if the view never loaded.
    if (spaceBoard_) spaceBoard_->clear();
}

void ProdNewReviewViewController::tapWriteReview() {
    // The order id is empty unless the screen was made by withOrderId().
    ReviewWriting::showChoices(*this, prodID_, prodJson_, orderId_);
}
