#include "payment/paypal/paypal_ec_view_controller.h"

#include "analytics/parse_handler.h"
#include "analytics/secrets.h"
#include "app/core/kq_language.h"
#include "app/net/shop_change.h"
#include "payment/payment_in_doubt.h"
#include "payment/pending_charge.h"
#include "platform/core/journal.h"
#include "platform/queues/main_queue.h"
#include "platform/store/settings.h"
#include "routing/web/html_util.h"
#include "toolkit/overlays/alert.h"
#include "ui/base/errands.h"

namespace {

constexpr auto completionPlace = "doExpressCheckout";
// On that page the shop completes the payment by itself, and then leads on.
constexpr auto completingMark = "checkoutReturn";

QString paypalHost() {
    return Settings::text(isApiHostBeta() ? "hosts.paypalSandbox" : "hosts.paypal");
}

}  // namespace

void PaypalECViewController::viewDidLoad() {
    PayPageViewController::viewDidLoad();
    setNaviTitle("PayPal");
    openWallet();
}

void PaypalECViewController::openWallet() {
    webView()->load("https://" + paypalHost() + "/cgi-bin/webscr?cmd=_express-checkout&token=" +
                    QString::fromLatin1(QUrl::toPercentEncoding(token_)));
}

bool PaypalECViewController::shouldLoad(WebView& view, const QUrl& url, WebNavigation kind, bool mainFrame) {
    const QString address = QString::fromLatin1(url.toEncoded());
    if (isShopAddressWith(url, "authsuccess")) {
        readAuthorization(address);
        goPaySuccess();
        return false;
    }
    if (isShopAddressWith(url, "authcancel")) {
        goPayCancel();
        return false;
    }
    if (!isUpToPage()) return mayStayInPage(url, kind);
    if (isShopAddressWith(url, completingMark)) {
        readAuthorization(address);
        // A page that leads on by a header looks like one that refuses.
        if (payment_.isOfCart()) PaymentInDoubt::beginForCart();
    }
    // The address of the completing page may name the success page, to which it will lead on.
    if (isShopAddressWith(url, "checkOutSuccess") && !isShopAddressWith(url, completingMark)) {
        const QString orderId = HtmlUtil::getUrlParam(address, "orderId");
        isPaid_ = true;
        setStage(Stage::Over);
        std::exchange(onPayed_, nullptr)({End::Paid, authedToken_, payerId_, {{"orderId", orderId}}});
        // Where the shop names no order, its own page has more to say.
        if (!orderId.isEmpty()) closeAsLastPopped();
        return orderId.isEmpty();
    }
    return PayPageViewController::shouldLoad(view, url, kind, mainFrame);
}

bool PaypalECViewController::mayLeadOn(const QUrl& url) const {
    return !isPaid_ && isShopAddressWith(url, completingMark);
}

void PaypalECViewController::didFailLoad(WebView& view, const WebError& error) {
    // She has paid, and can do without the shop's word for it.
    if (isPaid_ && error.code != WebError::cancelled) return closeAsLastPopped();
    PayPageViewController::didFailLoad(view, error);
    log("PayPal page: " + withoutSecrets(error.text));
}

// An answer that the app itself waits for is still heard.
void PaypalECViewController::didLeaveInDoubt() {
    std::exchange(onPayed_, nullptr)({.end = End::InDoubt, .errorPlace = completionPlace});
}

void PaypalECViewController::readAuthorization(const QString& address) {
    authedToken_ = HtmlUtil::getUrlParam(address, "token");
    payerId_ = HtmlUtil::getUrlParam(address, "PayerID");
}

void PaypalECViewController::goPaySuccess() {
    const OnPayed onPayed = std::exchange(onPayed_, nullptr);
    if (!onPayed) return;
    // She has only approved it, also where a page of the shop has led here.
    setStage(Stage::Open);
    const Callback<> goOn(this, [this, onPayed] { complete(onPayed); });
    // The page stands until she has been told.
    const Callback<> refuse(this, [this] { MainQueue::post(this, [this] { closeAsLastPopped(); }); });
    // She may have taken minutes to approve. The shop could charge what has come into the cart meanwhile, or a guest.
    Payment approved = payment_;
    approved.opener = weak<ViewController>(this);
    approved.onStart = {};
    approved.confirm(goOn, refuse);
}

void PaypalECViewController::complete(const OnPayed& onPayed) {
    const Json fields = Json{{"PayerID", payerId_}, {"token", token_}}
                            .merge(extraInfo_)
                            .merge({{"paypalInputAddress", "0"}, {"UseHttps", "1"}});
    const QString path = extraInfo_.has("orders_id") ? "/index.php?com=customer&t=doExpressCheckout"
                                                     : "/index.php?com=shopcart&t=doExpressCheckoutPayment";
    setStage(Stage::OnItsWay);
    // The request holds the page, which the customer may leave meanwhile.
    const auto endWith = [page = Ref(this), onPayed](const Outcome& outcome) {
        if (outcome.end != End::Paid) ParseHandler::missPay(outcome.result, page->payment_.record, outcome.errorPlace);
        onPayed(outcome);
        page->closeAsLastPopped();
    };
    PendingCharge::over(this, payment_)
        ->send(path, fields,
               {.done =
                    [endWith, token = authedToken_, payerId = payerId_](const Json& reply) {
                        endWith({End::Paid, token, payerId, reply});
                    },
                .refused =
                    [endWith, page = Ref(this), onPayed](const Json& refusal) {
                        if (refusal.errorMsg().contains(u"10486") && !page->isGone())
                            return page->offerOtherSource(onPayed);
                        if (page->payment_.isHeard()) tellRefusal(refusal);
                        endWith({.end = End::NotPaid, .result = refusal, .errorPlace = completionPlace});
                    },
                .unknown = [endWith] { endWith({.end = End::InDoubt, .errorPlace = completionPlace}); }});
}

void PaypalECViewController::goPayCancel() {
    // Otherwise the app still waits for an answer.
    if (onPayed_) setStage(Stage::Over);
    std::exchange(onPayed_, nullptr)({End::NotPaid, authedToken_, payerId_, {}, "authcancel"});
    closeAsLastPopped();
}

// PayPal could not draw on the customer's card or account. With the same token it lets her choose another.
void PaypalECViewController::offerOtherSource(const OnPayed& onPayed) {
    onPayed_ = onPayed;
    setStage(Stage::Open);
    openWallet();
    const auto alert = make<Alert>(KQLanguage::get("PAYPAL.10486"), KQLanguage::get("PAYPAL.10486.DETAIL"));
    alert->setClosesOnTapOutside(true);
    alert->addAction(KQLanguage::get("OK"));
    alert->show();
}
