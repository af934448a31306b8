#include "routing/web/web_screen.h"

#include "app/core/app_envs.h"
#include "app/core/app_session.h"
#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "platform/device/other_apps.h"
#include "platform/net/web_address.h"
#include "platform/queues/main_queue.h"
#include "routing/route_handler.h"
#include "routing/web/web_pages.h"
#include "toolkit/controls/load_bar.h"
#include "toolkit/motion/animation.h"
#include "toolkit/screens/navigation_controller.h"
#include "toolkit/touch/stray_taps.h"
#include "toolkit/web/site_label.h"
#include "ui/base/alert_utils.h"
#include "ui/base/closing.h"
#include "ui/base/kelb_navi_bar.h"
#include "ui/base/load_failed_view.h"
#include "ui/drawer/drawer_controller.h"
#include "user/login/login_view_controller.h"
#include "user/session_renewal.h"

namespace {

// A bar that is quite full would fade by itself, before the page has come.
constexpr double nearlyFull = 0.999;
// Room for a button that lies over the page.
constexpr double siteHeight = 50;

}  // namespace

void WebScreen::addWebView(QRectF frame) {
    webView_ = view()->addSubview(make<WebView>(frame));
    webView_->setAutoresizing(FlexibleSize);
    webView_->setScalesToFit(true);
    webView_->setDelegate(this);
    webView_->onPageTap.add(this, [this] { isTapped_ = true; });
}

QRectF WebScreen::frameBelowBar() const {
    return QRectF(0, KelbNaviBar::barHeight, ctx->envs->screenWidth, ctx->envs->screenHeightNoNavBar);
}

void WebScreen::loadURL(const Link& link) {
    link_ = link;
    prepare_ = nullptr;
    open(link);
}

void WebScreen::open(const Link& link) {
    removeFailedPage();
    const WebWish wish = link.isShopsWord() ? WebWish::Shops : WebWish::Others;
    if (webView_ && !link.text().isEmpty()) webView_->load(WebPages::secured(link.text()), {}, wish);
}

void WebScreen::loadPrepared(const Callback<QString(const QString&)>& prepare) {
    prepare_ = prepare;
    removeFailedPage();
    showPageLoading();
    WebPages::fetch(link_.text(), {this, [this, prepare](const QString& html) {
                                       if (!webView_) return;
                                       if (!html.isEmpty())
                                           return webView_->loadFetched(prepare(html), WebPages::secured(link_.text()));
                                       removePageLoading();
                                       offerReload({this, [this, prepare] { loadPrepared(prepare); }});
                                   }});
}

void WebScreen::offerReload(const Callback<>& reload) {
    if (webView_) showFailedPage(make<LoadFailedView>(webView_->frame(), reload));
}

void WebScreen::offerWayBack(const Callback<>& goBack, const char* words) {
    if (webView_)
        showFailedPage(
            make<LoadFailedView>(webView_->frame(), KQLanguage::get(words), KQLanguage::get("GO.BACK"), goBack));
}

// Over the page alone: the screen's own buttons stay in reach.
void WebScreen::showFailedPage(const Ref<View>& page) {
    removeFailedPage();
    view()->insertAbove(failedPage_ = page, webView_);
}

void WebScreen::removeFailedPage() {
    removeFailure(std::exchange(failedPage_, nullptr));
}

void WebScreen::reloadForCustomer() {
    if (webView_) webView_->reload([] { AlertUtils::ok(KQLanguage::get("LOGIN.DONE")); });
}

void WebScreen::viewWillAppear(bool animated) {
    KelbViewController::viewWillAppear(animated);
    if (const auto drawer = drawerController()) drawer->setOpenDrawerGestureModeMask(DrawerController::OpenNever);
}

void WebScreen::viewWillDisappear(bool animated) {
    KelbViewController::viewWillDisappear(animated);
    if (const auto drawer = drawerController())
        drawer->setOpenDrawerGestureModeMask(DrawerController::OpenByPanOnCenter);
    // They would stand over the shop's screen that such a page opens.
    if (webView_ && showsOtherSite()) webView_->endAlerts();
}

