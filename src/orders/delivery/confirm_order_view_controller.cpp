/*
 * Lets the customer confirm a delivery with stars, reasons, a comment and a date. viewDidLoad
 * leads to drawIt, which stacks the sections from top to bottom; restack lays them out again
 * whenever a height changes. Stars and date are kept in fields as they are chosen, while comment
 * and reasons are read from their views on submitting. tapSubmit sends nothing until missingInput
 * is content, and didConfirm ends the visit after the shop has accepted.
 */
#include "orders/delivery/confirm_order_view_controller.h"

#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "app/net/rsa.h"
#include "app/net/shop_change.h"
#include "orders/delivery/delivery_bar_code_row.h"
#include "orders/delivery/delivery_rating.h"
#include "orders/delivery/delivery_reasons_view.h"
#include "orders/order_actions.h"
#include "platform/kits/deep_link_kit.h"
#include "platform/queues/clock.h"
#include "routing/route_handler.h"
#include "routing/web/web_view_controller.h"
#include "toolkit/controls/date_picker.h"
#include "toolkit/controls/html_label.h"
#include "toolkit/controls/keyboard_scroll_view.h"
#include "toolkit/motion/animation.h"
#include "toolkit/overlays/alert.h"
#include "toolkit/overlays/progress_overlay.h"
#include "toolkit/pictures/image_view.h"
#include "toolkit/screens/navigation_controller.h"
#include "toolkit/screens/screen_registry.h"
#include "toolkit/text/keyboard.h"
#include "toolkit/text/text_view.h"
#include "ui/base/alert_utils.h"
#include "ui/base/errands.h"
#include "ui/base/kelb_navi_bar.h"
#include "ui/drawer/rtl_helper.h"
#include "ui/widgets/clickable_star_view.h"
#include "ui/widgets/ui_util.h"

SCREEN(ConfirmOrderViewController);

namespace {

// The level has to be above 10; at exactly 10 this is still an ordinary run.
bool isDeveloperRun() {
    return IContext::debugLevel() > 10;
}

// Copies the address into the callback, because it runs long after the caller's string may be
// gone.
Callback<> openerOfPage(const QString& address) {
    return [address] {
        IContext::getCtx()->rootNavController->push(make<WebViewController>(Link::ofShop(address)), true);
    };
}

void tapMyAccount() {
    RouteHandler::loginThenGo("MyAccountViewController");
}

// The result is HTML, so the line needs a label that understands it: the date stands on a second
// line in its own colour.
QString getDateDesc(QDate day) {
    return format("%@<br>%@:<font color='#fa6700'>%@</font>", KQLanguage::get("DELIVERY.DATE.INFO"),
                  KQLanguage::get("DELIVERY.DATE"), RTLHelper::dateAfterCaption(day.toString(Qt::ISODate)));
}

}  // namespace

ConfirmOrderViewController::ConfirmOrderViewController(const QString& deliveryOrderId)
    : deliveryOrderId_(deliveryOrderId) {}

ConfirmOrderViewController::~ConfirmOrderViewController() = default;

void ConfirmOrderViewController::viewDidLoad() {
    KelbViewController::viewDidLoad();
    setNaviTitle(KQLanguage::get("CONFIRM.DELIVERY"));
    addRightMenuWithImage(Image::named("icn_account"), &tapMyAccount);
    form_ = containerView()->addSubview(make<KeyboardScrollView>(containerView()->bounds()));
    // An ordinary run draws the form at once with an empty banner, which drawBanner leaves out.
    // Otherwise the form stays empty until the reply has come.
    if (!isDeveloperRun()) return drawIt({});

    showPageLoading();
    httpGet("/index.php?com=shipment&t=getActiveInfo", [this](const Json& reply) {
        removePageLoading();
        drawIt(reply.result());
    });
}

// Stars, reasons and date do not count, only a comment that has been typed. The first check is
// needed because comment_ is null until the form is drawn.
bool ConfirmOrderViewController::isHalfWritten() const {
    return comment_ && !comment_->text().isEmpty() && !isConfirmed_;
}

