#include "toolkit/web_engine/engine_page.h"

#include <QAction>
#include <QFileInfo>
#include <QTimer>
#include <QWebEngineCertificateError>
#include <QWebEngineHistory>
#include <QWebEngineHttpRequest>
#include <QWebEngineLoadingInfo>
#include <QWebEngineNavigationRequest>
#include <QWebEngineNewWindowRequest>
#include <QWebEngineView>
#if QT_VERSION >= QT_VERSION_CHECK(6, 7, 0)
#include <QWebEngineWebAuthUxRequest>
#endif
#include <thread>

#include "platform/net/cookies.h"
#include "platform/net/local_proxy.h"
#include "platform/net/system_proxies.h"
#include "platform/queues/main_queue.h"
#include "toolkit/touch/stray_taps.h"
#include "toolkit/web_engine/file_askers.h"
#include "toolkit/web_engine/page_address.h"
#include "toolkit/web_engine/page_requests.h"
#include "toolkit/web_engine/page_windows.h"
#include "toolkit/web_engine/web_engine.h"

namespace {

using namespace std::chrono_literals;
using Stage = PageLoad::Stage;

constexpr int engineAborted = -3;
// It has not kept the answer to a form, and would have to send that again.
constexpr int engineHasNoAnswer = -400;

// The engine's painting thread ends the program when it has a frame ready for a page that is just being deleted. Once
// hidden, a page gets one more at most, and within this time; no signal tells of it.
constexpr auto timeForLastFrame = 50ms;

WebNavigation kindOf(const QWebEngineNavigationRequest& request) {
    switch (request.navigationType()) {
        // Qt 6.8 also calls a form so that opens a window.
        case QWebEngineNavigationRequest::LinkClickedNavigation:
            return request.property("hasFormData").toBool() ? WebNavigation::Form : WebNavigation::Link;
        case QWebEngineNavigationRequest::FormSubmittedNavigation: return WebNavigation::Form;
        case QWebEngineNavigationRequest::BackForwardNavigation: return WebNavigation::BackForward;
        case QWebEngineNavigationRequest::ReloadNavigation: return WebNavigation::Reload;
        case QWebEngineNavigationRequest::RedirectNavigation: return WebNavigation::Redirect;
        default: return WebNavigation::Other;
    }
}

struct Life : Counted {};

}  // namespace

