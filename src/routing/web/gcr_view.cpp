/*
 * Shows a fetched page in a panel over the dimmed screen, with a round button to close it. The
 * views are built before the fetch starts, as showPage() writes into the web view. Links to help
 * and privacy pages open elsewhere, and the panel keeps its page.
 */
#include "routing/web/gcr_view.h"

#include "app/core/app_envs.h"
#include "app/core/i_context.h"
#include "routing/route_handler.h"
#include "routing/web/web_pages.h"
#include "toolkit/motion/animation.h"
#include "toolkit/text/label.h"

GCRView::GCRView(const QString& url, const QString& topTitle) : url_(url), topTitle_(topTitle) {
    const AppEnvs& envs = *IContext::getCtx()->envs;
    setSize(QSizeF(envs.screenWidth, envs.screenHeightNoNavBar));
    drawIt();
    WebPages::fetch(url, {this, &GCRView::showPage});
}

void GCRView::drawIt() {
    // Added first, so it lies under the page and the button.
    addSubview(make<View>(bounds()))->setBackground(QColor::fromRgbF(0, 0, 0, 0.6f));

    // The middle half: at a height of 800 the page runs from 200 to 600.
    webView_ = addSubview(make<WebView>(QRectF(0, height() / 4, width(), height() / 2)));
    webView_->setAutoresizing(FlexibleSize);
    webView_->setScalesToFit(true);
    webView_->setDelegate(this);

    const auto close = addSubview(make<View>(QRectF(width() / 2 - 30, webView_->bottom(), 60, 60)));
    close->setIdentifier("PopPageClose");
    close->onTap(this, &GCRView::closeWin);
    const auto cross = close->addLabel({17.5, 17.5, 25, 25}, "14,white,center", QChar(0xf00d));
    cross->setFont(Font::icon(14));
    cross->border(1, Qt::white, 12.5);
}

void GCRView::showPage(const QString& html) {
    // If the fetch brings nothing, the delegate is not told of success and no visit is reported;
    // the panel stays until it is closed.
    if (html.isEmpty()) return;
    if (delegate_) delegate_->loadSuccess();
    // The text is loaded without its address, so the address is passed along for relative links.
    webView_->loadHtml(html, WebPages::secured(url_));
    WebPages::reportVisit(url_, url_);
}

bool GCRView::shouldLoad(WebView&, const QUrl& url, WebNavigation, bool) {
    const QString address = url.toEncoded();
    const bool isHelp = address.contains(u"merchants/answer") || address.contains(u"policies/privacy");
    if (isHelp) RouteHandler::openWebViewUrl(address);
    return !isHelp;
}

void GCRView::closeWin() {
    // Slides down by its own height and is removed only when the movement has ended.
    animate(0.3, [this] { setY(height()); }, {this, [this] { removeFromSuperview(); }});
}
