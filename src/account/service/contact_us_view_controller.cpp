/*
 * Shows a prompt, a question form and the other ways to reach the shop, stacked as flow containers
 * from top to bottom. An order given to the constructor fills in the topic, passes its id on to
 * the live chat and is written out below the message when it is sent. Submitting checks the three
 * fields, joins the typed text with the order and device details, and posts the result. When the
 * shop accepts it, the whole stack makes way for a page of thanks, unless the screen has gone by
 * then.
 */
#include "account/service/contact_us_view_controller.h"

#include "account/service/contact_channels.h"
#include "analytics/kq_analytics.h"
#include "analytics/parse_handler.h"
#include "analytics/statbox_tracker.h"
#include "app/core/app_envs.h"
#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "app/net/shop_change.h"
#include "app/util/app_utils.h"
#include "app/util/ex_util.h"
#include "app/util/text_util.h"
#include "platform/device/device.h"
#include "toolkit/controls/floating_field.h"
#include "toolkit/controls/floating_text_view.h"
#include "toolkit/controls/html_label.h"
#include "toolkit/controls/keyboard_scroll_view.h"
#include "toolkit/overlays/progress_overlay.h"
#include "toolkit/screens/navigation_controller.h"
#include "toolkit/screens/screen_registry.h"
#include "toolkit/text/form.h"
#include "ui/base/alert_utils.h"
#include "ui/base/errands.h"
#include "ui/widgets/entry_field.h"
#include "ui/widgets/ui_util.h"
#include "user/credentials/credentials.h"
#include "user/kq_user.h"
#include "user/user_handler.h"

SCREEN(ContactUsViewController);

namespace {

// Writes the order as plain text to follow the customer's own words, with a line for each item and
// each step of its history. Without an order it gives an empty text, so a general question goes
// out with the device details alone.
QString orderText(const Json& order) {
    if (!order.isDict()) return {};
    QString text = "\n\n\n----- Order Info -----\n";
    for (const Json& item : order.safeArray("items"))
        text +=
            format("ID%@ %@ x %@\n", item.kq_productId(), item.kq_productName(), item.safeString("products_quantity"));
    if (order.has("status_historys")) text += u'\n';
    for (const Json& step : order.safeArray("status_historys")) {
        const QString code = step.safeString("status");
        // Customer service knows the codes that have no name here.
        text += format("%@ - %@ %@\n", KQLanguage::get(format("ORDER.STATE.%@", code), code), step.safeString("date"),
                       step.safeString("time"));
    }
    return text + format("\nTrackNo:%@\n\nTotal:%@\nShipFee:%@", order.safeString("track_number"),
                         order.safeString("format_total"), order.safeString("ship_total"));
}

}  // namespace

ContactUsViewController::ContactUsViewController(const Json& order) : order_(order) {}

// The containers appear in the order they are added here. The prompt must be drawn before
// showPrompt(), which fills the label made there. The built-in tips stand at once, and the shop's
// text takes their place if it comes.
void ContactUsViewController::viewDidLoad() {
    KelbFlowsViewController::viewDidLoad();
    KQAnalytics::logEvent("Contact_Us");
    StatboxTracker::sharedIntance()->trackCall("", className());
    setNaviTitle(KQLanguage::get("PAGE.TITLE.CONTACTUS"));
    bgContainer->setCss("#page");
    drawPrompt();
    drawForm();
    addFlowContainer()->addSubview(make<ContactChannels>(view()->width(), order_.safeString("orders_id")));
    showPrompt(KQLanguage::get("CONTACT.US.TIPS"));

    httpGet("/index.php?com=setting&t=contactUsApp", [this](const Json& reply) {
        // A filled text in "msg" goes first, and "result" is read only without one. If neither
        // holds text, or the reply is not OK, the tips stay as they are.
        const Json html = reply["msg"].isText() && TextUtil::isNotEmpty(reply["msg"]) ? reply["msg"] : reply["result"];
        if (reply.isOK() && html.isText() && TextUtil::isNotEmpty(html)) showPrompt(html.toText());
    });
}

// The fields have gone once the message is sent.
bool ContactUsViewController::isHalfWritten() const {
    // Only the message counts, since topic and mail may have been filled in without the customer.
    // Being inside bgContainer is what tells a form still shown from one that drawThanks() has
    // cleared, as message_ keeps its reference and its text either way.
    return message_->isInside(bgContainer) && !message_->text().isEmpty();
}

void ContactUsViewController::drawPrompt() {
    const Ref<View> block = addFlowContainer();
    block->setBackground(Qt::white);
    prompt_ = block->addSubview(make<HtmlLabel>(QRectF(15, 10, block->width() - 30, 0)));
    prompt_->setCss("12,#ink,lh1.3,line0");
    block->rtlChilds();
}

// Called once for the tips and again for the shop's text, which may be longer or shorter. The
// label is therefore fitted anew each time, and the containers below are laid out only after that.
void ContactUsViewController::showPrompt(const QString& html) {
    prompt_->setHtml(html);
    prompt_->fitHtmlHeight();
    reorderSubviews();
}