EnginePage::EnginePage(PageWindows& windows, QWebEngineView& pane, const EnginePage* opener)
    : QWebEnginePage(pane.page()->profile(), &pane),
      windows_(windows),
      requests_(*new PageRequests(*this)),
      scripts_(make<PageScripts>(*this, isForPayment())),
      dialogues_(*this, windows),
      life_(make<Life>()) {
    // The engine names the frame that asks for a window, too.
    if (opener) document_.origin = opener->document_.origin;
    setUrlRequestInterceptor(&requests_);
    scripts_->onArrival = [this](const QUrl& origin) {
        runsScripts_ = true;
        arrive(origin);
    };
    scripts_->onRead = [this] {
        if (load_ && load_->stage == Stage::Arrived) {
            load_->isParsed = true;
            // Until now she may have seen the page before it, and tapped there.
            if (load_->isAnswer) windows_.forgetTap();
        }
        readTitle();
        // Its last picture may be long in coming.
        fit();
        if (load_ && load_->stage == Stage::Arrived && load_->lacksEnd) finish();
    };
    scripts_->onShown = [this] {
        if (!std::exchange(document_.isPainted, true) && windows_.isSeen(*this))
            windows_.tell(
                [tap = document_.tap](WebViewDelegate& delegate, WebView& view) { delegate.didShow(view, tap); });
    };
    scripts_->onTapLeadsOn = [this] {
        tap_ = leadingTap();
        // The engine asks at once, or not at all: the link may bring a file, or the page's script take it over.
        QTimer::singleShot(100ms, this, [this] { tap_ = 0; });
    };
    scripts_->onNamelessFrame = [this] { document_.hasForeignFrame = true; };

    connect(this, &EnginePage::navigationRequested, this, [this](QWebEngineNavigationRequest& request) {
        if (!mayNavigate(request.url(), kindOf(request), request.isMainFrame())) request.reject();
    });
    connect(this, &EnginePage::loadingChanged, this, &EnginePage::loadChanged);
    connect(this, &EnginePage::renderProcessTerminated, this, &EnginePage::processEnded);
    connect(this, &EnginePage::loadProgress, this, [this](int percent) {
        if (load_)
            tell([percent](WebViewDelegate& delegate, WebView& view) { delegate.didProgress(view, percent / 100.0); });
    });
    connect(this, &EnginePage::titleChanged, this, [this] { readTitle(); });
    connect(this, &EnginePage::newWindowRequested, this,
            [this](QWebEngineNewWindowRequest& request) { windows_.open(request, *this); });
    connect(this, &EnginePage::windowCloseRequested, this, [this] { windows_.close(*this); });
    connect(this, &EnginePage::certificateError, this,
            [](QWebEngineCertificateError error) { error.rejectCertificate(); });
    connect(this, &EnginePage::printRequested, this, [this] { dialogues_.offerPrint(); });
    // Unanswered, a page would wait for ever.
#if QT_VERSION >= QT_VERSION_CHECK(6, 7, 0)
    // The engine would ask about an end within its question without end.
    connect(this, &EnginePage::webAuthUxRequested, this, [](QWebEngineWebAuthUxRequest* request) {
        QMetaObject::invokeMethod(request, &QWebEngineWebAuthUxRequest::cancel, Qt::QueuedConnection);
    });
#endif
#if QT_VERSION >= QT_VERSION_CHECK(6, 8, 0)
    connect(this, &EnginePage::permissionRequested, this,
            [](const QWebEnginePermission& permission) { permission.deny(); });
#else
    connect(this, &EnginePage::featurePermissionRequested, this, [this](const QUrl& origin, Feature feature) {
        setFeaturePermission(origin, feature, PermissionDeniedByUser);
    });
#endif
    connect(this, &EnginePage::visibleChanged, this, [this](bool isVisible) {
        if (!isVisible) hiddenAt_ = std::chrono::steady_clock::now();
    });
}

EnginePage::~EnginePage() {
    setVisible(false);
    disconnect(this, nullptr, this, nullptr);
    std::this_thread::sleep_until(hiddenAt_ + timeForLastFrame);
}

QWidget& EnginePage::pane() const {
    return *static_cast<QWidget*>(parent());
}

bool EnginePage::isForPayment() const {
    return windows_.engine().isForPayments();
}

void EnginePage::openFor(QWebEngineNewWindowRequest& request) {
    request.openIn(this);
    // The engine has just replaced what had the interceptor.
    setUrlRequestInterceptor(&requests_);
    scripts_->readyBlankWindow({life_, [this](const QUrl& writer) {
                                    if (!hasDocument_ && !load_ && !writer.host().isEmpty()) arrive(writer);
                                }});
}

void EnginePage::loadAddress(const QUrl& url, const HttpHeaders& headers, WebNavigation kind, WebWish wish) {
    if (!isLoadable(url, true))
        return MainQueue::post({life_, [=, this] { windows_.ask(*this, url, kind, true, WebWish::Shops); }});
    // One that has failed stays the wish of whoever has asked for it.
    const auto order = make<PageLoad>(url, hasFailed() && url == failed_.url ? failed_.wish : wish, kind);
    order->referer = QUrl(headers.value("Referer"));
    give(order, [=, this] {
        QWebEngineHttpRequest request(url);
        for (const auto& [name, value] : headers.lines)
            if (name.toLower() != "referer") request.setHeader(name, value);
        load(request);
    });
}

void EnginePage::loadFile(const QString& path, const QString& anchor) {
    if (path.isEmpty()) return tellFailure({.text = "There is no such page."});
    localFolder_ = QFileInfo(path).absolutePath();
    QUrl url = QUrl::fromLocalFile(QFileInfo(path).absoluteFilePath());
    if (!anchor.isEmpty()) url.setFragment(anchor);
    loadAddress(url, {}, WebNavigation::Other, WebWish::Shops);
}

