/*
 * Shows one kind of a product's reviews as a board page: written reviews, photos or films. The
 * board first hands over the controller and the order, and the table is built only when the page
 * is about to be displayed. From then on the table asks for pages through a request that joins the
 * path of this kind with the product's id.
 */
#include "reviews/board/prod_review_space_view.h"

#include "app/core/app_envs.h"
#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "platform/text/format.h"
#include "reviews/board/space_board.h"
#include "reviews/rows/review_table.h"
#include "ui/base/kelb_view_controller.h"

namespace {

struct SpaceKind {
    const char* titleKey;
    const char* path;
    ReviewRow::Kind rows;
};

const SpaceKind& kindOf(ProdReviewSpaceView::Type type) {
    static constexpr SpaceKind kinds[] = {
        {"REVIEWS", "/index.php?com=detail&t=getReviews", ReviewRow::Kind::ReviewWithoutPhotos},
        {"IMAGES", "/index.php?com=detail&t=getProdImageDiscussByQueue", ReviewRow::Kind::PhotoPost},
        {"VIDEOS", ReviewTable::filmsPath, ReviewRow::Kind::Film}};
    // Type starts at 1 and the array at 0, so Reviews (1) reads entry 0 and Videos (3) entry 2.
    // The entries must stay in the order of the enum.
    return kinds[int(type) - 1];
}

}  // namespace

ProdReviewSpaceView::ProdReviewSpaceView(const QString& productId, Type reviewType)
    : prodID_(productId), reviewType_(reviewType) {
    const AppEnvs& envs = *IContext::getCtx()->envs;
    setSize(QSizeF(envs.screenWidth, envs.screenHeightNoNavBar - SpaceBoard::stripHeight));
}

void ProdReviewSpaceView::setOrder(int order) {
    order_ = order;
    // The width is set in the constructor, so a page of order 2 on a screen 375 wide starts at
    // 750.
    setX(order * width());
}

QString ProdReviewSpaceView::getSpaceName() const {
    return KQLanguage::get(kindOf(reviewType_).titleKey);
}

// Runs before each display, so it must bear repetition: a table that has its first page or is
// loading it is left alone. Without a live controller no table is made, and the next display tries
// again.
void ProdReviewSpaceView::willDisplayInBoard(Reason) {
    if (!table_ && controller_) drawIt(*controller_.ref());
    if (!table_ || table_->hasFirstPage() || table_->isLoading()) return;
    showLoadingSpin(true);
    table_->loadFirstPage();
}

void ProdReviewSpaceView::drawIt(KelbViewController& screen) {
    const SpaceKind& kind = kindOf(reviewType_);
    // The path and the id are captured by themselves, so the request does not depend on this view.
    const auto getDatas = [path = kind.path, productId = prodID_](int page, const KQCloud::Finish& finish) {
        return KQCloud::post(path, ReviewTable::pageParams(productId, page), finish);
    };
    table_ = addSubview(make<ReviewTable>(bounds(), screen, kind.rows, PagedRows::Request(getDatas)));
    table_->setIdentifier(format("ReviewsList%i", int(reviewType_)));
    // A page fetched ahead returns early, or each one would set off the next fetch. The footer
    // goes only when a first page succeeded and came back empty.
    table_->onPage = {this, [this](const PagedRows::Page& page) {
                          showLoadingSpin(false);
                          if (page.isAhead) return;
                          if (!page.isFirst) return table_->fetchAhead();
                          if (!page.failed() && table_->rows()->isEmpty()) table_->removeFooter();
                      }};
}
