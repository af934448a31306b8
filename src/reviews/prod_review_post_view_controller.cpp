/*
 * Builds the form for reviewing one product and turns what was entered into the fields of a single
 * request. The section handlers draw themselves one below the other into a shared scrolling
 * container and are kept, so that their values can be read later. Submitting checks the stars and
 * the text, gathers the fields and hands them to the publishing base class. The sections exist
 * only after viewDidLoad, which the methods that read them rely on.
 */
#include "reviews/prod_review_post_view_controller.h"

#include "analytics/kq_analytics.h"
#include "analytics/statbox_tracker.h"
#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "reviews/prod_reviews_view_controller.h"
#include "reviews/write/review_order_item_handler.h"
#include "reviews/write/review_order_overall_fit_handler.h"
#include "reviews/write/review_order_post_image_handler.h"
#include "reviews/write/review_order_stars_handler.h"
#include "reviews/write/review_order_text_submit_handler.h"
#include "reviews/write/review_writing.h"
#include "toolkit/controls/keyboard_scroll_view.h"
#include "toolkit/text/label.h"
#include "user/kq_user.h"

ProdReviewPostViewController::ProdReviewPostViewController(const Json& prodJson, const QString& orderId)
    : prodJson_(prodJson.toDict()), orderID_(orderId) {}

void ProdReviewPostViewController::viewDidLoad() {
    PublishingForm::viewDidLoad();
    setNaviTitle(KQLanguage::get("LABEL.DETAIL.WRITE"));
    KQAnalytics::logEvent("Prod_Review");
    StatboxTracker::sharedIntance()->trackCall("", className());
    addRightMenu(KQLanguage::get("SUBMIT"), [this] { doSubmit(); });
    container_ = containerView()->addSubview(make<KeyboardScrollView>(containerView()->bounds()));
    container_->setIdentifier("ReviewForm");
    drawSections();
    containerSizeToFit();
}

// Title and text are joined, so a single character in either is enough. The answers on the fit of
// clothing do not count.
bool ProdReviewPostViewController::isHalfWritten() const {
    return !texts().join("").isEmpty() || stars_->isAnyGiven() || photos_->isAnyPicked();
}

// Each section starts at the bottom of the one before it, so the order of the calls is the order
// on the screen.
void ProdReviewPostViewController::drawSections() {
    double lastPosY = 0;
    const auto drawn = [&lastPosY](auto section) {
        section->drawIt();
        lastPosY = section->getBottomY();
        return section;
    };
    item_ = drawn(make<ReviewOrderItemHandler>(*container_, prodJson_, lastPosY));
    stars_ = drawn(make<ReviewOrderStarsHandler>(*container_, lastPosY));
    // For other products fit_ stays null and lastPosY is unchanged, which puts the text directly
    // under the stars.
    if (prodJson_["is_clothing"].toBool()) fit_ = drawn(make<ReviewOrderOverallFitHandler>(*container_, lastPosY));
    text_ = drawn(make<ReviewOrderTextSubmitHandler>(*container_, lastPosY));
    photos_ = drawn(make<ReviewOrderPostImageHandler>(*container_, prodJson_.kq_productId(), lastPosY));
    // The container is fitted once when the form is drawn, so it has to be fitted again when this
    // section reports a change.
    photos_->postImageSucceed = {this, &ProdReviewPostViewController::containerSizeToFit};
}

void ProdReviewPostViewController::containerSizeToFit() {
    container_->fitContent();
}

void ProdReviewPostViewController::doSubmit() {
    // The text is not checked until the stars have passed.
    if (!stars_->isDataLegitimacy() || !text_->isDataLegitimacy()) return;
    publish(ReviewWriting::path, formFields());
}

QStringList ProdReviewPostViewController::texts() const {
    return {text_->getPostTitle(), text_->getPostText()};
}

Ref<PlaceOfPost> ProdReviewPostViewController::placeOfPost() const {
    // Only the id is handed over, so that page fetches the product itself.
    return make<ProdReviewsViewController>(prodJson_.kq_productId());
}

Json ProdReviewPostViewController::formFields() const {
    Json fields{{"price", stars_->getPointPrice()},
                {"quality", stars_->getPointQuality()},
                {"appearance", stars_->getPointAppearance()},
                {"title", text_->getPostTitle()},
                {"comment", text_->getPostText()},
                {"products_id", prodJson_.kq_productId()}};
    if (!orderID_.isEmpty()) fields.set("orders_id", orderID_);
    fields.set("uuid", ctx->user->deviceId);
    // A null fit_ means that the product is not clothing, and the three fields are left out.
    if (fit_)
        fields.merge({{"clothing_option_size", fit_->getUserOverallFitString()},
                      {"clothing_option_weight", fit_->getUserWeightString()},
                      {"clothing_option_height", fit_->getUserHeight()}});
    // Photos are optional: failing this check only omits the field, where failing stars or text
    // stop the submission.
    if (photos_->isDataLegitimacy()) fields.set("imageNames", photos_->postImgDatas().join(','));
    return fields;
}
