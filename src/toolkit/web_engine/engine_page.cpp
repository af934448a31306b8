#include "toolkit/web_engine/engine_page.h"

#include <QChildEvent>
#include <QFileInfo>
#include <QJsonArray>
#include <QJsonDocument>
#include <QStackedLayout>
#include <QUuid>
#include <QWebEngineCertificateError>
#include <QWebEngineDownloadRequest>
#include <QWebEngineHistory>
#include <QWebEngineHttpRequest>
#include <QWebEngineLoadingInfo>
#include <QWebEngineNewWindowRequest>
#include <QWebEngineScriptCollection>
#include <QWebEngineSettings>
#include <QWebEngineUrlRequestInterceptor>
#include <QWebEngineView>
#include <QtQuickWidgets/QQuickWidget>
#include <thread>

#include "platform/device/device.h"
#include "platform/net/cookies.h"
#include "platform/net/local_proxy.h"
#include "platform/queues/clock.h"
#include "platform/queues/main_queue.h"
#include "platform/store/settings.h"
#include "toolkit/controls/control_words.h"
#include "toolkit/overlays/toast.h"
#include "toolkit/text/text_input.h"
#include "toolkit/web/page_alerts.h"
#include "toolkit/web/web_guard.h"
#include "toolkit/web_engine/web_engine.h"

namespace {

using namespace std::chrono_literals;

// HTML text travels as an address, and the engine takes none above 2 MB.
constexpr qsizetype longestText = 2 * 1024 * 1024 - 100;
constexpr int engineAborted = -3;
// The engine asks it in the way of a page's `confirm`.
constexpr auto leavingQuestion = "Are you sure you want to leave this page? Changes that you made may not be saved.";

// HTML text stands there, since what it asks for must not pass for its base's own wish. No site can have this name.
constexpr auto textHost = "text.invalid";

constexpr auto namelessFrame = "frame";

// In points, as for our own taps.
constexpr double longestTapMove = 10;
constexpr double secondsToUseATap = 3;
constexpr double secondsToReadAFailure = 3;

// The engine's painting thread ends the program when it has a frame ready for a page that is just being deleted. Once
// hidden, a page gets one more at most, and within this time; no signal tells of it.
constexpr auto timeForLastFrame = 50ms;

// The engine crashes when it paints a window that has had no other document than the first blank one, into which its
// opener writes. A frame that begins to load is enough.
constexpr auto makesBlankWindowReady = R"((() => {
    const frame = document.createElement('iframe');
    frame.src = 'about:srcdoc';
    (document.documentElement ?? document).append(frame);
    frame.remove();
    return origin;
})())";

// The engine lets a page write to her clipboard either never or at any time, when an advert could put its own account
// number there. The older way to copy needs a tap.
constexpr auto copiesAfterATap = R"(if (navigator.clipboard) navigator.clipboard.writeText = async text => {
    const give = event => {
        event.clipboardData.setData('text/plain', text);
        event.preventDefault();
        event.stopImmediatePropagation();
    };
    addEventListener('copy', give, true);
    const isCopied = document.execCommand('copy');
    removeEventListener('copy', give, true);
    if (!isCopied) throw new DOMException('Copying needs a tap.', 'NotAllowedError');
})";

// An address arrives as a QUrl, which lower-cases or refuses what follows "scheme://" as a host name. In a tapped link
// of the app's own schemes a third slash makes that a path.
constexpr auto wholeOwnLinks = R"(addEventListener('click', event => {
    const link = event.target.closest?.('a[href]');
    const [, scheme, host, rest] = /^([^:]+):\/\/([^/?#]+)(.*)/.exec(link?.getAttribute('href')) ?? [];
    if (%1.includes(scheme) && !/^[a-z0-9-]{0,62}[a-z0-9]$/.test(host)) link.href = `${scheme}:///${host}${rest}`;
}, true))";

// A text does not stand at its base, to which its links to places within it would lead.
constexpr auto innerLinks = R"(if (location.host === '%1') addEventListener('click', event => {
    const place = event.target.closest?.('a[href^="#"]')?.getAttribute('href');
    if (place === undefined || event.defaultPrevented) return;
    event.preventDefault();
    location.hash = place;
}))";

// Many a bank's page could not be loaded again after its payment slip. Under a window it stays as it is.
constexpr auto pdfLinks = R"(addEventListener('click', event => {
    const link = event.target.closest?.('a[href]');
    if (event.isTrusted && /\.pdf$/i.test(link?.pathname)) link.target = '_blank';
}, true))";

bool isWebAddress(const QUrl& url) {
    return url.isValid() && (url.scheme() == u"http" || url.scheme() == u"https") && !url.host().isEmpty();
}

// What a page has made itself, such as a payment slip, bears its site within the address: "blob:https://…".
QUrl madeBy(const QUrl& url) {
    return url.scheme() == u"blob" ? QUrl(url.path(QUrl::FullyEncoded)) : url;
}