void WebScreen::viewDidDisappear(bool animated) {
    KelbViewController::viewDidDisappear(animated);
    MainQueue::post(this, [this] { leaveStackIfBlank(); });
}

void WebScreen::leaveStackIfBlank() {
    const auto stack = navigationController();
    if (isBlank_ && stack && stack->top().get() != this) closeScreen(*this);
}

void WebScreen::didLeave() {
    KelbViewController::didLeave();
    if (const auto bar = std::exchange(loadingIndicator_, nullptr)) bar->removeFromSuperview();
    // It may come back after a login.
    if (isBlank_) return;
    if (const auto page = std::exchange(webView_, nullptr)) {
        page->setDelegate(nullptr);
        page->stop();
        page->removeFromSuperview();
    }
}

void WebScreen::doBackPrev() {
    // Under a page that never came, the one before it is still there.
    if (failedPage_ && hasPage_ && !hasArrived_) return webView_->stop(), removeFailedPage();
    webView_ && webView_->canGoBack() ? webView_->goBack() : KelbViewController::doBackPrev();
}

void WebScreen::close() {
    popIfOnTop(*this);
}

void WebScreen::showPageLoading(double) {
    if (!webView_) return;
    if (loadingIndicator_) loadingIndicator_->removeFromSuperview();
    loadingIndicator_ = view()->addSubview(make<LoadBar>(webView_->frame()));
    loadingIndicator_->setIdentifier("PageLoading");
    loadingIndicator_->setColors({{228, 69, 39}, {245, 166, 35}, {165, 202, 60}, {202, 217, 54}, {111, 188, 84}});
    loadingIndicator_->setZPosition(999);
    loadingIndicator_->setProgress(nearlyFull);
}

void WebScreen::removePageLoading() {
    if (const auto bar = std::exchange(loadingIndicator_, nullptr))
        animate(
            0.2, [bar] { bar->setAlpha(0); }, [bar] { bar->removeFromSuperview(); });
}

// A page that still loads may lead on by itself, and one that has loaded may still be blank.
bool WebScreen::isWaiting() {
    return failedPage_ || (webView_ && (webView_->isLoading() || webView_->isBlank()));
}

bool WebScreen::shouldLoad(WebView&, const QUrl& url, WebNavigation kind, bool mainFrame) {
    // Prepared HTML is asked about under the address that it came from.
    const bool isPrepared =
        prepare_ && kind != WebNavigation::Link && url == urlAsWritten(WebPages::secured(link_.text()));
    const bool isCovered = !isShown();
    if (!mainFrame) return kind != WebNavigation::Link || !Link(QString(url.toEncoded())).isApp() || mayLoad(url, kind);

    const bool loads = isPrepared || mayLoad(url, kind);
    const bool isRedirect = kind == WebNavigation::Redirect;
    if (loads && !isRedirect) isOfForm_ = kind == WebNavigation::Form;
    // The load that a refused redirect ends tells no more of itself.
    if (!loads && isRedirect) removePageLoading();
    // Once a load has begun, only a redirect can come before its page; a tap or a script comes from one.
    isBlank_ = !loads && !hasPage_ && (isRedirect || !hasBegun_);
    if (isBlank_ && isRedirect && !isCovered) {
        comeBackAfterLogin();
        closeUnlessRenewed();
    }
    if (isBlank_ && isCovered) MainQueue::post(this, [this] { leaveStackIfBlank(); });
    return loads;
}

// The shop may lead a guest to the login first. This screen has left the stack by then.
void WebScreen::comeBackAfterLogin() {
    const auto stack = navigationController();
    const auto login = stack ? stack->top().as<LoginViewController>() : nullptr;
    if (!login || !login->leadsBack()) return;
    login->setBlock([page = Ref(this)] {
        // Otherwise it would be loaded anew as it appears.
        page->ctx->session->lastPopViewControllerClass = QString();
        page->ctx->rootNavController->push(page);
        page->open(page->link_);
    });
}

