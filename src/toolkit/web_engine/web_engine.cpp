#include "toolkit/web_engine/web_engine.h"

#include <QEventLoop>
#include <QLibraryInfo>
#include <QLoggingCategory>
#include <QTimer>
#include <QVersionNumber>
#include <QWebEngineDownloadRequest>
#include <QWebEnginePage>
#include <QWebEngineSettings>
#include <QWebEngineUrlRequestInterceptor>
#include <QWebEngineUrlRequestJob>
#include <QWebEngineUrlScheme>
#include <QWebEngineUrlSchemeHandler>
#include <QWidget>

#include "platform/core/per_app.h"
#include "platform/device/device.h"
#include "platform/net/cookies.h"
#include "platform/store/settings.h"
#include "toolkit/controls/control_words.h"
#include "toolkit/web_engine/engine_page.h"
#include "toolkit/web_engine/file_askers.h"
#include "toolkit/web_engine/page_address.h"
#include "toolkit/web_engine/page_windows.h"

namespace {

using namespace std::chrono_literals;

// It takes some hundredths of a second, on a busy machine half of one.
constexpr auto mostTimeToBeginFile = 2s;

struct PaymentEngine : WebEngine {
    PaymentEngine() : WebEngine(true) {}
};
PerApp<WebEngine> engine;
PerApp<PaymentEngine> payments;

// The engine asks about a scheme only when something could serve it. Every such load is then refused.
class SilentHandler : public QWebEngineUrlSchemeHandler {
public:
    using QWebEngineUrlSchemeHandler::QWebEngineUrlSchemeHandler;
    void requestStarted(QWebEngineUrlRequestJob* job) override { job->fail(QWebEngineUrlRequestJob::RequestAborted); }
};

QByteArrayList ownSchemes() {
    QByteArrayList names;
    for (const QString& name : Settings::get("device.pageSchemes").toTexts()) names.append(name.toLatin1());
    return names;
}

// These are read once in a process, as the first profile is made.
void prepareEngine() {
    for (const QByteArray& name : ownSchemes())
        if (QWebEngineUrlScheme::schemeByName(name).name().isEmpty())
            QWebEngineUrlScheme::registerScheme(QWebEngineUrlScheme(name));
    // Without OpenGL it would print all its switches.
    QLoggingCategory::setFilterRules("qt.webenginecontext=false");
    // Indicators that lie over the page, as those of our lists do.
    const QByteArray indicators =
        QLibraryInfo::version() < QVersionNumber(6, 11) ? "OverlayScrollbar " : "FluentOverlayScrollbar ";
    qputenv("QTWEBENGINE_CHROMIUM_FLAGS", "--enable-features=" + indicators + qgetenv("QTWEBENGINE_CHROMIUM_FLAGS"));
}

// A site's service worker could redirect its frame on a page of the shop, and nobody would hear whose wish that is.
class WorkerRefusal : public QWebEngineUrlRequestInterceptor {
public:
    using QWebEngineUrlRequestInterceptor::QWebEngineUrlRequestInterceptor;
    void interceptRequest(QWebEngineUrlRequestInfo& request) override {
        if (request.resourceType() == QWebEngineUrlRequestInfo::ResourceTypeServiceWorker) request.block(true);
    }
};

// The system's own the engine finds by itself. Qt would ask the system for it, and the main thread wait for the net.
QNetworkProxy givenProxy() {
    return QNetworkProxyFactory::usesSystemConfiguration() ? QNetworkProxy() : QNetworkProxy::applicationProxy();
}

void configure(QWebEngineSettings& settings) {
    settings.setAttribute(QWebEngineSettings::ErrorPageEnabled, false);
    settings.setAttribute(QWebEngineSettings::AutoLoadIconsForPage, false);
    settings.setAttribute(QWebEngineSettings::LocalContentCanAccessRemoteUrls, true);
    settings.setAttribute(QWebEngineSettings::PlaybackRequiresUserGesture, false);
    settings.setAttribute(QWebEngineSettings::NavigateOnDropEnabled, false);
    // Only a tap does.
    settings.setAttribute(QWebEngineSettings::JavascriptCanOpenWindows, false);
    // The engine shows a PDF by one.
    settings.setAttribute(QWebEngineSettings::PluginsEnabled, true);
    // They are only asked about: the page refuses them all. An accepted one would go to the desktop.
    settings.setUnknownUrlSchemePolicy(QWebEngineSettings::AllowAllUnknownUrlSchemes);
    settings.setDefaultTextEncoding("utf-8");
    settings.setFontFamily(QWebEngineSettings::StandardFont, "Inter");
    settings.setFontFamily(QWebEngineSettings::SansSerifFont, "Inter");
}

}  // namespace

WebEngine::WebEngine(bool isForPayments) : isForPayments_(isForPayments), fileAskers_(std::make_unique<FileAskers>()) {
    prepareEngine();
    openProfile();
}