// The third slash for a link of the app's own schemes that a script or a redirect sets.
// Of what QUrl has refused, only its error keeps the text.
QUrl withRefusedHostAsPath(const QUrl& url) {
    static const QRegularExpression refusedHost(R"re(^Invalid hostname.*?; source was "(.*)"; scheme = )re");
    if (url.isValid() || !Settings::get("device.pageSchemes").contains(url.scheme())) return url;
    const QString host = refusedHost.match(url.errorString()).captured(1);
    if (host.isEmpty()) return url;
    // It has been decoded in part.
    const QString encoded = QUrl::toPercentEncoding(host, ",").replace("%25", "%");
    QString address = url.scheme() + ":///" + encoded + url.path(QUrl::FullyEncoded);
    if (url.hasQuery()) address += '?' + url.query(QUrl::FullyEncoded);
    return QUrl::fromEncoded(address.toUtf8());
}

// Where it really goes. Anybody on the way of plain http could answer in the shop's place.
QUrl outgoing(const QUrl& url) {
    return LocalProxy::outgoing(Cookies::secured(url));
}

bool isSamePage(const QUrl& one, const QUrl& other) {
    return outgoing(one).matches(outgoing(other), QUrl::RemoveFragment | QUrl::RemovePort);
}

WebNavigation kindOf(QWebEnginePage::NavigationType type) {
    switch (type) {
        case QWebEnginePage::NavigationTypeLinkClicked: return WebNavigation::Link;
        case QWebEnginePage::NavigationTypeFormSubmitted: return WebNavigation::Form;
        case QWebEnginePage::NavigationTypeBackForward: return WebNavigation::BackForward;
        case QWebEnginePage::NavigationTypeReload: return WebNavigation::Reload;
        case QWebEnginePage::NavigationTypeRedirect: return WebNavigation::Redirect;
        default: return WebNavigation::Other;
    }
}

// Any doctype has to stay in front. The first base counts, so a text's own one is completed there.
QString withBase(QString html, const QUrl& base) {
    static const QRegularExpression front(R"(^(\s*(<!--.*?-->|<[!?][^>]*>))*)",
                                          QRegularExpression::DotMatchesEverythingOption);
    static const QRegularExpression ownBase(R"(<base\s[^>]*?href\s*=\s*["']?([^"'\s>]*))",
                                            QRegularExpression::CaseInsensitiveOption);
    const QUrl whole = base.resolved(QUrl(ownBase.match(html).captured(1)));
    return html.insert(front.match(html).capturedEnd(),
                       "<base href=\"" + QString(whole.toEncoded()).toHtmlEscaped() + "\">");
}

Json toJson(const QVariant& value) {
    if (!value.isValid()) return {};
    return Json::parse(QJsonDocument(QJsonArray{QJsonValue::fromVariant(value)}).toJson()).at(0);
}

// The engine has no signal for a new document, so each one says its origin on its console, after a word that the page's
// own scripts cannot know. The word alone says that it is read to its end: when a page is asked for several times, the
// engine tells the title and the end of a former one.
// A script can empty a page, and one of another window write into it.
// Nor does the engine ask about a frame whose text stands in the page. A sandbox takes its origin.
QWebEngineScript arrivalScript(const QString& arrival) {
    QWebEngineScript script;
    script.setInjectionPoint(QWebEngineScript::DocumentCreation);
    script.setWorldId(QWebEngineScript::ApplicationWorld);
    script.setRunsOnSubFrames(true);
    script.setSourceCode(QString(R"(if (self === top) {
            console.log('%1' + (origin == 'null' && location.protocol == 'about:' ? 'about:blank' : origin));
            addEventListener('DOMContentLoaded', () => console.log('%1'));
        } else if (origin == 'null') console.log('%1%2'))")
                             .arg(arrival, namelessFrame));
    return script;
}

QWebEngineScript copyScript() {
    QWebEngineScript script;
    script.setInjectionPoint(QWebEngineScript::DocumentCreation);
    script.setWorldId(QWebEngineScript::MainWorld);
    script.setRunsOnSubFrames(true);
    script.setSourceCode(copiesAfterATap);
    return script;
}

QWebEngineScript ownLinksScript() {
    QWebEngineScript script;
    script.setInjectionPoint(QWebEngineScript::DocumentCreation);
    script.setWorldId(QWebEngineScript::ApplicationWorld);
    script.setSourceCode(QString(wholeOwnLinks).arg(QString(Settings::get("device.pageSchemes").serialize())) + ';' +
                         QString(innerLinks).arg(textHost) + ';' + pdfLinks);
    return script;
}

WebError cancellation(const QUrl& url) {
    return {WebError::cancelled, url, "The load was cancelled."};
}

}  // namespace

class EnginePage::Interceptor : public QWebEngineUrlRequestInterceptor {
public:
    using QWebEngineUrlRequestInterceptor::QWebEngineUrlRequestInterceptor;
    void interceptRequest(QWebEngineUrlRequestInfo& request) override {
        static_cast<EnginePage*>(parent())->intercept(request);
    }
};

EnginePage& EnginePage::open(WebView& view) {
    WebEngine& engine = view.isForPayment_ ? WebEngine::ofPayments() : WebEngine::current();
    engine.followLanguage();
    auto* windows = new QWidget;
    new QStackedLayout(windows);
    auto* page = new EnginePage(view, *new QWebEngineView(&engine.profile(), windows), engine);
    page->comeToFront();
    // Wakes the page, seen or not. Until one is awake the engine takes no cookies.
    page->runJavaScript("0");
    return *page;
}

