/*
 * Shows a product's description as a web page of its own, under a bar that slides away with the
 * scrolling. The HTML goes through prepared() before it is shown. The load signal caught in
 * mayLoad() ends the waiting, and only from then on does followScroll() move the bar. Sharing
 * first takes a picture of the page and opens the sheet when that is ready.
 */
#include "product/description/prod_desc_web_view_controller.h"

#include "analytics/kq_analytics.h"
#include "app/core/app_state.h"
#include "app/core/i_context.h"
#include "platform/store/settings.h"
#include "product/description/description_bars.h"
#include "product/description/description_photos.h"
#include "product/description/description_script.h"
#include "routing/web/web_screenshot.h"
#include "toolkit/overlays/share_sheet.h"
#include "toolkit/text/label.h"
#include "toolkit/touch/recognizer.h"
#include "ui/base/kelb_navi_bar.h"

namespace {

// Pictures come from the picture host, and the page gets room for the bottom bar and the app's script.
QString prepared(QString html) {
    // The match begins at the slashes, so the scheme stays, and ends with the image path, so other
    // addresses on these hosts are left alone.
    for (const char* host : {"hosts.web", "hosts.mobileWeb"})
        html.replace("//" + Settings::text(host) + "/image", "//" + Settings::text("hosts.images") + "/image");
    // The last closing tag is taken, which puts the script behind the page's content. A page
    // without one gets neither the room nor the script.
    const qsizetype end = html.lastIndexOf(u"</body>");
    if (end < 0) return html;
    return html.insert(end, format("<div style='height:%ipx;'>&nbsp;</div>%@", DetailDescBottomActionView::bottomHeight,
                                   DescriptionScript::element("webview")));
}

}  // namespace

ProdDescWebViewController::ProdDescWebViewController(const QString& url, const QString& topTitle, const Json& product)
    : WebScreen(url),
      topTitle_(topTitle),
      prodJson_(product),
      photos_(make<DescriptionPhotos>(DescriptionPhotos::Source::WebPage)) {}

void ProdDescWebViewController::viewDidLoad() {
    WebScreen::viewDidLoad();
    KQAnalytics::logEvent("Product_Detail_Desc");
    setNaviTitle(topTitle_);
    if (topTitle_.isEmpty()) addLogo();
    topNavBar()->titleLabel()->onTap(this, &ProdDescWebViewController::tapToTop);
    addRightMenuWithImage(Image::named("ic_share_normal"), [this](Recognizer& tap) { tapShareWeb(tap.view()); });
    addWebView(frameBelowBar());
    webView()->onOffset.add(this, &ProdDescWebViewController::followScroll);
    loadWebData();
}

void ProdDescWebViewController::loadWebData() {
    // Both bars need the web view, so addWebView() has to come first; being added later, they also
    // lie over the page.
    descBottomActionView_ = view()->addSubview(make<DetailDescBottomActionView>(webView(), prodJson_));
    view()->addSubview(make<DetailWebDescBackTopView>(webView()));
    loadPrepared([](const QString& html) { return prepared(html); });
}

// The page's signals are taken out first and answered with no, since they are not addresses to go
// to. Only what is left reaches the general rules.
bool ProdDescWebViewController::mayLoad(const QUrl& url, WebNavigation kind) {
    if (DescriptionScript::isLoadSignal(url)) return firstLoadFinish(), false;
    if (url.scheme() == u"cancel") return close(), false;
    return !photos_->takeImageTap(*webView(), url) && WebScreen::mayLoad(url, kind);
}

void ProdDescWebViewController::firstLoadFinish() {
    IContext::debugLog("product description load done");
    removePageLoading();
    // Set before the scrolling below, because followScroll() ignores offsets until then.
    isFirstLoadingDone_ = true;
    if (initContentOffset > 0) webView()->scrollTo({0, initContentOffset});
}

void ProdDescWebViewController::didFinishLoad(WebView& view) {
    WebScreen::didFinishLoad(view);
    descBottomActionView_->setDescViewHasFullLoaded();
}

void ProdDescWebViewController::didArrive(WebView& view, const QString& host) {
    WebScreen::didArrive(view, host);
    // A page can arrive without a scroll, so the bar is put right by hand.
    followScroll(view.contentOffset());
}

// The bar slides away as the page scrolls, and the page takes its room. Over another site's it says whose that is.
void ProdDescWebViewController::followScroll(QPointF offset) {
    if (!isFirstLoadingDone_ || !ctx->state->isUseAutoHideNav || !webView()) return;
    // With a strip 44 high, an offset of 11 gives an alpha of 0.75, moves the bar up by 11 and
    // makes the page 11 higher. Pulling beyond the top counts as 0.
    const double hidden = showsOtherSite() ? 0 : std::clamp(offset.y(), 0.0, KelbNaviBar::stripHeight);
    topNavBar()->updateElementsAlpha(1 - hidden / KelbNaviBar::stripHeight);
    topNavBar()->setY(-hidden);
    webView()->setFrame(frameBelowBar().adjusted(0, -hidden, 0, 0));
}

void ProdDescWebViewController::tapToTop() {
    if (webView()) webView()->scrollTo({0, 0}, true);
}

void ProdDescWebViewController::tapShareWeb(const Ref<View>& sender) {
    // Further taps are ignored while a picture is being taken. The flag is raised only when there
    // is a web view, and falls as soon as the picture arrives.
    if (!webView() || std::exchange(isTakingPicture_, true)) return;
    KQAnalytics::logEvent("Product_Detail", "Web_Detail_RightTop_Share");
    const auto share = [this, sender](const Image& picture) {
        isTakingPicture_ = false;
        // The web view may have gone while the picture was being made.
        if (!webView()) return;
        const QString name = prodJson_.kq_productName();
        const QString link = prodJson_.safeString("url").replace("http://", "https://");
        // A product without a name is shared under the page's title, and one without a link under
        // this page's own address.
        ShareSheet::show({name.isEmpty() ? webView()->title() : name, picture, link.isEmpty() ? url() : link}, sender);
    };
    WebScreenshot::screenShot(webView(), {this, share});
}