void WebEngine::openProfile() {
    profile_ = std::make_unique<QWebEngineProfile>();
    proxy_ = givenProxy();
    configure(*profile_->settings());
    // By this word banks and other sites choose their pages for narrow screens.
    if (!Device::current().isPad())
        profile_->setHttpUserAgent(profile_->httpUserAgent().replace(" Safari/", " Mobile Safari/"));
    QObject::connect(profile_.get(), &QWebEngineProfile::downloadRequested, &life_,
                     [this, profile = profile_.get()](QWebEngineDownloadRequest* file) {
                         if (PageDialogues::endIfBrokenOff(*file)) return;
                         if (EnginePage* page = askerOf(*file, *profile)) page->offerFile(*file);
                     });
    auto* handler = new SilentHandler(profile_.get());
    for (const QByteArray& name : ownSchemes()) profile_->installUrlSchemeHandler(name, handler);
    if (!isForPayments_) profile_->setUrlRequestInterceptor(new WorkerRefusal(profile_.get()));
    cookies_ = std::make_unique<WebCookies>(*profile_, isForPayments_);
    // A page that stays open during a login or a logout must not go on with the former session.
    Cookies::setOnChange(&WebEngine::giveCookies);
}

void WebEngine::followLanguage() {
    const QString name = ControlWords::locale().name();
    profile_->setHttpAcceptLanguage(QString(name).replace('_', '-') + ',' + name.section('_', 0, 0));
}

// No page may outlive its profile, and their views may still stand in a window.
WebEngine::~WebEngine() {
    for (const QPointer<PageWindows>& page : std::as_const(pages_)) delete page;
    cookies_.reset();
    awaitBegunFiles();
}

// The engine ends the program when a profile goes while room is being made for a file, and tells of the file only after
// that. It does so for one after the other, whatever their profiles. So once it tells of one of ours, none is left.
void WebEngine::awaitBegunFiles() {
    const QUrl last("data:,last");
    QEventLoop wait;
    QObject::connect(profile_.get(), &QWebEngineProfile::downloadRequested, &wait,
                     [&](const QWebEngineDownloadRequest* file) {
                         if (file->url() == last) wait.quit();
                     });
    QTimer::singleShot(mostTimeToBeginFile, &wait, &QEventLoop::quit);
    QWebEnginePage page(profile_.get());
    page.download(last);
    wait.exec(QEventLoop::ExcludeUserInputEvents);
}

WebEngine& WebEngine::current() {
    return *engine;
}

WebEngine& WebEngine::ofPayments() {
    return *payments;
}

QList<WebEngine*> WebEngine::started() {
    QList<WebEngine*> engines;
    if (engine.exists()) engines.append(&*engine);
    if (payments.exists()) engines.append(&*payments);
    return engines;
}

QList<PageWindows*> WebEngine::pages() {
    QList<PageWindows*> pages;
    for (const WebEngine* each : started()) pages += each->ownPages();
    return pages;
}

QList<PageWindows*> WebEngine::ownPages() const {
    QList<PageWindows*> living;
    for (const QPointer<PageWindows>& page : pages_)
        if (page && page->profile() == profile_.get()) living.append(page);
    return living;
}

void WebEngine::giveCookies() {
    for (WebEngine* each : started())
        if (!each->ownPages().isEmpty()) each->cookies().exchange();
}

void WebEngine::beginAnew() {
    for (WebEngine* each : started()) each->replaceProfile();
}

EnginePage* WebEngine::askerOf(const QWebEngineDownloadRequest& file, const QWebEngineProfile& profile) const {
    EnginePage* asker = fileAskers_->of(file.url());
    if (asker || isWebAddress(file.url())) return asker;
    // Nobody hears a page ask for what it has made itself. That comes at once, so it is the one that she sees.
    for (const PageWindows* each : ownPages())
        if (EnginePage* page = each->pageInSight(); page && page->profile() == &profile) return page;
    return nullptr;
}

// Clearing its cache loses cookies and requests, and most of what it holds cannot be cleared. So the former profile
// ends after its last page, which may take some turns, and after the last file that she is still saving or that has
// just begun.
void WebEngine::replaceProfile() {
    const QList<PageWindows*> formerPages = ownPages();
    qDeleteAll(life_.findChildren<QWebEnginePage*>());
    cookies_.reset();
    profile_->setParent(&life_);
    const std::shared_ptr<QWebEngineProfile> former(profile_.release(), [](QWebEngineProfile* profile) {
        QTimer::singleShot(mostTimeToBeginFile, profile, &QObject::deleteLater);
    });
    for (const auto* file : former->findChildren<QWebEngineDownloadRequest*>())
        QObject::connect(file, &QObject::destroyed, &life_, [former] {});
    openProfile();
    for (PageWindows* page : formerPages) {
        QObject::connect(page, &QObject::destroyed, [former] {});
        page->giveWayToNewOne();
    }
}

// The engine hears of another one while it asks for a page, and uses it from the next page on. So first it asks for one
// where nobody answers.
void WebEngine::followProxy(const Callback<>& then) {
    const QNetworkProxy proxy = givenProxy();
    if (std::exchange(proxy_, proxy) == proxy) return then();
    auto* page = new QWebEnginePage(profile_.get(), &life_);
    const auto goOn = [page, then] {
        page->deleteLater();
        then();
    };
    QObject::connect(page, &QWebEnginePage::loadFinished, page, goOn, Qt::QueuedConnection);
    page->load(QUrl("http://127.0.0.1:1/"));
}

void WebEngine::add(PageWindows& pages) {
    pages_.removeAll(nullptr);
    pages_.append(&pages);
}
