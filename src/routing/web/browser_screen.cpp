/*
 * Runs a browser page from its first load to its sharing. loadFirstPage() prefers a page of the
 * app to the link. Each address the page wants then passes mayLoad(), which handles the screen's
 * own addresses, asks the router, and leaves the rest to mayLoadUnrouted(). Sharing goes in three
 * steps that each wait for an answer: a script reads the page, the service shortens the link, and
 * the sheet opens.
 */
#include "routing/web/browser_screen.h"

#include <QFileInfo>

#include "app/core/i_context.h"
#include "app/core/notify.h"
#include "app/util/text_util.h"
#include "platform/core/notifications.h"
#include "platform/kits/deep_link_kit.h"
#include "platform/store/resources.h"
#include "platform/store/settings.h"
#include "routing/branch_handler.h"
#include "routing/links/link.h"
#include "routing/route_handler.h"
#include "routing/web/web_pages.h"
#include "toolkit/overlays/progress_overlay.h"
#include "toolkit/overlays/share_sheet.h"

namespace {

constexpr int longestDescription = 150;

// The "?." lets a page without a body or a picture answer with that field undefined; a plain "."
// would throw and lose the title too.
constexpr auto pageSummary =
    "({title: document.title, text: document.body?.innerText, picture: document.images[0]?.src})";

// Frames of trackers that only get in a developer's way.
bool isRefusedWhileDebugging(const QString& address) {
    return IContext::debugLevel() > 10 &&
           (address.contains(u"about:blank") || address.contains(Settings::text("web.facebookHost")) ||
            address.contains(Settings::text("web.advertHost")));
}

Json linkFields(const QString& link, const QString& title, const Json& page) {
    Json fields{{"$og_url", link}, {"$og_title", title}};
    // A text of exactly 150 characters goes whole; one of 200 becomes 150 and the three dots, 153
    // in all.
    if (const QString text = page.safeString("text"); TextUtil::isNotEmpty(text))
        fields.set("$og_description", text.size() > longestDescription ? text.left(longestDescription) + "..." : text);
    if (const QString picture = page.safeString("picture"); !picture.isEmpty()) fields.set("$og_image_url", picture);
    fields.set("$og_app_id", Settings::text("kits.storePage.itemId"));

    const bool isLocal = link.startsWith(u"file:");
    const QString target = isLocal ? QFileInfo(QUrl(link).path()).completeBaseName() : link;
    fields.set("$deeplink_path", (isLocal ? "file-" : "url-") + QString(QUrl::toPercentEncoding(target)));
    BranchHandler::appendBranchInviteUserInfo(fields);
    return fields;
}

}  // namespace

BrowserScreen::BrowserScreen(const Link& link, const QString& topTitle, const QString& anchor)
    : WebScreen(link), topTitle_(topTitle), initAnchorName_(anchor) {}

void BrowserScreen::setLocalHtml(const QString& name) {
    // An empty path is what showsLocalPage() takes for "no local page", so a name with a dot, such
    // as "help.html" or "../help", never reaches loadLocal().
    localFileName_ = name;
    // The name can come from a link.
    localUrlPath_ = name.contains('.') ? QString() : Resources::path(name, "html");
}

bool BrowserScreen::hasTopTitle() const {
    return TextUtil::isNotEmpty(topTitle_);
}

void BrowserScreen::drawTitle() {
    hasTopTitle() ? setNaviTitle(topTitle_) : addLogo();
}

void BrowserScreen::loadFirstPage() {
    if (showsLocalPage()) {
        webView()->loadLocal(localFileName_ + ".html");
        WebPages::reportVisit(localFileName_, localUrlPath_);
    } else if (!url().isEmpty()) {
        loadURL(link());
        WebPages::reportVisit(url(), url());
    }
}

void BrowserScreen::doBackPrev() {
    // With the flag set, the call goes past WebScreen to the class above it.
    isNoCheckBack_ ? KelbViewController::doBackPrev() : WebScreen::doBackPrev();
}

void BrowserScreen::tapPrev() {
    if (webView()) webView()->goBack();
}

// The order matters: the screen's own addresses come before the router, and the router before the
// page. False stops the web view from going there. After the channel is created the load may go on
// while the screen closes; "cancel" is no page, so its load is stopped.
bool BrowserScreen::mayLoad(const QUrl& url, WebNavigation kind) {
    if (url.host() == Settings::text("hosts.videoMobile") && url.path().startsWith(u"/channel_creation_done")) {
        Notifications::post(Notify::youtubeCreateChannelDone);
        return close(), true;
    }
    if (url.scheme() == u"cancel") return close(), false;
    if (isRefusedWhileDebugging(url.toString())) return false;
    // The router deals with the address, so the page stays where it was.
    if (RouteHandler::canHandelURL(url, webView())) return didRoute(url), false;
    return mayLoadUnrouted(url, kind);
}

void BrowserScreen::didRoute(const QUrl& url) {
    const Link link(QString(url.toEncoded()));
    // The exchange stands last in the condition, so the flag is set only by an "fb-" route of the
    // app. From then on it is true, and the result is observed once however many such links are
    // tapped.
    if (link.isApp() && link.route().startsWith(u"fb-") && !std::exchange(isRegisterFacebookListen_, true))
        Notifications::observe(Notify::facebookShareRes, this, &BrowserScreen::onFacebookRes);
}

// The campaign's page goes on by itself: as a page of the shop it may lead to any address there.
void BrowserScreen::onFacebookRes(const QString& address) {
    if (webView()) webView()->run("location.href = " + WebView::scriptText(WebPages::secured(address)));
}

void BrowserScreen::didFinishLoad(WebView& view) {
    // The anchor is taken out of its member at the first finished load, so pages the customer goes
    // to later are not moved to it. An old fragment is dropped: "/faq#old" with "pay" becomes
    // "/faq#pay".
    WebScreen::didFinishLoad(view);
    // In place of the page's entry in the history, or the back button would first only scroll up.
    if (const QString anchor = std::exchange(initAnchorName_, {}); !anchor.isEmpty())
        view.run("location.replace(location.href.split('#')[0] + " + WebView::scriptText('#' + anchor) + ')');
}

void BrowserScreen::tapShareWeb(const Ref<View>& sender) {
    if (webView()) webView()->run(pageSummary, {this, [this, sender](const Json& page) { share(page, sender); }});
}

void BrowserScreen::share(const Json& page, const Ref<View>& sender) {
    // The script answers later, and the web view may be gone by then.
    if (!webView()) return;
    // Title, picture and address are taken together before the link is asked for, so they belong
    // to one page even if the customer moves on meanwhile. A view that has no address yet gives
    // way to the screen's own.
    const ShareSheet::Items items{hasTopTitle() ? topTitle_ : page.safeString("title"), webView()->picture(),
                                  webView()->url().isEmpty() ? url() : webView()->url().toEncoded()};
    // The overlay appears as this callback is made, before the request. It is hidden before the
    // check for a closed screen, or it would stay up over the next one. If shortening fails, the
    // full address is shared.
    const auto offer = [this, items, sender, hud = showHUD()](const KitAnswer& link) {
        hud->hide();
        if (isGone()) return;
        const bool isShortened = link.isDone() && TextUtil::isNotEmpty(link.value);
        ShareSheet::show({items.text, items.picture, isShortened ? link.value.toText() : items.address}, sender);
    };
    DeepLinkKit::shortLink(linkFields(items.address, items.text, page), "embedWeb", "share", {this, offer});
}
