/*
 * Wraps a description's HTML into a whole page and keeps the view as high as that page's content.
 * The end of the first load arrives as an address that shouldLoad() catches; from then on each new
 * content height is taken over and told to the delegate.
 */
#include "product/description/detail_embed_web_view.h"

#include "app/core/i_context.h"
#include "platform/text/format.h"
#include "product/description/description_photos.h"
#include "product/description/description_script.h"
#include "routing/web/web_pages.h"

namespace {

constexpr auto head =
    R"(<head><meta name="viewport" content="width=device-width, initial-scale=1.0, maximum-scale=1.0, user-scalable=0" />)"
    "<style>img {width: 100% !important;border:0}</style></head>";

}  // namespace

DetailEmbedWebView::DetailEmbedWebView(QRectF frame)
    : WebView(frame), photos_(make<DescriptionPhotos>(DescriptionPhotos::Source::WebPage)) {
    setDelegate(this);
}

void DetailEmbedWebView::setBodyHtml(const QString& html) {
    // The scripts stand after the description, whose elements therefore exist when they run.
    const QString page = format("<html>%@<body>%@%@%@</body></html>", QString(head), html,
                                DescriptionScript::element("webview"), DescriptionScript::element("detailembed"));
    IContext::debugLog("html\n" + page);
    loadHtml(page, WebPages::mobileSite());
}

bool DetailEmbedWebView::shouldLoad(WebView&, const QUrl& url, WebNavigation, bool mainFrame) {
    if (!mainFrame) return true;
    if (DescriptionScript::isLoadSignal(url)) return firstLoadFinish(), false;
    return !photos_->takeImageTap(*this, url);
}

void DetailEmbedWebView::firstLoadFinish() {
    onContentSize.add(this, [this] { takeContentHeight(); });
    // The size may have settled before the listener was added, so it is also taken once by hand.
    takeContentHeight();
}

void DetailEmbedWebView::takeContentHeight() {
    const double height = getContentHeight();
    // Setting the height may itself report a content size; an unchanged height ends here, which
    // keeps that from going round.
    if (height <= 0 || std::exchange(lastHeight_, height) == height) return;
    setHeight(height);
    if (detailDelegate_) detailDelegate_->embedWebViewHeightChange(height);
}