EnginePage::EnginePage(WebView& view, QWebEngineView& pane, WebEngine& engine, EnginePage* opener)
    : QWebEnginePage(pane.page()->profile(), &pane),
      engine_(engine),
      view_(&view),
      opener_(opener),
      life_(make<Life>()),
      arrival_(QUuid::createUuid().toString(QUuid::Id128)),
      alerts_(make<PageAlerts>()) {
    engine.add(*this);
    pane.setContextMenuPolicy(Qt::NoContextMenu);
    pane.installEventFilter(this);
    pane.setPage(this);
    pane.parentWidget()->layout()->addWidget(&pane);
    if (view.background().alpha() == 255) setBackgroundColor(view.background());
    setUrlRequestInterceptor(new Interceptor(this));
    scripts().insert({arrivalScript(arrival_), copyScript(), ownLinksScript()});

    connect(this, &EnginePage::loadingChanged, this, &EnginePage::loadChanged);
    connect(this, &EnginePage::renderProcessTerminated, this, &EnginePage::processEnded);
    connect(this, &EnginePage::loadProgress, this, [this](int percent) {
        if (load_)
            tell([percent](WebViewDelegate& delegate, WebView& view) { delegate.didProgress(view, percent / 100.0); });
    });
    connect(this, &EnginePage::newWindowRequested, this, &EnginePage::openWindow);
    connect(this, &EnginePage::windowCloseRequested, this, &EnginePage::closeItself);
    connect(this, &EnginePage::certificateError, this,
            [](QWebEngineCertificateError error) { error.rejectCertificate(); });
    // Unanswered, a page would wait for ever.
    connect(this, &EnginePage::featurePermissionRequested, this, [this](const QUrl& origin, Feature feature) {
        setFeaturePermission(origin, feature, PermissionDeniedByUser);
    });
    const Callback<> measure(&view, [&view] { view.measure(); });
    connect(this, &EnginePage::contentsSizeChanged, this, [measure] { measure(); });
    connect(this, &EnginePage::scrollPositionChanged, this, [measure] { measure(); });
    connect(this, &EnginePage::titleChanged, this, [this] { readTitle(); });
    connect(this, &EnginePage::visibleChanged, this, [this](bool isVisible) {
        if (!isVisible) hiddenAt_ = std::chrono::steady_clock::now();
    });
    onPaint.add(&view, &WebView::didPaint);
}

EnginePage::~EnginePage() {
    setVisible(false);
    disconnect(this, nullptr, this, nullptr);
    life_ = nullptr;
    answerScripts(lastScript_);
    std::this_thread::sleep_until(hiddenAt_ + timeForLastFrame);
}

QWidget& EnginePage::pane() const {
    return *static_cast<QWidget*>(parent());
}

QWidget* EnginePage::widget() const {
    return pane().parentWidget();
}

void EnginePage::loadAddress(const QUrl& url, const HttpHeaders& headers, WebNavigation kind,
                             const QList<QUrl>& askers) {
    // One that has failed stays the wish of whoever has asked for it.
    order(url, headers, kind, !url.isEmpty() && url == failed_ ? failedAskers_ : askers);
}

void EnginePage::order(const QUrl& url, const HttpHeaders& headers, WebNavigation kind, const QList<QUrl>& askers) {
    if (!isLoadable(url, true)) return MainQueue::post({life_, [=, this] { ask(url, kind, true); }});
    give({.kind = kind, .url = url, .askers = askers}, [=, this] {
        QWebEngineHttpRequest request(url);
        for (const auto& [name, value] : headers.lines)
            if (name.toLower() != "referer") request.setHeader(name, value);
        referer_ = QUrl(headers.value("Referer"));
        load(request);
    });
}

// A real one, over the page: banks and log-ins report to the page that has opened them. Without a tap, any frame could
// put its own page there.
void EnginePage::openWindow(QWebEngineNewWindowRequest& request) {
    const Ref<WebView> view = view_.ref();
    if (!view || !isShown() || !request.isUserInitiated()) return;
    auto* window = new EnginePage(*view, *new QWebEngineView(profile(), widget()), engine_, this);
    // The engine names the frame that asks, too.
    window->origin_ = origin_;
    // Many a window says how it ended, and closes at once.
    window->alerts_ = alerts_;
    request.openIn(window);
    // The one before has gone with what the engine has just replaced.
    window->setUrlRequestInterceptor(new Interceptor(window));
    window->setIndicators(view->showsIndicators_);
    view->page_ = window;
    const Callback<void(const QVariant&)> showIfBlank(window->life_, [window](const QVariant& origin) {
        const QUrl writer(origin.toString());
        if (!window->hasDocument_ && !window->load_ && !writer.host().isEmpty()) window->arrive(writer);
    });
    window->runJavaScript(makesBlankWindowReady, QWebEngineScript::ApplicationWorld,
                          [showIfBlank, busy = Busy("web window")](const QVariant& origin) { showIfBlank(origin); });
}

