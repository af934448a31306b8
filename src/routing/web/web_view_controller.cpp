/*
 * Shows a web page under the app's bar and keeps title, CLOSE button and history in step with it.
 * An unrouted address passes through mayLoadUnrouted, which may ask for it again with appView=1;
 * didFinishLoad then drops the guard against asking twice and updates the bar. A routed address
 * can leave a wish for a refresh, which viewDidAppear takes up when the customer returns.
 */
#include "routing/web/web_view_controller.h"

#include "app/core/kq_language.h"
#include "app/util/kelb_string.h"
#include "app/util/text_util.h"
#include "platform/device/other_apps.h"
#include "platform/store/settings.h"
#include "routing/web/web_pages.h"
#include "toolkit/text/label.h"
#include "ui/base/alert_utils.h"
#include "ui/base/kelb_navi_bar.h"

Ref<WebViewController> WebViewController::withLocalHtml(const QString& name, const QString& topTitle,
                                                        const QString& anchor) {
    const auto screen = make<WebViewController>(QString(), topTitle, anchor);
    screen->setLocalHtml(name);
    return screen;
}

void WebViewController::viewDidLoad() {
    BrowserScreen::viewDidLoad();
    drawTitle();
    addWebView(frameBelowBar());
    loadPage();
}

void WebViewController::viewDidAppear(bool animated) {
    BrowserScreen::viewDidAppear(animated);
    // Read and cleared before the login check, so a return from login uses the wish up too and the
    // page is not reloaded a second time later.
    const bool wantsRefresh = std::exchange(isBackRefresh_, false);
    if (isBackFromLogin()) return reloadForCustomer();
    if (webView() && wantsRefresh) webView()->reload();
}

void WebViewController::didRoute(const QUrl& url) {
    BrowserScreen::didRoute(url);
    // Without its fragment the address cannot carry "#..." into the parameter's value. Json serves
    // to read the text as a bool.
    const Json parameter{{"isBackRefresh", KelbString::intercept(url.toString(QUrl::RemoveFragment), "isBackRefresh")}};
    if (parameter.safeBool("isBackRefresh")) isBackRefresh_ = true;
}

bool WebViewController::mayLoadUnrouted(const QUrl& url, WebNavigation kind) {
    // Asked for anew, a form would lose its fields, and a step back would add a page to the history.
    const bool mayRewrite =
        kind != WebNavigation::Link && kind != WebNavigation::Form && kind != WebNavigation::BackForward;
    // The last test ends a loop: a server that redirects back to the plain address gets it loaded
    // as it is.
    if (!mayRewrite || !isLoadAPPView(url) || url == rewritten_) return mayStayInPage(url, kind);

    rewritten_ = url;
    QUrl appView = url;
    const QString query = url.query(QUrl::FullyEncoded);
    // "a=1" becomes "a=1&appView=1". The query stays encoded, so an escaped "&" inside a value
    // does not split it.
    appView.setQuery(query.isEmpty() ? "appView=1" : query + "&appView=1");
    if (webView()) webView()->loadInstead(WebPages::secured(appView.toEncoded()));
    return true;
}

bool WebViewController::isLoadAPPView(const QUrl& url) const {
    const QString address = url.toString();
    return url.host() == Settings::text("hosts.mobileWeb") && !showsLocalPage() && !address.contains(u"appView=1") &&
           !address.contains(u"deals/", Qt::CaseInsensitive) && !address.contains(u"email/", Qt::CaseInsensitive);
}

void WebViewController::didFinishLoad(WebView& view) {
    BrowserScreen::didFinishLoad(view);
    rewritten_.clear();
    // Another site's title would still stand there over the shop's next page, if that has none.
    const bool isTitled = !showsOtherSite() && TextUtil::isNotEmpty(view.title());
    if (!hasTopTitle() && isTitled) replaceNavigationTitle(view.title());
    if (view.canGoBack()) showCloseButton();

    // A long title stays in the middle and clear of CLOSE.
    if (const Ref<Label> title = topNavBar()->titleLabel(); title && isAddedCloseBtn_)
        title->setFrame({110, 0, topNavBar()->width() - 220, title->height()});
}

void WebViewController::showCloseButton() {
    // The old value comes back, so a second call adds no second button.
    if (std::exchange(isAddedCloseBtn_, true)) return;
    const auto close =
        topNavBar()->navigationBar()->addLabel({45, 0, 60, 44}, "12,#6f767a,center", KQLanguage::get("CLOSE"));
    close->rtlToParent();
    close->onTap(this, &WebViewController::tapWebCloseBtn);
}

// A page can lengthen its history without end.
void WebViewController::doBackPrev() {
    if (webView() && webView()->canGoBack()) showCloseButton();
    BrowserScreen::doBackPrev();
}

void WebViewController::tapWebCloseBtn() {
    // Passes over BrowserScreen's version, which doBackPrev above uses.
    KelbViewController::doBackPrev();
}

void WebViewController::tapWebViewMore() {
    // The address is taken when the question is put, not when it is answered.
    AlertUtils::confirm(KQLanguage::getQuestion("OPEN.IN.SAFARI"), [address = url()] { OtherApps::open(address); });
}
