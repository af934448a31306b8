#include "payment/web/pay_page_view_controller.h"

#include "app/core/app_session.h"
#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "platform/store/settings.h"
#include "toolkit/controls/alert.h"
#include "toolkit/controls/load_bar.h"
#include "toolkit/view/animation.h"
#include "toolkit/view/navigation_controller.h"

namespace {

// A bar that is quite full would fade by itself.
constexpr double allButFull = 0.9999;

bool isShopHost(const QString& host) {
    return std::ranges::any_of(Settings::get("payment.shopHosts").toTexts(), [&](const QString& name) {
        const Json hosts = Settings::get("hosts." + name);
        return hosts == Json(host) || hosts.contains(host);
    });
}

}  // namespace

void PayPageViewController::viewDidLoad() {
    KelbViewController::viewDidLoad();
    webView = view()->addSubview(make<WebView>(containerView()->frame()));
    webView->setDelegate(this);
}

void PayPageViewController::doBackPrev() {
    Alert::show("", KQLanguage::getQuestion("CANCEL"), KQLanguage::get("NO"), {KQLanguage::get("YES")},
                {this, [this](int index) {
                     if (index == 1) closeAsLastPopped();
                 }});
}

void PayPageViewController::didStartLoad(WebView&) {
    if (!firstLoaded_) showPageLoading();
}

void PayPageViewController::didFinishLoad(WebView&) {
    firstLoaded_ = true;
    removePageLoading();
}

void PayPageViewController::showPageLoading(double) {
    if (loadingIndicator_) loadingIndicator_->removeFromSuperview();
    loadingIndicator_ = view()->addSubview(make<LoadBar>(webView->frame()));
    loadingIndicator_->setIdentifier("PageLoading");
    loadingIndicator_->setColors({{228, 69, 39}, {245, 166, 35}, {165, 202, 60}, {202, 217, 54}, {111, 188, 84}});
    loadingIndicator_->setZPosition(999);
    loadingIndicator_->setProgress(allButFull);
}

void PayPageViewController::removePageLoading() {
    if (const Ref<LoadBar> bar = std::exchange(loadingIndicator_, nullptr))
        animate(
            0.2, [&] { bar->setAlpha(0); }, [bar] { bar->removeFromSuperview(); });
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
