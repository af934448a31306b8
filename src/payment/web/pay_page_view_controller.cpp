#include "payment/web/pay_page_view_controller.h"

#include "app/core/app_session.h"
#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "platform/store/settings.h"
#include "toolkit/overlays/alert.h"
#include "toolkit/screens/navigation_controller.h"

namespace {

bool isShopHost(const QString& host) {
    return std::ranges::any_of(Settings::get("payment.shopHosts").toTexts(), [&](const QString& name) {
        const Json hosts = Settings::get("hosts." + name);
        return hosts == Json(host) || hosts.contains(host);
    });
}

}  // namespace

void PayPageViewController::viewDidLoad() {
    WebScreen::viewDidLoad();
    addWebView(frameBelowBar());
    webView()->setScalesToFit(false);
    webView()->setForPayment();
}

void PayPageViewController::doBackPrev() {
    if (webView() && webView()->leaveWindow()) return;
    question_ = Alert::show("", KQLanguage::getQuestion("CANCEL"), KQLanguage::get("NO"), {KQLanguage::get("YES")},
                            {this, [this](int index) {
                                 if (index == 1) closeAsLastPopped();
                             }});
}

// The payment may have succeeded meanwhile.
void PayPageViewController::didLeave() {
    WebScreen::didLeave();
    if (question_) question_->close();
}

bool PayPageViewController::mayGoBack() {
    doBackPrev();
    return false;
}

void PayPageViewController::didStartLoad(WebView&) {
    removeFailedPage();
    if (!firstLoaded_) showPageLoading();
}

void PayPageViewController::didFinishLoad(WebView&) {
    firstLoaded_ = true;
    removePageLoading();
}

void PayPageViewController::didFailLoad(WebView&, const WebError& error) {
    removePageLoading();
    if (error.code == WebError::cancelled) return;
    offerWayBack({this, [this] {
                      if (!webView()->leaveWindow()) closeAsLastPopped();
                  }});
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