// The sections are added in the order in which they appear. barCode_ stays null in an ordinary
// run, so others have to check it before use.
void ConfirmOrderViewController::drawIt(const Json& banner) {
    drawBanner(banner);
    if (isDeveloperRun()) barCode_ = form_->addSubview(make<DeliveryBarCodeRow>(form_->width(), deliveryOrderId_));
    drawStars();
    addSection(25)->addGrayBand(0);
    reasons_ = form_->addSubview(make<DeliveryReasonsView>(form_->width()));
    drawComment();
    drawDate();
    const auto submit = addSection(50)->addSubview(UIUtil::createFullWidthBtn(KQLanguage::get("CONFIRM.DELIVERY"), 0));
    submit->setIdentifier("ConfirmDelivery");
    submit->onTap(this, &ConfirmOrderViewController::tapSubmit);
    restack();
}

void ConfirmOrderViewController::drawBanner(const Json& banner) {
    const QString image = banner.safeStringTrim("image"), link = banner.safeStringTrim("url");
    if (image.isEmpty()) return;
    // Keeps the proportions 469 to 212: on a form 375 wide the picture is about 169.5 high.
    const auto picture = form_->addSubview(make<ImageView>(QRectF(0, 0, form_->width(), form_->width() * 212 / 469)));
    picture->setImageWithURL(image, SpinnerStyle::Gray);
    if (!link.isEmpty()) picture->onTap([open = openerOfPage(link)] { open(); });
}

void ConfirmOrderViewController::drawStars() {
    const auto section = addSection(80);
    section->addLabel({0, 0, section->width(), 40}, "14,#4c4c4c,center", KQLanguage::get("SHIPPING.SERVICE"));
    const auto stars = section->addSubview(make<ClickableStarView>(QRectF(0, 44, 120, 30)));
    stars->setIdentifier("ServiceStars");
    // Cut to a whole number: a width of 375 gives 187, not 187.5.
    stars->setCenterX(int(section->width() / 2));
    stars->drawIt();
    stars->onStarChange = {this, [this](float count) { updateStar(int(count)); }};
}

void ConfirmOrderViewController::drawComment() {
    comment_ = addSection(90)->addSubview(make<TextView>(QRectF(10, 0, form_->width() - 20, 90)));
    comment_->setIdentifier("DeliveryComment");
    comment_->setCss("#f4f4f4,4");
    comment_->setFont(Font(14));
    comment_->capitals = Capitals::None;
    comment_->setPlaceholder(KQLanguage::get("DELIVERY.FEEL"));
}

void ConfirmOrderViewController::drawDate() {
    // Starts without a height, which is known only once the text has been set and measured.
    const auto section = addSection(0);
    section->setIdentifier("DeliveryDate");
    dateLine_ = section->addSubview(make<HtmlLabel>(QRectF(10, 10, section->width() - 20, 0)));
    dateLine_->setCss("12,#quiet,center,lh1.3,line0");
    setDeliveryDate(Clock::date().date());
    dateLine_->fitHtmlHeight();
    // A text that ends at 40.4 is rounded up to 41 and gives a section of 61, so its last line is
    // not cut off.
    section->setHeight(std::ceil(dateLine_->bottom()) + 20);
    section->onTap(this, &ConfirmOrderViewController::tapDeliveryDate);
}

Ref<View> ConfirmOrderViewController::addSection(double height) {
    return form_->addSubview(make<View>(QRectF(0, 0, form_->width(), height)));
}

// Has to follow every change of a section's height, since the positions below it and the
// scrollable height depend on it.
void ConfirmOrderViewController::restack() {
    form_->reorderScrollerSubviews();
    form_->fitContent();
}

// Anything but five stars brings up the reasons, and missingInput then insists on one. The layout
// is redone within the animation, so the sections below move along with them.
void ConfirmOrderViewController::updateStar(int stars) {
    serviceStarVal_ = stars;
    animate(0.3, [&] {
        reasons_->showNotSta(stars != 5);
        restack();
    });
}