void EnginePage::loadText(const QString& html, const QUrl& base, bool isPageOfBase) {
    const PageText text(html, base, isPageOfBase);
    if (text.isTooLong()) return tellFailure({.url = base, .text = "The page is too large."});
    give(make<PageLoad>(QUrl(), WebWish::Others), [=, this] {
        text_ = text;
        setHtml(std::exchange(text_.html, {}), text.place);
    });
}

void EnginePage::loadAgain(const Callback<>& orElse) {
    // A page that is still on its way is as fresh as it can be.
    if (isAwaited()) return;
    if (hasFailed()) return loadAddress(failed_.url, {}, WebNavigation::Reload, failed_.wish);
    if (!hasDocument_) return;
    const auto order = make<PageLoad>(url(), WebGuard::wishOf(url()));
    order->orElse = orElse;
    give(order, [this] { triggerAction(Reload); });
}

void EnginePage::keepAnswer() {
    const Callback<> orElse = load_->orElse;
    cancel();
    MainQueue::post(orElse);
}

bool EnginePage::canMoveInHistory(int step) const {
    return hasPlace(step) || (step < 0 && windows_.isWindow(*this));
}

void EnginePage::moveInHistory(int step) {
    if (step < 0 && !hasPlace(step)) return void(windows_.close(*this));
    moveFrom(history()->currentItemIndex(), step, leadingTap());
}

// The engine's own step leads past pages that have sent her on untouched: they would do so again. But a bank's page
// that has opened a receipt by itself may still have to lead back to the shop.
bool EnginePage::hasPlace(int step) const {
    if (isForPayment()) return step < 0 ? history()->canGoBack() : history()->canGoForward();
    return action(step < 0 ? Back : Forward)->isEnabled();
}

bool EnginePage::maySend(const QUrl& form) {
    if (document_.isShownAgain && sentForms_.contains(load_->place, form)) return false;
    sentForms_.insert(load_->place, form);
    return true;
}

// What is before it in a payment could pay once more.
void EnginePage::leaveWaitingPage() {
    if (isForPayment()) return fail({.url = load_->url, .text = "It was sent before."});
    const int place = load_->place, tap = load_->tap;
    cancel();
    moveFrom(place, -1, tap);
}

int EnginePage::leadingTap() const {
    return isAwaited() ? 0 : StrayTaps::lastHeard();
}

void EnginePage::moveFrom(int place, int step, int tap) {
    const auto order = make<PageLoad>(QUrl(), WebWish::Others);
    order->tap = tap;
    give(order, [=, this, order = order.get()] {
        if (place != history()->currentItemIndex()) history()->goToItem(history()->itemAt(place));
        if (isForPayment())
            step < 0 ? history()->back() : history()->forward();
        else
            triggerAction(step < 0 ? Back : Forward);
        // That of the page about which it will ask.
        order->url = history()->currentItem().url();
        order->wish = WebGuard::wishOf(order->url);
        if (history()->currentItemIndex() != place) return;
        order_ = nullptr;
        triggerAction(Stop);
        if (step < 0 && !windows_.close(*this))
            tell([](WebViewDelegate& delegate, WebView& view) { delegate.didLeaveHistory(view); });
    });
}

void EnginePage::stopLoading() {
    windows_.leaveIfBlank(*this);
    order_ = nullptr;
    MainQueue::post({life_, [this] {
                         if (!load_ || order_) return;
                         cancel();
                         triggerAction(Stop);
                     }});
}

// The newest order replaces one that still waits for the cookies.
void EnginePage::give(const Ref<PageLoad>& order, Callback<> command) {
    order_ = order;
    const auto start = [this, command, order = order.get()] {
        order->stage = Stage::Given;
        command();
        // The engine does not ask about a move inside the page that it shows.
        const auto endUnasked = [this, order] {
            if (order_ != order || !hasDocument_) return;
            order_ = nullptr;
            if (!load_) tellNothingCame();
        };
        if (order_ == order) run("0", {order, endUnasked});
    };
    const Counted* owner = order.get();
    const Callback<> exchange(owner, [=, this] { windows_.engine().cookies().exchange({owner, start}); });
    const Callback<> followProxy(owner, [=, this] { windows_.engine().followProxy(exchange); });
    hasFailed() && order->url == failed_.url ? SystemProxies::askAgain(followProxy) : followProxy();
}

