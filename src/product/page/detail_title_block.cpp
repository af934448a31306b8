/*
 * Stacks the head of the product page: name, rating and answer counts, prices, price alert,
 * category path and action bar. The constructor builds from top to bottom, handing the bottom of
 * the name to the summary and the bottom of the summary to the price row. What follows the price
 * row is stacked by its `onHeightChange`, now and whenever its height changes. Taps on the two
 * counts open the reviews or the questions of the product held here.
 */
#include "product/page/detail_title_block.h"

#include "analytics/kq_analytics.h"
#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "catalog/tree/cate_path_view.h"
#include "product/page/detail_action_bar.h"
#include "product/page/detail_price_row.h"
#include "product/page/detail_rows.h"
#include "product/product_handler.h"
#include "promotions/price_alert_view.h"
#include "reviews/prod_reviews_view_controller.h"
#include "toolkit/screens/navigation_controller.h"
#include "ui/labels/kelb_hover_label.h"
#include "ui/style/decoration.h"
#include "ui/widgets/star_view.h"

namespace {

// For 2 and more, `manyKey` is a format that places the number. For 1, and for 0 when a product
// has a rating without a review count, the number stands before the text of `oneKey`.
Ref<Label> addCount(View& row, double x, int count, const QString& oneKey, const QString& manyKey) {
    // The text for several places the number itself: in some languages the noun after it would change with it.
    const QString text =
        count > 1 ? format(KQLanguage::get(manyKey), count) : format("%i %@", count, KQLanguage::get(oneKey));
    const auto label = row.addLabel({x, 3, 0, 20}, "14,#0066c0", text);
    // The label starts with no width, and what follows in the row is placed by its right edge.
    label->autoMaxWidth(200);
    return label;
}

}  // namespace

DetailTitleBlock::DetailTitleBlock(const Json& product, const QString& edmMediumPackUrl, bool isPredraw)
    : product_(product) {
    setIdentifier("ProdNameRow");
    shadow_ = addIcon("detail_shadow", {0, -8, width(), 8});
    // Invisible until the page scrolls: the banner raises its alpha with the offset. It lies 8
    // above this block, thus over the pictures.
    shadow_->setAlpha(0);

    // The innermost call runs first, so the name is measured before the summary is placed under
    // it. A name that ends at 41.5 puts the price row at 42 + 5 = 47 without a summary, and at 62
    // + 5 = 67 with one.
    priceRow_ = addSubview(make<DetailPriceRow>(product, std::ceil(addSummary(addName(isPredraw))) + 5));
    if (!isPredraw) {
        priceRow_->setCountdown(product.intValueForKey("superdeals_expires_date"));
        priceAlertView_ = addSubview(make<PriceAlertView>(product));
    }
    addSubview(make<CatePathView>(product, edmMediumPackUrl))->rtlToParent();
    actionBar_ = addSubview(make<DetailActionBar>(product, 0, isPredraw));

    // Run once by hand, because the blocks added after the price row have not been stacked under
    // it yet.
    priceRow_->onHeightChange = {this, [this] { reorderSubviewsFromTag(DetailPriceRow::viewTag); }};
    priceRow_->onHeightChange();
}

// There is no alert on a block drawn in advance, hence the check.
void DetailTitleBlock::setPriceAlertViewCurrentWarehouse(const QString& warehouse) {
    if (priceAlertView_) priceAlertView_->setCurrentWarehouse(warehouse);
}

double DetailTitleBlock::addName(bool isPredraw) {
    const auto name = addSubview(make<KelbHoverLabel>(QRectF(10, 10, width() - 20, 12)));
    name->setIdentifier("ProdName");
    name->setCss("14,black,line2");
    name->setText(product_.kq_productName());
    // The height of 12 is provisional. The bottom that is returned holds only after this.
    name->sizeToFit();
    name->rtlToParent();
    if (isPredraw) return name->bottom();

    name->onTap(&ProductHandler::tapProdName);
    if (IContext::debugLevel() > 10)
        Decoration::addGlyph(*this, {width() - 10, 10, 10, name->height()}, Glyph::angleRight, 9, {0xaa, 0xaa, 0xaa});
    return name->bottom();
}

double DetailTitleBlock::addSummary(double y) {
    float average = product_.safeFloatKeyPath("reviewAmount.average");
    int reviews = product_.safeIntKeyPath("reviewAmount.amount");
    // The flat fields of a list's card count only when both nested values are 0, so a rating from
    // one source is not mixed with a count from the other.
    if (average == 0 && reviews == 0) {
        average = product_.floatValueForKey("avg_score");
        reviews = product_.intValueForKey("review_amount");
    }
    const int answers = product_.safeIntKeyPath("discussion_num.text_num");
    // Reviews without an average draw nothing by themselves: 7 reviews, average 0 and no answers
    // leave `y` as it was.
    if (average <= 0 && answers < 1) return y;

    const auto row = addSubview(make<View>(QRectF(0, y, width(), 23)));
    double x = 10;
    if (average > 0) {
        const auto stars = row->addSubview(make<StarView>(QRectF(-20, 0, 140, 15)));
        stars->setStarSize(13);
        stars->setPoints(average, -1);
        const auto count = addCount(*row, 95, reviews, "REVIEW", "REVIEWS.COUNT");
        count->onTap(this, &DetailTitleBlock::tapMoreReviewsTop);
        if (answers > 0) row->addLabel({count->right() + 5, 3, 10, 20}, "16,#faint,center", "|");
        // The 20 are a gap of 5, the bar of 10 and another 5. Without a rating the answers start
        // at 10.
        x = count->right() + 20;
    }
    if (answers > 0) addCount(*row, x, answers, "ANSWER", "ANSWERS")->onTap(this, &DetailTitleBlock::tapAskQuestionTop);
    row->rtlChilds();
    // The row is 23 high but counts as 20. The price row, at least 5 further down, still clears
    // it.
    return y + 20;
}

void DetailTitleBlock::tapMoreReviewsTop() {
    KQAnalytics::logEvent(analyPage, "Reviews_Top");
    IContext::getCtx()->rootNavController->push(ProdReviewsViewController::withProdJson(product_));
}

void DetailTitleBlock::tapAskQuestionTop() {
    DetailRows::openQuestions(product_, "Answer_Top");
}
