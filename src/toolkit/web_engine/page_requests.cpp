#include "toolkit/web_engine/page_requests.h"

#include "toolkit/web_engine/engine_page.h"
#include "toolkit/web_engine/page_address.h"

using Info = QWebEngineUrlRequestInfo;

PageRequests::PageRequests(EnginePage& page) : QWebEngineUrlRequestInterceptor(&page), page_(page) {}

void PageRequests::interceptRequest(Info& request) {
    const QUrl url = request.requestUrl();
    if (url.isLocalFile() && !page_.isLoadable(url, false)) return request.block(true);
    // What a page downloads is asked for like a page, but without a load.
    PageLoad* load = request.resourceType() == Info::ResourceTypeMainFrame ? page_.loadOf(url) : nullptr;
    if (load) load->stage = std::max(load->stage, PageLoad::Stage::GoneOut);
    if (!mayGoOut(request, load)) {
        request.block(true);
        if (load) page_.refuseLoad();
        return;
    }
    const bool isFramesForm = request.resourceType() == Info::ResourceTypeSubFrame && request.requestMethod() != "GET";
    if (isFramesForm && page_.isForPayment() && !page_.maySendInFrame(url)) return request.block(true);
    if (load && request.requestMethod() != "GET") {
        // Asked for anew, the answer to a form would send it once more. A page that only says to wait may do so by
        // itself.
        if (load->isOrdered && request.navigationType() == Info::NavigationTypeReload)
            return page_.keepAnswer(), request.block(true);
        if (!load->isStep && !page_.maySend(url)) return page_.leaveWaitingPage(), request.block(true);
        // After a redirect of status 307 or 308 the engine sends a form again.
        if (load->hasLeftHttps) return request.block(true);
    }
    // Only here, where the frame is known that has asked.
    const QUrl wanted = load && !load->instead.isEmpty() ? load->url = std::exchange(load->instead, {}) : url;
    if (const QUrl sent = outgoing(wanted); sent != url) {
        if (load) load->sentTo = sent;
        return request.redirect(sent);
    }
    const auto type = request.resourceType();
    const bool isFrame = type == Info::ResourceTypeMainFrame || type == Info::ResourceTypeSubFrame;
    // A text of ours can be as long as its address.
    if (isFrame && url.scheme() != u"data") page_.noteAsking(url);
    if (const QUrl referer = refererOf(request, load); !referer.isEmpty())
        request.setHttpHeader("Referer", referer.toEncoded());
}

// The engine itself keeps her login from whatever else other sites ask for.
bool PageRequests::mayGoOut(const Info& request, PageLoad* load) const {
    const auto type = request.resourceType();
    const bool isPicture = type == Info::ResourceTypeImage || type == Info::ResourceTypeMedia;
    // A payment's provider leads back to whatever the shop has told it.
    if (page_.isForPayment() || (type != Info::ResourceTypeMainFrame && !isPicture)) return true;
    return WebGuard::mayGoOut(
        {request.requestUrl(), wishOf(request, load), request.requestMethod() != "GET", isPicture});
}

WebWish PageRequests::wishOf(const Info& request, PageLoad* load) const {
    const WebWish wish = load ? load->wish : WebGuard::wishOf(page_.document().origin);
    // Nobody is named for an order of ours, nor for a page or frame that has no origin. Its refresh passes for a
    // redirect of the order that it has replaced, but has begun as one.
    const bool isRefresh = request.navigationType() == Info::NavigationTypeRedirect;
    if (load && load->isOrdered && !isRefresh && request.initiator().isEmpty()) return wish;
    const WebWish least = std::min(wish, WebGuard::wishOf(request.initiator()));
    // It stays that frame's wish when it fails and is asked for anew.
    if (load) load->wish = least;
    return least;
}

// An address of the same host, or another's bare origin: more would cancel the request, as would any where the engine
// itself tells none.
QUrl PageRequests::refererOf(const Info& request, PageLoad* load) const {
    const QUrl asker = request.initiator(), root("/");
    // Players of films ask where they stand.
    const QUrl ofText = page_.text().referrer;
    if (asker.host() == PageText::host && asker.scheme() == request.requestUrl().scheme() && !ofText.isEmpty())
        return ofText;
    if (!load || load->referer.isEmpty()) return {};
    const QUrl referer = outgoing(std::exchange(load->referer, {}));
    const QUrl origin = referer.resolved(root);
    return origin == request.requestUrl().resolved(root) ? referer : origin;
}