bool EnginePage::mayNavigate(const QUrl& url, WebNavigation kind, bool isMainFrame) {
    if (!isMainFrame) return mayLoadFrame(url, kind);
    if (kind != WebNavigation::Redirect) return mayBegin(url, kind);
    // The engine also calls it one when a script leaves a page that is still loading.
    return load_ && load_->stage == Stage::GoneOut ? mayFollow(url) : mayBegin(url, WebNavigation::Other);
}

bool EnginePage::mayBegin(const QUrl& url, WebNavigation kind) {
    const Ref<PageLoad> order = order_ && order_->stage == Stage::Given ? std::exchange(order_, nullptr) : nullptr;
    if (order && kind == WebNavigation::Other) kind = order->kind;
    const bool isAgain = kind == WebNavigation::Reload || kind == WebNavigation::BackForward;
    const bool isText = url.scheme() == u"data" && (isAgain || (order && order->url.isEmpty()));
    const QUrl named = isText ? text_.base : Cookies::secured(withRefusedHostAsPath(url));
    if (!isAnswer_) isAnswer_ = kind == WebNavigation::Form;
    instead_.clear();
    const int tap = std::exchange(tap_, 0);
    // Then her tap may have been meant for the page before.
    const bool isStillComing = load_ && load_->stage == Stage::Arrived && !load_->isParsed;
    order && order->isAnswer ? answer_->follow(true) : answer_->leave(windows_.isTapped() && !isStillComing);
    const bool isWanted = windows_.ask(*this, named, kind, true, order ? WebWish::Shops : document_.wish());
    if (!isWanted || !(isText || isLoadable(url, true))) {
        if (!isWanted) answer_->takeNext();
        // A page's script has given up a load that still waits for its server.
        if (load_ && load_->stage != Stage::Arrived) cancel();
        return refuse();
    }

    windows_.forgetTap();
    // The page has gone on, perhaps by a form, while the one that had failed still waited for its second try.
    if (order_ && hasFailed() && order_->url == failed_.url) order_ = nullptr;
    failed_ = {};
    errorStatus_ = 0;
    ending_ = nullptr;
    cancel();
    // A page's script can come between an order and its load.
    const bool isOrdered = order && (isText || isSamePage(order->url, url));
    load_ = isOrdered ? order : make<PageLoad>(named, WebGuard::wishOf(document_.origin));
    load_->isOrdered = isOrdered;
    load_->url = named;
    load_->instead = instead_;
    load_->place = history()->currentItemIndex();
    load_->isStep = kind == WebNavigation::BackForward;
    if (!isOrdered) load_->tap = tap;
    load_->isAnswer = answer_->begin();
    load_->stage = Stage::Begun;
    // The engine asks at once, but tells by such a timer what it has begun and ended before. That was the page before
    // it, which has sent a form by itself, or the same form, when she has tapped twice.
    QTimer::singleShot(0, this, [load = load_] { load->isHeard = true; });
    // What a page has made itself becomes no request.
    if (url.scheme() == u"blob") noteAsking(url);
    tell([](WebViewDelegate& delegate, WebView& view) { delegate.didStartLoad(view); });
    return true;
}