void ConfirmOrderViewController::tapDeliveryDate() {
    // Has to be read before endEditing puts the keyboard away. A tap while typing therefore only
    // closes the keyboard, and the next one opens the calendar.
    const bool hadKeyboard = Keyboard::isShowing();
    endEditing();
    if (hadKeyboard) return;
    const auto calendar = make<DatePicker>(QRectF(0, KelbNaviBar::barHeight, view()->width(), 352));
    calendar->setSelected(Clock::date().date());
    calendar->onPick = {this, [this](int year, int month, int day) { setDeliveryDate({year, month, day}); }};
    calendar->showOver(view());
}

// Keeps the day for the request and shows it. dateLine_ has to exist by then, which is why
// drawDate makes it first.
void ConfirmOrderViewController::setDeliveryDate(QDate day) {
    deliveryDate_ = day;
    dateLine_->setHtml(getDateDesc(day));
}

// Returns the language key of the first thing missing, or an empty string if the form can be sent.
// Zero stars means that none were chosen. Four stars without a reason give NOT.SATI.REASON, while
// five pass without one.
QString ConfirmOrderViewController::missingInput() const {
    if ((barCode_ && barCode_->code().isEmpty()) || deliveryOrderId_.isEmpty()) return "NEED.BARCODE";
    if (serviceStarVal_ == 0) return "NEED.SHIPPING.STAR";
    if (serviceStarVal_ < 5 && reasons_->tickedIds().isEmpty()) return "NOT.SATI.REASON";
    return {};
}

void ConfirmOrderViewController::tapSubmit() {
    // Puts the keyboard away first, whether the form is then sent or a message about missing input
    // appears.
    endEditing();
    if (const QString key = missingInput(); !key.isEmpty()) {
        AlertUtils::error(KQLanguage::get(key));
        return;
    }
    // The order's id goes out encrypted. Ticked reasons 2 and 7 are sent as "2,7", and the comment
    // may be empty, as missingInput does not ask for it.
    const Json fields{{"oa_order_id", RSA().encryptToString(deliveryOrderId_)},
                      {"serviceStar", QString::number(serviceStarVal_)},
                      {"feedback", comment_->text()},
                      {"receive_date", deliveryDate_.toString(Qt::ISODate)},
                      {"option", reasons_->tickedIds().join(u',')}};
    // The request holds the page, which the customer may leave meanwhile.
    KQCloud::change("/index.php?com=customer&t=subShippedFeedback", fields,
                    {.done = [page = Ref(this)](const Json& reply) { page->didConfirm(reply); },
                     .refused = tellRefusal,
                     // The order's page or the list shows whether it has to be done again.
                     .unknown =
                         [page = Ref(this)] {
                             // The confirmation may have arrived all the same, so the order's
                             // change is reported as after a success.
                             tellAnswerLost();
                             page->onOrderChange();
                             OrderActions::close(page);
                         },
                     .always = [hud = showSending()] { hud->hide(); },
                     .onceFor = deliveryOrderId_});
}

void ConfirmOrderViewController::didConfirm(const Json& reply) {
    // Set before anything else, so that a typed comment no longer makes the page count as half
    // written.
    isConfirmed_ = true;
    withdrawQuestion();
    DeepLinkKit::actionDone("confirmDelivery", {{"orderId", deliveryOrderId_}, {"time", qint64(Clock::now())}});
    // If the reply brings an action, its name labels the button and its address is what the button
    // opens. This takes the place of the plain message below.
    if (const Json action = reply["action"]; action.isDict())
        return AlertUtils::confirm(doneMessage(reply), openerOfPage(action.safeString("url")),
                                   action.safeString("name"));

    // Only once she has read this may she be asked to rate the app.
    Alert::show("", doneMessage(reply), KQLanguage::get("OK"), {},
                [stars = serviceStarVal_] { noteDeliveryRating(stars); });
    // Follows right after the alert is shown, without waiting for it to be read. That is why the
    // alert's callback has its own copy of the stars and does not reach back into the page.
    onOrderChange();
    OrderActions::close(this);
}