bool EnginePage::closeWindow() {
    const Ref<WebView> view = view_.ref();
    if (!opener_ || !view) return false;
    closeWindowsAbove();
    if (load_) fail(cancellation(load_->url));
    EnginePage& below = *std::exchange(opener_, nullptr);
    view->page_ = &below;
    view_ = nullptr;
    below.comeToFront();
    WebView::discard(&pane());
    if (hasDocument_ || failed_.isValid()) below.tellAgain();
    return true;
}

// A window may have opened the next one before, such as the bank that she has chosen in it.
void EnginePage::closeItself() {
    const Ref<WebView> view = view_.ref();
    if (!opener_ || !view || isShown()) return void(closeWindow());
    auto* above = static_cast<EnginePage*>(view->page_);
    while (above->opener_ != this) above = above->opener_;
    above->opener_ = std::exchange(opener_, nullptr);
    view_ = nullptr;
    WebView::discard(&pane());
}

bool EnginePage::leaveWindow() {
    return isAnswer_ != true && closeWindow();
}

void EnginePage::closeWindowsAbove() {
    const Ref<WebView> view = view_.ref();
    while (view && !isShown())
        if (!static_cast<EnginePage*>(view->page_)->closeWindow()) return;
}

EnginePage& EnginePage::leaveBlankWindow() {
    EnginePage& left = opener_ && !hasDocument_ ? *opener_ : *this;
    if (&left != this) closeWindow();
    return left;
}

bool EnginePage::isShown() const {
    const Ref<WebView> view = view_.ref();
    return view && view->page_ == this;
}

void EnginePage::comeToFront() {
    widget()->setFocusProxy(&pane());
    static_cast<QStackedLayout*>(widget()->layout())->setCurrentWidget(&pane());
    if (isShown() && !TextInput::current()) widget()->setFocus();
}

// As if she had gone back to it in the history.
void EnginePage::tellAgain() {
    tell([](WebViewDelegate& delegate, WebView& view) { delegate.didStartLoad(view); });
    tellHost();
    if (!load_) showEnd();
}

void EnginePage::loadFile(const QString& path, const QString& anchor) {
    if (path.isEmpty()) return tellFailure({.text = "There is no such page."});
    localFolder_ = QFileInfo(path).absolutePath();
    QUrl url = QUrl::fromLocalFile(QFileInfo(path).absoluteFilePath());
    if (!anchor.isEmpty()) url.setFragment(anchor);
    loadAddress(url, {}, WebNavigation::Other, {});
}

void EnginePage::loadText(QString html, QUrl base, bool isPageOfBase) {
    // A page of its base gets the rights of that, and a file's would open the disk to it.
    if (!isWebAddress(base)) base.clear();
    QUrl document = outgoing(base);
    if (!isPageOfBase && !base.isEmpty()) {
        html = withBase(html, document);
        document = document.scheme() + "://" + textHost;
    }
    if (html.toUtf8().toPercentEncoding().size() > longestText)
        return tellFailure({.url = base, .text = "The page is too large."});
    give({.isText = true, .askers = {QUrl()}}, [=, this] {
        textBase_ = base.isEmpty() ? QUrl("about:blank") : base;
        choosesReferrer_ = html.contains(u"referrer", Qt::CaseInsensitive);
        setHtml(html, document);
    });
}

void EnginePage::loadAgain() {
    if (failed_.isValid()) return loadAddress(failed_, {}, WebNavigation::Reload, {});
    const QUrl shown = QWebEnginePage::url();
    if (hasDocument_) give({.url = shown, .askers = {shown}}, [this] { triggerAction(Reload); });
}

bool EnginePage::canMoveInHistory(int step) const {
    return step < 0 ? opener_ || history()->canGoBack() : history()->canGoForward();
}

// The page's own actions for this would skip every page that a script has left.
void EnginePage::moveInHistory(int step) {
    if (step < 0 && !history()->canGoBack()) return void(closeWindow());
    const QWebEngineHistoryItem item = step < 0 ? history()->backItem() : history()->forwardItem();
    give({.url = item.url(), .askers = {item.url()}},
         [=, this] { step < 0 ? history()->back() : history()->forward(); });
}

void EnginePage::stopLoading() {
    leaveBlankWindow();
    order_.reset();
    MainQueue::post({life_, [this, number = ++orders_] {
                         if (number != orders_ || !load_) return;
                         fail(cancellation(load_->url));
                         triggerAction(Stop);
                     }});
}

// The newest order replaces one that still waits for the cookies.
void EnginePage::give(const Order& order, Callback<> command) {
    order_ = order;
    const auto start = [this, command, number = ++orders_] {
        if (number != orders_) return;
        order_->isGiven = true;
        command();
        // The engine does not ask about a move inside the page that it shows.
        if (order_ && order_->isGiven)
            run("0", {life_, [this, number] {
                          if (number == orders_ && hasDocument_) order_.reset();
                      }});
    };
    engine_.cookies().exchange({life_, start});
}