// A server leads from the load's address to this one.
bool EnginePage::mayFollow(const QUrl& url) {
    // It asks once more about what we have sent elsewhere ourselves.
    if (std::exchange(load_->sentTo, {}) == url) return true;
    const QUrl from = load_->url, named = Cookies::secured(withRefusedHostAsPath(url));
    instead_.clear();
    answer_->follow(load_->isAnswer);
    const bool isWanted = windows_.ask(*this, named, WebNavigation::Redirect, true, WebGuard::wishOf(from));
    if (!isWanted || !isLoadable(url, true)) {
        if (!isWanted) answer_->takeNext();
        load_ = nullptr;
        return refuse();
    }

    windows_.forgetTap();
    load_->isAnswer = answer_->begin();
    // What the shop itself has named stays its wish, wherever it leads: advertisers count taps on the way. Over plain
    // http anybody there could have answered in their place.
    const bool wasSecure = from.scheme() == u"https";
    if (load_->wish != WebWish::Shops || !(wasSecure || LocalProxy::isOn()))
        load_->wish = std::min(load_->wish, WebGuard::wishOf(from));
    // The engine follows a redirect before it can be sent elsewhere, and can't send on the answer to a form at all.
    if (const QUrl instead = instead_.isEmpty() ? named : instead_; instead != url) {
        const WebWish wish = std::min(load_->wish, windows_.wish());
        // What only the screen wants otherwise is not worth a refusal: the engine itself knows who has asked.
        if (named != url || WebGuard::mayGoOut({instead, wish})) {
            const Ref<PageLoad> left = std::exchange(load_, nullptr);
            loadAddress(instead, {}, WebNavigation::Redirect, wish);
            if (order_) {
                order_->isAnswer = left->isAnswer;
                order_->tap = left->tap;
            }
            return false;
        }
    }
    load_->url = named;
    load_->hasLeftHttps |= wasSecure && named.scheme() == u"http";
    return true;
}

bool EnginePage::refuse() {
    MainQueue::post({life_, [this] { windows_.leaveIfBlank(*this); }});
    return false;
}

bool EnginePage::mayLoadFrame(const QUrl& url, WebNavigation kind) {
    const QUrl named = Cookies::secured(withRefusedHostAsPath(url));
    const bool isRedirect = kind == WebNavigation::Redirect;
    // A redirect is sent on before it can go over https, and a plain answer would stand there with the rights of the
    // shop's page. The screen hears of it all the same: it may say that a payment has succeeded.
    const bool staysPlain = isRedirect && Cookies::secured(url) != url;
    if (!windows_.ask(*this, named, kind, false, WebWish::Others) || staysPlain || !isLoadable(url, false))
        return false;
    // To the engine, a redirect is the wish of whoever has filled the frame: on a page of the shop, of the shop. Which
    // frame it is that follows one is not told, so it may be any that has been at another site.
    document_.hasForeignFrame |= !Cookies::areShops(named.host());
    return !isRedirect || !document_.hasForeignFrame || isForPayment() || WebGuard::mayGoOut({named});
}

bool EnginePage::isLoadable(const QUrl& url, bool isMainFrame) const {
    if (url.isLocalFile())
        return !localFolder_.isEmpty() && QFileInfo(url.toLocalFile()).absolutePath() == localFolder_;
    // Whatever answered there would pass for a text of the shop's.
    if (url.host() == PageText::host) return false;
    // A page may fill its frames by itself.
    return isWebAddress(madeBy(url)) || (!isMainFrame && QStringList{"about", "data", "blob"}.contains(url.scheme()));
}

PageLoad* EnginePage::loadOf(const QUrl& url) const {
    return load_ && isSamePage(url, load_->url) ? load_.get() : nullptr;
}

// A page that she has left could otherwise tell her of refused links for ever, over her checkout too.
void EnginePage::refuseLoad() {
    load_ = nullptr;
    if (windows_.isInSight()) WebGuard::tellRefused();
    tellNothingCame();
}

// A link in a mail, say, has led to nothing else.
void EnginePage::tellNothingCame() {
    EnginePage& left = windows_.leaveIfBlank(*this);
    left.tell([isBlank = !left.hasDocument_](WebViewDelegate& delegate, WebView& view) {
        delegate.didRefuseLoad(view, isBlank);
    });
}

