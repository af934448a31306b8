/*
 * Decides what becomes of an address. Links of the app's own scheme go to the deeplink handler or
 * the app routes, web addresses to the web routes, and a shop page that names no screen opens as a
 * web page. The calls that take an address meet in route(); when a web view asks, the answer also
 * tells it whether to load the address itself. A product tapped in a web page takes another path:
 * its card is read out of the page's HTML first.
 */
#include "routing/route_handler.h"

#include "app/core/i_context.h"
#include "platform/text/html_tree.h"
#include "routing/deeplink_handler.h"
#include "routing/links/app_routes.h"
#include "routing/links/shop_pages.h"
#include "routing/links/web_routes.h"
#include "routing/web/landscape_web_view_controller.h"
#include "routing/web/web_screen.h"
#include "toolkit/web/web_view.h"
#include "ui/base/kq_navigation_controller.h"

namespace {

// The first address of a page can come while its screen still slides in, and the stack would then drop the push.
void letArrive(const Ref<WebView>& webView) {
    const auto stack = IContext::getCtx()->rootNavController.as<KQNavigationController>();
    if (stack && webView->isInside(stack->top()->view())) stack->finishChange();
}

bool route(const Link& link, const Ref<WebView>& webView) {
    IContext::debugLog("Check can open url:" + link.reportable().text());
    if (webView && (link.isApp() || WebRoutes::namesScreen(link, webView))) {
        const auto screen = webView->controller().as<WebScreen>();
        // The yes keeps the page from loading an address that names a screen, although nothing
        // opens.
        if (!screen || !screen->takeTurnToOpen()) return true;
        letArrive(webView);
        // Without a tap, no other site chooses the app's language.
        if (link.isApp() && !webView->isAskedByShop() && !webView->takeTap()) return AppRoutes::open(link), true;
    }
    if (link.isApp()) return DeeplinkHandler::handleDeepLink(link);
    if (!link.isWeb()) return false;
    const LinkAction::Outcome outcome = WebRoutes::open(link, webView);
    // With a web view loadWebURL() says no, and the page loads the address itself; without one it
    // opens a page of the shop.
    if (outcome == LinkAction::Outcome::HandedOver) return RouteHandler::loadWebURL(link, webView);
    return outcome == LinkAction::Outcome::Handled;
}

Json cardOf(const HtmlTree::Element& item) {
    Json card = Json::dict();
    for (const HtmlTree::Element& line : item.children("p")) {
        // Classes are compared by their beginning, so "proname big" counts as a name. A later line
        // of the same kind replaces an earlier one.
        const QString kind = line.attribute("class");
        if (kind.startsWith(u"proname")) card.set("products_name", line.text());
        if (kind.startsWith(u"proprice")) card.set("format_final_price", line.text());
        if (const auto picture = line.firstChild("img"); picture && kind.startsWith(u"proimg"))
            card.set("image_url", picture.attribute("src"));
    }
    return card;
}

// Name, price and picture of the page's list item that links to the address; absent unless it has all three.
Json cardInPage(const QString& html, const QString& address) {
    for (const HtmlTree::Element& item : HtmlTree(html).find("//li")) {
        if (!item.attribute("class").startsWith(u"prolist")) continue;
        if (item.firstChild("a").attribute("href") != address) continue;
        // An incomplete item does not end the search, as the same link may stand further down with
        // all three.
        if (const Json card = cardOf(item); card.count() == 3) return card;
    }
    return {};
}

}  // namespace

bool RouteHandler::canHandelURL(const QUrl& url) {
    return canHandelURL(url, nullptr);
}

bool RouteHandler::canHandelURL(const QUrl& url, const Ref<WebView>& webView) {
    return route(Link(QString(url.toEncoded())), webView);
}

bool RouteHandler::canHandelURLByString(const Link& link) {
    // Whoever gets a no would open it elsewhere, another program too.
    return link.isTooLong() ? ShopPages::tellRefused(), true : route(link, nullptr);
}

bool RouteHandler::loadWebURL(const Link& link, const Ref<WebView>& sourceWebView) {
    if (sourceWebView || !link.isShopPage()) return false;
    const bool isWide = Json{{"landscape", link.parameter("landscape")}}.safeBool("landscape");
    const Link page = link.leadingTo(link.webAddress());
    // A wide page is presented over the root controller instead of going through openWebPage(),
    // but only where mayOpen() agrees.
    if (isWide && ShopPages::mayOpen(page))
        IContext::getCtx()->rootViewController->present(make<LandscapeWebViewController>(page), false);
    else
        LinkSteps::openWebPage(page);
    return true;
}

void RouteHandler::openProdDetailInsideWebView(const QString& productId, const QString& srcUrl,
                                               const Ref<WebView>& webView) {
    // Another site could name its own price.
    const auto screen = webView->controller().as<WebScreen>();
    if (!screen || screen->showsOtherSite()) return openProdDetail(productId);
    // The HTML arrives later, through the callback. If it is no text, or has no full item for
    // srcUrl, the product opens by its id alone. The id joins the card only here, after
    // cardInPage() has counted its three entries.
    webView->run("document.body.outerHTML", [productId, srcUrl](const Json& html) {
        Json card = html.isText() ? cardInPage(html.toText(), srcUrl) : Json();
        card.isDict() ? openProdDetailFromJson(card.set("products_id", productId)) : openProdDetail(productId);
    });
}
