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
    showPageLoading();
}

void PayPageViewController::setStage(Stage stage) {
    const bool wasOnItsWay = stage_ == Stage::OnItsWay;
    stage_ = stage;
    if (wasOnItsWay != (stage == Stage::OnItsWay)) wasOnItsWay ? unseen_->end() : unseen_->begin();
}

void PayPageViewController::followPage() {
    if (!isUpToPage() || !webView()) return;
    setStage(webView()->awaitsAnswer() ? Stage::OnItsWay : isEnd_ ? Stage::Over : Stage::Open);
}

void PayPageViewController::doBackPrev() {
    if (!webView() || webView()->leaveWindow()) return;
    if (showsReceipt_ && webView()->canGoBack()) return webView()->goBack();
    stage_ == Stage::Over ? closeAsLastPopped() : askToLeave();
}

KelbViewController::LeaveQuestion PayPageViewController::leaveQuestion() const {
    if (stage_ == Stage::Over) return {};
    const QString question =
        stage_ == Stage::OnItsWay ? KQLanguage::get("PAY.LEAVE") : KQLanguage::getQuestion("CANCEL");
    return {question, KQLanguage::get("NO"), KQLanguage::get("YES")};
}

// Before the screen below loads anew, and says that it could not.
void PayPageViewController::willLeaveAsAsked() {
    if (stage_ == Stage::OnItsWay) PaymentInDoubt::tell({unseen_});
}

void PayPageViewController::didLeave() {
    WebScreen::didLeave();
    setContainerView(nullptr);
    // Whoever hears it may open another screen, which has to wait until this one has gone.
    if (stage_ == Stage::OnItsWay) MainQueue::post([page = Ref(this)] { page->didLeaveInDoubt(); });
}

bool PayPageViewController::mayGoBack() {
    doBackPrev();
    return false;
}

bool PayPageViewController::shouldLoad(WebView& view, const QUrl& url, WebNavigation kind, bool mainFrame) {
    if (!mayStayInPage(url, kind)) return false;
    // Another app, or a slip that the page has made itself, is no step of the payment.
    if (!url.scheme().startsWith(u"http")) return true;
    // The receipt has replaced the provider's page, and before that stands the shop's request: she would pay twice.
    if (showsReceipt_ && isShopHost(url.host()) && kind == WebNavigation::BackForward) {
        showsReceipt_ = false;
        return doBackPrev(), false;
    }
    // Unlike a frame, a page below a window takes another's place.
    const bool isInFrame = !mainFrame && view.hostLeft().isEmpty();
    if (mayPay(view, url, kind, isInFrame)) view.awaitAnswer();
    followPage();
    if (isInFrame) return true;
    if (isShopHost(url.host()))
        hasProvidersPage_ = false;
    else
        wasAtProvider_ = true;
    if (!mainFrame) return true;
    isRedirected_ = kind == WebNavigation::Redirect;
    if (stage_ == Stage::OnItsWay) showPageLoading();
    return true;
}

bool PayPageViewController::mayPay(const WebView& view, const QUrl& url, WebNavigation kind, bool isInFrame) const {
    const bool isOfShop = isShopHost(url.host());
    // A provider's page in a frame leads back there. Of its own forms, scripts send many. The shop's last page may show
    // more of the shop.
    if (isInFrame) return isOfShop && (kind != WebNavigation::Other || !isEnd_);
    if (!wasAtProvider_) return false;
    return isOfShop || (kind == WebNavigation::Form && !isShopHost(view.hostLeft()) && chargesInPage());
}

void PayPageViewController::didStartLoad(WebView& view) {
    removeFailedPage();
    // So it is also told of the page below a window that has closed.
    isEnd_ = showsReceipt_ = false;
    followPage();
    if (stage_ == Stage::OnItsWay && view.isLoading()) showPageLoading();
}

void PayPageViewController::didFinishLoad(WebView& view) {
    // Its script has led on already.
    if (view.isLoading()) return;
    removePageLoading();
    view.run(kindOfPage, {this, [this](const Json& kind) {
                              if (kind.isText() && webView() && !webView()->isLoading()) readPage(kind.toText());
                          }});
}

void PayPageViewController::readPage(const QString& kind) {
    const Ref<WebView> view = webView();
    const bool isOpen = kind == u"open", isShopsWord = wasAtProvider_ && isShopHost(view->url().host());
    // It still says only to wait.
    if (isShopsWord && isOpen && mayLeadOn(view->url())) return;
    hasProvidersPage_ |= wasAtProvider_ && !isShopsWord && isOpen;
    showsReceipt_ = hasProvidersPage_ && !isShopsWord && kind == u"pdf";
    isEnd_ = isShopsWord || (!isOpen && !showsReceipt_);
    // Whoever's server has failed may have been paid all the same. So may one whose page is empty.
    const bool saysNothing = view->errorStatus() >= 500 || kind == u"empty";
    view->readAnswer(saysNothing ? WebAnswer::Empty : isShopsWord ? WebAnswer::Final : WebAnswer::Given);
    followPage();
}

void PayPageViewController::didFailLoad(WebView& view, const WebError& error) {
    // Another load has taken its place.
    if (view.isLoading()) return;
    removePageLoading();
    // A form that has ended in a file may have paid all the same.
    if (error.code == WebError::cancelled) return;
    const auto goBack = [this] {
        if (webView() && !webView()->leaveWindow()) closeAsLastPopped();
    };
    // A form may have gone out before: when a connection breaks off, the engine sends it once more, and tells only how
    // that has ended.
    const bool wasSent = stage_ == Stage::OnItsWay || isRedirected_ || !error.isUnsent();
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