void ContactUsViewController::drawForm() {
    const Ref<View> form = addFlowContainer();
    form->setBackground(Qt::white);
    const double width = form->width() - 30;
    // Adds a one-line field at the given height in the form. The places further down are worked
    // out from the bottom of the one before, so the fields have to be added from top to bottom.
    const auto addField = [&](const char* identifier, const QString& placeholder, double y) {
        const auto field = UIUtil::insertFloatTextFieldFullWidthNoLine(placeholder, form, int(y));
        field->setIdentifier(identifier);
        field->setWidth(width);
        return field;
    };

    topic_ = addField("ContactTopic", KQLanguage::get("LABEL.CONTACT.TOPIC"), 0);
    // With an order the topic is already filled, though the customer can still change it.
    if (order_.isDict()) topic_->setText(KQLanguage::get("LABEL.ABOUT.ORDER") + order_.safeString("orders_id"));
    UIUtil::addLine(form, topic_->bottom(), 15, 15);

    message_ = form->addSubview(make<FloatingTextView>(QRectF(15, topic_->bottom() + 1, width, 100)));
    message_->setIdentifier("ContactMessage");
    message_->setFont(Font(14));
    message_->setPlaceholder(KQLanguage::get("LABEL.CONTACT.MESSAGE"));
    message_->capitals = Capitals::None;
    message_->returnKey = ReturnKey::Done;
    UIUtil::addLine(form, message_->bottom(), 15, 15);

    mail_ = addField("ContactMail", KQLanguage::get("LABEL.CONTACT.EMAIL"), message_->bottom() + 5);
    const KQUser& user = *ctx->user;
    // The address of an automatic account is left out, so such a customer has to type one where an
    // answer can arrive.
    if (user.isLogined && !Credentials::isOfAutomaticAccount(user.usermail)) mail_->setText(user.usermail);

    const auto submit =
        form->addLabel({15, mail_->bottom() + 10, width, 40}, "14,white,#3bc6a5,2,center", KQLanguage::get("SUBMIT"));
    submit->onTap(this, &ContactUsViewController::submitMessage);
    Form::setButton(*submit);
    form->addEmptyBand(submit->bottom(), 15);
    form->rtlChilds();
}

// Takes the form away and builds the thanks in its place on the same screen. The scroll position
// goes back to the top at the end, since the button that led here stands at the bottom of a longer
// page.
void ContactUsViewController::drawThanks() {
    withdrawQuestion();
    clearAllFlowViews();
    const Ref<View> page = addFlowContainer();
    page->addLabel({0, 60, page->width(), 40}, "30,black,center", KQLanguage::get("LABEL.CONTACT.THANKS"));
    page->addLabel({30, 120, page->width() - 60, 80}, "16,black,center,line2", KQLanguage::get("LABEL.CONTACT.DONE"));
    page->addSubview(UIUtil::createFullWidthBtn(KQLanguage::get("LABEL.CONTACT.SHOP"), 250))
        ->onTap(this, &ContactUsViewController::continueShop);
    reorderSubviews();
    bgContainer->setContentOffset({0, 0});
}

// Begins with a line break, so it can be put straight behind any text. Being static, it can be had
// without a contact form.
QString ContactUsViewController::getEquipmentCarrier() {
    return format("\nModel number: %@ \nOS version: %@\nApp version: %@\nConnection method: %@", EXUtil::deviceName(),
                  Device::current().systemVersion, IContext::getCtx()->envs->appVersionStr,
                  AppUtils::networkingStates());
}

// Missing fields are reported before a malformed address, so an empty form gets one message about
// all its fields. Nothing is sent or saved until both checks have passed.
void ContactUsViewController::submitMessage() {
    const QString topic = topic_->text(), mail = mailIn(*mail_);
    // The typed text is checked here and not the finished message, which always holds the device
    // details and so is never empty.
    if (TextUtil::isEmpty(topic) || TextUtil::isEmpty(message_->text()) || TextUtil::isEmpty(mail))
        return void(AlertUtils::error(KQLanguage::get("ERRMSG.CONTACT.NEEDALL")));
    if (!TextUtil::isValidEmail(mail)) return void(AlertUtils::error(KQLanguage::get("ERRMSG.CONTACT.MAILINVAL")));

    const QString message = message_->text() + orderText(order_) + getEquipmentCarrier();
    view()->endEditing();
    // Saved before the shop is asked, so the copy does not depend on how the shop answers.
    ParseHandler::saveDataMap({{"title", topic}, {"message", message}}, "ContactUs");
    // Holds the page weakly, because the answer may come after the customer has left. A page still
    // there shows the thanks in full; otherwise a short notice appears over whatever is on the
    // screen. The rating is changed in both cases.
    const auto thank = [page = weak(this)] {
        UserHandler::rateUserValue(-3);
        page && !page->isGone() ? page->drawThanks() : void(AlertUtils::ok(KQLanguage::get("LABEL.CONTACT.DONE")));
    };
    // The message goes out also when the customer leaves meanwhile.
    KQCloud::change("/index.php?com=setting&t=contactUs", {{"title", topic}, {"msg", message}, {"email", mail}},
                    {.done = thank,
                     .refused = tellRefusal,
                     .unknown = [] { AlertUtils::alert(KQLanguage::get("CONTACT.MAY.HAVE.ARRIVED")); },
                     .always = [hud = showSending()] { hud->hide(); },
                     .onceFor = message});
}

void ContactUsViewController::continueShop() {
    if (const auto stack = navigationController()) stack->pop();
}
