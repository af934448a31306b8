#include "payment/web/pay_page_view_controller.h"

#include "app/core/app_session.h"
#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "payment/payment_in_doubt.h"
#include "platform/queues/main_queue.h"
#include "platform/store/settings.h"
#include "toolkit/screens/navigation_controller.h"

namespace {

bool isShopHost(const QString& host) {
    return std::ranges::any_of(Settings::get("payment.shopHosts").toTexts(), [&](const QString& name) {
        const Json hosts = Settings::get("hosts." + name);
        return hosts == Json(host) || hosts.contains(host);
    });
}

// The end: a page that has nothing to press, and nothing that could lead on by itself.
constexpr auto kindOfPage = R"(document.querySelector('body > embed:only-child') ? 'pdf' :
    document.querySelector('a, area, button, form, frame, iframe, input, meta[http-equiv], script') ? 'open' :
    document.body?.hasChildNodes() == false ? 'empty' : 'end')";

}  // namespace

void PayPageViewController::viewDidLoad() {
    WebScreen::viewDidLoad();
    addWebView(frameBelowBar());
    webView()->setScalesToFit(false);
    webView()->setForPayment();
    // Whatever is asked meanwhile locks the provider's page.
    setContainerView(webView());
}

void PayPageViewController::setStage(Stage stage, bool isFormSent) {
    const bool wasOnItsWay = isOnItsWay();
    stage_ = stage;
    isFormSent_ = isFormSent;
    if (isOnItsWay() != wasOnItsWay) wasOnItsWay ? unseen_->end() : unseen_->begin();
}

void PayPageViewController::follow(Stage stage, bool isFormSent) {
    if (isUpToPage()) setStage(stage, isFormSent);
}

bool PayPageViewController::leaveWindow() {
    if (!webView() || !webView()->leaveWindow()) return false;
    // The end of the window's page was not that of the payment.
    if (stage_ != Stage::OnItsWay) follow(Stage::Open, isFormSent_);
    return true;
}

void PayPageViewController::doBackPrev() {
    if (leaveWindow()) return;
    if (stage_ == Stage::Receipt && webView()->canGoBack()) return webView()->goBack();
    stage_ == Stage::Over ? closeAsLastPopped() : askToLeave();
}

KelbViewController::LeaveQuestion PayPageViewController::leaveQuestion() const {
    if (stage_ == Stage::Over) return {};
    const QString question = isOnItsWay() ? KQLanguage::get("PAY.LEAVE") : KQLanguage::getQuestion("CANCEL");
    return {question, KQLanguage::get("NO"), KQLanguage::get("YES")};
}

// Before the screen below loads anew, and says that it could not.
void PayPageViewController::willLeaveAsAsked() {
    if (isOnItsWay()) PaymentInDoubt::tell({unseen_});
}

void PayPageViewController::didLeave() {
    WebScreen::didLeave();
    setContainerView(nullptr);
    // Whoever hears it may open another screen, which has to wait until this one has gone.
    if (isOnItsWay()) MainQueue::post([page = Ref(this)] { page->didLeaveInDoubt(); });
}

bool PayPageViewController::mayGoBack() {
    doBackPrev();
    return false;
}

bool PayPageViewController::shouldLoad(WebView& view, const QUrl& url, WebNavigation kind, bool mainFrame) {
    if (!mayStayInPage(url, kind)) return false;
    // A slip that the page has made itself is no step of the payment.
    if (url.scheme() == u"blob") return true;
    const bool isOfShop = isShopHost(url.host());
    // The receipt has replaced the provider's page, and before that stands the shop's request: she would pay twice.
    if (stage_ == Stage::Receipt && isOfShop && kind == WebNavigation::BackForward) {
        follow(Stage::Open, isFormSent_);
        return doBackPrev(), false;
    }
    // A frame tells the shop as well, and so does the page below a window. The shop's own page may hold the provider's
    // in a frame, which then leads back by a form or a redirect.
    const bool isBack = isOfShop && (wasAtProvider_ || (!mainFrame && kind != WebNavigation::Other));
    // No end is told of a frame's own forms, and scripts send many.
    if (!mainFrame && !isBack) return true;
    isRedirected_ = kind == WebNavigation::Redirect;
    // Until the answer has come, wherever it is redirected, or led on by a page that only says to wait.
    const bool isOfForm = kind == WebNavigation::Form || (isFormSent_ && kind == WebNavigation::Other);
    const bool mayCharge = chargesInPage() && isOfForm && wasAtProvider_ && !isShopHost(view.url().host());
    wasAtProvider_ |= !isOfShop;
    follow(isBack ? Stage::OnItsWay : Stage::Open, isRedirected_ ? isFormSent_ : mayCharge);
    if (mainFrame && isOnItsWay()) showPageLoading();
    return true;
}

void PayPageViewController::didStartLoad(WebView&) {
    removeFailedPage();
    if (!firstLoaded_) showPageLoading();
}

void PayPageViewController::didFinishLoad(WebView& view) {
    firstLoaded_ = true;
    // Its script has led on already.
    if (view.isLoading()) return;
    removePageLoading();
    // Whoever's server has failed may have been paid all the same.
    const bool isOfShop = isShopHost(view.url().host());
    if ((isOfShop || isFormSent_) && view.errorStatus() >= 500) return;
    const bool isShopsWord = isOfShop && wasAtProvider_ && !mayLeadOn(view.url());
    const auto takeKind = [=, this, wasOnItsWay = isOnItsWay(), stage = stage_,
                           isFormSent = isFormSent_](const Json& kind) {
        // So may one that answers with an empty page, which tells her nothing.
        if (kind == Json("empty") && wasOnItsWay) return follow(stage, isFormSent);
        if (isShopsWord) return;
        if (kind == Json("open")) hasProvidersPage_ |= wasAtProvider_;
        const bool isPdf = kind == Json("pdf");
        if (isPdf && hasProvidersPage_) return follow(Stage::Receipt, isFormSent_);
        if (isPdf || kind == Json("end") || kind == Json("empty")) follow(Stage::Over, isFormSent_);
    };
    follow(isShopsWord ? Stage::Over : stage_);
    view.run(kindOfPage, {this, takeKind});
}

void PayPageViewController::didFailLoad(WebView&, const WebError& error) {
    removePageLoading();
    // A form that has ended in a file may have paid all the same.
    if (error.code == WebError::cancelled) return;
    const auto goBack = [this] {
        if (!leaveWindow()) closeAsLastPopped();
    };
    // A form may have gone out before: when a connection breaks off, the engine sends it once more, and tells only how
    // that has ended.
    const bool wasSent = stage_ == Stage::OnItsWay || isFormSent_ || isRedirected_ || !error.isUnsent();
    offerWayBack({this, goBack}, wasSent ? "MSG.ANSWER.LOST" : "MSG.CONNECTION.LOST");
}

bool PayPageViewController::isShopAddressWith(const QUrl& url, const char* mark) {
    return isShopHost(url.host()) && url.toEncoded().contains(mark);
}

void PayPageViewController::close() {
    const Ref<NavigationController> stack = navigationController();
    if (!stack) return;
    QList<Ref<ViewController>> screens = stack->screens();
    const bool isOnTop = screens.last().get() == this;
    screens.removeOne(Ref<ViewController>(this));
    stack->setScreens(screens, isOnTop);
}

void PayPageViewController::closeAsLastPopped() {
    if (navigationController()) ctx->session->lastPopViewControllerClass = className();
    close();
}
