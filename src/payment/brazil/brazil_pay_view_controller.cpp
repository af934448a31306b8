/*
 * Runs the card page: it stacks the blocks in a scroll view, keeps a pay bar below them and sends
 * the card. response_ holds the shop's data and lastChoseIndex_ is a position in its instalment
 * list, so the two have to change together, as they do in renew. payCheckOut sends the form with
 * the tokens from response_. Success or a lost answer closes the page, while a refusal goes to
 * takeRefusal, which may ask BrazilHandler for new data that come back through renew.
 */
#include "payment/brazil/brazil_pay_view_controller.h"

#include "analytics/statbox_tracker.h"
#include "app/core/app_envs.h"
#include "app/core/i_context.h"
#include "app/net/shop_change.h"
#include "payment/brazil/brazil_handler.h"
#include "payment/brazil/brazil_pay_blocks.h"
#include "payment/brazil/installment_view_controller.h"
#include "payment/brazil/kq_card_view.h"
#include "payment/pending_charge.h"
#include "platform/store/settings.h"
#include "routing/web/web_view_controller.h"
#include "toolkit/controls/keyboard_scroll_view.h"
#include "toolkit/media/photo_list_browser.h"
#include "toolkit/screens/navigation_controller.h"
#include "toolkit/screens/screen_registry.h"
#include "toolkit/text/label.h"
#include "ui/base/errands.h"
#include "ui/popups/pop_win_handler.h"

namespace {

constexpr double payBarHeight = 50;

}  // namespace

SCREEN(BrazilPayViewController);

BrazilPayViewController::BrazilPayViewController(const Payment& payment, const QString& requestURL,
                                                 const Json& response)
    : payment_(payment), requestURL_(requestURL), response_(response) {}

void BrazilPayViewController::viewDidLoad() {
    KelbViewController::viewDidLoad();
    StatboxTracker::sharedIntance()->trackCall("", className());
    setNaviTitle("Pagemento");
    addCloseWithAction([this] { dismissVc(true); });
    addRightWithImage("nav_help", [this] { helpCenterTap(); });

    // The pay bar lies in the container and not in the scroll view, so it stays in sight while the
    // blocks move.
    const QRectF abovePayBar = containerView()->bounds().adjusted(0, 0, 0, -payBarHeight);
    scrollView_ = containerView()->addSubview(make<KeyboardScrollView>(abovePayBar));
    scrollView_->setCss("#F5F6F8");
    // The order matters: checkInstallment writes into the blocks that drawBlocks makes, and
    // reorderFlows needs them all in segments_.
    drawBlocks();
    drawCheckOut();
    checkInstallment(0);
    reorderFlows();
}

// On a beta host the card goes to the host that served the page's data, otherwise to the one in
// the settings. Only the host is taken from requestURL_; its scheme, port, path and query are
// dropped.
QString BrazilPayViewController::checkoutAddress() const {
    const QString query = "?com=index&t=appInstallmentCheckout";
    if (isApiHostBeta()) return "https://" + QUrl(requestURL_).host() + "/index.php" + query;
    return "https://" + Settings::text("hosts.installments") + "/" + query;
}

void BrazilPayViewController::drawBlocks() {
    totalView_ = make<BrazilOrderBlock>(response_.safeDict("order_data").safeString("format_order_amount"));
    cardDataView_ = make<BrazilCardBlock>(options().count() > 1 ? Action(this, &BrazilPayViewController::installmentTap)
                                                                : Action());
    cardDataView_->form()->onChecked = {this, [this](bool isComplete) {
                                            // The form may have another height by the time it
                                            // reports a check. The block has to take it over
                                            // first, because reorderFlows places whatever follows
                                            // by the block's bottom.
                                            cardDataView_->setHeight(cardDataView_->form()->bottom());
                                            reorderFlows();
                                            enablePayBar(isComplete);
                                        }};
    // The order in this list is the order on the screen, as reorderFlows walks it from first to
    // last.
    segments_ = {make<BrazilIntroduceBlock>(Action(this, &BrazilPayViewController::picLogTap)), totalView_,
                 cardDataView_, make<BrazilAcceptedCardsBlock>()};
    for (const Ref<View>& block : segments_) scrollView_->addSubview(block);
}

void BrazilPayViewController::drawCheckOut() {
    payLb_ = containerView()->addLabel({0, scrollView_->bottom(), scrollView_->width(), payBarHeight},
                                       "15,white,center", "Pagar");
    payLb_->onTap(this, &BrazilPayViewController::payCheckOut);
    // Nothing is typed yet. From here on the form's onChecked decides whether the bar can be
    // tapped.
    enablePayBar(false);
}

// Blocks with heights of 100, 180, 330 and 155 come to stand at 0, 100, 280 and 610, and the
// content is 765 high. It has to run again whenever a block's height changes.
void BrazilPayViewController::reorderFlows() {
    double y = 0;
    for (const Ref<View>& block : segments_) {
        block->setY(y);
        y = block->bottom();
    }
    scrollView_->setContentSize({scrollView_->width(), y});
}