bool EnginePage::acceptNavigationRequest(const QUrl& url, NavigationType type, bool isMainFrame) {
    WebNavigation kind = kindOf(type);
    if (isMainFrame && std::exchange(rerouted_, {}) == url && kind == WebNavigation::Redirect) return true;
    // The engine also calls it a redirect when a script leaves a page that is still loading.
    const bool awaitsServer = load_ && load_->hasGoneOut && !load_->hasArrived;
    if (kind == WebNavigation::Redirect && isMainFrame && !awaitsServer) kind = WebNavigation::Other;
    const bool isRedirect = kind == WebNavigation::Redirect;

    const bool isOrdered = isMainFrame && !isRedirect && order_ && order_->isGiven;
    const std::optional<Order> order = isOrdered ? std::exchange(order_, {}) : std::nullopt;
    if (order && kind == WebNavigation::Other) kind = order->kind;
    const bool isAgain = kind == WebNavigation::Reload || kind == WebNavigation::BackForward;
    const bool isText = isMainFrame && url.scheme() == u"data" && (isAgain || (order && order->isText));
    const QUrl named = isText ? textBase_ : Cookies::secured(withRefusedHostAsPath(url));

    // A redirect is sent on before it can go over https, and a plain answer would stand there with the rights of the
    // shop's page. The screen hears of it all the same: it may say that a payment has succeeded.
    const bool staysPlain = isRedirect && Cookies::secured(url) != url;
    if (!isMainFrame)
        return ask(named, kind, false) && !staysPlain && isLoadable(url, false) && mayEnterFrame(named, isRedirect);
    if (opener_ && !isAnswer_) isAnswer_ = kind == WebNavigation::Form;
    rewritten_.clear();
    const bool isWanted = ask(named, kind, true) && (isText || isLoadable(url, true));

    if (!order) referer_.clear();
    if (!isWanted) return refuse(url, isRedirect), false;

    Load load{named, {origin_}};
    // A page's script can come between an order and its load.
    if (order && (isText || isSamePage(order->url, url))) load = {named, order->askers, true};
    if (isRedirect) load = {named, load_->askers, load_->isOrdered, load_->hasGoneOut};
    // What the shop itself has named stays its wish, wherever it leads: advertisers count taps on the way. Over plain
    // http anybody there could have answered in their place.
    const auto isTrusted = [&] { return load_->url.scheme() == u"https" || LocalProxy::isOn(); };
    if (isRedirect && !(load.askers.isEmpty() && isTrusted())) load.askers.append(load_->url);
    // The engine follows a redirect before it can be sent elsewhere, and can't send on the answer to a form at all.
    if (const QUrl instead = rewritten_.isEmpty() ? named : rewritten_; isRedirect && instead != url) {
        const QList<QUrl> askers = load.askers + originsInView();
        // What only the screen wants otherwise is not worth a refusal: the engine itself knows who has asked.
        if (named != url || WebGuard::mayGoOut({instead, askers})) {
            load_.reset();
            loadAddress(instead, {}, WebNavigation::Redirect, askers);
            return false;
        }
        rewritten_.clear();
    }
    begin(load, isRedirect);
    return true;
}

// A script that leads a page elsewhere while it is asked for passes for a redirect: its own, a frame's or another
// window's.
QList<QUrl> EnginePage::originsInView() const {
    QList<QUrl> origins;
    const Ref<WebView> view = view_.ref();
    for (auto* page = view ? static_cast<EnginePage*>(view->page_) : nullptr; page; page = page->opener_)
        if (page->hasDocument_ || page->opener_) origins += QList{page->origin_} + page->foreignFrames_;
    return origins;
}

// A page that she has left could otherwise tell her of refused links for ever, over her checkout too.
void EnginePage::tellRefusal() {
    if (isInFront()) WebGuard::tellRefused();
    EnginePage& left = leaveBlankWindow();
    left.tell([isBlank = !left.hasDocument_](WebViewDelegate& delegate, WebView& view) {
        delegate.didRefuseLoad(view, isBlank);
    });
}

bool EnginePage::ask(const QUrl& url, WebNavigation kind, bool isMainFrame) {
    const Ref<WebView> view = view_.ref();
    if (!view) return false;
    const auto delegate = view->delegate_.hold();
    // A page under a window leads nowhere else, as a frame.
    return !delegate || delegate->shouldLoad(*view, url, kind, isMainFrame && isShown());
}

bool EnginePage::isLoadable(const QUrl& url, bool isMainFrame) const {
    if (url.isLocalFile())
        return !localFolder_.isEmpty() && QFileInfo(url.toLocalFile()).absolutePath() == localFolder_;
    // Whatever answered there would pass for a text of the shop's.
    if (url.host() == textHost) return false;
    // A page may fill its frames by itself.
    return isWebAddress(madeBy(url)) || (!isMainFrame && QStringList{"about", "data", "blob"}.contains(url.scheme()));
}

void EnginePage::begin(const Load& load, bool isRedirect) {
    refused_ = failed_ = QUrl();
    tappedAt_.reset();
    if (!isRedirect) secureForm_.clear();
    if (load_ && !isRedirect) fail(cancellation(load_->url));
    load_ = load;
    if (view_) view_->errorStatus_ = 0;
    if (!isRedirect) tell([](WebViewDelegate& delegate, WebView& view) { delegate.didStartLoad(view); });
}

void EnginePage::refuse(const QUrl& url, bool isRedirect) {
    refused_ = url;
    // A page's script has given up a load that still waits for its server.
    if (!isRedirect && load_ && !load_->hasArrived) fail(cancellation(load_->url));
    if (isRedirect) load_.reset();
    MainQueue::post({life_, [this] { leaveBlankWindow(); }});
}