// The address has opened nothing: it leads to the login whoever asks, or the shop has ended her session.
void WebScreen::closeUnlessRenewed() {
    const auto stack = navigationController();
    if (!stack || stack->top().get() != this) return;
    SessionRenewal::check({this, [this](SessionRenewal::Finding finding) {
                               using enum SessionRenewal::Finding;
                               if (finding == Unanswered) return offerReload({this, [this] { open(link_); }});
                               finding == Renewed ? open(link_) : close();
                           }});
}

bool WebScreen::takeTurnToOpen() {
    if (!webView_ || !webView_->isInFront()) return false;
    if (std::exchange(isTapped_, false) || webView_->isAskedByShop()) return true;
    // Such a page could go on opening itself.
    const auto stack = navigationController();
    const auto below = stack ? stack->backViewController().as<WebScreen>() : nullptr;
    return !std::exchange(hasOpened_, true) && !(below && below->showsOtherSite());
}

bool WebScreen::mayLoad(const QUrl& url, WebNavigation kind) {
    return !RouteHandler::canHandelURL(url, webView_) && mayStayInPage(url, kind);
}

bool WebScreen::mayStayInPage(const QUrl& url, WebNavigation kind) {
    const bool isOfOtherApp = url.scheme() == u"mailto" || url.scheme() == u"tel";
    if (kind != WebNavigation::Link || !isOfOtherApp) return true;
    return webView_ && webView_->takeTap() && OtherApps::open(url.toEncoded()), false;
}

void WebScreen::didStartLoad(WebView&) {
    hasBegun_ = true;
    hasArrived_ = false;
    removeFailedPage();
    showPageLoading();
}

void WebScreen::didArrive(WebView&, const QString& host) {
    hasArrived_ = true;
    otherSite_ = host.isEmpty() || WebPages::isShopPage(urlAsWritten("http://" + host)) ? QString() : host;
    topNavBar() ? topNavBar()->showSite(otherSite_, keepsTitle()) : showSiteAbovePage();
}

void WebScreen::didShow(WebView&, int tap) {
    StrayTaps::waitEnds(*this, tap);
}

// A page that has the whole screen could otherwise pass for the shop's.
void WebScreen::showSiteAbovePage() {
    if (!siteAbovePage_) {
        const QRectF frame(siteHeight, 0, view()->width() - 2 * siteHeight, siteHeight);
        siteAbovePage_ = view()->addSubview(make<SiteLabel>(frame));
        siteAbovePage_->setAutoresizing(FlexibleWidth);
        view()->sendToBack(siteAbovePage_);
    }
    siteAbovePage_->setText(otherSite_);
    const double top = showsOtherSite() ? siteHeight : 0;
    webView_->setFrame({0, top, webView_->width(), webView_->bottom() - top});
}

void WebScreen::didFinishLoad(WebView&) {
    removePageLoading();
    retried_.clear();
    hasPage_ = true;
    isBlank_ = hasArrived_ = false;
}

void WebScreen::didFailLoad(WebView&, const WebError& error) {
    removePageLoading();
    if (error.code == WebError::cancelled || error.url.isEmpty()) return;
    if (isOfForm_) return offerWayBack({this, &WebScreen::doBackPrev});
    if (retried_.contains(error.url) || error.url == urlAsWritten(WebPages::secured(link_.text())))
        return offerReload({this, [this] {
                                open(link_);
                                showPageLoading();
                            }});
    retried_.append(error.url);
    loadURL(QString(error.url.toEncoded()));
    // It may take some seconds to begin.
    showPageLoading();
}

void WebScreen::didRefuseLoad(WebView&, bool isBlank) {
    removePageLoading();
    if (isBlank) leaveBlankPage();
}