// The engine tells one end of all that it has loaded without a pause: none of a page that has led on while it came.
void EnginePage::loadChanged(const QWebEngineLoadingInfo& info) {
    if (!load_) return;
    // No redirect is told to start. So a script has left the page before the answer came.
    const bool starts = info.status() == QWebEngineLoadingInfo::LoadStartedStatus;
    if (starts && std::exchange(load_->hasStarted, true)) answer_->lose();
    if (starts || !load_->isHeard) return;
    // Without a status or an error, that was the end of a busy page that she has left. The engine tells none for this
    // load then.
    if (info.errorCode() == 0) return load_->stage == Stage::Arrived ? finish() : void(load_->lacksEnd = true);
    const bool isRead = info.status() == QWebEngineLoadingInfo::LoadSucceededStatus;
    const bool hasStatus = isRead || info.errorDomain() == QWebEngineLoadingInfo::HttpStatusCodeDomain;
    // Each page says by our script that it has come. So that was the end of a busy page that she has not left: what it
    // has sent was lost, or has brought no page. Only then does the engine say nothing of that, and a bank may have it.
    if (hasStatus && isForPayment() && !load_->isOrdered && runsScripts_ && load_->stage != Stage::Arrived)
        return cancel();
    if (isRead) return finish();
    const WebError error{info.errorCode(), load_->url, info.errorString()};
    if (hasStatus) return finishUnlessBlank(error);
    // A payment could lead back to a form that pays.
    if (info.errorCode() == engineHasNoAnswer && !isForPayment()) {
        const int place = load_->place, tap = load_->tap;
        cancel();
        return moveFrom(place, place - history()->currentItemIndex(), tap);
    }
    if (info.errorCode() != engineAborted) return failToCome(error);
    // A page that tried to leave while it loaded is told no end of its own.
    if (load_->stage == Stage::Arrived) return finish();
    if (isSamePage(info.url(), load_->url)) cancel();
}

void EnginePage::arrive(const QUrl& origin) {
    // The page before may have been made smaller, or zoomed by the customer.
    setZoom(1);
    // Every page begins blank, and a text without a base stands there.
    const bool isOurs = !hasDocument_ || (load_ && load_->url == origin);
    const bool isWindow = windows_.isWindow(*this);
    if (!isWindow && origin.scheme() == u"about" && isOurs) return;
    // Its opener has written what nobody could be named for.
    if (isWindow && hostOf(origin).isEmpty()) return MainQueue::post({life_, [this] { windows_.close(*this); }});
    if (isWindow && !hasDocument_) windows_.show(*this);
    hasDocument_ = true;
    document_ = {origin};
    // Without our scripts it would never say so.
    document_.isPainted = !runsScripts_;
    answer_->arrive(load_ && load_->isAnswer);
    if (load_) {
        document_.tap = load_->tap;
        // She has tapped on the page before, perhaps twice. This one may still lead on by itself.
        if (load_->isAnswer) windows_.forgetTap();
        load_->stage = Stage::Arrived;
        document_.isShownAgain = load_->isStep && load_->isOrdered;
        // Other pages take the places after that of the one that was left.
        if (!load_->isStep)
            sentForms_.removeIf(
                [place = load_->place](std::pair<const int&, QUrl&> form) { return form.first > place; });
    }
    tellHost();
    fit();
}

void EnginePage::finish() {
    if (!runsScripts_ && isWebAddress(url())) arrive(url().resolved(QUrl("/")));
    hasDocument_ = true;
    readTitle();
    showEnd();
    load_ = nullptr;
}

// Under a window this waits until that has closed.
void EnginePage::showEnd() {
    if (!windows_.isFront(*this)) return;
    // A payment's page may lead on meanwhile. Where nothing comes of that, this would pass for the answer from there.
    const Ref<Counted> owner = isForPayment() ? ending_ = make<Life>() : life_;
    const News finished(owner, [](WebViewDelegate& delegate, WebView& view) { delegate.didFinishLoad(view); });
    const Callback<> tellFinished(life_, [this, finished] { tell(finished); });
    fit([&engine = windows_.engine(), tellFinished] { engine.cookies().exchange(tellFinished); });
}

void EnginePage::fit(const Callback<>& then) {
    if (windows_.isFront(*this)) windows_.fit(then);
}

void EnginePage::setZoom(double zoom) {
    setZoomFactor(zoom);
    fittedZoom_ = zoomFactor();
}

// What a server says about its error is shown. Where it says nothing, she would look at a white page. A page of a
// script alone may still go on by itself, as those of banks do.
void EnginePage::finishUnlessBlank(const WebError& error) {
    hasDocument_ = true;
    errorStatus_ = error.code;
    run("document.body && !document.body.hasChildNodes() && !document.querySelector('script, meta[http-equiv]')",
        {load_, [this, error](const Json& isBlank) { isBlank == Json(true) ? failToCome(error) : finish(); }});
}