void EnginePage::loadChanged(const QWebEngineLoadingInfo& info) {
    if (info.status() == QWebEngineLoadingInfo::LoadStartedStatus || !load_) return;
    if (info.status() == QWebEngineLoadingInfo::LoadSucceededStatus) return finish();
    if (info.errorDomain() == QWebEngineLoadingInfo::HttpStatusCodeDomain)
        return finishUnlessBlank({info.errorCode(), load_->url, info.errorString()});
    if (info.errorCode() != engineAborted) return failToCome({info.errorCode(), load_->url, info.errorString()});
    // A page that tried to leave while it loaded is told no end of its own.
    if (load_->hasArrived && !refused_.isEmpty()) return finish();
    if (isSamePage(info.url(), load_->url)) fail(cancellation(load_->url));
}

void EnginePage::finish() {
    hasDocument_ = true;
    readTitle();
    isFitted_ = false;
    showEnd();
    load_.reset();
}

// Under a window this waits until that has closed.
void EnginePage::showEnd() {
    if (!isShown()) return;
    const Callback<> tellFinished(
        life_, [this] { tell([](WebViewDelegate& delegate, WebView& view) { delegate.didFinishLoad(view); }); });
    const auto end = [&engine = engine_, tellFinished] { engine.cookies().exchange(tellFinished); };
    std::exchange(isFitted_, true) ? view_->measure(end) : view_->didLoad(end);
}

// What a server says about its error is shown. Where it says nothing, she would look at a white page. A page of a
// script alone may still go on by itself, as those of banks do.
void EnginePage::finishUnlessBlank(const WebError& error) {
    hasDocument_ = true;
    if (view_) view_->errorStatus_ = error.code;
    run("document.body && !document.body.hasChildNodes() && !document.querySelector('script, meta[http-equiv]')",
        {load_->life, [this, error](const Json& isBlank) { isBlank == Json(true) ? failToCome(error) : finish(); }});
}

// It can be asked for again, by whoever has asked.
void EnginePage::failToCome(const WebError& error) {
    failed_ = load_->url;
    failedAskers_ = load_->askers;
    fail(error);
}

void EnginePage::fail(const WebError& error) {
    tellFailure(error);
    load_.reset();
}

void EnginePage::tellFailure(const WebError& error) {
    tell([error](WebViewDelegate& delegate, WebView& view) { delegate.didFailLoad(view, error); });
}

void EnginePage::processEnded() {
    hasDocument_ = false;
    if (load_) fail({.url = load_->url, .text = "The page has crashed."});
    answerScripts(lastScript_);
}

void EnginePage::intercept(QWebEngineUrlRequestInfo& request) {
    if (request.requestUrl().isLocalFile() && !isLoadable(request.requestUrl(), false)) return request.block(true);
    const QUrl url = request.requestUrl();
    // What a page downloads is asked for like a page, but without a load.
    const bool isPage = request.resourceType() == QWebEngineUrlRequestInfo::ResourceTypeMainFrame && load_ &&
                        isSamePage(url, load_->url);
    if (isPage) load_->hasGoneOut = true;
    const bool isRefused = !mayGoOut(request, isPage);
    if (isRefused || leaksForm(request)) {
        request.block(true);
        // What was shown stays.
        if (isRefused && isPage) {
            load_.reset();
            tellRefusal();
        }
        return;
    }
    // Only here, where the frame is known that has asked.
    const QUrl sent = outgoing(isPage && !rewritten_.isEmpty() ? load_->url = std::exchange(rewritten_, {}) : url);
    if (sent != url) return redirect(request, sent);
    // Players of films ask where they stand. Where the engine itself would tell nothing, it would cancel the request.
    const QUrl asker = request.initiator();
    if (asker.host() == textHost && asker.scheme() == url.scheme() && !choosesReferrer_)
        return request.setHttpHeader("Referer", outgoing(textBase_).resolved(QUrl("/")).toEncoded());
    if (request.resourceType() != QWebEngineUrlRequestInfo::ResourceTypeMainFrame || referer_.isEmpty()) return;
    // More than the bare origin of another host would cancel the load.
    const QUrl referer = outgoing(std::exchange(referer_, {}));
    const QUrl origin = referer.resolved(QUrl("/"));
    request.setHttpHeader("Referer", (origin == url.resolved(QUrl("/")) ? referer : origin).toEncoded());
}

// The engine itself keeps her login from whatever else other sites ask for.
bool EnginePage::mayGoOut(const QWebEngineUrlRequestInfo& request, bool isOfLoad) {
    using Info = QWebEngineUrlRequestInfo;
    const auto type = request.resourceType();
    const bool isPicture = type == Info::ResourceTypeImage || type == Info::ResourceTypeMedia;
    // A payment's provider leads back to whatever the shop has told it.
    if (engine_.isForPayments() || (type != Info::ResourceTypeMainFrame && !isPicture)) return true;
    return WebGuard::mayGoOut(
        {request.requestUrl(), askersOf(request, isOfLoad), request.requestMethod() != "GET", isPicture});
}