// Colour and touch change together, so a grey bar does not react.
void BrazilPayViewController::enablePayBar(bool enabled) {
    payLb_->setBackground(enabled ? QColor(0xff, 0x91, 0x00) : QColor(0xca, 0xca, 0xca));
    payLb_->setUserInteraction(enabled);
}

InstallmentOption BrazilPayViewController::chosenOption() const {
    return {options().at(lastChoseIndex_).toDict()};
}

// Serves the first display, the chooser's answer and renew alike, so the order block and the card
// block show the same option. The index must be a position in options().
void BrazilPayViewController::checkInstallment(int index) {
    lastChoseIndex_ = index;
    totalView_->show(chosenOption());
    cardDataView_->show(chosenOption());
}

void BrazilPayViewController::helpCenterTap() {
    // BrazilHandler::pay wraps the page in a navigation controller. Without one around it, the tap
    // does nothing.
    if (const auto stack = navigationController())
        stack->push(make<WebViewController>(ctx->envs->hostServer.get() + "/index.php?com=shopcart&t=getHowToPay"));
}

void BrazilPayViewController::picLogTap() {
    PhotoListBrowser::show(*this, {{.address = "pci_imgs", .thumbnail = "pci_imgs"}}, {.showsArrows = true});
}

void BrazilPayViewController::installmentTap() {
    const auto chooser = make<InstallmentViewController>(options(), lastChoseIndex_);
    chooser->onChoose = {this, &BrazilPayViewController::checkInstallment};
    // dialogHeight() needs only the options and the screen's size, so it can be asked before the
    // chooser has loaded its view.
    PopWinHandler::popFromBottomCareStatusBar(chooser, chooser->dialogHeight());
}

void BrazilPayViewController::payCheckOut() {
    const auto card = cardDataView_->form()->getCardSource();
    // Nothing has been sent or changed up to here, so a tap that comes without a usable card or at
    // the wrong moment simply has no effect.
    if (!card || !payment_.mayStart()) return;
    view()->endEditing();
    // The tokens are read at the moment of the tap, so after a renew the new ones go out with the
    // new card. The number of instalments comes from the option's count(), which is 1 where the
    // shop names none.
    const Json fields = {{"card_number", card->number},
                         {"expiration_year", QString::number(card->expiry.year)},
                         {"expiration_month", QString::number(card->expiry.month)},
                         {"security_code", card->securityCode},
                         {"cpf", card->cpf},
                         {"access_token", response_.safeString("access_token")},
                         {"token", response_.safeString("token")},
                         {"card_paste", card->isPasted ? "paste" : "type"},
                         {"installment", chosenOption().count()}};
    // Put together before sending, because the success handler works on its own copies and reads
    // nothing from the page.
    const Json payResult = {{"orderIds", response_.safeDict("order_data").safeString("orders_id_str")}};
    // Closes without animation, and both handlers that use it call it before they tell the payment
    // how things went.
    const Callback<> closePage = {this, [this] { dismissVc(false); }};

    // Not one of the screen's requests: the answer counts also when the page has gone.
    PendingCharge::over(this, payment_)
        ->send(checkoutAddress(), fields,
               {.done =
                    [payment = payment_, payResult, closePage] {
                        closePage();
                        payment.logEvent("Brazil", "Success");
                        payment.succeed(payResult);
                    },
                .refused = [page = Ref(this)](const Json& refusal) { page->takeRefusal(refusal); },
                .unknown =
                    [payment = payment_, closePage] {
                        // Whether the shop has taken the money is not known here, so the page
                        // closes instead of offering another try, and the payment is told of a
                        // doubt, not of a failure.
                        closePage();
                        payment.logEvent("Brazil", "Fail");
                        payment.doubt();
                    }});
}

// It leaves the order as it was.
void BrazilPayViewController::takeRefusal(const Json& refusal) {
    // The refusal handler holds a Ref to the page, so this runs even after the page has left the
    // screen. The event is logged in that case too, but the form is left alone.
    payment_.logEvent("Brazil", "Fail");
    if (payment_.isHeard()) tellRefusal(refusal);
    // What never went out has spent nothing.
    if (isGone() || isUnanswered(refusal)) return;
    // The card's security code has to be typed again, while renew fetches the data that the next
    // try needs or closes the page.
    cardDataView_->form()->clearSecurityCode();
    BrazilHandler::renew(*this, payment_);
}

// The new list may have another order or length, so the choice is carried over by its number of
// instalments and not by its index. If 3 instalments stood at index 2 and now stand at index 1,
// index 1 is chosen. If the new list has no such option, the choice falls back to the first.
void BrazilPayViewController::renew(const QString& requestURL, const Json& response) {
    // Has to be read before response_ is replaced, since chosenOption() looks the option up there.
    const int chosenCount = chosenOption().count();
    requestURL_ = requestURL;
    response_ = response;
    int index = 0;
    while (index < options().count() && InstallmentOption{options().at(index)}.count() != chosenCount) ++index;
    checkInstallment(index < options().count() ? index : 0);
}

// With what a link has opened over it.
void BrazilPayViewController::dismissVc(bool animated) {
    // Without a presenter there is nothing to close, so a repeated call does nothing.
    if (const Ref<ViewController> below = presenter()) below->dismiss(animated);
}