void EnginePage::failToCome(const WebError& error) {
    // Neither a blank page nor one that has crashed is an answer.
    answer_->arrive(false);
    failed_ = {load_->url, load_->wish};
    fail(error);
}

void EnginePage::cancel() {
    if (load_) fail({WebError::cancelled, load_->url, "The load was cancelled."});
}

void EnginePage::fail(const WebError& error) {
    tellFailure(error);
    load_ = nullptr;
}

void EnginePage::processEnded() {
    // One that has come turns white as well, so the way back from there is to the page before it.
    if (!load_ && hasDocument_) load_ = make<PageLoad>(shownUrl(), WebGuard::wishOf(document_.origin));
    if (hasDocument_) tellHost();
    hasDocument_ = runsScripts_ = false;
    if (load_) failToCome({.url = load_->url, .text = "The page has crashed."});
    scripts_->giveUp();
}

void EnginePage::setHeld(const QUrl& url, bool held) {
    if (PageLoad* load = loadOf(url)) load->busy = held ? Busy() : Busy("web page");
}

QUrl EnginePage::shownUrl() const {
    return url().scheme() == u"data" || url().host() == PageText::host ? text_.base : madeBy(url());
}

void EnginePage::readTitle() {
    run("document.title", {life_, [this](const Json& title) {
                               if (title.isText()) title_ = title.toText();
                           }});
}

void EnginePage::run(const QString& script, Callback<void(const Json&)> completion) {
    if (!hasDocument_) return MainQueue::post([completion] { completion({}); });
    scripts_->run(script, completion);
}

void EnginePage::tell(const News& news) {
    if (windows_.isFront(*this)) windows_.tell(news);
}

void EnginePage::tellFailure(const WebError& error) {
    tell([error](WebViewDelegate& delegate, WebView& view) { delegate.didFailLoad(view, error); });
}

// Of the page that she sees, also while a window over it still waits for its server.
void EnginePage::tellHost() {
    if (windows_.isSeen(*this))
        windows_.tell([host = hostOf(document_.origin)](WebViewDelegate& delegate, WebView& view) {
            delegate.didArrive(view, host);
        });
}

void EnginePage::tellAgain() {
    tell([](WebViewDelegate& delegate, WebView& view) { delegate.didStartLoad(view); });
    tellHost();
    // It may have crashed along with the window.
    if (!hasDocument_ && hasFailed()) return tellFailure({.url = failed_.url});
    if (!load_) showEnd();
}

void EnginePage::javaScriptConsoleMessage(JavaScriptConsoleMessageLevel, const QString& message, int, const QString&) {
    scripts_->hear(message);
}

// Over another screen the question would pass for that one's.
QStringList EnginePage::chooseFiles(FileSelectionMode mode, const QStringList& old, const QStringList& types) {
    return windows_.isInSight() ? QWebEnginePage::chooseFiles(mode, old, types) : QStringList();
}

void EnginePage::javaScriptAlert(const QUrl& origin, const QString& message) {
    dialogues_.tell(origin, message);
}

bool EnginePage::javaScriptConfirm(const QUrl& origin, const QString& message) {
    return dialogues_.ask(origin, message);
}

bool EnginePage::javaScriptPrompt(const QUrl& origin, const QString& message, const QString& offer, QString* answer) {
    *answer = offer;
    return dialogues_.ask(origin, message, answer);
}

// A page that its own server has locked up names no origin.
QString EnginePage::hostOf(const QUrl& origin) const {
    if (origin.host().isEmpty() && document_.origin.scheme() == u"about") return document_.origin.toString();
    return (origin.host().isEmpty() || origin.host() == PageText::host ? shownUrl() : origin).host(QUrl::FullyEncoded);
}

void EnginePage::noteAsking(const QUrl& url) {
    windows_.engine().fileAskers().add(url, *this);
}

void EnginePage::offerFile(QWebEngineDownloadRequest& file) {
    dialogues_.offerFile(file);
    tellNothingCame();
}