QList<QUrl> EnginePage::askersOf(const QWebEngineUrlRequestInfo& request, bool isOfLoad) {
    QList<QUrl> askers = isOfLoad ? load_->askers : QList{origin_};
    // Nobody is named for an order of ours, nor for a page or frame that has no origin. Its refresh passes for a
    // redirect of the order that it has replaced, but has begun as one.
    const bool isRefresh = request.navigationType() == QWebEngineUrlRequestInfo::NavigationTypeRedirect;
    if (!isOfLoad || !load_->isOrdered || isRefresh || !request.initiator().isEmpty())
        askers.append(request.initiator());
    // It stays that frame's wish when it fails and is asked for anew.
    if (isOfLoad) load_->askers = askers;
    return askers;
}

// To the engine, a redirect is the wish of whoever has filled the frame: on a page of the shop, of the shop. Which
// frame it is that follows one is not told, so it may be any that has been at another site.
bool EnginePage::mayEnterFrame(const QUrl& url, bool isRedirect) {
    if (!Cookies::areShops(url.host())) foreignFrames_ = {url};
    return !isRedirect || engine_.isForPayments() || WebGuard::mayGoOut({url, foreignFrames_});
}

// After a redirect of status 307 or 308 the engine sends a form again, also from https on to plain http.
bool EnginePage::leaksForm(const QWebEngineUrlRequestInfo& request) {
    if (request.resourceType() > QWebEngineUrlRequestInfo::ResourceTypeSubFrame || request.requestMethod() == "GET")
        return false;
    const QUrl url = request.requestUrl();
    if (url.scheme() == u"https") {
        secureForm_ = url;
        return false;
    }
    return !secureForm_.isEmpty() && url != outgoing(secureForm_);
}

// The engine asks once more about a redirect. That of a frame is judged then: it does not tell which frame it is, and
// the one that was sent on may have gone.
void EnginePage::redirect(QWebEngineUrlRequestInfo& request, const QUrl& url) {
    if (request.resourceType() == QWebEngineUrlRequestInfo::ResourceTypeMainFrame) rerouted_ = url;
    request.redirect(url);
}

QUrl EnginePage::shownUrl() const {
    return url().scheme() == u"data" || url().host() == textHost ? textBase_ : madeBy(url());
}

void EnginePage::renewCookies() {
    engine_.cookies().renew();
}

void EnginePage::setIndicators(bool shown) {
    settings()->setAttribute(QWebEngineSettings::ShowScrollBars, shown);
}

void EnginePage::readTitle() {
    run("document.title", {life_, [this](const Json& title) {
                               if (title.isText()) title_ = title.toText();
                           }});
}

void EnginePage::run(const QString& script, Callback<void(const Json&)> completion) {
    if (!hasDocument_) return MainQueue::post([completion] { completion({}); });
    scripts_[++lastScript_] = {completion};
    const Callback<void(const QVariant&)> take(
        life_, [this, number = lastScript_](const QVariant& value) { answerScripts(number, toJson(value)); });
    runJavaScript(script, [take](const QVariant& value) { take(value); });
}

// Scripts are answered in order, so earlier ones that still wait were lost with their page.
void EnginePage::answerScripts(int last, const Json& answer) {
    while (!scripts_.empty() && scripts_.begin()->first <= last) {
        const auto script = scripts_.extract(scripts_.begin());
        MainQueue::post([completion = script.mapped().completion, value = script.key() == last ? answer : Json()] {
            completion(value);
        });
    }
}

void EnginePage::tell(const Callback<void(WebViewDelegate&, WebView&)>& news) {
    if (isShown()) post(news);
}

// That of the page which she sees, also while a window over it still waits for its server.
void EnginePage::tellHost() {
    if (static_cast<QStackedLayout*>(widget()->layout())->currentWidget() != &pane()) return;
    post([host = hostOf(origin_)](WebViewDelegate& delegate, WebView& view) { delegate.didArrive(view, host); });
}

void EnginePage::post(const Callback<void(WebViewDelegate&, WebView&)>& news) {
    const Ref<WebView> view = view_.ref();
    if (!view) return;
    MainQueue::post(view.get(), [view = view.get(), news] {
        if (const auto delegate = view->delegate_.hold()) news(*delegate.pointer, *view);
    });
}

void EnginePage::setHeld(const QUrl& url, bool held) {
    if (load_ && isSamePage(load_->url, url)) load_->busy = held ? Busy() : Load().busy;
}

void EnginePage::giveWayToNewOne() {
    const Ref<WebView> view = view_.ref();
    if (view && !opener_) view->replacePage(url());
}

// Whatever else a page writes there, a payment page too, is not for our log.
void EnginePage::javaScriptConsoleMessage(JavaScriptConsoleMessageLevel, const QString& message, int, const QString&) {
    if (!message.startsWith(arrival_)) return;
    const QString news = message.mid(arrival_.size());
    if (news == namelessFrame) return void(foreignFrames_ = {QUrl()});
    news.isEmpty() ? readTitle() : arrive(QUrl(news));
}

void EnginePage::arrive(const QUrl& origin) {
    // Every page begins blank, and a text without a base stands there.
    const bool isOurs = !hasDocument_ || (load_ && load_->url == origin);
    if (!opener_ && origin.scheme() == u"about" && isOurs) return;
    // Its opener has written what nobody could be named for.
    if (opener_ && hostOf(origin).isEmpty()) return MainQueue::post({life_, [this] { closeWindow(); }});
    if (opener_ && !hasDocument_) comeToFront();
    hasDocument_ = true;
    origin_ = origin;
    foreignFrames_.clear();
    if (load_) load_->hasArrived = true;
    tellHost();
}

