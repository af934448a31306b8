#include "toolkit/web/web_wishes.h"

using Askers = WebWishes::Askers;
using Kind = WebRequest::Kind;

Askers WebWishes::askersOf(const QUrl& order, const Askers& given) const {
    return !order.isEmpty() && order == failed_.url ? failed_.askers : given;
}

bool WebWishes::mayBegin(const Start& start) {
    const Askers askers =
        start.isRedirect ? load_.askers + Askers{load_.url} : start.orderedBy.value_or(Askers{document()});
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
}

WebAnswer WebWishes::answerTo(const QUrl& url, Kind kind, const QUrl& initiator, bool sendsForm) {
    const WebAnswer answer = ask({url, askersOf(kind, url, initiator), kind, sendsForm});
    if (kind == Kind::Page) load_.isWithoutLogin = answer == WebAnswer::WithoutLogin;
    return answer;
}

WebAnswer WebWishes::ask(const WebRequest& request) const {
    return trustsAll_ ? WebAnswer::Yes : WebGuard::answerTo(request);
}

Askers WebWishes::askersOf(Kind kind, const QUrl& url, const QUrl& initiator) {
    if (kind == Kind::Download) return {document(), initiator};
    if (kind == Kind::Page) {
        // Nobody is named for an order of ours, nor for a frame that has no origin.
        if (!load_.isOrdered || !initiator.isEmpty()) load_.askers.append(initiator);
        return load_.askers;
    }
    Askers askers{asksAsNobody() ? QUrl() : initiator};
    if (kind == Kind::Frame) {
        // Whose redirect a frame follows is not told: that of any asked before.
        askers += frames_.values();
        frames_.insert(url.host(), url);
    }
    return askers;
}
