/*
 * Shows a product with grades, a title and a text, and sends them as a review. viewDidLoad() asks
 * the shop for permission, and the reply drives drawIt(), which builds the whole page; a tap on
 * the button then checks the texts and the grades before it publishes. A return from the login
 * asks again and redraws, carrying the grades view and the typed texts over to the new page. Until
 * the first reply is drawn, the grades, the fields and the button are null.
 */
#include "reviews/write/write_review_view_controller.h"

#include "analytics/statbox_tracker.h"
#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "app/util/text_util.h"
#include "reviews/prod_reviews_view_controller.h"
#include "reviews/write/review_grades_view.h"
#include "reviews/write/review_writing.h"
#include "toolkit/controls/html_label.h"
#include "toolkit/controls/keyboard_scroll_view.h"
#include "toolkit/pictures/image_view.h"
#include "toolkit/text/text_view.h"
#include "ui/base/alert_utils.h"
#include "ui/widgets/fix_ui_text_field.h"
#include "ui/widgets/star_view.h"
#include "ui/widgets/ui_util.h"

namespace {

// The y of the line under the product; the notice and the grades are placed from it.
constexpr double productBottom = 100;

}  // namespace

void WriteReviewViewController::viewDidLoad() {
    PublishingForm::viewDidLoad();
    StatboxTracker::sharedIntance()->trackCall("", className());
    setNaviTitle(KQLanguage::get("PAGE.TITLE.WRITE.REVIEW"));
    initPage();
}

void WriteReviewViewController::viewWillAppear(bool animated) {
    PublishingForm::viewWillAppear(animated);
    // The login can change what the customer may do, so the permission is fetched anew and the
    // page rebuilt.
    if (isBackFromLogin()) initPage();
}

bool WriteReviewViewController::isHalfWritten() const {
    // The check of grades_ also protects texts(), which reads both fields without a test of its
    // own: drawStarPoints() creates all three in one go.
    return grades_ && (grades_->points() > 0 || !texts().join("").isEmpty());
}

void WriteReviewViewController::initPage() {
    loadPage("/index.php?com=detail&t=canWriteReview", {{"products_id", prodId_}},
             [this](const Json& reply) { drawIt(reply.result()); });
}

// Again after a login, with what has been given and written already.
void WriteReviewViewController::drawIt(const Json& permission) {
    // The old views leave the screen, but grades_ and the two text members still hold theirs, so
    // drawStarPoints() can put the grades back and read the old texts.
    containerView()->removeAllSubviews();
    container_ = containerView()->addSubview(make<KeyboardScrollView>(containerView()->bounds()));
    const bool isLogin = permission["is_login"].toBool();
    // A purchase counts only together with a login. A buyer gets the grades at 100 + 15 = 115; a
    // guest, or a customer who has not bought, gets a notice there first, with the grades directly
    // below it.
    const bool mayWrite = isLogin && permission["is_buy"].toBool();
    drawProduct(permission["product"].toDict());
    drawStarPoints(mayWrite ? productBottom + 15 : drawNeedLogin(isLogin));
    // Needs the button that drawStarPoints() has just created.
    updateSubmitBtn(mayWrite);
    container_->fitContent();
}

void WriteReviewViewController::drawProduct(const Json& product) {
    const double width = container_->width();
    const auto header = container_->addSubview(make<View>(QRectF(0, 0, width, 120)));
    header->addSubview(make<ImageView>(QRectF(10, 10, 80, 80), Image(), ContentMode::Fit))
        ->setImageWithURL(TextUtil::fixUrlEncode4ImageUrl(product.safeString("image_url")), {}, {.retryFailed = true},
                          {}, SpinnerStyle::Gray);
    header->addLabel(QRectF(100, 10, width - 165, 60), "12,#000000", product.kq_productName())->setLines(3);
    header->addSubview(make<StarView>(QRectF(70, 67, 100, 30)))
        ->setPoints(float(product["avg_score"].toFloat()), int(product["review_amount"].toInt()));
    header->addLabel(QRectF(width - 90, 70, 85, 20), "13,#fc6700", product.safeString("format_final_price"))
        ->autoFontSize();
    UIUtil::addLine(header, productBottom);
    header->rtlChilds();
}