void EnginePage::javaScriptAlert(const QUrl& origin, const QString& message) {
    if (mayTellCustomer(origin)) alerts_->show(hostOf(origin), message);
}

bool EnginePage::javaScriptConfirm(const QUrl& origin, const QString& message) {
    // Unasked, she could not leave a page that has a frame without an origin.
    if (message == leavingQuestion) return askCustomer(shownUrl(), ControlWords::leavePage());
    return askCustomer(origin, message);
}

bool EnginePage::javaScriptPrompt(const QUrl& origin, const QString& message, const QString& offer, QString* answer) {
    *answer = offer;
    return askCustomer(origin, message, answer);
}

// The engine waits for the answer, which only a dialogue of the desktop can do. Its own one names the page, also when
// another site's frame asks.
bool EnginePage::askCustomer(const QUrl& origin, const QString& message, QString* answer) {
    return Device::current().reachesDesktop && mayTellCustomer(origin) &&
           alerts_->ask(pane(), hostOf(origin), message, answer);
}

void EnginePage::offerFile(QWebEngineDownloadRequest& file) {
    // A frame may have made it. Without a host its address does not tell whose, so nobody is named.
    const QString site = madeBy(file.url()).host(QUrl::FullyEncoded);
    const QString path = Device::current().reachesDesktop && isInFront()
                             ? alerts_->askForPlace(pane(), site, file.downloadDirectory(), file.downloadFileName())
                             : QString();
    if (!path.isEmpty()) {
        file.setDownloadDirectory(QFileInfo(path).path());
        file.setDownloadFileName(QFileInfo(path).fileName());
        connect(&file, &QWebEngineDownloadRequest::isFinishedChanged, &file, [&file] {
            if (file.state() == QWebEngineDownloadRequest::DownloadInterrupted)
                Toast::show(ControlWords::notLoaded(), secondsToReadAFailure);
        });
        file.accept();
    }
    // A link in a mail, say, led to nothing else.
    EnginePage& left = leaveBlankWindow();
    if (!left.hasDocument_)
        left.tell([](WebViewDelegate& delegate, WebView& view) { delegate.didRefuseLoad(view, true); });
}

void EnginePage::endAlerts() {
    if (opener_) opener_->endAlerts();
    alerts_ = opener_ ? opener_->alerts_ : make<PageAlerts>();
}

// A page that its own server has locked up names no origin.
QString EnginePage::hostOf(const QUrl& origin) const {
    if (origin.host().isEmpty() && origin_.scheme() == u"about") return origin_.toString();
    return (origin.host().isEmpty() || origin.host() == textHost ? shownUrl() : origin).host(QUrl::FullyEncoded);
}

bool EnginePage::isInFront() const {
    const Ref<WebView> view = view_.ref();
    return view && view->isInFront();
}

bool EnginePage::mayTellCustomer(const QUrl& origin) const {
    // Otherwise a frame without one could be anybody's.
    const bool isNamed = !origin.host().isEmpty() || origin_.host().isEmpty();
    return isNamed && isInFront();
}

// The engine draws into a child of the widget, and makes a new one for each site. That child gets the input, too.
bool EnginePage::eventFilter(QObject*, QEvent* event) {
    watchForTap(*event);
    if (event->type() != QEvent::ChildPolished) return false;
    if (auto* surface = qobject_cast<QQuickWidget*>(static_cast<QChildEvent*>(event)->child())) {
        surface->installEventFilter(this);
        connect(
            surface->quickWindow(), &QQuickWindow::afterRendering, this, [this] { onPaint(); }, Qt::QueuedConnection);
    }
    return false;
}

void EnginePage::watchForTap(const QEvent& event) {
    const auto place = [&] { return static_cast<const QPointerEvent&>(event).points().value(0).globalPosition(); };
    switch (event.type()) {
        case QEvent::MouseButtonPress:
        case QEvent::MouseButtonDblClick:
        case QEvent::TouchBegin: pressedAt_ = place(); break;
        case QEvent::MouseButtonRelease:
        case QEvent::TouchEnd:
            if (QLineF(pressedAt_, place()).length() < longestTapMove) noteTap();
            break;
        // It presses the link or button that has the focus.
        case QEvent::KeyPress:
            if (QList<int>{Qt::Key_Return, Qt::Key_Enter}.contains(static_cast<const QKeyEvent&>(event).key()))
                noteTap();
            break;
        default: break;
    }
}

void EnginePage::noteTap() {
    tappedAt_ = Clock::monotonic();
    alerts_->pageTapped();
    const Ref<WebView> view = view_.ref();
    if (!view) return;
    // A window for which nothing came lies over it unseen.
    if (!view->page_->isUnderWay()) closeWindowsAbove();
    view->onPageTap();
}

bool EnginePage::takeTap() {
    const std::optional<double> tappedAt = std::exchange(tappedAt_, {});
    return tappedAt && Clock::monotonic() - *tappedAt < secondsToUseATap;
}
