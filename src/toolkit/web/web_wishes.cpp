#include "toolkit/web/web_wishes.h"

using Askers = WebWishes::Askers;
using Kind = WebRequest::Kind;

Askers WebWishes::askersOf(const QUrl& order, const Askers& given) const {
    return !order.isEmpty() && order == failed_.url ? failed_.askers : given;
}

bool WebWishes::mayBegin(const Start& start) {
    Askers askers = start.isRedirect ? load_.askers + Askers{load_.url} : start.orderedBy.value_or(Askers{document()});
    // Her step back to it, or its reload after a login, does not make it her own wish.
    if (nobodys_.contains(start.url)) askers.append(QUrl());
    if (!start.isText && ask({start.url, askers, Kind::Page, start.sendsForm}) == WebAnswer::No) return false;
    failed_ = {};
    load_ = {start.url, askers, start.isRedirect ? load_.isOrdered : start.orderedBy.has_value()};
    if (!start.isRedirect) isNewestText_ = start.isText;
    return true;
}

void WebWishes::rewrite(const QUrl& url) {
    load_.url = url;
}

void WebWishes::fail() {
    failed_ = load_;
}

void WebWishes::arrive(const QUrl& origin) {
    origin_ = origin;
    isNobodys_ = isNewestText_ || load_.isWithoutLogin;
    frames_.clear();
}

WebAnswer WebWishes::answerTo(const QUrl& url, Kind kind, const QUrl& initiator, const QUrl& page, bool sendsForm) {
    const WebAnswer answer = ask({url, askersOf(kind, url, initiator, page), kind, sendsForm});
    if (kind == Kind::Page) load_.isWithoutLogin = answer == WebAnswer::WithoutLogin;
    if (kind == Kind::Page && load_.isWithoutLogin) nobodys_.insert(url);
    return answer;
}

WebAnswer WebWishes::ask(const WebRequest& request) const {
    return trustsAll_ ? WebAnswer::Yes : WebGuard::answerTo(request);
}

Askers WebWishes::askersOf(Kind kind, const QUrl& url, const QUrl& initiator, const QUrl& page) {
    if (kind == Kind::Download) return {document(), initiator};
    if (kind == Kind::Page) {
        // Nobody is named for an order of ours, nor for a frame that has no origin.
        if (!load_.isOrdered || !initiator.isEmpty()) load_.askers.append(initiator);
        return load_.askers;
    }
    Askers askers{asksAsNobody() ? QUrl() : initiator};
    // Another site may hold the shop's page in a frame, and lead her taps to its buttons. Without such a frame the page
    // can still be the former one, of which the new one's first requests would then seem to come.
    if (frames_.contains(initiator.host())) askers.append(page);
    if (kind == Kind::Frame) {
        // Whose redirect a frame follows is not told: that of any asked before.
        askers += frames_.values();
        frames_.insert(url.host(), url);
    }
    return askers;
}