// The heights here are provisional until the tip has its text and can be measured. A tip 40 high
// makes the box 50, with 5 free above and below; as the box begins at 110, the answer is then 160.
double WriteReviewViewController::drawNeedLogin(bool isLogin) {
    const auto box = container_->addSubview(make<View>(QRectF(20, productBottom + 10, container_->width() - 40, 80)));
    box->setCss("#f2f6f9,6");
    box->setBorder(bw, UIUtil::appOrange);
    const auto tip = box->addSubview(make<HtmlLabel>(QRectF(10, 0, box->width() - 20, 0)));
    tip->setCss("14,#000000,lh1.5,line0");
    tip->setLinkCss(14, UIUtil::appOrange, Qt::blue);
    tip->setHtml(KQLanguage::get(isLogin ? "TIPS.BUYED" : "TIPS.LOGIN.BUYED"));
    box->setHeight(tip->MDAutoHeight() + 10);
    tip->setY(5);
    return box->bottom();
}

void WriteReviewViewController::drawStarPoints(double y) {
    const double width = container_->width();
    // Made once and added again at each redraw, so the grades already given survive a login.
    if (!grades_) grades_ = make<ReviewGradesView>(QRectF(0, 0, width, 158), QPointF(20, 8));
    container_->addSubview(grades_)->setY(y);

    // Both texts must be read before the members are pointed at the new fields below. On the first
    // drawing there are no old fields, and the new ones start empty.
    const QString title = textTitle_ ? textTitle_->text() : QString();
    const QString content = textContent_ ? textContent_->text() : QString();
    textTitle_ = UIUtil::insertTextFieldToRow(KQLanguage::get("TITLE"), container_, int(grades_->bottom()));
    textTitle_->setIdentifier("ReviewTitle");
    textTitle_->setText(title);
    textTitle_->rtlToParent();

    const auto box =
        container_->addSubview(make<View>(QRectF(10, int(textTitle_->superview()->bottom() + 10), width - 20, 120)));
    box->setCornerRadius(4);
    box->setClips(true);
    box->setBorder(bw, QColor(0xcb, 0xcf, 0xd2));
    textContent_ = box->addSubview(make<TextView>(QRectF(5, 0, box->width() - 10, box->height())));
    textContent_->setIdentifier("ReviewText");
    textContent_->setFont(Font(14));
    textContent_->capitals = Capitals::None;
    textContent_->setPlaceholder(KQLanguage::get("CONTENT"));
    textContent_->setText(content);

    btnSubmit_ = container_->addSubview(UIUtil::createFullWidthBtn(KQLanguage::get("SUBMIT"), int(box->bottom() + 10)));
    btnSubmit_->onTap(this, &WriteReviewViewController::tapSubmit);
}

void WriteReviewViewController::updateSubmitBtn(bool mayWrite) {
    btnSubmit_->setBackground(mayWrite ? UIUtil::appOrange : QColor(0xac, 0xb0, 0xbb));
    // tapSubmit() does not ask about the permission itself; it relies on the button taking no taps
    // without it.
    btnSubmit_->setUserInteraction(mayWrite);
}

// The title is judged before the text, so a form with both empty complains about the title.
const char* WriteReviewViewController::textFault() const {
    const QString title = textTitle_->text(), text = textContent_->text();
    if (TextUtil::isEmpty(title)) return "ERRMSG.WRITEREVIEW.NOTITLE";
    if (TextUtil::isEmpty(text)) return "ERRMSG.WRITEREVIEW.CONTENT";
    if (IContext::debugLevel() <= 10) return nullptr;
    // From here on lengths count: a title of 4 characters is too short and one of 5 will do; a
    // text of 9 is too short and one of 10 will do.
    if (title.size() <= 4) return "ERRMSG.WRITEREVIEW.CHARS";
    return text.size() <= 9 ? "ERRMSG.WRITEREVIEW.NOLEN" : nullptr;
}

void WriteReviewViewController::tapSubmit() {
    UIUtil::aniClickDown(btnSubmit_);
    if (const char* fault = textFault()) return void(AlertUtils::error(KQLanguage::get(fault)));
    if (!grades_->checkAllGiven()) return;
    IContext::debugLog(format("get points:%.1f", grades_->points()));

    // int() cuts off any fraction, so a grade of 4.0 is sent as 4.
    Json fields{{"price", int(grades_->pointPrice())},
                {"quality", int(grades_->pointQuality())},
                {"appearance", int(grades_->pointAppearance())},
                {"title", textTitle_->text()},
                {"comment", textContent_->text()},
                {"products_id", prodId_}};
    // Without an order the field is left out altogether, not sent empty.
    if (!orderId_.isEmpty()) fields.set("orders_id", orderId_);
    publish(ReviewWriting::path, fields);
}

QStringList WriteReviewViewController::texts() const {
    return {textTitle_->text(), textContent_->text()};
}

Ref<PlaceOfPost> WriteReviewViewController::placeOfPost() const {
    return make<ProdReviewsViewController>(prodId_);
}
